import { inject, Injectable } from '@angular/core';
import { isCancelled } from '../../core/cancelled';
import { TpaAction } from '../../core/enums';
import { DatesService } from '../../core/formats/dates.service';
import { isUnanswered } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { TpaTicket } from '../../core/records/tpa-ticket.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils';
import type { MoneyOutcome } from '../money-outcome.model';
import { verdictOf } from './answer.rules';
import {
  CardOperation,
  type CardOperationState,
  type CardOperationSteps,
  type CardOutcome,
} from './card-operation';
import { ANSWERS_WITHIN, INGENICO_ACTIONS } from './ingenico-actions.rules';
import type { IngenicoPoll, IngenicoReply } from './ingenico-reply.model';
import { IngenicoService } from './ingenico.service';
import { describeTransaction, findingOf, type LostPayment, transactionOf } from './last-transaction.rules';
import { LastTransactionService } from './last-transaction.service';
import { refundData, type RefundTicket } from './refund.rules';
import { TerminalDialog } from './terminal-dialog.service';
import { TerminalLine } from './terminal-line.service';
import { getTpaTicketObject } from './tpa-ticket.rules';

const POLL = { title: '', path: 'ingenico/poll' };
const AGENT_STATUS = { title: '', path: 'status/' };
const STATUS = INGENICO_ACTIONS[TpaAction.STATUS]!;
const INQUIRY = INGENICO_ACTIONS[TpaAction.INQUIRY_LAST_TRANSACTION]!;
const PURCHASE = INGENICO_ACTIONS[TpaAction.PURCHASE]!;
const CANCEL = INGENICO_ACTIONS[TpaAction.CANCEL_PURCHASE]!;
const REFUND = INGENICO_ACTIONS[TpaAction.REFUND]!;

const RECOVERY_SHOWN_FOR = 1000;
const SUCCESS_SHOWN_FOR = 1000;
/** Nobody stands at a terminal for longer. What moves his money is never ended for that: its answer may still come. */
const CUSTOMER_STAYS = 3 * 60_000;
/** Others may want to pay meanwhile. */
const LEAVE = 'Não Esperar';

/** A payment as it was begun; `before` comes from `LastTransactionService`. */
interface BegunPayment {
  amount: number;
  isPayBack?: boolean;
  since: Date;
  before?: string;
  isOthersTurn(): Promise<boolean>;
}

/** Takes and gives back the money of sales by card, and finds out what became of it when an answer was lost. */
@Injectable({ providedIn: 'root' })
export class CardPaymentsService {
  private readonly settings = inject(Settings);
  private readonly dates = inject(DatesService);
  private readonly dialog = inject(TerminalDialog);
  private readonly ingenico = inject(IngenicoService);
  private readonly known = inject(LastTransactionService);
  private readonly line = inject(TerminalLine);
  private readonly loaders = inject(LoadersService);

  /** Money that was asked for last: the answer may come when nobody waits for it any more. */
  private asked?: { since: Date; answer: Promise<IngenicoReply> };
  private underWay = 0;

  purchase(payment: BegunPayment): Promise<MoneyOutcome> {
    const { amount } = payment;
    const steps: CardOperationSteps = {
      ...this.stepsOf(payment),
      move: () => this.askForMoney(payment, PURCHASE, { amount }),
    };
    const operation: CardOperation = new CardOperation(steps, (state) =>
      this.show(state, this.ingenico.withAmount(PURCHASE.loading!, amount), () => void operation.cancel()),
    );
    return this.ended(operation.run(), PURCHASE);
  }

  /** The customer gets back what he paid with this ticket. */
  async refund(payment: BegunPayment, ticket: TpaTicket | null | undefined): Promise<MoneyOutcome> {
    const { amount } = payment;
    const known: RefundTicket = {
      refund_tpa: ticket?.tpa_id,
      refund_date: ticket?.transaction_date,
      refund_time: ticket?.transaction_time,
      refund_amount: amount,
    };
    const complete = refundData(known);
    const data =
      'title' in complete
        ? await this.ingenico.askIngenicoRefundData(known).catch((error: unknown) => {
            if (isCancelled(error)) return null;
            throw error;
          })
        : complete;
    if (!data) return { is: 'not-moved' };
    const steps = {
      ...this.stepsOf(payment),
      move: () => this.askForMoney(payment, REFUND, { ...data, amount }),
    };
    const operation: CardOperation = new CardOperation(steps, (state) =>
      this.show(
        state,
        this.ingenico.withAmount(REFUND.loading!, amount),
        () => void operation.cancel(),
        LEAVE,
      ),
    );
    return this.ended(operation.run(), REFUND);
  }

  /** What became of a payment, or of the giving back of one, that this till or another has left open. */
  lookUp(payment: BegunPayment): Promise<MoneyOutcome> {
    const operation: CardOperation = new CardOperation(this.stepsOf(payment), (state) =>
      this.show(state, '', () => void operation.cancel()),
    );
    const own = this.asked?.since.getTime() === payment.since.getTime() ? this.asked.answer : null;
    // Later, the terminal waits for the customer of another sale. A silent agent may still hand on what it was asked.
    const hasEnded = !this.underWay && Math.abs(Date.now() - payment.since.getTime()) > CUSTOMER_STAYS;
    return this.ended(operation.lookUp(hasEnded, own && own.catch(() => null)), {});
  }

  /** The operator has said that this money did not move, and may take it in another way: tells when it moves all the same. */
  async tellIfLate({ since, amount }: BegunPayment): Promise<void> {
    if (this.asked?.since.getTime() !== since.getTime()) return;
    if (verdictOf(await this.asked.answer.catch(() => null)) !== 'moved') return;
    await this.loaders.showAlert(
      'O TPA Terminou a Operação!',
      this.ingenico.withAmount('A operação foi feita depois de ter indicado o contrário:', amount) +
        '<br><br>A venda não conta com esse dinheiro. Por favor acerte-o com o cliente.',
    );
  }

  private askForMoney(
    { since }: BegunPayment,
    action: typeof PURCHASE,
    body: Record<string, unknown>,
  ): Promise<IngenicoReply> {
    this.underWay++;
    const answer = this.line.send(action, body).finally(() => this.underWay--);
    this.asked = { since, answer };
    return answer;
  }

  private stepsOf(payment: BegunPayment): CardOperationSteps {
    let latest = '';
    const isAlone = !this.settings.locationPosUseMultiStation;
    const lost: LostPayment = {
      ...payment,
      since: this.dates.getLocalDateTimeStr(true, payment.since),
      isAlone,
    };
    return {
      start: () => (this.ingenico.statusIsOpen() ? this.isAgentThere() : this.ingenico.ensurePeriod()),
      move: () => Promise.resolve({}),
      poll: () => this.line.send<IngenicoPoll>(POLL, {}, ANSWERS_WITHIN),
      ...(!payment.isPayBack && { cancel: () => this.line.send(CANCEL, {}, ANSWERS_WITHIN) }),
      isAlone,
      isOthersTurn: () => payment.isOthersTurn(),
      beginRecovery: (lost) => this.beginRecovery(lost),
      lastTransaction: async () => {
        latest = await this.known.read();
        return this.line.ask(INQUIRY);
      },
      findingOf: (last) => findingOf(transactionOf(last.data), { ...lost, latest }),
      giveBack: (accepted) => this.giveBack(accepted),
    };
  }

  /**
   * With its agent away, the customer's money would be in doubt although nobody has asked for it. The terminal itself takes
   * seconds to say how it is: it is only left to end what it was asked before, since it would refuse the payment meanwhile.
   */
  private async isAgentThere(): Promise<boolean> {
    const left = new Promise<false>((leave) =>
      this.dialog.pendingStatusModal(STATUS.loading!, () => leave(false), LEAVE),
    );
    try {
      const isThere = await Promise.race([this.line.ask(AGENT_STATUS).then(() => true), left]);
      if (!isThere) this.dialog.closeStatusModal();
      return isThere;
    } catch (error) {
      // A refusal is an answer, too.
      if (!isUnanswered(error)) return true;
      this.dialog.errorStatusModal(STATUS.error);
      return false;
    }
  }

  private show(state: CardOperationState, text: string, cancel?: () => void, cancelText?: string): void {
    if (state.is === 'waiting' && state.for === 'card')
      this.dialog.pendingStatusModal(text, cancel, cancelText);
    else if (state.is === 'recovering') this.dialog.pendingStatusModal(INQUIRY.loading!, cancel, LEAVE);
    else if (state.is === 'waiting') {
      const mayLeave = state.for === 'end';
      this.dialog.pendingStatusModal(
        state.for === 'customer' ? text : 'A Cancelar Operação!<br>Por Favor Aguarde...',
        mayLeave ? cancel : undefined,
        LEAVE,
      );
      if (!mayLeave) this.dialog.takeCancel();
    }
  }

  private async beginRecovery({ result, ticket }: IngenicoReply): Promise<boolean> {
    this.dialog.closeStatusModal();
    if (ticket) void this.ingenico.printTicket(ticket);
    const text = 'A Iniciar Modo de Recuperação...<br>Por Favor Aguarde.';
    await this.loaders.showWhile(text, () => delay(RECOVERY_SHOWN_FOR), { noDismiss: true });
    if (result === 97) return true;
    return this.loaders.confirmActionAlert(
      'Verifique a Ligação do TPA: OK?',
      'Antes de continuar a operação de recuperação, por favor verifique se o TPA está "EM SERVIÇO" e a Ligação OK.',
      { confirmText: 'Ligação TPA OK!' },
    );
  }

  private async giveBack({ data }: IngenicoReply): Promise<boolean> {
    this.dialog.closeStatusModal();
    await this.loaders.confirmActionAlert(
      'Modo: Talão de Recuperação',
      'Ao confirmar, iremos iniciar a devolução com o talão de recuperação',
      { color: 'warning', confirmText: 'Iniciar Devolução', hideCancel: true },
    );
    const left = new Promise<null>((leave) =>
      this.dialog.pendingStatusModal(REFUND.loading!.replace(':', '...'), () => leave(null), LEAVE),
    );
    const reply = await Promise.race([this.line.send(REFUND, data), left]).catch(() => null);
    if (verdictOf(reply) !== 'moved') return false;
    // Over the same amount, it would pass for the next payment.
    await this.known.remember(transactionOf(reply!.data));
    return true;
  }

  private async ended(
    running: Promise<CardOutcome>,
    { success, error = 'Pagamento Não Encontrado<br>no TPA!' }: { success?: string; error?: string },
  ): Promise<MoneyOutcome> {
    const outcome = await running;
    if (outcome.is === 'moved') {
      this.dialog.sucessStatusModal(success, SUCCESS_SHOWN_FOR);
      const { data, ticket } = outcome.reply;
      if (data || ticket) return { is: 'moved', ticket: getTpaTicketObject(outcome.reply, this.settings) };
      await this.known.forget();
      return { is: 'moved' };
    }
    if (outcome.is === 'unknown') {
      await this.known.forget();
      this.dialog.closeStatusModal();
      return { is: 'unknown', hint: describeTransaction(transactionOf(outcome.last?.data)) };
    }
    if (outcome.is === 'not-begun') return { is: 'not-moved' };
    if (outcome.reply?.result) this.ingenico.onErrorCode(outcome.reply);
    else this.dialog.errorStatusModal(error);
    return { is: 'not-moved' };
  }
}
