// The rules of the sale by themselves, without a browser.
import { BarcodeType } from '../src/app/core/enums/products.ts';
import type { LibraryProduct } from '../src/app/core/records/product.model.ts';
import type { SaleDetail } from '../src/app/core/records/sale.model.ts';
import { productsPerFamilies } from '../src/app/sale/library/families.rules.ts';
import { indexProducts } from '../src/app/sale/library/products.rules.ts';
import { addLine } from '../src/app/sale/lines.rules.ts';
import { saleText } from '../src/app/sale/store/sale-texts.ts';
import { withTotals } from '../src/app/sale/totals.rules.ts';
import { aLine, aTableSale } from '../src/testing/a-sale.ts';
import { saleSettings } from '../src/testing/sale-settings.ts';

const TIMES = 1000;
const FAMILIES = 50;

/**
 * Milliseconds for one line more in a sale that has so many: its identity, the merge and all totals; and the text that
 * is saved, if wanted.
 */
export function addingTo(lines: number, { isSaved = false } = {}): () => Promise<number> {
  const settings = saleSettings();
  const details = Array.from({ length: lines }, (_, index) => aLine({ code: `P${index}` })).reduce<
    readonly SaleDetail[]
  >((all, line) => addLine(all, line).details, []);
  const sale = withTotals(aTableSale({ details }), settings);
  return async () =>
    timePerRun((run) => {
      const added = addLine(sale.details, aLine({ code: `P${lines + run}` }));
      const changed = withTotals({ ...sale, details: added.details }, settings);
      if (isSaved) saleText(changed);
    });
}

/** Milliseconds until so many products can be found and stand in the touch grid. */
export function loadingProducts(count: number): () => Promise<number> {
  const library = productsOf(count);
  return async () => {
    const start = performance.now();
    indexProducts(library);
    productsPerFamilies({
      library,
      families: Array.from({ length: FAMILIES }, (_, id) => ({ id, description: `Família ${id}` })),
      hideSubFamiliesAllBtn: false,
      showFavourites: false,
      favourites: [],
      favouritesLabel: '',
      showTopSales: false,
      topSales: [],
      topSalesLabel: '',
    });
    return performance.now() - start;
  };
}

/** Milliseconds to find one of so many products by its barcode. */
export function findingAmong(count: number): () => Promise<number> {
  const barcodes = productsOf(count).map((product) => product.bar_code ?? '');
  const { bySearch } = indexProducts(productsOf(count));
  return async () =>
    timePerRun((run) => {
      const barcode = barcodes[(run * 7919) % count] ?? '';
      if (!bySearch.has(barcode)) throw new Error(`${barcode} is not found`);
    });
}

const productsOf = (count: number): LibraryProduct[] =>
  Array.from({ length: count }, (_, id) => ({
    id: id + 1,
    code: `P${id}`,
    short_description: `Produto ${id}`,
    family_id: id % FAMILIES,
    bar_code: String(5_600_000_000_000 + id),
    bar_code_type: BarcodeType.supplier,
  }));

function timePerRun(work: (run: number) => void): number {
  const start = performance.now();
  for (let run = 0; run < TIMES; run++) work(run);
  return (performance.now() - start) / TIMES;
}
