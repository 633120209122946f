import type { LibraryProduct } from '../app/core/records/product.model';

/** A product of the touch grid, known by its code; a test names only what matters to it. */
export const aProduct = (code = 'COFFEE', change: Partial<LibraryProduct> = {}): LibraryProduct => ({
  id: `id-${code}`,
  code,
  short_description: code,
  ...change,
});
