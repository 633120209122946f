/*
 * Sets out in two tables when a sale has something for the kitchen. The first asks what is
 * pending, taken back or already sent, by the state of the lines, the kind of sale and the
 * settings; the second asks at which moment each kind of table sale is ordered.
 */
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { aLine, aSale, aTableSale } from '../../../testing/a-sale';
import { saleSettings } from '../../../testing/sale-settings';
import {
  hasPendingSaleAnnuls,
  hasPendingSaleOrders,
  hasSaleOrders,
  isOrderedOnLeaving,
  isOrderedWhenPaid,
  offersOrdering,
} from './pending-lines.rules';

const settings = saleSettings();
const coffee = aLine();
/**
 * Leaves a line with no order property at all, which must count as unsent just like false.
 */
const { order, ...neverOrdered } = coffee;

// Units below 0 are expected as pending and as annulled at once, since taking back is also news
// for the kitchen. Without kitchen orders even a line marked as ordered counts as nothing sent.
it.each<[string, PosSale, Partial<typeof settings>, [pending: boolean, annuls: boolean, sent: boolean]]>([
  ['a new line of a table', aTableSale({ details: [coffee] }), {}, [true, false, false]],
  [
    'one that says nothing of orders',
    aTableSale({ details: [neverOrdered as SaleDetail] }),
    {},
    [true, false, false],
  ],
  ['one that the kitchen has', aTableSale({ details: [aLine({ order: true })] }), {}, [false, false, true]],
  ['units to take back', aTableSale({ details: [aLine({ base_qty: -1 })] }), {}, [true, true, false]],
  ['a sale at the counter', aSale({ details: [coffee] }), {}, [false, false, false]],
  [
    'a house without kitchen orders',
    aTableSale({ details: [coffee, aLine({ order: true })] }),
    { posUseOrders: false },
    [false, false, false],
  ],
])('%s', (_, sale, change, expected) => {
  const own = { ...settings, ...change };
  expect([
    hasPendingSaleOrders(sale, own),
    hasPendingSaleAnnuls(sale, own),
    hasSaleOrders(sale, own),
  ]).toEqual(expected);
});

// Each kind is laid over the same table sale, so a single flag makes the difference. Leaving and
// paying are never both expected to order.
it.each<[string, Partial<PosSale>, [byHand: boolean, onLeaving: boolean, whenPaid: boolean]]>([
  ['a table', {}, [true, true, false]],
  ['a take-away', { is_take_away: true }, [true, false, true]],
  ['a table that pays first', { is_pre_payment: true }, [false, false, true]],
  ['what the staff consumes', { is_internal_consumption: true }, [false, false, false]],
])('orders the dishes of %s in its way', (_, kind, expected) => {
  const sale = aTableSale(kind);
  expect([
    offersOrdering(sale, settings),
    isOrderedOnLeaving(sale, settings),
    isOrderedWhenPaid(sale),
  ]).toEqual(expected);
});
