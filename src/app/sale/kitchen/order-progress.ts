import { inject, Injectable } from '@angular/core';
import type { Status } from '../../components/status/sale-status-pos.component';
import { StatusService } from '../../components/status/status.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import { delay, inTime } from '../../core/utils';

/** What the operator sees while an order is on its way; nothing else can be touched until it is closed. */
export interface OrderProgress {
  close(): Promise<void>;
  failed(status: string, toast: string): Promise<void>;
  /** It is stored. Why a ticket has to wait, the operator reads beside this. */
  sent(isPrinted: Promise<boolean>): Promise<void>;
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
      sent: async () => wait.hide(),
    };
  }

  /**
   * Each state stays long enough to be read by somebody on his way to the next table. Once the order is stored, whoever
   * goes on needn't wait for that. Why a ticket doesn't come out he then reads all the same, in an alert of its own.
   */
  private inDialog(): OrderProgress {
    const dialog = this.statuses.open({ status: SENDING, color: 'warning', hideCancelTip: true });
    const isRead = delay(1000);
    let isHeld = true;
    /** What the order comes to first counts. */
    const letGo = () => {
      const wasHeld = isHeld;
      isHeld = false;
      return wasHeld;
    };
    const end = async (ended: Partial<Status>, shownFor: number) => {
      dialog.show({ ...ended, loading: false });
      await delay(shownFor);
      await dialog.close();
    };
    const fail = (status: string) => end({ status, color: 'danger', icon: 'close-circle-outline' }, 2000);
    const tellEnd = async (isPrinted: Promise<boolean>) => {
      const [isHeard] = await Promise.all([inTime(isPrinted, 1000, true), isRead]);
      const done = { status: 'Pedido Concluído!', color: 'success', icon: 'checkmark-done-circle-outline' };
      await (isHeard ? end(done, 1000) : fail('Impressão do Pedido Falhou!'));
    };
    return {
      close: async () => {
        if (letGo()) await dialog.close();
      },
      failed: async (status) => {
        if (letGo()) await fail(status);
      },
      sent: async (isPrinted) => {
        if (!letGo()) return;
        dialog.show({ isInTheWay: false });
        void tellEnd(isPrinted);
      },
    };
  }
}
