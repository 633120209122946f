import { inject, Injectable, signal } from '@angular/core';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { SaleStatusPosComponent, type Status } from './sale-status-pos.component';

export interface StatusDialog {
  /** Changes what is given and leaves the rest. */
  show(change: Partial<Status>): void;
  close(): Promise<void>;
  /** Settles when the dialog has gone, however it went. */
  readonly closed: Promise<unknown>;
}

const START: Status = {
  status: 'A Processar...<br>Por Favor Aguarde',
  color: 'white',
  loading: true,
  icon: '',
  cancel: false,
  cancelText: 'Cancelar Operação',
  hideCancelTip: false,
  isInTheWay: true,
};

/** Shows how far a long operation has come: an order on its way, a card terminal at work. */
@Injectable({ providedIn: 'root' })
export class StatusService {
  private readonly dialogs = inject(Dialogs);

  open(first: Partial<Status> = {}, onCancel?: () => void): StatusDialog {
    const state = signal({ ...START, ...first });
    let stepAside!: () => void;
    const onlyTells = new Promise<void>((resolve) => (stepAside = resolve));
    const dialog = this.dialogs.open(SaleStatusPosComponent, {
      label: 'Estado da Operação',
      cssClass: 'modal-status',
      inputs: { state },
      on: { cancelClick: () => onCancel?.(), dismiss: () => void dialog.close() },
      onlyTells,
      // A tap beside it closes it only while it says so.
      mayLeave: () => !state().cancel && !state().hideCancelTip,
    });
    return {
      show: (change) => {
        state.update((now) => ({ ...now, ...change }));
        if (change.isInTheWay === false) stepAside();
      },
      close: () => dialog.close(),
      closed: dialog.closed,
    };
  }
}
