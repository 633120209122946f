import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled, isCancelled } from '../../core/cancelled';
import { html } from '../../core/formats/markup.rules';
import { brokenReply, failureText } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PriceField, ProductInfo, ProductInfoQuery } from '../../core/records/product.model';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { AudioService } from '../../core/utils/audio.service';
import { isPlainObject } from '../../core/utils/values.rules';
import { InTurn } from '../../core/utils/in-turn';
import { SaleDetailsService } from '../../sale/lines/sale-details.service';

type AskedValues = Pick<
  ProductInfoQuery,
  'code' | 'base_qty' | 'line_unit_value' | 'line_discount1' | 'lot_number' | 'size' | 'color'
>;

/** Asks the cloud service for prices, stock and lots. One question at a time: the stock of the next one depends on it. */
@Injectable({ providedIn: 'root' })
export class ProductInfoService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly audio = inject(AudioService);
  private readonly details = inject(SaleDetailsService);
  private readonly loaders = inject(LoadersService);

  private readonly inTurn = new InTurn();

  /** Rejects with `Cancelled` when the product may not be sold so, or nobody answers; the operator has read why. */
  async getProductInfo(sale: PosSale, values: AskedValues, field: PriceField): Promise<ProductInfo> {
    const info = await this.inTurn.run('', () => this.ask(sale, values, field));
    if (!(await this.details.handleProductInfoErrors(info))) return info;
    this.audio.tripleErrorBeep();
    throw new Cancelled();
  }

  /** Everything that has been asked until now is answered. */
  answered(): Promise<void> {
    return this.inTurn.run('', () => Promise.resolve());
  }

  /** Whether a line may stand in the sale as it is. */
  confirm(sale: PosSale, line: SaleDetail, field: PriceField): Promise<ProductInfo> {
    const { code, base_qty, line_unit_value, line_discount1, lot_number, size, color } = line;
    return this.getProductInfo(
      sale,
      { code, base_qty, line_unit_value, line_discount1, lot_number, size, color },
      field,
    );
  }

  private async ask(sale: PosSale, values: AskedValues, field: PriceField): Promise<ProductInfo> {
    const { code, ...others } = values;
    const given = Object.fromEntries(Object.entries(others).filter(([, value]) => value));
    try {
      // Without a word the same goods are scanned again.
      const info = await this.loaders.tellWhenSlow('A Procurar Produto...', html`${code}`, () =>
        this.apiRoutes.getProductInfo({
          code,
          active_price_line: field,
          party_id: sale.party_id || '',
          is_tax_included: sale.is_tax_included,
          price_line: sale.price_line,
          warehouse: sale.warehouse,
          ...given,
        }),
      );
      if (!isPlainObject(info)) throw brokenReply();
      return info;
    } catch (error) {
      if (isCancelled(error)) throw error;
      return this.loaders.fail(
        'Procurar Info do Produto',
        'Não foi possível obter informação sobre o item selecionado.<br>Por favor, verifique a sua ligação e tente novamente.<br><br>Detalhes do Erro: ' +
          html`${failureText(error)}`,
      );
    }
  }
}
