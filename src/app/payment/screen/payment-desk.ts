import { computed, DestroyRef, effect, inject, Injectable, signal } from '@angular/core';
import { NumpadService } from '../../components/numpad/numpad.service';
import { Cancelled, isCancelled } from '../../core/cancelled';
import { PaymentMechanism, SaleAction } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PaymentMethod } from '../../core/records/payment.model';
import type { PrintOptions } from '../../core/records/print-options.model';
import type { OpenCharge, PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { findByField } from '../../core/utils/values.rules';
import { devicePayments } from '../../sale/device-money/device-money.rules';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { SaleService } from '../../sale/sale.service';
import { saleWord } from '../../sale/store/sale-names.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { SentSalesService } from '../../sale/store/sent-sales.service';
import { type ChargeEnd, ChargesService } from '../charging/charges.service';
import { Closing } from '../closing/closing';
import { ClosingChecksService } from '../closing/closing-checks.service';
import type { EarlierAttempt } from '../closing/earlier-attempt.rules';
import { EarlierDocumentService } from '../closing/earlier-document.service';
import { mayBeIssued, PAYMENTS_GONE } from '../closing/failure-texts.rules';
import { FinalizeService } from '../closing/finalize.service';
import type { PaymentOutcome } from '../payment-outcome.model';
import { TotalDisplayService } from './total-display.service';
import {
  canFinalize,
  findPayment,
  isPaidAtClose,
  LARGEST_AMOUNT,
  paidBy,
  paymentsStillFit,
  printsAfterDevice,
  restAfter,
} from '../payments.rules';
import { SalePaymentsService } from '../sale-payments.service';

/**
 * `storing`: the sale is read or stored as it was touched, and nothing is asked. `committed`: money or a document is on its
 * way, and leaving would lose sight of it.
 */
type DeskState = 'ready' | 'storing' | 'working' | 'committed' | 'over';

/**
 * The sale that is being paid, and what the payment screen does to it. One thing at a time: one touch waits while a payment
 * is only being stored, all others are dropped.
 */
@Injectable()
export class PaymentDesk {
  private readonly settings = inject(Settings);
  private readonly charges = inject(ChargesService);
  private readonly checks = inject(ClosingChecksService);
  private readonly display = inject(TotalDisplayService);
  private readonly earlier = inject(EarlierDocumentService);
  private readonly finalizing = inject(FinalizeService);
  private readonly loaders = inject(LoadersService);
  private readonly numpad = inject(NumpadService);
  private readonly payments = inject(SalePaymentsService);
  private readonly prints = inject(SalePrintsService);
  private readonly prompts = inject(SalePromptsService);
  private readonly renders = inject(RendersService);
  private readonly saleService = inject(SaleService);
  private readonly sentSales = inject(SentSalesService);
  private readonly storage = inject(SaleStorageService);

  private readonly current = signal<PosSale | null>(null);
  private readonly state = signal<DeskState>('ready');
  private readonly closing = new Closing();
  private settle: (outcome: PaymentOutcome) => void = () => undefined;
  /** With the payment that is being stored: for the eye only. */
  private readonly expected = signal<PosSale | null>(null);
  /** Tells the touch that waits whether its turn has come, or it is dropped. */
  private next: ((isItsTurn: boolean) => void) | null = null;

  readonly sale = computed(() => this.expected() ?? this.current());
  readonly options = signal<PrintOptions>(this.prints.getPrintData());
  readonly isBusy = computed(() => this.state() !== 'ready');
  /** A touch counts, at once or in a moment. */
  readonly takesTouches = computed(() => ['ready', 'storing'].includes(this.state()));

  constructor() {
    // A device may go on when the screen has gone, as after a refused session: what it takes is stored, no more.
    inject(DestroyRef).onDestroy(() => this.enter('over'));
    // Whoever has read something since he touched "Fechar Conta" may want something else.
    effect(() => this.loaders.alerts.current() && this.tellNext(false));
  }

  /** Settles when nothing more is to be done on the screen. */
  open(sale: PosSale): Promise<PaymentOutcome> {
    void this.begin(sale);
    return new Promise((resolve) => (this.settle = resolve));
  }

  /** Another part of the same table. */
  async changeTo(sale: PosSale): Promise<void> {
    if (!(await this.isItsTurn())) return;
    this.options.set(this.prints.getPrintData());
    await this.begin(sale);
  }

  leave(outcome: PaymentOutcome = { is: 'cancelled' }): void {
    if (this.state() !== 'committed') this.end(outcome);
  }

  /**
   * Runs an action that stores the sale itself. Payments that were for another document, or another total, go.
   * `storesAtOnce`: it asks nothing before, so one touch may wait for it.
   */
  async change(action: (sale: PosSale) => Promise<unknown>, storesAtOnce = false): Promise<void> {
    await this.once(async (before) => {
      if (storesAtOnce) this.enter('storing');
      await action(before);
      const after = await this.read();
      if (after.open_charge) return this.finishCharge(after, after.open_charge);
      if (paymentsStillFit(before, after, this.settings)) return;
      await this.keep(this.payments.removePosSalePayments(after));
      await this.loaders.showAlert(PAYMENTS_GONE.title, PAYMENTS_GONE.text, { color: 'warning' });
    });
  }

  /**
   * Whether a touch counts, now or once a payment is stored. For what is asked beside the desk: a payment that begins by
   * itself meanwhile would close the sale without the answer.
   */
  async isItsTurn(): Promise<boolean> {
    let isItsTurn = false;
    await this.once(async () => void (isItsTurn = true));
    return isItsTurn;
  }

  /** Changes the sale and keeps its payments. */
  async save(
    ask: (sale: PosSale) => Promise<(newest: PosSale) => PosSale>,
    action: SaleAction,
  ): Promise<void> {
    await this.once(async (sale) => {
      const change = await ask(sale);
      await this.keep(this.saleService.changePosSale(sale, change, action));
    });
  }

  /** For what is still due or, with `takesOver`, in place of all that the cashier has taken himself. */
  addPayment(method: number, takesOver = false): Promise<unknown> {
    return this.once(() => this.pay(method, takesOver));
  }

  removePayment(method: number): Promise<unknown> {
    return this.once((sale) => this.keep(this.payments.removePosSalePayment(sale, method)));
  }

  /** The device gives back what it has taken. */
  payBack(method: number): Promise<unknown> {
    return this.once(async (sale) => {
      const payment = findPayment(sale, method);
      const device = this.payments.deviceOf(method);
      if (!payment || !device) return;
      const isSent = await this.sentSales.has(sale);
      const isSure = await this.loaders.confirmActionAlert(
        'Tem a certeza que pretende devolver?',
        html`Ao confirmar, o total recebido será devolvido ao cliente.<br />Valor a Devolver:
          <b>${payment._amount_received_currency}</b>` + (isSent ? mayBeIssued(sale) : ''),
        { color: 'danger' },
      );
      if (!isSure) return;
      await this.charging(() => this.charges.payBack(sale, payment, device));
    });
  }

  /** What the customer has handed over. */
  editPayment(method: number): Promise<unknown> {
    return this.once(async (sale) => {
      const payment = findPayment(sale, method);
      if (!payment) return;
      const decimals = this.settings.currencyNumDecimals;
      const { amount_received_currency } = await this.numpad.open({
        options: [{ field: 'amount_received_currency', type: 'currency', text: 'Valor Recebido', decimals }],
        data: { amount_received_currency: payment.amount_received_currency },
      });
      const amount = this.renders.round2Currency(this.renders.getMoney(amount_received_currency) || 0);
      if (amount < 0 || amount > LARGEST_AMOUNT) {
        await this.loaders.showAlert('Valor Inválido!', 'Por favor verifique o valor recebido.');
        return;
      }
      const rest = this.renders.round2Currency(restAfter(sale, method, amount));
      const givesChange = findByField(this.settings.paymentMethods, 'id', method)?.can_use_cash_change;
      if (rest < 0 && !givesChange) {
        await this.loaders.showAlert('Não pode gerar troco!', 'Este método de pagamento não permite trocos.');
        return;
      }
      await this.keep(
        this.payments.updatePosSalePayment(sale, { ...payment, amount_received_currency: amount }),
      );
      await this.tipWithChange(method);
    });
  }

  async editTip(): Promise<void> {
    await this.save(async ({ amount_tip, amount_cash_change: change }) => {
      const tip = await this.prompts.askAmountTipModal(amount_tip || change, change);
      return (newest) => ({ ...newest, amount_tip: tip });
    }, SaleAction.add_amount_tip);
  }

  setPaymentTerm(term: number | null): Promise<void> {
    return this.save(
      async () => (newest) => ({ ...newest, payment_term: term }),
      term ? SaleAction.add_payment_term : SaleAction.remove_payment_term,
    );
  }

  finalize(print: boolean): Promise<unknown> {
    return this.once(() => this.close(print));
  }

  private begin(given: PosSale): Promise<unknown> {
    this.show(given);
    return this.once(async () => {
      this.enter('storing');
      const sale = await this.read();
      if (sale.open_charge) return this.finishCharge(sale, sale.open_charge);
      // Beside what a device has taken, the rest stays too: together they were the payment.
      if (devicePayments(sale, this.settings).length) return this.closeIfPaid();
      if (sale.payments.length) await this.keep(this.payments.removePosSalePayments(sale));
      const method = this.automaticMethod();
      if (method && isPaidAtClose(sale)) await this.pay(method.id);
    });
  }

  /** Chosen for the whole company: at a terminal without a cash machine, each payment would begin with its error. */
  private automaticMethod(): PaymentMethod | null {
    const { posAutoPaymentMethodId, posPaymentMethods, terminalHasCashMachine } = this.settings;
    const method = findByField(posPaymentMethods, 'id', posAutoPaymentMethodId);
    const isOfMachine = method && this.payments.deviceOf(method.id) === 'cash-machine';
    return isOfMachine && !terminalHasCashMachine ? null : method;
  }

  /** As it is stored. */
  private async read(): Promise<PosSale> {
    const given = this.current()!;
    const stored = await this.storage.getPosSale(given).catch((error: unknown) => {
      // Nobody knows what a device has taken for it: the copy in hand may not be paid.
      this.loaders.handleLoadingMessageError(`Carregar ${saleWord(this.settings)}`, error);
      return undefined;
    });
    if (stored === null) void this.storage.errorPosSaleOutOfDate(given);
    if (!stored) {
      this.end({ is: 'cancelled' });
      throw new Cancelled();
    }
    this.show(stored);
    return stored;
  }

  private async pay(method: number, takesOver = false): Promise<void> {
    this.enter('working');
    const sale = this.current()!;
    const earlier = await this.earlier.find(sale);
    if (earlier) return this.closeAsIssued(sale, method, earlier);
    // Of a sale that is paid already, the new method takes over everything.
    const isWhole = takesOver || sale.total_due_amount <= 0;
    const due = isWhole ? this.payments.dueWithoutPayments(sale) : sale.total_due_amount;
    const payment = await this.payments.askPaymentDetails(sale, method, due);
    const device = this.payments.deviceOf(method);
    // A sale that costs nothing is closed at once: devices answer such a request with an error.
    if (device && !(due > 0)) return this.closeIfPaid();
    if (device) {
      const charged = await this.charging(() => this.charges.take(sale, payment, device));
      if (charged.isMoved) await this.closeIfPaid();
      return;
    }
    this.checks.lookAtNetwork();
    this.expected.set(this.payments.withPayment(sale, payment, isWhole));
    if (isWhole) await this.keep(this.payments.removePosSalePayments(sale));
    await this.keep(this.payments.addPosSalePayment(this.current()!, payment));
  }

  /** Nobody pays again for what has its document. He reads it when that names another method than he has touched. */
  private async closeAsIssued(sale: PosSale, method: number, { wantsPaper }: EarlierAttempt): Promise<void> {
    const print = wantsPaper || this.settings.requirePrintOnFinalize;
    await this.close(print, paidBy(sale, method, this.settings));
  }

  /** Finds out what became of a charge that was left open: by this till, or by another. */
  private async finishCharge(sale: PosSale, { isPayBack }: OpenCharge): Promise<void> {
    const { isMoved } = await this.charging(() => this.charges.settle(sale));
    if (isMoved && !isPayBack) await this.closeIfPaid();
  }

  /** A device has taken all there was to pay: nobody has to touch anything more. */
  private async closeIfPaid(): Promise<void> {
    const sale = this.current()!;
    // What was taken too much has to be given back first.
    if (canFinalize(sale) && !sale.amount_cash_change)
      await this.close(printsAfterDevice(sale, this.settings));
  }

  private async close(print: boolean, sale = this.current()!): Promise<void> {
    const closed = await this.committed(() =>
      this.finalizing.finalizeSale(this.closing, sale, {
        print,
        options: this.options(),
        changed: (changed) => this.show(changed),
      }),
    );
    if (closed) this.end({ is: 'finalized', ...closed });
  }

  /** Who pays too much without cash means the rest as a tip. */
  private async tipWithChange(method: number): Promise<void> {
    const sale = this.current()!;
    const mechanism = findPayment(sale, method)?.payment_mechanism;
    if (!this.settings.posUseTips || sale.amount_cash_change <= 0 || mechanism === PaymentMechanism.cash)
      return;
    await this.keep(
      this.saleService.changePosSale(
        sale,
        (newest) => ({ ...newest, amount_tip: newest.amount_cash_change }),
        SaleAction.add_amount_tip,
      ),
    );
  }

  private show(sale: PosSale): void {
    this.current.set(sale);
    this.display.showTotal(sale);
  }

  /** A charge that nobody can tell the end of keeps the sale from being paid here until somebody can. */
  private async charging(work: () => Promise<ChargeEnd>): Promise<ChargeEnd> {
    const end = await this.committed(() => this.orEnd(work()));
    this.show(end.sale);
    return end;
  }

  private async keep(change: Promise<PosSale>): Promise<void> {
    this.enter('storing');
    this.show(await this.orEnd(change));
  }

  /** Where nothing was stored the operator has read why; he can't go on with this copy. */
  private async orEnd<T>(work: Promise<T>): Promise<T> {
    try {
      return await work;
    } catch (error) {
      if (isCancelled(error)) this.end({ is: 'cancelled' });
      throw error;
    }
  }

  private async committed<T>(work: () => Promise<T>): Promise<T> {
    if (this.state() === 'over') throw new Cancelled();
    this.enter('committed');
    try {
      return await work();
    } finally {
      this.enter('working');
    }
  }

  private async once(work: (sale: PosSale) => Promise<unknown>): Promise<void> {
    const mayWait = this.state() === 'storing' && !this.next;
    if (mayWait && !(await new Promise<boolean>((resolve) => (this.next = resolve)))) return;
    const sale = this.current();
    if (!sale || this.isBusy()) return;
    this.enter('working');
    try {
      await work(sale);
    } catch (error) {
      this.tellNext(false);
      if (!isCancelled(error)) throw error;
    } finally {
      this.expected.set(null);
      this.enter('ready');
    }
  }

  private enter(state: DeskState): void {
    if (this.state() === 'over') return;
    this.state.set(state);
    if (state !== 'storing') this.tellNext(state === 'ready');
  }

  private tellNext(isItsTurn: boolean): void {
    this.next?.(isItsTurn);
    this.next = null;
  }

  private end(outcome: PaymentOutcome): void {
    if (this.state() === 'over') return;
    this.enter('over');
    this.settle(outcome);
  }
}
