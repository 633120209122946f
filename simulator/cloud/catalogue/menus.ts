/*
 * Lets a menu product's levels, and the items to choose on each, be listed and edited. Both live
 * inside the product row, so `levelsOf` starts from the product and `itemsOf` goes through it to
 * one level. The editing routes come from `entityRoutes`, which gets these two functions as its
 * source of rows.
 */
import type { Call, Routes } from '../call.ts';
import type { MenuItemRow, MenuLevelRow } from '../../../src/app/core/records/menu.model.ts';
import { find } from '../company.ts';
import { entityRoutes, rowOf, type Fields } from '../forms.ts';
import { notFound } from '../refusal.ts';
import type { StoredMenuItem, StoredMenuLevel } from '../tables.ts';

const LEVEL: Fields<StoredMenuLevel> = {
  description: { label: 'Descrição', required: true },
  sequence_number: { label: 'Ordem', is: 'number' },
  is_optional: { label: 'Opcional', is: 'flag' },
};
const ITEM: Fields<StoredMenuItem> = {
  product: { label: 'Produto', refersTo: 'products', required: true },
  add_to_price: { label: 'Acresce ao Preço', is: 'number' },
};

/**
 * Gives the product's own array. The listing maps before it sorts, so the stored order stays as it
 * was.
 */
const levelsOf = ({ company, params }: Call): StoredMenuLevel[] =>
  rowOf(company, 'products', params.id).menu_levels;

function itemsOf(call: Call): StoredMenuItem[] {
  // Route parameters are texts, so the id is converted; one that is no number matches no level.
  const level = levelsOf(call).find((row) => row.id === Number(call.params.level));
  if (!level) throw notFound();
  return level.items;
}

/** A menu product's levels, and what may be chosen on each. */
export const menuRoutes: Routes = {
  'GET product/:id/levels': (call): { results: MenuLevelRow[] } => ({
    results: levelsOf(call)
      .map(({ items: _items, ...level }) => level)
      .sort((a, b) => a.sequence_number - b.sequence_number),
  }),
  ...entityRoutes({
    path: 'product/:id/level',
    key: 'level',
    rows: levelsOf,
    fields: LEVEL,
    // With two levels present the next gets 3. `items` must start as an array because the item
    // listing maps over it.
    fresh: (call) => ({ sequence_number: levelsOf(call).length + 1, items: [] }),
  }),
  'GET product/:id/level/:level/items': (call): { results: MenuItemRow[] } => ({
    results: itemsOf(call).map(({ id, product, add_to_price }) => ({
      id,
      product_description: find(call.company, 'products', product)?.short_description ?? '',
      add_to_price,
    })),
  }),
  ...entityRoutes({ path: 'product/:id/level/:level/item', key: 'item', rows: itemsOf, fields: ITEM }),
};
