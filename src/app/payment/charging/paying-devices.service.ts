import { inject, Injectable } from '@angular/core';
import { dropCancelled } from '../../core/cancelled';
import { cashMachineApi } from '../../core/http/neighbours.rules';
import type { OpenCharge, PaymentDevice, PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { CardPaymentsService } from '../../devices/card-terminal/card-payments.service';
import { LastTransactionService } from '../../devices/card-terminal/last-transaction.service';
import { CashPaymentsService } from '../../devices/cash-machine/cash-payments.service';
import type { MoneyOutcome } from '../../devices/money-outcome.model';
import { NetworkPaymentsService } from '../../devices/payment-network/network-payments.service';
import { AbandonedCashService } from '../../sale/device-money/abandoned-cash.service';
import { SaleService } from '../../sale/sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { mayBeUnderWay } from './charge.rules';

interface PayingDevice {
  /** Takes the money of the charge, or gives it back. */
  move(charge: OpenCharge, sale: PosSale): Promise<MoneyOutcome>;
  /** Finds out what became of a charge whose end nobody has heard. */
  lookUp(charge: OpenCharge): Promise<MoneyOutcome>;
  /** It was asked, and nobody counts on it any more. `operation`: its own number for that, where it is known. */
  abandon?(charge: OpenCharge, operation?: string): Promise<void>;
  /** It can't be asked what it has done: only the operator can look there. */
  isMute?: true;
  /** What it did last, by which its next answer is told from an old one. */
  lastTransaction?(): Promise<string>;
}

/** What each device that takes money is asked, and how. */
@Injectable({ providedIn: 'root' })
export class PayingDevicesService implements Record<PaymentDevice, PayingDevice> {
  private readonly settings = inject(Settings);
  private readonly abandoned = inject(AbandonedCashService);
  private readonly cards = inject(CardPaymentsService);
  private readonly cash = inject(CashPaymentsService);
  private readonly last = inject(LastTransactionService);
  private readonly network = inject(NetworkPaymentsService);
  private readonly saleService = inject(SaleService);
  private readonly storage = inject(SaleStorageService);

  readonly 'card-terminal': PayingDevice = {
    move: (charge) =>
      charge.isPayBack
        ? this.cards.refund(this.begunOf(charge), charge.payment.tpa_ticket)
        : this.cards.purchase(this.begunOf(charge)),
    lookUp: (charge) => this.cards.lookUp(this.begunOf(charge)),
    abandon: async (charge) => void this.cards.tellIfLate(this.begunOf(charge)),
    lastTransaction: () => this.last.read(),
  };

  readonly 'payment-network': PayingDevice = {
    move: async (charge, sale) =>
      charge.isPayBack
        ? this.network.byHand(true)
        : this.network.purchase({ amount: amountOf(charge), reference: this.referenceOf(sale) }),
    lookUp: async ({ isPayBack }) => this.network.byHand(isPayBack),
    isMute: true,
  };

  readonly 'cash-machine': PayingDevice = {
    move: (charge, sale) =>
      this.cash.move({
        amount: amountOf(charge),
        isPayBack: charge.isPayBack,
        begun: (id) => this.rememberOperation(sale, charge, id),
      }),
    lookUp: async (charge) => {
      const { operation, isPayBack } = charge;
      if (!operation || operation.machine !== this.machine) return { is: 'unknown' };
      return this.cash.lookUp({ amount: amountOf(charge), isPayBack }, operation.id);
    },
    abandon: async ({ payment }, id) => {
      const amount = payment._amount_received_currency ?? '';
      if (id) await this.abandoned.abandon({ id, machine: this.machine, amount });
    },
  };

  private begunOf(charge: OpenCharge) {
    return {
      amount: amountOf(charge),
      isPayBack: charge.isPayBack,
      since: new Date(charge.since),
      before: charge.before,
      isOthersTurn: () => this.isOthersTurn(charge),
    };
  }

  /** Whoever else pays by card, at this till or another, stands in his own sale. */
  private async isOthersTurn({ id, device }: OpenCharge): Promise<boolean> {
    const sales = await this.storage.getPosSales({ withPartials: true, ofAnyKind: true }).catch(() => []);
    return sales.some(
      ({ open_charge: other }) =>
        other?.device === device && other.id !== id && mayBeUnderWay(other, Date.now()),
    );
  }

  /** The machine knows its operations by their numbers: whoever goes on with the sale asks for this one. */
  private rememberOperation(sale: PosSale, charge: OpenCharge, id: string): void {
    const operation = { machine: this.machine, id };
    this.saleService
      .changePosSale(sale, (newest) =>
        newest.open_charge?.id === charge.id
          ? { ...newest, open_charge: { ...newest.open_charge, operation } }
          : newest,
      )
      .catch(dropCancelled);
  }

  private get machine(): string {
    return cashMachineApi(this.settings.terminalCashDrawerAddress) ?? '';
  }

  /** What the payment network's receipt says of the customer. */
  private referenceOf({ party_fiscal_number: number }: PosSale): string {
    return number && number !== this.settings.finalFiscalNumber ? `NIF: ${number}` : 'Consumidor Final';
  }
}

const amountOf = ({ payment }: OpenCharge): number => payment.amount_received_currency ?? 0;
