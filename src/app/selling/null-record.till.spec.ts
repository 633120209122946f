/*
 * Sells two products at a table and has them paid, again and again on one till, each time with
 * other parts of the user record set to null. The first round changes nothing and only notes where
 * the record has nested lists; later rounds empty those lists one by one, put a null at the head
 * of each list of records, and blank the simple values that are not needed. Each round starts from
 * the same snapshot, so changes never add up.
 */
import type { Provider } from '@angular/core';
import { NetworkService } from '../core/platform/network.service';
import { Settings } from '../core/session/settings';
import { UserRecordStore } from '../core/session/user-record.store';
import { PaymentService } from '../payment/payment.service';
import { TablesState } from '../restaurant/tables/tables-state';
import { SaleOrdersService } from '../sale/kitchen/sale-orders.service';
import { LibraryService } from '../sale/library/library.service';
import { SaleService } from '../sale/sale.service';
import { AddProductService } from '../sale-view/adding/add-product.service';
import { OpenSale } from '../sale-view/open-sale/open-sale';
import { ActiveSalesmanService } from '../salesman/active-salesman.service';
import { type Till, tillsBesideSimulator } from '../../../simulator/tills/till.ts';
import { waiter } from '../../../simulator/tills/waiter.ts';
import { salePage } from './layouts/sale-page';
import { SaleOpeningService } from './opening/sale-opening.service';

const tills = tillsBesideSimulator();

/** A value of the user record, by its place there: "families * sub_families" is that list in every family. */
type Change = (value: unknown, place: string) => unknown;

/**
 * Works from the top down: a value is changed first, and what came out of it is then walked
 * through. A null ends that branch. The place grows on the way, from `families` to `families *`
 * for an entry and `families * sub_families` for a list inside it.
 */
function changed(value: unknown, change: Change, place: string): unknown {
  const next = change(value, place);
  if (typeof next !== 'object' || !next) return next;
  if (Array.isArray(next)) return next.map((one) => changed(one, change, `${place} *`));
  return Object.fromEntries(
    Object.entries(next).map(([key, one]) => [key, changed(one, change, `${place} ${key}`)]),
  );
}

/** Without these a record is none, or a product has no price. */
const NEEDED = / (id|code|value|table_number|pos_zone|\S*price\S*)$/;

async function sell(till: Till): Promise<void> {
  till.get(ActiveSalesmanService).setActiveSalesman(1);
  const library = till.get(LibraryService);
  // A change that empties the library or the tables fails here, before the sale hides the cause.
  expect(library.familiesTabs().length).toBeGreaterThan(0);
  expect(library.productsPerFamilies().size).toBeGreaterThan(0);
  expect(till.get(TablesState).views().length).toBeGreaterThan(0);

  const table = till.get(Settings).getRestTable('3');
  const sale = await till.get(SaleService).newPosSale({ table, save: true, skipSeats: true });
  await till.get(SaleOpeningService).gotoSale(sale!);
  // Each product is awaited before the next, and the two lines expected below rest on both having
  // arrived.
  for (const code of ['CAFE', 'SOPA'])
    await till.get(AddProductService).onTouchProductClick({ code, product: library.getProductLibrary(code) });
  const ordered = await till.get(SaleOrdersService).sendBeforeLeaving(till.get(OpenSale).sale()!);
  expect(ordered.details).toHaveLength(2);
  expect(await till.get(PaymentService).paySale(ordered)).toMatchObject({ is: 'finalized' });
  // The next round uses the same till and must not find this sale still open.
  till.get(OpenSale).clearSale();
}

it('sells whatever in the user record is null where there is none of it', async () => {
  tills.control.change({ company: 'FAROIS', config: { app_ask_session_till_open_value: false } });
  const till = await tills.reception([
    ...(salePage('normal') as Provider[]),
    TablesState,
    ...waiter({ divides: () => 'part', takes: () => [] }),
  ]);
  vi.spyOn(till.get(NetworkService), 'isConnectedSince').mockResolvedValue(true);
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  const store = till.get(UserRecordStore);
  // Kept as text, so that each round parses a fresh record that no former one has touched.
  const record = JSON.stringify(store.record());
  // A set, because the same place comes up once for every family.
  const lists = new Set<string>();
  const sellWith = async (change: Change) => {
    const reply = Object.entries(JSON.parse(record) as Record<string, unknown>).map(([key, value]) => {
      // Simple values at the top of the record, and whatever begins with `permissions`, stay as
      // they are.
      const isChanged = typeof value === 'object' && !key.startsWith('permissions');
      return [key, isChanged ? changed(value, change, key) : value];
    });
    store.replace(Object.fromEntries(reply));
    await sell(till);
  };

  await sellWith((value, place) => {
    // A space in the place means that the list lies inside something else; lists at the top, such
    // as `families`, are not collected.
    if (Array.isArray(value) && place.includes(' ') && !place.startsWith('constants')) lists.add(place);
    return value;
  });
  // Shows that the walk has found the nested lists; with an empty set the loop below would pass
  // without testing anything.
  expect([...lists]).toEqual(expect.arrayContaining(['families * sub_families', 'tickets_info users']));
  // Nobody sells at a table where there is none.
  lists.delete('rest_zones * tables');
  for (const list of lists) await sellWith((value, place) => (place === list ? null : value));

  const isListOfRecords = (value: unknown) =>
    Array.isArray(value) && value[0] && typeof value[0] === 'object';
  // The added null is visited as well, but is no list and stays null. Lists of plain values are
  // left alone.
  await sellWith((value) => (isListOfRecords(value) ? [null, ...(value as unknown[])] : value));
  // Objects and lists are kept so that the walk can go deeper. A needed name must be the whole
  // last key: `families * id` keeps its value, a key ending in `_id` loses it. Plain entries of
  // lists, whose place ends in `*`, become null too.
  await sellWith((value, place) =>
    typeof value === 'object' || NEEDED.test(place) || !place.includes(' ') ? value : null,
  );
});
