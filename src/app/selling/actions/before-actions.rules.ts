import type { SaleLayout } from '../opening/sale-page-state';
import type { SaleActionId } from './sale-actions';

/** What comes before an action. */
export interface Beforehand {
  /** Every code scanned until now: it belongs to the sale, however late the cloud service says what it is. */
  awaitsProducts?: boolean;
  /** What the kitchen has not heard of: it is sent, or the operator has to order or clear it himself. */
  pendingOrders?: 'sent' | 'settled-by-operator';
  /** A waiter's copy: the master station has to be there, and his table still be his. */
  checksCopy?: boolean;
}

const LEAVES_OR_PAYS: Beforehand = { awaitsProducts: true, pendingOrders: 'sent' };

/** Every action waits until the touches before it are stored; those that are not listed wait for nothing else. */
const BEFOREHAND: Partial<Record<SaleActionId, Beforehand>> = {
  tables: LEAVES_OR_PAYS,
  'select-billing': LEAVES_OR_PAYS,
  'finalize-sale': LEAVES_OR_PAYS,
  'finalize-sale-with-cash': LEAVES_OR_PAYS,
  'emit-table-consult': { awaitsProducts: true, pendingOrders: 'settled-by-operator' },
  'open-other-actions': { pendingOrders: 'settled-by-operator' },
  'select-active-salesman': { pendingOrders: 'settled-by-operator' },
  'select-billing-1': { awaitsProducts: true },
  'select-billing-2': { awaitsProducts: true },
  'order-details': { awaitsProducts: true },
  'cancel-sale': { awaitsProducts: true },
  // What is still on its way has the price of the present price line, and a customer may bring another.
  'change-price-line': { awaitsProducts: true },
  'change-customer': { awaitsProducts: true },
  'change-fiscal-number': { awaitsProducts: true },
  'change-fiscal-number-checkout': { awaitsProducts: true },
};

const ON_COPY: Beforehand = { awaitsProducts: true, pendingOrders: 'settled-by-operator', checksCopy: true };

/** A waiter's dishes are ordered or cleared before anything else is done with his table. */
const WAITERS_BEFOREHAND: Partial<Record<SaleActionId, Beforehand>> = {
  'open-sale-actions': {},
  'open-party-actions': {},
  'open-waiter-menu': {},
  // Leaving looks after all of it.
  tables: { awaitsProducts: true },
  'go-back': { awaitsProducts: true },
  'order-details': { awaitsProducts: true, checksCopy: true },
  'cancel-order-details': { awaitsProducts: true, checksCopy: true },
};

export const beforehand = (id: SaleActionId, layout: SaleLayout): Beforehand =>
  (layout === 'waiter' ? (WAITERS_BEFOREHAND[id] ?? ON_COPY) : BEFOREHAND[id]) ?? {};

/** One unit each: these presses wait for each other, and none is lost. Any other action runs once at a time. */
export const COUNTS_EVERY_PRESS: ReadonlySet<SaleActionId> = new Set([
  'detail-decrement-qty',
  'detail-increment-qty',
]);

/** They take the sale off the screen: whatever else is pressed meanwhile would still be done to it. */
export const ENDS_SALE: ReadonlySet<SaleActionId> = new Set([
  'go-back',
  'tables',
  'select-billing',
  'select-active-salesman',
  'finalize-sale',
  'finalize-sale-with-cash',
  'cancel-sale',
]);
