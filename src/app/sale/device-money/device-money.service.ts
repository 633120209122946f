import { inject, Injectable } from '@angular/core';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale, SalePayment } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { saleWord } from '../store/sale-names.rules';
import { SaleStorageService } from '../store/sale-storage.service';
import { deviceExcess, deviceMoney, devicePayments } from './device-money.rules';

/** Keeps money that a device has taken, or that went with a document that may exist, from being lost or given away. */
@Injectable({ providedIn: 'root' })
export class DeviceMoneyService {
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly storage = inject(SaleStorageService);

  /** Rejects with `Cancelled` once the operator has read what has to be closed, or given back, first. */
  async refuseToLose(sales: readonly PosSale[]): Promise<void> {
    const sent = await this.storage.firstSentPosSale(sales);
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

  /** Rejects in the same way where a device has taken more than the sale costs: the rest would leave the till as cash. */
  async refuseAsChange(sale: PosSale): Promise<void> {
    if (!deviceExcess(sale, this.settings)) return;
    return this.loaders.refuse(
      'O Pagamento é Maior do que o Total!',
      html`O total é agora <b>${sale._total_amount}</b>, mas já foi recebido:` +
        `${listOf(devicePayments(sale, this.settings))}<br><br>Este dinheiro não pode sair como troco. Por favor devolva o pagamento em "Pagar", e cobre depois o novo total.`,
    );
  }
}

const listOf = (payments: readonly SalePayment[]): string =>
  payments
    .map((payment) => html`<br />- ${payment._payment_method}: <b>${payment._amount_received_currency}</b>`)
    .join('');
