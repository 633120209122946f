/*
 * Runs `canDeleteDetail` over a table of cases, each changing a line, its table sale or the rights
 * from a plain base. Whether somebody cooks for the sale comes from the real `isCookedFor`, so the
 * cases cover both rules together.
 */
import { aLine, aTableSale } from '../../../testing/a-sale';
import { saleSettings } from '../../../testing/sale-settings';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { isCookedFor } from '../lines/pending-lines.rules';
import { canDeleteDetail } from './delete-lines.rules';

/**
 * The base holds no right, so a case names only the one it grants.
 */
const nothing = { beforeSubtotal: false, afterSubtotal: false };

// The last two cases show that a shown bill is decided first: there `beforeSubtotal` does not
// help, only `afterSubtotal` does.
it.each<[string, Partial<SaleDetail>, Partial<PosSale>, Partial<typeof nothing>, boolean]>([
  ['what only waits for the kitchen', {}, {}, {}, true],
  ['what the kitchen has', { order: true }, {}, {}, false],
  ['what the kitchen has, with the right to it', { order: true }, {}, { beforeSubtotal: true }, true],
  ['what is cooked once it is paid', {}, { is_pre_payment: true }, {}, true],
  ['what the kitchen has of a table that pays first', { order: true }, { is_pre_payment: true }, {}, false],
  ['what the staff consumes, which no kitchen hears of', {}, { is_internal_consumption: true }, {}, false],
  ['what stands on a shown bill', { in_table_consults: true }, {}, { beforeSubtotal: true }, false],
  ['that, with the right to it', { in_table_consults: true }, {}, { afterSubtotal: true }, true],
])('takes a line off a table: %s', (_what, line, sale, rights, may) => {
  const kitchen = { isCookedFor: isCookedFor(aTableSale(sale), saleSettings()) };
  expect(canDeleteDetail(aLine(line), { ...nothing, ...rights, ...kitchen })).toBe(may);
});
