/*
 * Starts the payment application with an activity and translates its answer into a MoneyOutcome. A
 * payment passes the checks of device and amount first, then the application runs behind a wait
 * that can't be dismissed, and the rules next door read status and error from what comes back.
 * Refusals are shown to the operator before they are returned. Asking for a gratuity is a separate
 * step: its result has to be put into the payment by the caller.
 */
import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { type Activities, type ActivityResult, DEVICE_SHELL } from '../../core/platform/device-shell';
import { PlatformService } from '../../core/platform/platform.service';
import { Settings } from '../../core/session/settings';
import type { MoneyOutcome } from '../money-outcome.model';
import { endOf, errorText, type NetworkPayment, paymentActivity, resultOf } from './sibs.rules';

const UNAVAILABLE =
  'Pagamento SIBS não está disponível para este tipo de SMART POS.<br>Para mais informação por favor contacte o nosso suporte.';
const LOOK_THERE = 'Por favor confirme na aplicação de pagamentos do tablet.';

/** Takes the money of sales through the payment network's application, on Android devices that have it. */
@Injectable({ providedIn: 'root' })
export class NetworkPaymentsService {
  private readonly settings = inject(Settings);
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly platform = inject(PlatformService);
  private readonly shell = inject(DEVICE_SHELL);

  async purchase(payment: NetworkPayment): Promise<MoneyOutcome> {
    // Read once into a constant, so that the check below also holds inside the callback that
    // starts the application.
    const { activities } = this;
    if (!activities) return this.refused(UNAVAILABLE);
    // Written as a negation so that NaN is refused along with zero and negative amounts.
    if (!(payment.amount > 0)) return this.refused('Valor a Pagar deve ser maior que zero');
    const { isProduction } = this.platform;
    let answer: ActivityResult;
    try {
      answer = await this.loaders.showWhile(
        'A Processar Pagamento...<br>Por Favor Aguarde!',
        () => activities.startForResult(paymentActivity(payment, this.settings, isProduction)),
        { noDismiss: true },
      );
    } catch (error) {
      this.loaders.handleLoadingMessageError('Iniciar Pagamento com SIBS', error);
      // A rejected start counts as a payment that never began; doubt arises only from an answer
      // that came back.
      return { is: 'not-moved' };
    }
    const result = resultOf(answer);
    const end = endOf(result);
    if (end === 'paid') return { is: 'moved' };
    // Shown for an unknown end as well as for an unpaid one; the outcome returned below is what
    // tells them apart.
    this.loaders.handleLoadingMessageError('Erro no Pagamento SMARTPOS!', errorText(result), {
      rawTitle: true,
    });
    return end === 'unknown' ? { is: 'unknown', hint: LOOK_THERE } : { is: 'not-moved' };
  }

  /** The application can't be asked about earlier payments, nor to give one back: the cashier sees to it there. */
  byHand(isPayBack: boolean): MoneyOutcome {
    // No call to the application is made here, so the outcome stays unknown in both cases and just
    // the hint differs.
    return {
      is: 'unknown',
      hint: isPayBack
        ? 'Por favor faça a devolução na aplicação de pagamentos do tablet, e indique aqui como terminou.'
        : LOOK_THERE,
    };
  }

  /** In currency units; 0 when the customer gives none. */
  async askSibsPaymentGratuity(): Promise<number> {
    // The button for cancelling does not stop the payment: it leads on to the form for the
    // gratuity.
    const isWithout = await this.loaders.confirmActionAlert(
      'Confirma Pagamento SMARTPOS?',
      'Ao confirmar, o montante será enviado e cobrado no seu dispositivo.',
      { confirmText: 'Confirmo', cancelText: 'Incluir Gratificação' },
    );
    if (isWithout) return 0;
    const values = await this.forms
      .open({
        title: 'Indique Gratificação do Cliente',
        formButtonText: 'Confirmar',
        fields: [{ fields: [{ id: 'gratuity', type: 'number', label: 'Gratificação', min: 0, max: 100 }] }],
      })
      .catch(() => ({ gratuity: 0 }));
    // An empty or unreadable entry counts as 0, just as stepping back from the form does.
    return Number(values['gratuity']) || 0;
  }

  /**
   * Undefined unless the program runs on Android inside the native shell and that shell can start
   * activities; purchase tests for this before anything else.
   */
  private get activities(): Activities | undefined {
    const { isAndroid, isNativeShell } = this.platform;
    return isAndroid && isNativeShell ? this.shell?.activities : undefined;
  }

  private refused(why: string): MoneyOutcome {
    this.loaders.handleLoadingMessageError('Pagamento Cancelado', why);
    return { is: 'not-moved' };
  }
}
