// The library of products by itself, without a browser.
import { BarcodeType } from '../src/app/core/enums/products.ts';
import type { LibraryProduct } from '../src/app/core/records/product.model.ts';
import { productsPerFamilies } from '../src/app/sale/library/families.rules.ts';
import { indexProducts } from '../src/app/sale/library/products.rules.ts';

/**
 * One lookup is too short for the clock, so it is repeated this often and the time divided.
 */
const TIMES = 1000;
const FAMILIES = 50;

/** Milliseconds until so many products can be found and stand in the touch grid. */
export function loadingProducts(count: number): () => Promise<number> {
  // Made once and outside the returned function, so that the time holds the indexing and arranging
  // but not the making of the products.
  const library = productsOf(count);
  return async () => {
    const start = performance.now();
    indexProducts(library);
    productsPerFamilies({
      terminalMobileProductsLibrary: library,
      families: Array.from({ length: FAMILIES }, (_, id) => ({ id, description: `Família ${id}` })),
      terminalPosHideSubFamiliesAllBtn: false,
      terminalMobileShowFavourites: false,
      terminalMobileFavourites: [],
      terminalMobileFavouritesLabel: '',
      terminalMobileShowProductTopSales: false,
      terminalMobileProductTopSales: [],
      terminalMobileProductTopSalesLabel: '',
    });
    return performance.now() - start;
  };
}

/** Milliseconds to find one of so many products by its barcode. */
export function findingAmong(count: number): () => Promise<number> {
  const barcodes = productsOf(count).map((product) => product.bar_code ?? '');
  // The index is built beforehand too: only lookups are timed.
  const { bySearch } = indexProducts(productsOf(count));
  return async () =>
    timePerRun((run) => {
      // The step is a prime, which spreads the lookups over the library instead of walking along
      // it: among 20,000 products the runs take 0, 7919, 15838, 3757 and so on, without a repeat
      // in 1000 runs.
      const barcode = barcodes[(run * 7919) % count] ?? '';
      // Without this, an index that finds nothing would pass as a fast one.
      if (!bySearch.has(barcode)) throw new Error(`${barcode} is not found`);
    });
}

/**
 * Position 137 becomes id 138, code P137, family 37 and barcode 5600000000137. Families repeat
 * every 50 products, so 20,000 give 400 to each.
 */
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
