import { inject, Injectable } from '@angular/core';
import { html } from '../../core/formats/markup.rules';
import { cashMachineApi } from '../../core/http/neighbours.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import { Settings } from '../../core/session/settings';
import { UserRecordStore } from '../../core/session/user-record.store';
import { delay } from '../../core/utils';
import { CashPaymentsService } from '../../devices/cash-machine/cash-payments.service';
import { UnfinishedWorksService } from '../store/unfinished-works.service';

/** An operation of the cash machine that nobody wants any more. */
interface AbandonedCash {
  /** The machine's own number for it. */
  id: string;
  machine: string;
  /** As the operator reads it. */
  amount: string;
}

const ASKS_EVERY = 5000;

/**
 * Has the cash machine cancel what it was asked for before the connection broke. Until then it waits for that customer's
 * money, and no till can use it.
 */
@Injectable({ providedIn: 'root' })
export class AbandonedCashService {
  private readonly settings = inject(Settings);
  private readonly cash = inject(CashPaymentsService);
  private readonly loaders = inject(LoadersService);
  private readonly records = inject(UserRecordStore);
  private readonly works = inject(UnfinishedWorksService).of<AbandonedCash>('abandoned_cash', (left) =>
    this.abandon(left),
  );

  /** Settles as soon as it is written down: a till that is started anew goes on from there. */
  async abandon(operation: AbandonedCash): Promise<void> {
    await this.works.note(operation);
    void this.insist(operation);
  }

  private async insist(operation: AbandonedCash): Promise<void> {
    const { id, machine, amount } = operation;
    const session = this.records.session();
    while (machine === cashMachineApi(this.settings.terminalCashDrawerAddress)) {
      const end = await this.cash.cancelLeft(id);
      if (session.aborted) return;
      if (end === 'done') {
        void this.loaders.showAlert(
          'A Máquina Terminou a Operação!',
          html`A operação <b>${id}</b> de <b>${amount}</b> foi feita depois de ter indicado o contrário, e a
            venda não conta com esse dinheiro. Por favor acerte-o com o cliente.`,
        );
      }
      if (end) break;
      await delay(ASKS_EVERY);
    }
    await this.works.forget(operation);
  }
}
