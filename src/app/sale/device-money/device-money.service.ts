import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PaymentDevice, PosSale, SalePayment } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { findByField } from '../../core/utils/values.rules';
import { saleWord } from '../store/sale-names.rules';
import { SentSalesService } from '../store/sent-sales.service';
import { deviceMoney, deviceOf, excessWithoutChange, paymentsWithoutChange } from './device-money.rules';

/** Keeps money that a device has taken, or that went with a document that may exist, from being lost or given away. */
@Injectable({ providedIn: 'root' })
export class DeviceMoneyService {
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly sentSales = inject(SentSalesService);

  /** Rejects with `Cancelled` once the operator has read what has to be closed, or given back, first. */
  async refuseToLose(sales: readonly PosSale[]): Promise<void> {
    const sent = await this.sentSales.firstOf(sales);
    if (sent)
      return this.loaders.refuse(
        'O Documento Pode Já Existir!',
        `O pagamento foi enviado, mas a resposta perdeu-se. Para que ninguém pague duas vezes, por favor termine-o primeiro em "${sent.is_partial ? 'Dividir' : 'Pagar'}".`,
      );
    const payments = sales.flatMap((sale) => deviceMoney(sale, this.settings));
    if (!payments.length) return;
    return this.loaders.refuse(
      `A ${saleWord(this.settings)} Já Tem um Pagamento!`,
      `Este dinheiro foi recebido, ou pode ter sido, e não pode perder-se:${listOf(payments)}<br><br>Por favor termine a venda em "Pagar", ou devolva lá o pagamento primeiro.`,
    );
  }

  /** Rejects in the same way where cards have paid more than the sale costs: the rest would leave the till as cash. */
  async refuseAsChange(sale: PosSale): Promise<void> {
    if (!excessWithoutChange(sale, this.settings)) return;
    return this.loaders.refuse(
      'O Pagamento é Maior do que o Total!',
      html`O total é agora <b>${sale._total_amount}</b>, mas já foi recebido:` +
        `${listOf(paymentsWithoutChange(sale, this.settings))}<br><br>Este dinheiro não pode sair como troco. Por favor corrija o pagamento em "Pagar", ou devolva-o lá e cobre depois o novo total.`,
    );
  }

  /**
   * Documents that are made from others, and those that are annulled, ask no device for money. Says so before one is
   * booked, and where it can be done by hand; rejects with `Cancelled` when the operator would rather not.
   */
  async askToMoveByHand(methodIds: readonly number[], isPayBack: boolean): Promise<void> {
    const methods = methodIds.flatMap((id) => findByField(this.settings.paymentMethods, 'id', id) ?? []);
    for (const method of methods) {
      const device = deviceOf(method, this.settings);
      if (!device) continue;
      const { title, text } = byHand(method.description, device, isPayBack);
      const isSure = await this.loaders.confirmActionAlert(title, text, {
        color: 'warning',
        confirmText: 'Continuar',
      });
      if (!isSure) throw new Cancelled();
    }
  }
}

const PLACES: Record<PaymentDevice, string> = {
  'card-terminal': 'no próprio terminal ou em "Gerir TPA"',
  'payment-network': 'na aplicação de pagamentos',
  'cash-machine': 'na própria máquina',
};

const byHand = (method: string, device: PaymentDevice, isPayBack: boolean) =>
  isPayBack
    ? {
        title: 'O Dinheiro Não é Devolvido Automaticamente!',
        text: html`O que foi pago por <b>${method}</b> continua cobrado ao cliente: só o documento muda. Por
          favor devolva-o à mão ${PLACES[device]}.`,
      }
    : {
        title: 'O Dinheiro Não é Cobrado Automaticamente!',
        text: html`O documento fica pago por <b>${method}</b>, mas ninguém pede o dinheiro ao cliente. Por
          favor cobre-o à mão ${PLACES[device]}.`,
      };

const listOf = (payments: readonly SalePayment[]): string =>
  payments
    .map((payment) => html`<br />- ${payment._payment_method}: <b>${payment._amount_received_currency}</b>`)
    .join('');
