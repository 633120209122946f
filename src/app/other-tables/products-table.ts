/*
 * Describes the table of products for a generic list: where its rows come from, how they are
 * sorted and grouped, how each one looks, and what opening or adding one does. `view` hands the
 * list its options and a row callback, and the list's events come back through `open` and
 * `newOnes`. The services behind it do the editing; nothing is stored here.
 */
import { computed, inject, Injectable } from '@angular/core';
import type { ListOptions } from '../components/lists/list-options';
import type { ListItem, ListItemEvent } from '../components/lists/rows/list-item';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { RendersService } from '../core/formats/renders.service';
import type { ProductRow } from '../core/records/product.model';
import { PermissionsService } from '../core/rights/permissions.service';
import { Settings } from '../core/session/settings';
import { ProductActionsService } from '../master-data/products/product-actions.service';
import { ProductRecordsService } from '../master-data/products/product-records.service';
import { FamilyPickerService } from './family-picker.service';
import { newKeys } from './new-keys.rules';
import type { OtherTable } from './other-table';
import { tableProductRow } from './table-product-row.rules';

@Injectable({ providedIn: 'root' })
export class ProductsTable implements OtherTable<ProductRow> {
  private readonly actions = inject(ProductActionsService);
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly families = inject(FamilyPickerService);
  private readonly permissions = inject(PermissionsService);
  private readonly products = inject(ProductRecordsService);
  private readonly renders = inject(RendersService);
  private readonly settings = inject(Settings);

  readonly records = 'products';
  /**
   * The key must equal the `id` of the action in `view`, as that is what ties the button to what
   * it does.
   */
  readonly newOnes = { 'add-product': () => this.addProduct() };

  /**
   * `when` gets the answer to the right as it is at the time of computing, not a function that
   * asks again later.
   */
  readonly view = computed<ListOptions<ProductRow>>(() => ({
    title: 'Lista de Produtos',
    searchPlaceholder: 'Pesquise por Código, Descrição, ...',
    actions: newKeys({
      id: 'add-product',
      title: 'Novo Produto',
      when: this.permissions.hasPermissionNewProduct(),
    }),
    endpoint: {
      url: this.apiRoutes.getProductsUrl(),
      // An arrow function keeps `this`, which `row` needs for its formats and settings.
      row: (product) => this.row(product),
      orderBy: ['short_description'],
      orderDirection: 'asc',
      groupBy: true,
      groupByLetter: true,
    },
  }));

  open({ _item }: ListItemEvent<ProductRow>): Promise<unknown> {
    return this.actions.openProductActions(_item);
  }

  /**
   * Adds to the product what its row can't know by itself: the favourites of this terminal, and
   * amounts as formatted text. `free` takes the place of the price where `unit_price_raw` is 0,
   * negative or left out.
   */
  private row(product: ProductRow): ListItem {
    const { renders, settings } = this;
    return tableProductRow(product, {
      isFavourite: settings.terminalMobileFavourites.includes(product.code),
      free: renders.renderFormatCurrency(0),
      quantity: renders.renderFormat(product.physical_qty ?? 0),
    });
  }

  /**
   * The family is chosen first: if that choice rejects, the product's form never opens and the
   * rejection goes to the caller.
   */
  private async addProduct(): Promise<unknown> {
    return this.products.showAddProductModal(null, await this.families.choose(this.settings.families));
  }
}
