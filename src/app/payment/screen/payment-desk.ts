import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { NumpadService } from '../../components/numpad/numpad.service';
import { Cancelled, isCancelled } from '../../core/cancelled';
import { PaymentMechanism, SaleAction } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PrintOptions } from '../../core/records/print-options.model';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { findByField } from '../../core/utils/values.rules';
import { devicePayments } from '../../sale/device-money/device-money.rules';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { SaleService } from '../../sale/sale.service';
import { saleWord } from '../../sale/store/sale-names.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { ChargesService } from '../charging/charges.service';
import { Closing } from '../closing/closing';
import { MAY_BE_ISSUED } from '../closing/failure-texts.rules';
import { FinalizeService } from '../closing/finalize.service';
import type { ClosedSale } from '../payment.model';
import { TotalDisplayService } from './total-display.service';
import { canFinalize, findPayment, isPaidAtClose, LARGEST_AMOUNT, restAfter } from '../payments.rules';
import { SalePaymentsService } from '../sale-payments.service';

interface DeskScreen {
  /** The sale can't be paid here any more; the operator has read why. */
  leave(): void;
  /** A device has taken all there was to pay: nobody has to touch anything more. */
  paidByDevice(sale: PosSale): void;
}

const NOBODY: DeskScreen = { leave: () => undefined, paidByDevice: () => undefined };

/** The sale that is being paid, and what the payment screen does to it. One thing at a time: touches meanwhile are dropped. */
@Injectable()
export class PaymentDesk {
  private readonly settings = inject(Settings);
  private readonly charges = inject(ChargesService);
  private readonly display = inject(TotalDisplayService);
  private readonly finalizing = inject(FinalizeService);
  private readonly loaders = inject(LoadersService);
  private readonly numpad = inject(NumpadService);
  private readonly payments = inject(SalePaymentsService);
  private readonly prints = inject(SalePrintsService);
  private readonly prompts = inject(SalePromptsService);
  private readonly renders = inject(RendersService);
  private readonly saleService = inject(SaleService);
  private readonly storage = inject(SaleStorageService);

  private readonly current = signal<PosSale | null>(null);
  private readonly working = signal(false);
  private readonly atDevice = signal(false);
  private readonly closing = new Closing();
  private hasAppliedAutoPayment = false;
  /** A device has just taken a payment, or had done so before the screen opened. */
  private hasJustCharged = false;
  private screen = NOBODY;

  readonly sale = this.current.asReadonly();
  readonly options = signal<PrintOptions>(this.prints.getPrintData());
  /** Leaving now would lose sight of money. */
  readonly mustStay = computed(() => this.atDevice() || this.closing.isRunning());
  readonly isBusy = computed(() => this.working() || this.closing.isRunning());

  constructor() {
    // A device may go on when the screen has gone, as after a refused session: what it takes is stored, no more.
    inject(DestroyRef).onDestroy(() => (this.screen = NOBODY));
  }

  async open(given: PosSale, screen: DeskScreen): Promise<void> {
    this.screen = screen;
    this.show(given);
    await this.once(async () => {
      if (await this.reload())
        this.hasJustCharged = devicePayments(this.current()!, this.settings).length > 0;
    });
  }

  /** Another part of the same table. */
  async changeTo(sale: PosSale): Promise<void> {
    if (this.isBusy()) return;
    this.options.set(this.prints.getPrintData());
    this.hasAppliedAutoPayment = false;
    await this.open(sale, this.screen);
  }

  /** Runs an action that stores the sale itself, then starts the payments anew: they were for another document. */
  async change(action: (sale: PosSale) => Promise<unknown>): Promise<void> {
    await this.once(async (sale) => {
      await action(sale);
      await this.reload();
    });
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

  addPayment(method: number): Promise<unknown> {
    return this.once(() => this.pay(method));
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
      const mayBeIssued = await this.storage.isSentPosSale(sale.guid);
      const isSure = await this.loaders.confirmActionAlert(
        'Tem a certeza que pretende devolver?',
        html`Ao confirmar, o total recebido será devolvido ao cliente.<br />Valor a Devolver:
          <b>${payment._amount_received_currency}</b>` + (mayBeIssued ? MAY_BE_ISSUED : ''),
        { color: 'danger' },
      );
      if (isSure) this.show((await this.charging(() => this.charges.payBack(sale, payment, device))).sale);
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
      const amount = this.renders.round2Currency(this.renders.getFloat(amount_received_currency) || 0);
      if (!(amount > 0)) {
        await this.keep(this.payments.removePosSalePayment(sale, method));
        return;
      }
      if (amount > LARGEST_AMOUNT) {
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

  /** Null when there is no document, or when another press is already making it. */
  async finalize(print: boolean): Promise<ClosedSale | null> {
    const closed = await this.once((sale) =>
      this.finalizing.finalizeSale(this.closing, sale, {
        print,
        options: this.options(),
        changed: (changed) => this.show(changed),
      }),
    );
    return closed ?? null;
  }

  /** False when a charge was left open, and its end is all that happens now. */
  private async reload(): Promise<boolean> {
    const given = this.current()!;
    const stored = await this.storage.getPosSale(given).catch((error: unknown) => {
      // Nobody knows what a device has taken for it: the copy in hand may not be paid.
      this.loaders.handleLoadingMessageError(`Carregar ${saleWord(this.settings)}`, error);
      this.screen.leave();
      throw new Cancelled();
    });
    if (!stored) {
      void this.storage.errorPosSaleOutOfDate(given);
      this.screen.leave();
      throw new Cancelled();
    }
    this.show(stored);
    if (stored.open_charge) {
      const { sale, isMoved } = await this.charging(() => this.charges.settle(stored));
      this.hasJustCharged = isMoved && !stored.open_charge.isPayBack;
      this.show(sale);
      return false;
    }
    // Beside what a device has taken, the rest stays too: together they were the payment.
    if (stored.payments.length && !devicePayments(stored, this.settings).length) {
      await this.keep(this.payments.removePosSalePayments(stored));
    }
    await this.applyAutoPayment();
    return true;
  }

  private async applyAutoPayment(): Promise<void> {
    const id = this.settings.posAutoPaymentMethodId;
    if (this.hasAppliedAutoPayment || !id) return;
    this.hasAppliedAutoPayment = true;
    const sale = this.current()!;
    const method = findByField(this.settings.posPaymentMethods, 'id', id);
    if (!method || sale.payments.length || !isPaidAtClose(sale)) return;
    await this.pay(id);
  }

  private async pay(method: number): Promise<void> {
    const sale = this.current()!;
    const isPaid = sale.total_due_amount <= 0;
    const due = isPaid ? this.payments.dueWithoutPayments(sale) : sale.total_due_amount;
    const payment = await this.payments.newPosSalePayment(sale, method, due);
    const device = this.payments.deviceOf(method);
    if (device) {
      const charged = await this.charging(() => this.charges.take(sale, payment, device));
      this.hasJustCharged = charged.isMoved;
      this.show(charged.sale);
      return;
    }
    // Of a sale that is paid already, the new method takes over everything.
    if (isPaid) await this.keep(this.payments.removePosSalePayments(sale));
    await this.keep(this.payments.addPosSalePayment(this.current()!, payment));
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
  private async charging<T>(work: () => Promise<T>): Promise<T> {
    this.atDevice.set(true);
    try {
      return await this.orLeave(work());
    } finally {
      this.atDevice.set(false);
    }
  }

  private async keep(change: Promise<PosSale>): Promise<void> {
    this.show(await this.orLeave(change));
  }

  /** Where nothing was stored the operator has read why; he can't go on with this copy. */
  private async orLeave<T>(work: Promise<T>): Promise<T> {
    try {
      return await work;
    } catch (error) {
      if (isCancelled(error)) this.screen.leave();
      throw error;
    }
  }

  private async once<T>(work: (sale: PosSale) => Promise<T>): Promise<T | undefined> {
    const sale = this.current();
    if (!sale || this.isBusy()) return undefined;
    this.working.set(true);
    try {
      return await work(sale);
    } catch (error) {
      if (isCancelled(error)) return undefined;
      throw error;
    } finally {
      this.working.set(false);
      if (this.hasJustCharged) {
        this.hasJustCharged = false;
        const sale = this.current()!;
        // What was taken too much has to be given back first.
        if (canFinalize(sale) && !sale.amount_cash_change) this.screen.paidByDevice(sale);
      }
    }
  }
}
