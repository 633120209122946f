import { inject, Injectable } from '@angular/core';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { saleWord } from '../store/sale-names.rules';
import { SaleStorageService } from '../store/sale-storage.service';
import { deviceMoney } from './device-money.rules';

/** Keeps sales for which money was taken, by a device or with a document that may exist, from being thrown away. */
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
    const list = payments
      .map((payment) => html`<br />- ${payment._payment_method}: <b>${payment._amount_received_currency}</b>`)
      .join('');
    return this.loaders.refuse(
      `A ${saleWord(this.settings)} Já Tem um Pagamento!`,
      `Este dinheiro foi recebido, ou pode ter sido, e não pode perder-se:${list}<br><br>Por favor termine a venda em "Pagar", ou devolva lá o pagamento primeiro.`,
    );
  }
}
