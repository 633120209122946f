import { inject, Injectable } from '@angular/core';
import { FormsService } from '../../components/forms/forms.service';
import { TpaAction, TpaResultCodeNumber } from '../../core/enums';
import { RendersService } from '../../core/formats/renders.service';
import { Failure, isFailure } from '../../core/http/failure.rules';
import type { BusyHandle } from '../../core/overlays/busy-indicator';
import { LoadersService } from '../../core/overlays/loaders.service';
import { AuthService } from '../../core/session/auth.service';
import { delay } from '../../core/utils';
import { Agent } from '../agent/agent';
import { INGENICO_ACTIONS, IngenicoAction, ingenicoResultMessage } from './ingenico-actions.rules';
import { refundData, RefundData, refundFields, RefundTicket } from './refund.rules';

/** What the card terminal answers; a `result` other than 0 says why it did nothing. */
export interface IngenicoReply {
  result?: number;
  ticket?: string;
  data?: Record<string, unknown>;
}

const PATIENCE = 20_000;
const NO_ANSWER = 'TPA Sem Resposta!';
const UNKNOWN_OUTCOME =
  'Não sabemos se a operação foi efectuada. Consulte a Última Transacção no TPA antes de repetir.';

/** The card terminal, reached through the device agent. */
@Injectable({ providedIn: 'root' })
export class IngenicoService {
  private readonly agent = inject(Agent);
  private readonly authService = inject(AuthService);
  private readonly formsService = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly renders = inject(RendersService);

  readonly apiIngenico = INGENICO_ACTIONS;

  /** Shows what happens, failures too. `quiet` leaves out all but refusals of the terminal and money that nobody knows about. */
  async ingenicoAction(
    action: TpaAction,
    data: Record<string, unknown> = {},
    quiet = false,
  ): Promise<IngenicoReply> {
    const command = this.apiIngenico[action];
    if (!command?.path) {
      return this.fail('Comando a TPA Indisponível', {
        kind: 'refused',
        message: 'Por favor consulte a lista de comandos disponíveis ao TPA e tente novamente.',
      });
    }
    const { money, loading, success = 'Operação Concluída!', error: failed = 'Operação Falhou!' } = command;
    const wait = loading && !quiet ? this.showWaiting(loading, Number(data['amount'])) : undefined;

    let reply: IngenicoReply;
    try {
      reply = (await this.ask(command, data)) ?? {};
    } catch (error) {
      const isUnknown = money && !(isFailure(error) && error.code !== undefined);
      // A broken connection says nothing about money that may already have moved.
      if (isUnknown) return this.fail(NO_ANSWER, { kind: 'unanswered', message: UNKNOWN_OUTCOME });
      if (quiet) throw error;
      return this.fail(failed, error);
    } finally {
      wait?.hide();
    }
    if (reply.result) {
      const message = ingenicoResultMessage(reply.result);
      // The terminal itself does not know how the payment ended.
      if (money && reply.result in TpaResultCodeNumber)
        return this.fail(NO_ANSWER, { kind: 'unanswered', message, code: reply.result });
      return this.fail(failed, { kind: 'refused', message, code: reply.result });
    }
    if (loading && !quiet) this.loaders.showSuccessMessage(inOneLine(success));
    return reply;
  }

  /** Asks which payment is given back; rejects with `Cancelled` when the form is left. */
  async askIngenicoRefundData(earlier: RefundTicket = {}): Promise<RefundData> {
    const terminal = earlier.refund_tpa || this.authService.terminalTpaPaymentSystemAddress;
    let data: RefundData | null = null;
    await this.formsService.open({
      title: 'Indique os Dados do Talão a Devolver',
      cssClass: 'modal-large',
      fields: [{ fields: refundFields({ ...earlier, refund_tpa: terminal }) }],
      confirm: (values) => {
        const checked = refundData({
          ...(values as RefundTicket),
          refund_amount: this.renders.getFloat(values['refund_amount']),
        });
        if ('title' in checked) {
          this.loaders.handleLoadingMessageError(checked.title, checked.message, { rawTitle: true });
          return false;
        }
        data = checked;
        return true;
      },
    });
    return data!;
  }

  private ask(command: IngenicoAction, data: Record<string, unknown>): Promise<IngenicoReply | null> {
    const path = command.path!;
    // A payment lasts as long as the customer takes.
    const manner = { within: 0 };
    const reply =
      command.method === 'post'
        ? this.agent.post<IngenicoReply | null>('devices', path, { ...command.data, ...data }, manner)
        : this.agent.get<IngenicoReply | null>('devices', path, {}, manner);
    if (!command.timeout) return reply;
    const tooLate: Failure = { kind: 'unanswered', message: 'Falhou Comunicação com TPA' };
    return Promise.race([reply, delay(PATIENCE).then(() => Promise.reject(tooLate))]);
  }

  private showWaiting(text: string, amount: number): BusyHandle {
    const title = inOneLine(text);
    const sum = amount > 0 ? ` ${this.renders.renderFormatCurrency(amount)}` : '';
    return this.loaders.presentLoadingMessage(`${title}${sum}<br>Por Favor Aguarde.`, true, true);
  }

  private fail(title: string, failure: unknown): never {
    this.loaders.handleLoadingMessageError(inOneLine(title), failure, { rawTitle: true });
    throw failure;
  }
}

/** The texts are broken for the narrow display of a status; titles run on. */
const inOneLine = (text: string) => text.replaceAll('<br>', ' ');
