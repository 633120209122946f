import { inject, Injectable } from '@angular/core';
import type { Status } from '../../components/status/sale-status-pos.component';
import { StatusService } from '../../components/status/status.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils';

/** What the operator sees while an order is on its way; nothing else can be touched until it is closed. */
export interface OrderProgress {
  close(): Promise<void>;
  failed(status: string, toast: string): Promise<void>;
  succeeded(): Promise<void>;
}

const SENDING = 'A Enviar Pedido...<br>Por Favor Aguarde.';

@Injectable({ providedIn: 'root' })
export class OrderProgressService {
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly statuses = inject(StatusService);

  open(): OrderProgress {
    return this.settings.terminalPosUseLayoutOrdersOffline ? this.inDialog() : this.besideTheSale();
  }

  private besideTheSale(): OrderProgress {
    const wait = this.loaders.presentLoadingMessage(SENDING, true, true);
    return {
      close: async () => wait.hide(),
      failed: async (_status, toast) => {
        wait.hide();
        this.loaders.showErrorMessage(toast);
      },
      succeeded: async () => wait.hide(),
    };
  }

  /** Each state stays long enough to be read by somebody on his way to the next table. */
  private inDialog(): OrderProgress {
    const dialog = this.statuses.open({ status: SENDING, color: 'warning', hideCancelTip: true });
    let isOpen = true;
    const close = async () => {
      if (!isOpen) return;
      isOpen = false;
      await dialog.close();
    };
    const end = async (ended: Partial<Status>, shownFor: number) => {
      if (!isOpen) return;
      dialog.show({ ...ended, loading: false });
      await delay(shownFor);
      await close();
    };
    return {
      close,
      failed: (status) => end({ status, color: 'danger', icon: 'close-circle-outline' }, 2000),
      succeeded: async () => {
        if (isOpen) await delay(1000);
        await end(
          { status: 'Pedido Concluído!', color: 'success', icon: 'checkmark-done-circle-outline' },
          1000,
        );
      },
    };
  }
}
