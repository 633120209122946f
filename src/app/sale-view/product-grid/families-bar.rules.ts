import { ProductLibraryType } from '../../core/enums';
import type { FamilyTab, ProductsPerFamilies, SubFamilyTab } from '../../sale/library/families.rules';

const ALL = ProductLibraryType.all_id as number;

export interface ChosenFamily {
  family: number;
  subFamily?: number;
}

export interface OpenFamily {
  tab: FamilyTab;
  /** Null where the library or the family has none to choose from. */
  subFamily: SubFamilyTab | null;
}

/** What was touched, as far as it is still there; else the first family, and its first sub-family. */
export function openFamily(
  tabs: readonly FamilyTab[],
  chosen: ChosenFamily | null,
  useSubFamilies: boolean,
): OpenFamily {
  const tab = tabs.find(({ value }) => value === chosen?.family) ?? tabs[0]!;
  const entries = useSubFamilies ? tab.sub_families : [];
  return { tab, subFamily: entries.find(({ value }) => value === chosen?.subFamily) ?? entries[0] ?? null };
}

export function productsOfFamily(products: ProductsPerFamilies, { tab, subFamily }: OpenFamily) {
  return products.get(tab.value)?.get(subFamily?.value ?? ALL) ?? [];
}

/** A single entry is no choice, unless it is the only way to see its products. */
export function subFamiliesToChoose({ tab }: OpenFamily, hidesAll: boolean): readonly SubFamilyTab[] {
  return tab.value > 0 && tab.sub_families.length > (hidesAll ? 0 : 1) ? tab.sub_families : [];
}

/** One entry more than fits is squeezed in: nobody turns a page for a single key. */
export function keysPerPage(columns: number, ...counts: number[]): number {
  return counts.includes(columns + 1) ? columns + 1 : columns;
}

interface BarPage<T> {
  shown: readonly T[];
  /** Places of the row, also where the last page leaves some empty. */
  places: number;
  isPaged: boolean;
  canGoBack: boolean;
  canGoOn: boolean;
}

/** Where the page begins that shows the open key. The one in sight stays while it does. */
export function offsetOf(
  open: number | undefined,
  entries: readonly SubFamilyTab[],
  perPage: number,
  inSight: number,
): number {
  const index = Math.max(
    0,
    entries.findIndex(({ value }) => value === open),
  );
  return index >= inSight && index < inSight + perPage ? inSight : index - (index % perPage);
}

export function barPage<T>(entries: readonly T[], offset: number, perPage: number): BarPage<T> {
  return {
    shown: entries.slice(offset, offset + perPage),
    places: Math.min(perPage, entries.length),
    isPaged: entries.length > perPage,
    canGoBack: offset > 0,
    canGoOn: offset + perPage < entries.length,
  };
}
