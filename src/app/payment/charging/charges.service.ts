import { inject, Injectable } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { dropCancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { OpenCharge, PaymentDevice, PosSale, SalePayment } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay, generateGuid } from '../../core/utils';
import { isSameId } from '../../core/utils/values.rules';
import { LastTransactionService } from '../../devices/card-terminal/last-transaction.service';
import type { MoneyOutcome } from '../../devices/money-outcome.model';
import { SaleService } from '../../sale/sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { mayBeUnderWay, type MovedMoney, withMoved, withOpenCharge, withoutOpenCharge } from './charge.rules';
import { PayingDevicesService } from './paying-devices.service';
import { SignatureService } from './signature.service';

export interface ChargeEnd {
  /** As it is stored now. */
  sale: PosSale;
  isMoved: boolean;
}

type KnownOutcome = Exclude<MoneyOutcome, { is: 'unknown' }>;

const SAVE_ATTEMPTS = 8;

/**
 * Has devices take and give back the money of a sale. What is under way is stored with the sale before a device is asked,
 * and stays there until somebody knows how it ended: a till that stops in the middle, or another one, goes on from there.
 * Everything here rejects with `Cancelled` when the sale can't be worked on now; the operator has read why.
 */
@Injectable({ providedIn: 'root' })
export class ChargesService {
  private readonly settings = inject(Settings);
  private readonly devices = inject(PayingDevicesService);
  private readonly lastTransaction = inject(LastTransactionService);
  private readonly loaders = inject(LoadersService);
  private readonly renders = inject(RendersService);
  private readonly saleService = inject(SaleService);
  private readonly selectors = inject(SelectorsService);
  private readonly signature = inject(SignatureService);
  private readonly storage = inject(SaleStorageService);

  take(sale: PosSale, payment: SalePayment, device: PaymentDevice): Promise<ChargeEnd> {
    return this.move(sale, payment, device, false);
  }

  /** The customer gets back what a device has taken; only then does the payment leave the sale. */
  payBack(sale: PosSale, payment: SalePayment, device: PaymentDevice): Promise<ChargeEnd> {
    return this.move(sale, payment, device, true);
  }

  /** Finds out what became of the charge that the sale was left with. */
  async settle(sale: PosSale): Promise<ChargeEnd> {
    const charge = sale.open_charge;
    if (!charge) return { sale, isMoved: false };
    const isOthers = !isSameId(charge.terminal_id, this.settings.terminalId);
    if (isOthers && mayBeUnderWay(charge, Date.now())) {
      return this.loaders.refuse(
        'Pagamento em Curso!',
        html`O terminal <b>${charge.terminal_name}</b> está a tratar de um pagamento desta venda. Por favor
          aguarde que termine.`,
      );
    }
    return this.close(sale, charge, await this.devices[charge.device].lookUp(charge));
  }

  private async move(
    sale: PosSale,
    payment: SalePayment,
    device: PaymentDevice,
    isPayBack: boolean,
  ): Promise<ChargeEnd> {
    const before = await this.devices[device].lastTransaction?.();
    const charge: OpenCharge = {
      id: generateGuid(),
      device,
      isPayBack,
      payment: { ...payment, _amount_received_currency: this.textOf(payment) },
      since: new Date().toISOString(),
      terminal_id: this.settings.terminalId,
      terminal_name: this.settings.terminal,
      ...(before && { before }),
    };
    const action = isPayBack ? SaleAction.remove_payment : SaleAction.add_payment;
    const open = await this.saleService.changePosSale(
      sale,
      (newest) => withOpenCharge(newest, charge),
      action,
    );
    // Another till was faster.
    if (open.open_charge?.id !== charge.id) return this.settle(open);
    return this.close(open, charge, await this.devices[device].move(charge, open));
  }

  private async close(sale: PosSale, charge: OpenCharge, outcome: MoneyOutcome): Promise<ChargeEnd> {
    if (outcome.is === 'unknown') return this.decide(sale, charge, outcome);
    return this.end(sale, charge, charge.isPayBack ? await this.withGivenByHand(charge, outcome) : outcome);
  }

  private async end(sale: PosSale, charge: OpenCharge, outcome: KnownOutcome): Promise<ChargeEnd> {
    if (outcome.is === 'not-moved') {
      const free = await this.saleService.changePosSale(sale, (newest) => withoutOpenCharge(newest, charge));
      return { sale: free, isMoved: false };
    }
    const { amount, ticket } = outcome;
    const stored = await this.record(sale, charge, { amount, tpa_ticket: ticket });
    if (ticket && !charge.isPayBack) await this.signature.ask(ticket);
    return { sale: stored, isMoved: true };
  }

  /** What the device can't give back, the operator may have: the sale must not be stuck with it. */
  private async withGivenByHand(charge: OpenCharge, outcome: KnownOutcome): Promise<KnownOutcome> {
    const { amount_received_currency: all = 0, _payment_method: method } = charge.payment;
    const given = outcome.is === 'moved' ? (outcome.amount ?? all) : 0;
    if (given >= all) return outcome;
    const rest = this.textOf({ ...charge.payment, amount_received_currency: all - given });
    const isGiven = await this.loaders.confirmActionAlert(
      'Devolveu o Dinheiro à Mão?',
      html`O equipamento não devolveu <b>${rest}</b> por <b>${method}</b>. Se já entregou esse valor ao
        cliente, o pagamento sai da venda.`,
      { color: 'danger', confirmText: 'Sim, Já Devolvi' },
    );
    return isGiven ? { ...outcome, is: 'moved', amount: all } : outcome;
  }

  /** Nobody but the operator can tell, from the device's own papers. Until he does, the charge stays open. */
  private async decide(
    sale: PosSale,
    charge: OpenCharge,
    { hint, operation }: MoneyOutcome & { is: 'unknown' },
  ): Promise<ChargeEnd> {
    const [title, yes, no] = charge.isPayBack
      ? ['Devolução por Confirmar', 'Sim, Foi Devolvido', 'Não Foi Devolvido']
      : ['Pagamento por Confirmar', 'Sim, Foi Cobrado', 'Não Foi Cobrado'];
    const unheard = 'Não houve resposta. Por favor confirme no próprio equipamento.';
    const answer = await this.selectors.openSelectOptionModal(
      [
        ...(this.devices[charge.device].isMute
          ? []
          : [{ value: 'again', text: 'Consultar Novamente', icon: 'refresh-outline' }]),
        { value: 'yes', text: yes, icon: 'checkmark-outline' },
        { value: 'no', text: no, icon: 'close-outline' },
      ],
      null,
      {
        title,
        subTitle: `${this.textOf(charge.payment)} por ${charge.payment._payment_method}. ${hint || unheard}`,
        option: 12,
      },
    );
    if (answer === 'again') {
      // By now it may hold the cash machine's number for the operation.
      const stored = await this.storage.getPosSale(sale).catch(() => null);
      const open = stored?.open_charge?.id === charge.id ? stored.open_charge : charge;
      return this.close(stored ?? sale, open, await this.devices[open.device].lookUp(open));
    }
    if (answer === 'yes') return this.end(sale, charge, { is: 'moved' });
    await this.devices[charge.device].abandon?.(charge, operation);
    return this.end(sale, charge, { is: 'not-moved' });
  }

  /** The money has moved: whatever keeps the sale from being stored, nobody may forget it. */
  private async record(sale: PosSale, charge: OpenCharge, moved: MovedMoney): Promise<PosSale> {
    const action = charge.isPayBack ? SaleAction.remove_payment : SaleAction.add_payment;
    for (let attempt = 0; attempt < SAVE_ATTEMPTS; attempt++) {
      if (attempt) await delay(1000);
      const isLast = attempt === SAVE_ATTEMPTS - 1;
      // A master station that is away for a moment is worth waiting for.
      const newest = await this.storage.getPosSale(sale).catch(() => (isLast ? sale : undefined));
      if (newest === undefined) continue;
      if (!newest) break;
      const change = (open: PosSale) => withMoved(open, charge, moved, this.settings);
      const saved = await this.saleService.changePosSale(newest, change, action).catch(dropCancelled);
      if (!saved) continue;
      if (moved.tpa_ticket) await this.lastTransaction.remember(moved.tpa_ticket);
      return saved;
    }
    return this.loaders.refuse(
      charge.isPayBack
        ? 'Devolução Feita, Venda por Actualizar!'
        : 'Pagamento Recebido, Venda por Actualizar!',
      html`<b>${this.textOf(charge.payment)}</b> por <b>${charge.payment._payment_method}</b>: o dinheiro já
        foi ${charge.isPayBack ? 'devolvido' : 'recebido'}, mas não foi possível guardá-lo na venda. Por favor
        não repita a operação e tome nota do valor.`,
    );
  }

  private textOf({ amount_received_currency: amount }: SalePayment): string {
    return this.renders.renderFormatCurrency(amount, { decimals: this.settings.currencyNumDecimals });
  }
}
