/*
 * Turns an annulled document, from the cloud service or made offline, into a new open sale. Both
 * entry points describe what was sold and pass a function that fills an empty sale, and `reopen`
 * and `open` do the rest alike. The operator confirms, a free table or number is found, the sale
 * is filled and its total compared with the document's. Only then is it set as the current sale,
 * the closed orders are forgotten and the screen changes. Failures are reported here and not
 * passed on to the caller.
 */
import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { Cancelled, isCancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { NavService } from '../../core/navigation/nav.service';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { DocumentHeader, DocumentLine } from '../../core/records/document.model';
import type { OfflineDocument } from '../../core/records/offline-document.model';
import type { PosSale } from '../../core/records/sale.model';
import { AuthService } from '../../core/session/auth.service';
import { Settings } from '../../core/session/settings';
import { withDocumentInfo } from '../../sale/document/document-nature.rules';
import { LibraryService } from '../../sale/library/library.service';
import { NextSale } from '../../sale/next-sale';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { SaleService } from '../../sale/sale.service';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { ClosedOrdersService } from '../../sale/store/closed-orders.service';
import { saleWord } from '../../sale/store/sale-names.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { withTotals } from '../../sale/totals.rules';
import { duplicatedSale, withDishesOf } from './duplicated-sale.rules';

/** What a document says of the sale that it was made of. */
interface Sold {
  /**
   * Left out for an offline document, so the search for its closed orders has only the key, table
   * and total to go by.
   */
  id?: number;
  key: string;
  table?: number;
  total: number;
}

/**
 * Taken from `newPosSale`'s own parameter, so that what `place` returns stays in step with what
 * that method accepts.
 */
type Place = NonNullable<Parameters<SaleService['newPosSale']>[0]>;

/** Opens what a document sold once more, after that was annulled. */
@Injectable({ providedIn: 'root' })
export class DuplicateSaleService {
  private readonly auth = inject(AuthService);
  private readonly settings = inject(Settings);
  private readonly closedOrders = inject(ClosedOrdersService);
  private readonly dialogs = inject(Dialogs);
  private readonly library = inject(LibraryService);
  private readonly loaders = inject(LoadersService);
  private readonly navService = inject(NavService);
  private readonly nextSale = inject(NextSale);
  private readonly prompts = inject(SalePromptsService);
  private readonly router = inject(Router);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly storage = inject(SaleStorageService);

  duplicate(header: DocumentHeader, lines: readonly DocumentLine[]): Promise<void> {
    const { id, document_key: key, table_number: table, total_amount_currency: total = 0 } = header;
    // The header and lines are held by this function until `open` has an empty sale to put them
    // in.
    return this.reopen({ id, key, table, total }, (empty) =>
      duplicatedSale(empty, header, lines, this.library),
    );
  }

  /** Only what was sold comes along: customer, salesman and warehouse are those of a new sale. */
  duplicateOffline(document: OfflineDocument): Promise<void> {
    const { doc_key: key, number: table, total_amount: total, global_discount1, details } = document;
    // Each line is copied, so setting a field on a line of the new sale leaves the offline
    // document as it was. The nature is that of the empty sale, not the document's.
    return this.reopen({ key, table, total }, (empty) =>
      withDocumentInfo(
        { ...empty, is_active: false, global_discount1, details: details.map((line) => ({ ...line })) },
        this.saleSettings.current(),
        { nature: empty.document_nature },
      ),
    );
  }

  /** When nothing comes of it, the document stays annulled, and the operator can try again from there. */
  private async reopen(...sale: Parameters<DuplicateSaleService['open']>): Promise<void> {
    // The error is not thrown again, so the promise resolves whether or not a sale was opened. A
    // caller cannot tell the two apart by it.
    try {
      await this.open(...sale);
    } catch (error) {
      this.loaders.handleLoadingMessageError('Duplicar Venda', error);
      this.loaders.showInfoMessage('Documento Anulado', 'Para duplicar a venda, prima Estorno outra vez.');
    }
  }

  private async open(document: Sold, fill: (empty: PosSale) => PosSale): Promise<void> {
    const isWanted = await this.loaders.confirmActionAlert(
      `Passo 2: Pretende Duplicar a ${saleWord(this.settings)}?`,
      'Ao confirmar será iniciada uma venda na mesma mesa, com os mesmos dados e artigos por forma a poder rectificar lançamentos ou dados fiscais do cliente.',
      { confirmText: 'Duplicar' },
    );
    // A no ends in the same `catch` as a failure, so the operator is also told how to try again.
    if (!isWanted) throw new Cancelled();
    const empty = await this.saleService.newPosSale({
      ...(await this.place(document.table)),
      skipSeats: true,
    });
    if (!empty)
      return this.loaders.refuse(
        'Erro ao Iniciar Nova Venda',
        'Não foi possível iniciar uma nova venda com os dados indicados.',
      );
    const settings = this.saleSettings.current();
    // When no closed order matches, the sale is filled from the document alone. Otherwise
    // `withDishesOf` combines both.
    const closed = await this.closedOrders.ofDocument(document);
    const filled = closed ? withDishesOf(closed, fill(empty), settings) : fill(empty);
    // The totals are worked out from the filled sale and not copied from the document, otherwise
    // the comparison below would prove nothing.
    const sale = withTotals(filled, settings);
    // With two decimals this is 0.01 and the tolerance 0.015: against a document of 10.00, a sale
    // of 10.01 passes and one of 10.02 is refused.
    const cent = 10 ** -settings.currencyNumDecimals;
    // An offline document shares the price of a menu out among its dishes: half a cent may round the other way then.
    if (Math.abs(sale.total_amount - document.total) > 1.5 * cent)
      return this.loaders.refuse(
        'Totais das Mesas não Coincidem!',
        'Caso não consiga duplicar a venda, por favor inicie uma mesa e registe os artigos de forma manual.',
      );
    await this.saleService.setPosSale(sale, SaleAction.duplicate);
    // Not before: a dish that is shown twice for a moment is better than one that nobody cooks.
    if (closed) await this.closedOrders.forget(closed);
    await this.goTo(sale.number);
  }

  /** The document's own table while it is free, or another one. */
  private async place(table_number: number | undefined): Promise<Place> {
    // Without tables the document's own number is not tried: the sale gets the next number from
    // the storage and no table.
    if (!this.settings.isPosBillingSystemTables) return { number: await this.storage.getPosSaleNextNumber() };
    // The operator is asked for a number only when the table is taken. A document without a table
    // is not looked up, leaves `wanted` undefined and is refused below.
    const isTaken = table_number && (await this.storage.getPosSaleByNumber(table_number));
    const wanted = isTaken ? await this.askNumber() : table_number;
    if (!wanted) return this.loaders.refuse(`Não indicou nenhuma ${saleWord(this.settings)}.`, '');
    const table = this.settings.getRestTable(wanted);
    if (!table?.table_number) return this.loaders.refuse('Aviso!', 'Mesa não existe!');
    // The first lookup covered only the document's table. If that was 5 and the operator typed 7,
    // this is where 7 is checked. A table taken since the first lookup is caught as well.
    if (await this.storage.getPosSaleByNumber(table.table_number))
      return this.loaders.refuse(
        'Mesa já está ocupada!',
        'Esta mesa já se encontra ocupada. Deve indicar outra mesa para iniciar a duplicação.',
      );
    return { number: table.table_number, table };
  }

  /**
   * Stepping back from the prompt resolves instead of rejecting, and `place` then handles it as a
   * missing number. Any other error goes on to `reopen`.
   */
  private askNumber(): Promise<string> {
    return this.prompts
      .askTargetNumber(`Indique Nº da ${saleWord(this.settings)}?`)
      .catch((error: unknown) => {
        if (isCancelled(error)) return '';
        throw error;
      });
  }

  /** Home leads on to the sale that is asked for here. */
  private async goTo(number: number): Promise<void> {
    // Set before any navigation, so the number is there when home looks for it.
    this.nextSale.number.set(number);
    await this.dialogs.closeEverything();
    this.loaders.showSuccessMessage('Mesa duplicada com sucesso!');
    // When home is the current route already, the sale is asked for directly. From anywhere else,
    // home opens first and takes the number from `nextSale`.
    if (this.navService.isHomeRoute(this.router.url)) this.auth.gotoPosSale();
    else this.navService.gotoHome();
  }
}
