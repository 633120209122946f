import { inject, Injectable } from '@angular/core';
import { NumpadService } from '../components/numpad/numpad.service';
import { RendersService } from '../core/formats/renders.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { Settings } from '../core/session/settings';
import { succeeds } from '../core/utils';
import { CompleteFiguresService } from '../offline/complete-figures.service';
import { isTooMuchMoney, typedAmount } from './tills-pos.rules';

interface AmountQuestion<T> {
  field: string;
  text: string;
  preset?: number;
  formButtonText?: string;
  /** Without "Cancelar", a failure is the way out of the numpad; else it stays open with what was typed. */
  useDismiss?: boolean;
  send: (amount: number) => Promise<T>;
}

/** What the operator waits for at the cloud service. */
@Injectable({ providedIn: 'root' })
export class TillRequests {
  private readonly settings = inject(Settings);
  private readonly figures = inject(CompleteFiguresService);
  private readonly loaders = inject(LoadersService);
  private readonly numpad = inject(NumpadService);
  private readonly renders = inject(RendersService);

  /** `action` names the wait and the failure; once the operator has read why, it was cancelled for the caller. */
  send<T>(action: string, request: () => Promise<T>, doing = `A ${action}`): Promise<T> {
    return this.loaders
      .showWhile(`${doing}...<br>Por Favor Aguarde.`, request, { noDismiss: true })
      .catch(this.loaders.explain(action));
  }

  /** The same for figures, in which no sale may be missing: of one till's `session`, or of all. */
  read<T>(action: string, request: () => Promise<T>, session?: number | string): Promise<T> {
    return this.figures.ask(() => this.send(action, request), { session });
  }

  /** False once the operator has read that no till holds so much. */
  async isBelievable(amount: number): Promise<boolean> {
    if (!isTooMuchMoney(amount, this.settings.currencyNumDecimals)) return true;
    await this.loaders.showAlert(
      'Valor Demasiado Alto!',
      'Nenhuma caixa tem tanto dinheiro. Verifique o valor e indique-o de novo.',
    );
    return false;
  }

  /** Ends with the reply to the one amount that was taken: nothing is sent twice, and nothing is sent that is no amount. */
  async askAmount<T>({ field, text, preset = 0, send, ...keys }: AmountQuestion<T>): Promise<T> {
    const decimals = this.settings.currencyNumDecimals;
    const { useDismiss = true } = keys;
    let sent: Promise<T> | undefined;
    await this.numpad.open({
      ...keys,
      options: [{ field, text, type: 'currency', decimals }],
      data: { [field]: preset },
      confirm: async (values) => {
        const amount = typedAmount(values[field], (typed) => this.renders.getMoney(typed));
        if (amount === null) {
          await this.loaders.showAlert(
            'Valor Inválido!',
            'Indique um valor em dinheiro, por exemplo 50 ou 12,50.',
          );
          return false;
        }
        if (!(await this.isBelievable(amount))) return false;
        sent = send(this.renders.roundValue(amount, decimals));
        return (await succeeds(sent)) || !useDismiss;
      },
    });
    return sent!;
  }
}
