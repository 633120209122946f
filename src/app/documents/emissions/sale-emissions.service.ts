/*
 * Opens the dialog that makes a receipt, credit note, sale or gift ticket out of an existing
 * document. The public methods put what is to be made and the source's id into an order, ask for
 * the matching right, and hand both to one private opener, which refuses or shows the same screen
 * for all of them. Two entry points first send the operator to a list and go on with the row
 * chosen there.
 */
import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { ConsultDocsType } from '../../core/enums';
import { later } from '../../core/later';
import { Dialogs } from '../../core/overlays/dialogs.service';
import type { DocumentLine } from '../../core/records/document.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { ConsultDocsService } from '../consult-docs.service';
import type { EmissionOrder } from './desk-for';
import type { ConvertedKind } from './emission.rules';

/**
 * The dynamic import lets the dialog's code be loaded apart from this service; `screen()` is
 * called only after the right has been checked.
 */
const screen = later(() => import('./emission.component').then((file) => file.EmissionComponent));

/** Makes documents from others. Each settles when its dialog is closed, and rejects with `Cancelled` without the right. */
@Injectable({ providedIn: 'root' })
export class SaleEmissionsService {
  private readonly consultDocs = inject(ConsultDocsService);
  private readonly dialogs = inject(Dialogs);
  private readonly permissions = inject(PermissionsService);
  private readonly settings = inject(Settings);

  /** The operator chooses the invoice that is paid now. */
  async emitReceipt(): Promise<void> {
    // If this rejects, no dialog follows. `Number` turns the chosen item into the numeric id that
    // the order takes.
    const { item } = await this.consultDocs.gotoConsultDocs(ConsultDocsType.emit_receipts);
    await this.showEmitReceiptModal(Number(item));
  }

  /** The operator chooses the sale of which something comes back. */
  async emitCreditNote(): Promise<void> {
    const { item } = await this.consultDocs.gotoConsultDocs(ConsultDocsType.emit_creditnotes);
    await this.showEmitCreditNoteModal(Number(item));
  }

  showEmitReceiptModal(id: number): Promise<void> {
    return this.open({ makes: 'receipt', id }, this.permissions.hasPermissionNewReceipt());
  }

  showEmitCreditNoteModal(id: number): Promise<void> {
    return this.open({ makes: 'credit-note', id }, this.permissions.hasPermissionNewCreditNote());
  }

  /** From an order, an estimate, a guide or a reservation. */
  showEmitSaleModal(id: number, source: ConvertedKind): Promise<void> {
    return this.open({ makes: `sale-of-${source}`, id }, this.permissions.hasPermissionSales());
  }

  showEmitGiftTicketModal(id: number, lines: readonly DocumentLine[]): Promise<void> {
    // Where the setting is off the right isn't even asked, and the call rejects just as it does
    // without the right.
    const isOffered = this.settings.locationUsePosGiftTicket;
    return this.open(
      { makes: 'gift-ticket', id, lines },
      isOffered && this.permissions.hasPermissionPosPrintOfferTickets(),
    );
  }

  private async open(order: EmissionOrder, isAllowed: boolean): Promise<void> {
    // Thrown inside an async method, so callers get a rejected promise and no exception at the
    // call itself.
    if (!isAllowed) throw new Cancelled();
    // The dismiss handler uses the constant that this statement assigns, so it may only run after
    // `open` has returned.
    const dialog = this.dialogs.open(screen(), {
      label: 'Emitir Documento',
      cssClass: 'modal-large',
      backdropDismiss: false,
      inputs: { order },
      on: { dismiss: () => void dialog.close() },
    });
    // Callers learn that the dialog has closed, not whether a document was made in it.
    await dialog.closed;
  }
}
