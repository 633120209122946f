/*
 * Carries out what the operator picks for a document on the screen: `run` takes the action's id
 * and passes the document to printing, e-mail, annulment, emission or duplication. Printing and
 * e-mail ask for options in a dialog first and then send. Annulling passes through a question
 * about payments, a dialog and, when the outcome is unclear, a new read of the document.
 * Duplicating builds on annulling, so those two must keep their order. No document is held between
 * calls, and a header that was passed in is not updated after the annulment.
 */
import { computed, inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { DocumentStatus, SaleDocumentKind } from '../../core/enums';
import { isUnanswered } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { DocumentHeader, DocumentLine, DocumentPayment } from '../../core/records/document.model';
import type { PrintOptions } from '../../core/records/print-options.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { TicketsService } from '../../devices/turnstiles/tickets.service';
import { DocumentActionsService } from '../../sale/actions/document-actions.service';
import { DeviceMoneyService } from '../../sale/device-money/device-money.service';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { convertedKind } from '../emissions/emission.rules';
import { SaleEmissionsService } from '../emissions/sale-emissions.service';
import { DuplicateSaleService } from './duplicate-sale.service';
import type { DocumentActionId, DocumentRights } from './document-view.rules';

/** A document on the screen. */
export interface OpenDocument {
  id: number;
  kind: SaleDocumentKind;
  header: DocumentHeader;
  lines: readonly DocumentLine[];
  payments: readonly Pick<DocumentPayment, 'payment_method'>[];
  /** "Venda", "Recibo" … */
  word: string;
}

/** What is done with a document that the cloud service has. */
@Injectable({ providedIn: 'root' })
export class DocumentOperationsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly settings = inject(Settings);
  private readonly deviceMoney = inject(DeviceMoneyService);
  private readonly duplicates = inject(DuplicateSaleService);
  private readonly emissions = inject(SaleEmissionsService);
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly prints = inject(SalePrintsService);
  private readonly documentActions = inject(DocumentActionsService);
  private readonly tickets = inject(TicketsService);

  /**
   * The permission methods are called inside the computed, so any signal that they read makes the
   * rights be worked out anew. `settings` goes in as the object itself, and its fields are read
   * only by the rules that receive it.
   */
  readonly rights = computed<DocumentRights>(() => {
    const { settings, permissions } = this;
    return {
      settings,
      mayReprintTickets: permissions.hasPermissionAllowReprintAccessoryTicket(),
      mayPrintGiftTickets: permissions.hasPermissionPosPrintOfferTickets(),
      mayAnnul: permissions.hasPermissionAnnulDocuments(),
      mayEmitCreditNotes: permissions.hasPermissionNewCreditNote(),
      mayEmitReceipts: permissions.hasPermissionNewReceipt(),
      maySell: permissions.hasPermissionSales(),
    };
  });

  /** Rejects with `Cancelled` when the operator steps back, or has read what went wrong. */
  async run(
    action: Exclude<DocumentActionId, 'open-origin-document'>,
    document: OpenDocument,
  ): Promise<void> {
    const { id, kind } = document;
    switch (action) {
      case 'print-sale':
        return this.print(document, this.prints.getPrintData());
      case 'print-a4-sale':
        return this.print(document, this.prints.getPageData());
      case 'print-stub-ticket':
        return this.prints.sendPrintStub(id);
      case 'print-accessory-ticket':
        // The print is awaited first, so tickets whose printing was rejected are not registered.
        await this.prints.sendPrintAccessory(id);
        return this.registerTickets(document.header);
      case 'email-sale':
        return this.email(document);
      case 'annul-sale':
        return this.annul(document);
      case 'duplicate-sale':
        // A header that is annulled already goes straight to the duplicate, which is how a second
        // try works after the first came to nothing. Otherwise `annul` has to resolve first: its
        // `Cancelled` leaves `run` here, and nothing is sold anew from a document that is still
        // valid.
        if (!document.header.annuled) await this.annul(document, true);
        return this.duplicates.duplicate(document.header, document.lines);
      case 'add-amount-tip':
        return this.documentActions.openAddAmountTipSaleModal(kind, id);
      case 'emit-credit-note':
        return this.emissions.showEmitCreditNoteModal(id);
      case 'emit-receipt':
        return this.emissions.showEmitReceiptModal(id);
      case 'emit-sale':
        return this.emissions.showEmitSaleModal(id, convertedKind(document.header));
      case 'print-gift-ticket':
        return this.emissions.showEmitGiftTicketModal(id, document.lines);
    }
  }

  private async print({ id, kind, header }: OpenDocument, usual: PrintOptions): Promise<void> {
    // `usual` goes to the dialog only; what is sent are the options that the dialog resolves with.
    const chosen = await this.prints.openPrintSaleModal(header, usual);
    await this.send(kind, id, header, chosen);
  }

  private async email({ id, kind, header }: OpenDocument): Promise<void> {
    // The spread makes a new object, and `print_copies` comes last so that 2 replaces whatever the
    // page options say.
    const usual = { ...this.prints.getPageData(), print_copies: 2 };
    const options = await this.prints.openEmailSaleModal(kind, header, usual);
    if (await this.prints.sendBeside('Enviar E-mail', kind, id, options))
      this.loaders.showSuccessMessage('E-mail com venda enviado com sucesso!');
  }

  /** Rejects with `Cancelled` when the document stays valid. */
  private async annul(document: OpenDocument, isFirstStep = false): Promise<void> {
    const { id, kind, header, word, payments } = document;
    // This stands outside the `try`: when the operator says no, the rejection goes straight to the
    // caller, is not reported as an error, and no annulment has been asked for yet.
    await this.askToPayBack(payments);
    const action = isFirstStep ? 'Estornar Venda' : 'Anular Venda';
    try {
      const { document_status } = await this.documentActions.openAnnulSaleModal(kind, id, word, isFirstStep);
      // Another status is not taken for a failure at once: the document is read again and its
      // `annuled` flag decides. A rejection from this read lands in the `catch` below, like one
      // from the dialog.
      if (document_status !== DocumentStatus.annulled) await this.expectAnnulled(kind, id);
    } catch (error) {
      this.loaders.handleLoadingMessageError(action, error);
      // What got no answer may have been done.
      if (!isUnanswered(error)) throw new Cancelled();
      // When this read finds the document annulled, the method goes on as if the reply had
      // arrived.
      await this.expectAnnulled(kind, id);
    }
    // It is annulled, with or without its paper.
    if (await this.wantsAnnulledPrinted()) void this.send(kind, id, header, this.prints.getPrintData());
  }

  private async expectAnnulled(kind: SaleDocumentKind, id: number): Promise<void> {
    // A failed read is turned into a missing document, so it counts the same as one that is not
    // annulled and the caller gets `Cancelled`. An unknown outcome is therefore not treated as
    // success.
    const { document } = await this.apiRoutes.getDocument(kind, id).catch(() => ({ document: undefined }));
    if (!document?.annuled) throw new Cancelled();
  }

  /** Annulled, a document no longer says what a device has taken: the guest would pay once more. */
  askToPayBack(payments: OpenDocument['payments']): Promise<void> {
    const methods = payments.map(({ payment_method }) => payment_method);
    return this.deviceMoney.askToMoveByHand(methods, true);
  }

  /**
   * Resolves with the answer and leaves the printing to the caller. `annul` starts that print
   * without awaiting it, so a duplication that follows does not wait for the paper.
   */
  wantsAnnulledPrinted(): Promise<boolean> {
    return this.loaders.confirmActionAlert(
      'Pretende Imprimir Anulação?',
      'Ao confirmar, será impresso o talão do documento anulado.',
      { confirmText: 'Imprimir' },
    );
  }

  /** The holders of tickets that were printed again pass the turnstiles with them. */
  private async registerTickets({ tickets }: DocumentHeader): Promise<void> {
    // By now the tickets have been sent to print, so a failure here concerns only their
    // registration. Nothing is registered when the setting is off or the header has no tickets.
    if (this.settings.useTickets && tickets)
      await this.tickets.addTickets(tickets).catch(this.loaders.explain('Registar Bilhetes'));
  }

  /** Nobody pays when a document is printed again: the drawer stays shut. */
  private async send(
    kind: SaleDocumentKind,
    id: number,
    { table_id, table_zone_id }: DocumentHeader,
    options: PrintOptions,
  ): Promise<void> {
    // `Number(null)` is 0 and `Number(undefined)` is NaN, and neither is above 0, so a document
    // without a table gets `use_rest_printer: false`. A `table_id` of 7 gives true.
    const printer = { use_rest_printer: Number(table_id) > 0, rest_zone_id: table_zone_id };
    // `printer` is spread last, so the document's table overrides the same fields in the chosen
    // options.
    await this.prints.sendBeside('Imprimir', kind, id, { ...options, ...printer });
  }
}
