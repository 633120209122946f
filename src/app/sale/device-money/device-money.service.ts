import { inject, Injectable } from '@angular/core';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { saleWord } from '../store/sale-names.rules';
import { deviceMoney } from './device-money.rules';

/** Keeps sales for which a device has taken money from being thrown away with it. */
@Injectable({ providedIn: 'root' })
export class DeviceMoneyService {
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);

  /** Rejects with `Cancelled` once the operator has read which payment has to be given back first. */
  async refuseToLose(sales: readonly PosSale[]): Promise<void> {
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
