import { inject, Injectable } from '@angular/core';
import { Cancelled, isCancelled } from '../core/cancelled';
import { html } from '../core/formats/markup.rules';
import { later } from '../core/later';
import { NavService } from '../core/navigation/nav.service';
import { Dialogs } from '../core/overlays/dialogs.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { PlatformService } from '../core/platform/platform.service';
import type { PosSale, SentSale } from '../core/records/sale.model';
import { ExpiredSessionService } from '../core/session/expired-session.service';
import { Settings } from '../core/session/settings';
import { ARRIVING_PRODUCTS } from '../sale/arriving-products';
import { isOrderedWhenPaid } from '../sale/lines/pending-lines.rules';
import { SaleOrdersService } from '../sale/kitchen/sale-orders.service';
import { SaleRightsService } from '../sale/sale-rights.service';
import { SalePrintsService } from '../sale/printing/sale-prints.service';
import { SaleSettingsService } from '../sale/sale-settings.service';
import { SalePromptsService } from '../sale/sale-prompts.service';
import { MasterConnectionService } from '../sale/store/master-connection.service';
import { saleWord } from '../sale/store/sale-names.rules';
import { SaleStorageService } from '../sale/store/sale-storage.service';
import { SentSalesService } from '../sale/store/sent-sales.service';
import { SaleRestService } from '../sale/tables/sale-rest.service';
import { withTotals } from '../sale/totals.rules';
import { deviceMoney } from '../sale/device-money/device-money.rules';
import { BeforePaymentService, CustomerWanted } from './before-payment.service';
import { ChargesService } from './charging/charges.service';
import { Closing } from './closing/closing';
import { ClosingChecksService } from './closing/closing-checks.service';
import { EarlierDocumentService } from './closing/earlier-document.service';
import { partFirst } from './closing/failure-texts.rules';
import { FinalizeService } from './closing/finalize.service';
import type { PaymentOutcome } from './payment-outcome.model';
import { findPayment, paidBy, paymentsStillFit } from './payments.rules';
import { TotalDisplayService } from './screen/total-display.service';
import { SalePaymentsService } from './sale-payments.service';

const screen = later(() =>
  import('./screen/sale-finalize-pos.component').then((file) => file.SaleFinalizePosComponent),
);

/**
 * Closes sales. Whoever starts it hands over the sale as it stands in the store, and acts on the outcome. While a sale
 * is being closed, from the first check to the end, every other attempt at it rejects with `Cancelled`.
 */
@Injectable({ providedIn: 'root' })
export class PaymentService {
  private readonly settings = inject(Settings);
  private readonly arrivingProducts = inject(ARRIVING_PRODUCTS);
  private readonly before = inject(BeforePaymentService);
  private readonly charges = inject(ChargesService);
  private readonly checks = inject(ClosingChecksService);
  private readonly dialogs = inject(Dialogs);
  private readonly display = inject(TotalDisplayService);
  private readonly earlier = inject(EarlierDocumentService);
  private readonly expired = inject(ExpiredSessionService);
  private readonly finalizing = inject(FinalizeService);
  private readonly loaders = inject(LoadersService);
  private readonly master = inject(MasterConnectionService);
  private readonly nav = inject(NavService);
  private readonly orders = inject(SaleOrdersService);
  private readonly parts = inject(SaleRestService);
  private readonly payments = inject(SalePaymentsService);
  private readonly platform = inject(PlatformService);
  private readonly prints = inject(SalePrintsService);
  private readonly prompts = inject(SalePromptsService);
  private readonly rights = inject(SaleRightsService);
  private readonly sentSales = inject(SentSalesService);
  private readonly storage = inject(SaleStorageService);
  private readonly saleSettings = inject(SaleSettingsService);

  /** Guids of the sales that are being closed. */
  private readonly attempts = new Set<string>();

  /** "Pagar": asks what the document still needs, then opens the payment screen. */
  paySale(sale: PosSale): Promise<PaymentOutcome> {
    return this.attempt(sale, async () => {
      // Of a sale without lines nothing is to be paid, but there a device can give back what it has taken.
      const isEmptied = !sale.details.length && deviceMoney(sale, this.settings).length > 0;
      return this.openScreen(isEmptied ? sale : await this.complete(await this.before.prepare(sale)));
    });
  }

  /**
   * With what was touched or scanned beside "Pagar", and is still on its way. Below the payment screen nobody could answer
   * what a dish asks, and what the kitchen has not heard of by then would be paid and never cooked.
   */
  private async complete(sale: PosSale): Promise<PosSale> {
    let whole: PosSale;
    do {
      await Promise.allSettled(this.arrivingProducts);
      whole = await this.orders.sendBeforeLeaving(await this.storage.newestPosSale(sale));
    } while (this.arrivingProducts.size);
    return whole;
  }

  /** "Pagar Dinheiro": the whole amount with one method, without a payment screen. */
  finalizeQuickly(sale: PosSale): Promise<PaymentOutcome> {
    const cash = this.settings.posPaymentMethodCashId;
    const asks = this.settings.terminalPosAllowQuickFinalizeAskConfirmation;
    this.checks.lookAtNetwork();
    const work = async (): Promise<PaymentOutcome> => {
      if (!cash) return { is: 'cancelled' };
      const method = asks ? await this.prompts.selectPaymentMethod() : cash;
      const ready = await this.before.prepare(sale);
      // A dish that was scanned while the order was sent. What has come since stays out: nobody has read its price.
      const isWaiting = this.orders.hasPendingSaleOrders(ready);
      return this.payAtOnce(isWaiting ? await this.orders.sendBeforeLeaving(ready) : ready, method);
    };
    return this.attempt(sale, work, asks ? null : cash);
  }

  /** The payment screen alone, for sales that are ready for it: parts of a table, a waiter's orders. */
  openPayment(sale: PosSale): Promise<PaymentOutcome> {
    return this.attempt(sale, () => this.openScreen(sale));
  }

  /** `method`: how the customer pays, where the operator's touch has said it. */
  private async attempt(
    sale: PosSale,
    work: () => Promise<PaymentOutcome>,
    method: number | null = null,
  ): Promise<PaymentOutcome> {
    if (this.attempts.has(sale.guid)) throw new Cancelled();
    this.attempts.add(sale.guid);
    // However long a customer takes at a device, the till doesn't lock itself over his payment.
    this.nav.isCustomerBusy.set(true);
    try {
      await this.checkMayBePaid(sale);
      const part = await this.partToCloseFirst(sale);
      const paid = part ?? sale;
      const closed = await this.closeSentBefore(paid, method);
      if (closed) return closed;
      // Once a device has taken money, the sale must come to its end.
      if (isOrderedWhenPaid(paid) && !deviceMoney(paid, this.settings).length)
        await this.orders.checkQuantities(paid);
      return await (part ? this.openScreen(part) : work());
    } catch (error) {
      if (error instanceof CustomerWanted) return { is: 'customer-wanted' };
      if (isCancelled(error)) return { is: 'cancelled' };
      throw error;
    } finally {
      this.attempts.delete(sale.guid);
      this.nav.isCustomerBusy.set(this.attempts.size > 0);
    }
  }

  /** Rejects with `Cancelled` once the operator has read why not. */
  private async checkMayBePaid(sale: PosSale): Promise<void> {
    if (this.settings.appSessionIsExpired && !(await this.expired.explain())) throw new Cancelled();
    if (!(await this.master.checkServerConnection())) throw new Cancelled();
    // An emptied sale is opened to give money back, unless it may have its document.
    if (sale.details.length || (await this.sentSales.has(sale)))
      await this.rights.checkMayCloseAccounts(sale);
  }

  /** What was sent at an earlier attempt is closed as it was paid then. Null where somebody still has to pay. */
  private async closeSentBefore(sale: PosSale, method: number | null): Promise<PaymentOutcome | null> {
    const sent = await this.sentSales.of(sale);
    const paid = sent && (await this.asPaidBefore(sale, sent, method));
    return paid && this.closeAtOnce(paid, sent.wants_paper);
  }

  /** Null where it has changed since it was sent, and has no document. */
  private async asPaidBefore(sale: PosSale, sent: SentSale, method: number | null): Promise<PosSale | null> {
    if (await this.earlier.find(sale)) return method ? paidBy(sale, method, this.settings) : sale;
    const paid = withTotals({ ...sale, payments: sent.payments }, this.saleSettings.current());
    const isSame =
      paid.total_amount === sent.total_amount &&
      paymentsStillFit(sent, paid, this.settings) &&
      (!method || findPayment(paid, method) || deviceMoney(paid, this.settings).length > 0);
    if (!isSame) return null;
    return method ? paidBy(paid, method, this.settings) : paid;
  }

  /**
   * Parts go when the whole table is paid: one that a device has taken money for, or whose document may exist, has to be
   * closed before.
   */
  private async partToCloseFirst(sale: PosSale): Promise<PosSale | null> {
    if (!this.settings.isPosBillingSystemTables || sale.is_partial) return null;
    await this.parts.refuseToChargeAgain(sale);
    const word = saleWord(this.settings);
    // Where nobody can tell, one may have been paid.
    const parts = await this.loaders
      .showWhenSlow(`A Verificar ${word}...<br>Por Favor Aguarde.`, () =>
        this.storage.getPartialPosSalesByNumber(sale.number),
      )
      .catch(this.loaders.explain(`Verificar ${word}`));
    const sent = await this.sentSales.firstOf(parts);
    if (sent) {
      // He would take it for the whole table.
      const { title, text } = partFirst(sent);
      await this.loaders.showAlert(title, text, { color: 'warning' });
      return sent;
    }
    const part = parts.find((one) => deviceMoney(one, this.settings).length);
    if (!part) return null;
    await this.loaders.showAlert(
      'Já Foi Recebido um Pagamento Parcial!',
      html`Por favor termine primeiro o pagamento ${part.partial_number} de <b>${part._total_amount}</b>, ou
        devolva lá o dinheiro.`,
    );
    return part;
  }

  private openScreen(sale: PosSale): Promise<PaymentOutcome> {
    const isSimple = this.settings.terminalPosLayoutModeIsCheckout;
    return new Promise((resolve, reject) => {
      const dialog = this.dialogs.open(screen(), {
        label: 'Fecho de Conta',
        cssClass: isSimple ? 'modal-medium' : 'modal-large-wide',
        backdropDismiss: false,
        inputs: { sale, isSimple },
        on: {
          outcome: (how) => {
            // While the screen fades out, the operator goes on with the sale behind it.
            resolve(how);
            void dialog.close();
          },
        },
      });
      dialog.closed.then(() => resolve({ is: 'cancelled' }), reject);
    });
  }

  private async payAtOnce(sale: PosSale, method: number): Promise<PaymentOutcome> {
    const [taken] = deviceMoney(sale, this.settings);
    if (taken) {
      await this.loaders.showAlert(
        'A Venda Já Tem um Pagamento!',
        html`Já foram recebidos <b>${taken._amount_received_currency}</b> por <b>${taken._payment_method}</b>.
          Por favor termine a venda em "Pagar".`,
      );
      return { is: 'cancelled' };
    }
    this.display.showTotal(withTotals({ ...sale, payments: [] }, this.saleSettings.current()));
    const paid = await this.paidWith(sale, method);
    return paid ? this.closeAtOnce(paid) : { is: 'cancelled' };
  }

  private async closeAtOnce(paid: PosSale, wantsPaper = false): Promise<PaymentOutcome> {
    this.display.showTotal(paid);
    const closed = await this.finalizing.finalizeSale(new Closing(), paid, {
      print:
        wantsPaper ||
        this.settings.terminalPosAllowQuickFinalizeAutoPrint ||
        this.settings.requirePrintOnFinalize,
      options: this.prints.getPrintData(),
    });
    return closed ? { is: 'finalized', ...closed } : { is: 'cancelled' };
  }

  /**
   * The whole amount by one method. What the cashier takes stands on the copy that is sent, never in the store: a refusal
   * leaves the sale as it was. What a device takes is stored at once. Null when it has taken nothing.
   */
  private async paidWith(sale: PosSale, method: number): Promise<PosSale | null> {
    const settings = this.saleSettings.current();
    const unpaid = withTotals({ ...sale, payments: [] }, settings);
    const payment = await this.payments.askPaymentDetails(unpaid, method, unpaid.total_amount);
    const device = this.payments.deviceOf(method);
    if (!device || !(unpaid.total_amount > 0))
      return withTotals({ ...unpaid, payments: [payment] }, settings);
    const open = await this.payments.removePosSalePayments(sale);
    const charged = await this.charges.take(open, payment, device);
    return charged.isMoved ? charged.sale : null;
  }
}
