import type { OpenFamily } from './families-bar.rules';

/** Where a new product belongs: favourites, top sales and "all" are no families. */
export function placeOfNewProduct(
  { tab, subFamily }: OpenFamily,
  family = tab.value,
): { family: number | null; subFamily: number | null } {
  if (family <= 0) return { family: null, subFamily: null };
  const opened = family === tab.value ? (subFamily?.value ?? 0) : 0;
  return { family, subFamily: opened > 0 ? opened : null };
}
