/*
 * Checks how one fixed set of settings becomes the product lists and the tabs of the touch grid.
 * The table looks up a family and then a sub-family in the nested map and compares product codes,
 * so both membership and order count. The later tests call familiesTabs, where needed with a
 * changed copy of the settings, and leave the shared object as it is.
 */
import { ProductLibraryType } from '../../core/enums';
import type { LibraryProduct } from '../../core/records/product.model';
import { aProduct } from '../../../testing/a-product';
import { familiesTabs, LibrarySettings, productsPerFamilies } from './families.rules';

const ALL = ProductLibraryType.all_id as number;
const FAVOURITES = ProductLibraryType.favourites_id as number;
const TOP_SALES = ProductLibraryType.top_sales_id as number;
const COFFEES = 1;
const CAKES = 2;
const HIDDEN = 3;

const product = (code: string, change: Partial<LibraryProduct> = {}): LibraryProduct =>
  aProduct(code, { family_id: COFFEES, ...change });

const settings: LibrarySettings = {
  terminalMobileProductsLibrary: [
    product('tea', { pos_sequence_number: 2 }),
    product('latte', { pos_sequence_number: 1, sub_family_id: 11 }),
    product('espresso', { pos_sequence_number: 1 }),
    product('off the grid', { is_disable_touch: true }),
    product('in a hidden family', { family_id: HIDDEN, family_is_disable_touch: true }),
    product('of an unknown family', { family_id: 99, pos_sequence_number: 9 }),
  ],
  families: [
    {
      id: COFFEES,
      description: 'Cafetaria',
      background: 'warning',
      sub_families: [{ id: 11, description: 'Com leite' }],
    },
    { id: CAKES, description: 'Pastelaria' },
    { id: HIDDEN, description: 'Escondida', is_disable_touch: true },
  ],
  terminalPosHideSubFamiliesAllBtn: false,
  terminalMobileShowFavourites: true,
  terminalMobileFavourites: ['tea', 'espresso'],
  terminalMobileFavouritesLabel: 'Favoritos',
  terminalMobileShowProductTopSales: false,
  terminalMobileProductTopSales: ['tea'],
  terminalMobileProductTopSalesLabel: 'Mais Vendidos',
};

// Undefined and an empty list differ: top sales are switched off and one family is hidden, so
// neither has a group, while a shown family without products has an empty one. Latte stands before
// espresso in the input and both have number 1, so the comparison of short descriptions puts
// espresso first. Family 99 has no group, so its product is found only under ALL.
it.each([
  [ALL, ALL, ['espresso', 'latte', 'tea', 'of an unknown family']],
  [FAVOURITES, ALL, ['espresso', 'tea']],
  [TOP_SALES, ALL, undefined],
  [COFFEES, ALL, ['espresso', 'latte', 'tea']],
  [COFFEES, 11, ['latte']],
  [CAKES, ALL, []],
  [HIDDEN, ALL, undefined],
])('family %i, sub-family %i, holds its products in the order of the grid', (family, subFamily, codes) => {
  const products = productsPerFamilies(settings).get(family)?.get(subFamily);
  expect(products?.map(({ code }) => code)).toEqual(codes);
});

it('offers a tab for each family that is shown', () => {
  expect(familiesTabs(settings).map((tab) => [tab.text, tab.sub_families.map(({ text }) => text)])).toEqual([
    ['Favoritos', ['Todas']],
    ['Cafetaria', ['Com leite', 'Todas']],
    ['Pastelaria', ['Todas']],
  ]);
});

it('offers all products where there are no families', () => {
  // Favourites are emptied too, since their tab alone would keep the fallback from appearing.
  const tabs = familiesTabs({ ...settings, families: [], terminalMobileFavourites: [] });
  expect(tabs).toMatchObject([{ text: '-- Nenhuma Família --', value: ALL }]);
});

it('gives a family without a name a key without a text, on which the whole grid is drawn', () => {
  const nameless = [{ id: 1, description: null, sub_families: [{ id: 11 }] }];
  // With favourites off, the nameless family is the first tab.
  const [tab] = familiesTabs({ ...settings, families: nameless, terminalMobileShowFavourites: false });
  expect([tab?.text, tab?.sub_families[0]?.text]).toEqual(['', '']);
});
