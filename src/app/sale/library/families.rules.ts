/*
 * Turns the settings of the touch grid into two matching views: a nested map from family to
 * sub-family to products, and the tabs that offer those families. Both leave out hidden families
 * and sub-families and use the same conditions for favourites and top sales, so the value of a tab
 * is a key of the map. Products are filtered and sorted once, before they are handed out to the
 * groups. A change to a condition in one view has to be made in the other.
 */
import { ProductLibraryType } from '../../core/enums';
import type { SubFamily } from '../../core/records/family.model';
import type { LibraryProduct } from '../../core/records/product.model';
import type { Settings } from '../../core/session/settings';

/** What the terminal's settings say about its touch grid. */
export type LibrarySettings = Pick<
  Settings,
  | 'families'
  | 'terminalMobileProductsLibrary'
  | 'terminalPosHideSubFamiliesAllBtn'
  | 'terminalMobileShowFavourites'
  | 'terminalMobileFavourites'
  | 'terminalMobileFavouritesLabel'
  | 'terminalMobileShowProductTopSales'
  | 'terminalMobileProductTopSales'
  | 'terminalMobileProductTopSalesLabel'
>;

export interface SubFamilyTab {
  text: string;
  value: number;
  background?: string;
}

export interface FamilyTab extends SubFamilyTab {
  sub_families: SubFamilyTab[];
  has_subfamilies: boolean;
  color?: string;
  icon?: string;
}

/** Products by family and, in it, by sub-family; all, favourites and top sales count as families. */
export type ProductsPerFamilies = ReadonlyMap<number, ReadonlyMap<number, LibraryProduct[]>>;

const ALL = ProductLibraryType.all_id as number;
const FAVOURITES = ProductLibraryType.favourites_id as number;
const TOP_SALES = ProductLibraryType.top_sales_id as number;

export function productsPerFamilies(settings: LibrarySettings): ProductsPerFamilies {
  const groups = new Map<number, Map<number, LibraryProduct[]>>();
  // Each group gets a list for ALL, even when the button for it is hidden. Lists start empty, so a
  // shown family without products differs from a hidden one, which has no group.
  const addGroup = (family: number, subFamilies: SubFamily[] = []) =>
    groups.set(
      family,
      new Map([ALL, ...subFamilies.filter(isShown).map(({ id }) => id)].map((id) => [id, []])),
    );
  addGroup(ALL);
  if (hasFavourites(settings)) addGroup(FAVOURITES);
  if (settings.terminalMobileShowProductTopSales) addGroup(TOP_SALES);
  for (const family of settings.families.filter(isShown)) addGroup(family.id, family.sub_families);

  // The products come sorted and are appended in turn, so each list has the order of the grid
  // without a sort of its own.
  for (const product of touchProducts(settings.terminalMobileProductsLibrary)) {
    // Undefined for a hidden or unknown family; the product can still be found under ALL,
    // favourites and top sales.
    const family = groups.get(product.family_id ?? 0);
    groups.get(ALL)?.get(ALL)?.push(product);
    if (settings.terminalMobileFavourites.includes(product.code))
      groups.get(FAVOURITES)?.get(ALL)?.push(product);
    if (settings.terminalMobileProductTopSales.includes(product.code))
      groups.get(TOP_SALES)?.get(ALL)?.push(product);
    family?.get(ALL)?.push(product);
    // A hidden or unknown sub-family has no list, so within its family the product then stands
    // under ALL alone.
    if (product.sub_family_id) family?.get(product.sub_family_id)?.push(product);
  }
  return groups;
}

export function familiesTabs(settings: LibrarySettings): FamilyTab[] {
  const tab = (text: string, value: number, background = '', subFamilies: SubFamily[] = []): FamilyTab => {
    // A sub-family with no background, or an empty one, takes that of its family: under a
    // "warning" family it becomes "warning".
    const entries: SubFamilyTab[] = subFamilies
      .filter(isShown)
      .map((one) => ({ text: nameOf(one), value: one.id, background: one.background || background }));
    // Added last, after the sub-families. Where the setting hides it, a family without shown
    // sub-families has no entries, and has_subfamilies is false.
    if (!settings.terminalPosHideSubFamiliesAllBtn) entries.push({ text: 'Todas', value: ALL, background });
    return { text, value, background, sub_families: entries, has_subfamilies: entries.length > 0 };
  };
  const tabs = [
    ...(hasFavourites(settings) ? [tab(settings.terminalMobileFavouritesLabel, FAVOURITES)] : []),
    ...(settings.terminalMobileShowProductTopSales
      ? [tab(settings.terminalMobileProductTopSalesLabel, TOP_SALES)]
      : []),
    ...settings.families
      .filter(isShown)
      .map((one) => tab(nameOf(one), one.id, one.background, one.sub_families)),
  ];
  // The fallback tab has the value ALL, whose group is made in any case, so the products stay
  // reachable without families.
  if (tabs.length) return tabs;
  const none = { text: '-- Nenhuma Família --', value: ALL, color: 'primary', icon: 'ban-outline' };
  return [{ ...none, sub_families: [], has_subfamilies: false }];
}

function touchProducts(library: LibraryProduct[]): LibraryProduct[] {
  // Filtering makes a new array, so the sort below doesn't reorder the library in the settings. A
  // missing sequence number counts as 0 and comes before 1.
  return library
    .filter((product) => product.id && !String(product.id).startsWith('$$') && !product.is_disable_touch)
    .filter((product) => !(product.family_id && product.family_is_disable_touch))
    .filter((product) => !(product.sub_family_id && product.sub_family_is_disable_touch))
    .sort(
      (a, b) =>
        (a.pos_sequence_number ?? 0) - (b.pos_sequence_number ?? 0) ||
        compareTexts(a.short_description, b.short_description),
    );
}

/**
 * Compares by character code and not by the rules of a language: "Z" comes before "a".
 */
function compareTexts(a = '', b = ''): number {
  return a < b ? -1 : Number(a > b);
}

function nameOf(family: SubFamily): string {
  return family.description ?? '';
}

function isShown(family: SubFamily): boolean {
  return !family.is_disable_touch;
}

function hasFavourites(settings: LibrarySettings): boolean {
  return settings.terminalMobileShowFavourites && settings.terminalMobileFavourites.length > 0;
}
