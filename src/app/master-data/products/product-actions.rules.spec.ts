/*
 * Checks which actions are offered for a product under given rights. Each case merges a few
 * product fields into a plain product and compares the offered values, joined by spaces, so their
 * order counts as much as their presence.
 */
import { ProductType } from '../../core/enums';
import type { Product } from '../../core/records/product.model';
import { productActions, type ProductRights } from './product-actions.rules';

/**
 * The base for the cases: with no right at all, only what hangs on the product itself can still
 * appear.
 */
const nothing: ProductRights = {
  canChange: false,
  canDelete: false,
  canViewPrices: false,
  canViewStocks: false,
  canChangeTerminal: false,
  isFavourite: false,
};
const change = { ...nothing, canChange: true };

it.each<[string, Partial<Product>, ProductRights, string]>([
  ['may only look at prices', {}, { ...nothing, canViewPrices: true }, 'view-prices'],
  [
    'may change, not delete',
    { can_delete: true, can_disable: true },
    change,
    'view-product edit-photo-image disable-product',
  ],
  ['may delete', { can_delete: true, can_disable: true }, { ...nothing, canDelete: true }, 'delete-product'],
  [
    'may do both',
    { can_delete: true, can_disable: true },
    { ...change, canDelete: true },
    'view-product edit-photo-image delete-product',
  ],
  ['still has stock', {}, change, 'view-product edit-photo-image obsolete-product'],
  ['is obsolete already', { is_obsolete: true }, change, 'view-product edit-photo-image'],
  ['is a menu, whatever the rights', { product_type: ProductType.menu }, nothing, 'edit-menu'],
  ['is a favourite', {}, { ...nothing, canChangeTerminal: true, isFavourite: true }, 'remove-favourite'],
])('%s', (_title, product, rights, actions) => {
  // The product's fields are spread last, so a case can override the defaults. Without can_disable
  // and is_obsolete, a product counts as one to be made obsolete.
  const offered = productActions({ id: 1, code: 'TEA', short_description: 'Chá', ...product }, rights);
  expect(offered.map(({ value }) => value).join(' ')).toBe(actions);
});
