/*
 * Opens the cash counter as a dialog and turns its events into one promise for the total. The page
 * reports whether anything is counted, which decides if leaving needs a confirmation; its
 * submitted total goes to `dialogAnswer`, together with the caller's optional `confirm`.
 */
import { inject, Injectable } from '@angular/core';
import { type Confirm, dialogAnswer } from '../../core/overlays/dialog-answer';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { CashCalculatorModalPage } from './cash-calculator.page';

interface CashCountRequest {
  title: string;
  submitText: string;
  /** Sends the total while the counter is dead to touches. */
  confirm?: Confirm<number>;
}

@Injectable({ providedIn: 'root' })
export class CashCalculatorService {
  private readonly dialogs = inject(Dialogs);
  private readonly loaders = inject(LoadersService);

  /** Has the cash of a drawer counted, once; rejects with `Cancelled` when the operator leaves without a total. */
  open({ title, submitText, confirm }: CashCountRequest): Promise<number> {
    let hasCounts = false;
    // Evaluated at each attempt to leave: true at once while nothing is counted, otherwise the
    // result of the alert.
    const mayLeave = () =>
      !hasCounts ||
      this.loaders.confirmActionAlert('Sair do Contador?', 'As quantidades já contadas irão ser perdidas.', {
        color: 'danger',
        confirmText: 'Sair',
      });
    return dialogAnswer<number>(
      (answer) => {
        const dialog = this.dialogs.open(CashCalculatorModalPage, {
          label: title,
          inputs: { title, submitText },
          cssClass: 'modal-large',
          mayLeave,
          on: {
            hasCounts: (has) => (hasCounts = has),
            submitClick: answer,
            // `dialog` is assigned only when `open` returns, so this handler relies on being
            // called later than that.
            dismiss: () => void dialog.close(),
          },
        });
        return dialog;
      },
      { confirm },
    );
  }
}
