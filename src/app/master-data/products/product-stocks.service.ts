/*
 * Reads a product's stock behind a loading message, then opens a list with the total as its header
 * and one row for each warehouse. A failed request goes to `LoadersService.fail`, together with
 * the product's code and short description.
 */
import { inject, Injectable } from '@angular/core';
import { ListsService } from '../../components/lists/lists.service';
import { isCancelled } from '../../core/cancelled';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { failureText, recordWith } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { Product } from '../../core/records/product.model';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';

/** Shows how much of a product each warehouse has. */
@Injectable({ providedIn: 'root' })
export class ProductStocksService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly renders = inject(RendersService);
  private readonly settings = inject(Settings);

  /**
   * A missing total counts as 0 and missing warehouses as an empty list, which leaves the header
   * alone. These defaults stand in for `undefined`, not for `null`.
   */
  async showProductStocks({ id, code, short_description }: Product): Promise<void> {
    const {
      product,
      physical_qty = 0,
      warehouses = [],
    } = await this.loaders
      .showWhile('A Carregar Stocks por Armazém...<br>Por Favor Aguarde.', async () =>
        recordWith(await this.apiRoutes.getProductStock(id), 'warehouses'),
      )
      .catch((error: unknown) => {
        // Puts the product before the reason, as in `CAFE: Café - ` and then the failure. A
        // cancellation is handed over as the error itself, since as a text it could no longer be
        // told from a failure.
        const reason = html`${code}: ${short_description} - ${failureText(error)}`;
        return this.loaders.fail('Carregar Stocks', isCancelled(error) ? error : reason);
      });
    // The default covers a warehouse that lacks one of its quantities: it is shown as a formatted
    // zero.
    const quantity = (value = 0) => this.renders.renderFormatQuantity(value);
    // The list only informs, so it has neither search nor touch. A total of 0 or less is coloured
    // 'danger', anything above it 'secondary', and the terminal's default warehouse is the active
    // row.
    this.lists.open({
      title: 'Stocks por Armazém',
      subTitle: html`${product}`,
      hideSearch: true,
      tappable: false,
      items: [
        {
          type: 'header',
          title: 'Stock Global',
          subTitle: quantity(physical_qty),
          subTitleColor: physical_qty <= 0 ? 'danger' : 'secondary',
        },
        ...warehouses.map((warehouse) => ({
          title: html`${warehouse.description}`,
          subTitle: `Em Stock ${quantity(warehouse.physical_qty)}`,
          value: `Encomendada ${quantity(warehouse.cust_ordered_qty)}`,
          active: isSameId(warehouse.id, this.settings.defaultWarehouseId),
        })),
      ],
    });
  }
}
