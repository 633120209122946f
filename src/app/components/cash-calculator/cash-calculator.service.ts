import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { CashCalculatorModalPage } from './cash-calculator.page';

export interface CashCountRequest {
  title: string;
  submitText: string;
  /** Sends the total while the counter is dead to touches. It stays open with its counts when this answers false or fails. */
  confirm?: (total: number) => boolean | void | Promise<boolean | void>;
}

@Injectable({ providedIn: 'root' })
export class CashCalculatorService {
  private readonly dialogs = inject(Dialogs);
  private readonly loaders = inject(LoadersService);

  /** Has the cash of a drawer counted, once; rejects with `Cancelled` when the operator leaves without a total. */
  async open({ title, submitText, confirm }: CashCountRequest): Promise<number> {
    let result: number | null = null;
    let hasCounts = false;
    const dialog = this.dialogs.open(CashCalculatorModalPage, {
      label: title,
      inputs: { title, submitText },
      cssClass: 'modal-large',
      mayLeave: () =>
        !hasCounts ||
        this.loaders.confirmActionAlert(
          'Sair do Contador?',
          'As quantidades já contadas irão ser perdidas.',
          {
            color: 'danger',
            confirmText: 'Sair',
          },
        ),
      on: {
        hasCounts: (has) => (hasCounts = has),
        submitClick: async (total) => {
          if (dialog.busy() || result !== null) return;
          const accepted = await dialog.whileBusy(async () => (await confirm?.(total)) !== false);
          if (!accepted) return;
          result = total;
          await dialog.close();
        },
        dismiss: () => void dialog.close(),
      },
    });
    await dialog.closed;
    if (result === null) throw new Cancelled();
    return result;
  }
}
