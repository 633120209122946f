import type { DocumentNature } from '../core/enums';
import type { PosSale } from '../core/records/sale.model';
import type { LibraryProduct, PriceField } from '../core/records/product.model';
import { isSameId } from '../core/utils/values.rules';
import { withDocumentInfo } from './document/document-nature.rules';
import { expandExtraProducts, type ProductLookup } from './lines/extra-products.rules';
import { mergeLines } from './lines/lines.rules';
import type { SaleSettings } from './sale-settings.model';
import { withTotals } from './totals.rules';

/** Nothing to pay and nothing to keep. */
export function isEmptySale(sale: PosSale | null | undefined): boolean {
  return !sale?.guid || (!sale.details.length && !(sale.total_amount > 0));
}

/**
 * The sale that already stood under the number of one that was just opened. With lines it was there before; without
 * any, the stamps of the store tell. Where they are the same, both terminals must still come to the same one.
 */
export function findOpenedBefore(opened: PosSale, sales: readonly PosSale[]): PosSale | null {
  const stampOf = ({ updated, guid }: PosSale) => `${updated ?? ''} ${guid}`;
  const isFirst = (other: PosSale) => !isEmptySale(other) || stampOf(other) < stampOf(opened);
  const others = sales.filter(({ guid, number }) => guid !== opened.guid && isSameId(number, opened.number));
  return others.find(isFirst) ?? null;
}

/** The sale as an online one, for another document or, with a guid of its own, as another sale. */
export function copySale(
  sale: PosSale,
  settings: SaleSettings,
  { guid = sale.guid, nature }: { guid?: string; nature?: DocumentNature } = {},
): PosSale {
  const copy = { ...sale, guid, is_offline: false };
  const isOther = nature !== undefined && nature !== sale.document_nature;
  return withTotals(isOther ? withDocumentInfo(copy, settings, { nature }) : copy, settings);
}

/** Equal lines as one, for a sale that stays open. */
export function mergeSaleDetails(sale: PosSale, settings: SaleSettings): PosSale {
  return withTotals({ ...sale, details: mergeLines(sale.details, settings) }, settings);
}

/**
 * The sale as its document lists it, with extra products as lines of their own. It goes to the cloud service or into
 * an offline document, never back into the store: the kitchen's notes and numbers are gone from it.
 */
export function resetSaleDetails(open: PosSale, settings: SaleSettings, products: ProductLookup): PosSale {
  // A document names its bills once, not for each line.
  const sold = open.details.map(({ table_consults: _, ...line }) => line);
  const details = settings.posUseOrders
    ? expandExtraProducts(sold, {
        salesman: open.salesman,
        products,
        timestamp: settings.posNeverMergeLines ? settings.now().getTime() : 0,
      })
    : sold;
  // The lines are the document's; what they come to is what the customer has read, and paid.
  const document = withTotals({ ...open, details: mergeLines(details, settings) }, settings);
  const read = withTotals({ ...open, is_offline: false }, settings);
  return { ...read, is_offline: open.is_offline, details: document.details };
}

/** The field of a product that holds its price in a price line: "unit_price_2_tax_inc". */
export function getSaleActivePriceLine(
  priceLineId: number | null | undefined,
  library: readonly LibraryProduct[],
  numberOfPriceLines: number,
  isTaxIncluded = true,
): PriceField | null {
  if (!priceLineId) return null;
  const fields = Array.from({ length: numberOfPriceLines }, (_, index) =>
    index ? (`unit_price_${index + 1}` as const) : 'unit_price',
  );
  const field = fields.find((name) => isSameId(library[0]?.[`${name}_id`], priceLineId)) ?? 'unit_price';
  return isTaxIncluded ? `${field}_tax_inc` : field;
}
