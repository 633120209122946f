import { inject, Injectable } from '@angular/core';
import type { Status } from '../../components/status/sale-status-pos.component';
import { type StatusDialog, StatusService } from '../../components/status/status.service';

const DONE_FOR = 4000;
const FAILED_FOR = 10_000;

/** What the card terminal is doing, in one dialog for the whole till: each operation takes over the one before. */
@Injectable({ providedIn: 'root' })
export class TerminalDialog {
  private readonly statuses = inject(StatusService);
  private dialog: StatusDialog | null = null;
  private timer?: ReturnType<typeof setTimeout>;
  private cancel?: () => void;

  /** Without `cancel`, a tap beside it puts the dialog away; the terminal goes on. */
  pendingStatusModal(status: string, cancel?: () => void, cancelText = 'Cancelar Operação'): void {
    this.cancel = cancel;
    this.show({ status, color: 'warning', loading: true, icon: '', cancel: Boolean(cancel), cancelText });
  }

  /** The operator can't stop what the terminal does now, nor look away from it. */
  takeCancel(): void {
    this.change({ cancel: false, hideCancelTip: true });
  }

  sucessStatusModal(status = 'Operação Concluída!', shownFor = DONE_FOR): void {
    this.end({ status, color: 'success', icon: 'checkmark-circle-outline' }, shownFor);
  }

  errorStatusModal(status = 'Operação Falhou!'): void {
    this.end({ status, color: 'danger', icon: 'close-circle-outline' }, FAILED_FOR);
  }

  closeStatusModal(): void {
    clearTimeout(this.timer);
    const dialog = this.dialog;
    this.dialog = null;
    void dialog?.close();
  }

  private end(status: Partial<Status>, shownFor: number): void {
    this.show({ ...status, loading: false, cancel: false });
    this.timer = setTimeout(() => this.closeStatusModal(), shownFor);
  }

  private show(status: Partial<Status>): void {
    clearTimeout(this.timer);
    if (this.dialog) return this.change({ hideCancelTip: false, ...status });
    const dialog = this.statuses.open(status, () => this.cancel?.());
    this.dialog = dialog;
    void dialog.closed.then(() => {
      if (this.dialog !== dialog) return;
      clearTimeout(this.timer);
      this.dialog = null;
    });
  }

  private change(status: Partial<Status>): void {
    this.dialog?.show(status);
  }
}
