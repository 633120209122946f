import type { ListItem } from '../components/lists/rows/list-item';
import { html } from '../core/formats/markup.rules';
import { NO_IMAGE } from '../core/images/images.rules';
import type { ProductRow } from '../core/records/product.model';
import { pictureOf } from '../sale/library/products.rules';

interface Facts {
  isFavourite: boolean;
  /** Nothing, as money. */
  free: string;
  /** What there is of it. */
  quantity: string;
}

/** A product in the table of all products: its price and stock stand below those of the others. */
export function tableProductRow(product: ProductRow, { isFavourite, free, quantity }: Facts): ListItem {
  const { id, code, short_description, family, sub_family, physical_qty = 0, unit_price_raw = 0 } = product;
  const price = unit_price_raw > 0 ? product.unit_price_tax_inc : free;
  const stockColor = physical_qty <= 0 ? 'text-danger' : 'text-muted';
  return {
    id,
    title: html`${short_description} (${code})`,
    subTitle: html`${family || 'Família?'} :: ${sub_family || 'Sub-Família?'}`,
    value:
      html`<span class="text-size-tiny text-muted">Preço c/IVA:</span>
        <span class="tk-money">${price}</span>` +
      `<span class="full-width text-size-tiny ${stockColor}">Em Stock: ${quantity}</span>`,
    ...(code && { image: pictureOf(product) || NO_IMAGE }),
    ...(isFavourite && { badge: 'Favoritos', badgeColor: 'warning' }),
  };
}
