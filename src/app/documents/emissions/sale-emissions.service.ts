import { inject, Injectable, type OutputEmitterRef, type Type } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { ConsultDocsType } from '../../core/enums';
import { later } from '../../core/later';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { PermissionsService } from '../../core/rights/permissions.service';
import { ConsultDocsService } from '../consult-docs.service';

interface EmissionDialog {
  pk: unknown;
  dismiss: OutputEmitterRef<void>;
}

const receipts = later(() => import('./emit-receipts.component').then((file) => file.EmitReceiptsComponent));
const creditNotes = later(() =>
  import('./emit-credit-notes.component').then((file) => file.EmitCreditNotesComponent),
);

/** Makes documents from others. Each settles when its dialog is closed, and rejects with `Cancelled` without the right. */
@Injectable({ providedIn: 'root' })
export class SaleEmissionsService {
  private readonly consultDocs = inject(ConsultDocsService);
  private readonly dialogs = inject(Dialogs);
  private readonly permissions = inject(PermissionsService);

  /** The operator chooses the invoice that is paid now. */
  async emitReceipt(): Promise<void> {
    const { item } = await this.consultDocs.gotoConsultDocs(ConsultDocsType.emit_receipts);
    await this.showEmitReceiptModal(Number(item));
  }

  /** The operator chooses the sale of which something comes back. */
  async emitCreditNote(): Promise<void> {
    const { item } = await this.consultDocs.gotoConsultDocs(ConsultDocsType.emit_creditnotes);
    await this.showEmitCreditNoteModal(Number(item));
  }

  showEmitReceiptModal(pk: number): Promise<void> {
    return this.open(receipts(), 'Emitir Recibo', pk, this.permissions.hasPermissionNewReceipt());
  }

  showEmitCreditNoteModal(pk: number): Promise<void> {
    return this.open(
      creditNotes(),
      'Emitir Devolução/Troca',
      pk,
      this.permissions.hasPermissionNewCreditNote(),
    );
  }

  private async open(
    type: Promise<Type<EmissionDialog>>,
    label: string,
    pk: number,
    isAllowed: boolean,
  ): Promise<void> {
    if (!isAllowed) throw new Cancelled();
    const dialog = this.dialogs.open(type, {
      label,
      cssClass: 'modal-large',
      backdropDismiss: false,
      inputs: { pk },
      on: { dismiss: () => void dialog.close() },
    });
    await dialog.closed;
  }
}
