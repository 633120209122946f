/*
 * Checks what a newly opened sale takes from its table, zone and settings: prices, delivery times,
 * payment in advance, the staff's own consumption and the terminal's document. `openAt` opens a
 * sale at a table from overrides of zone and table; the last case calls `newSale` without a table.
 */
import { DocumentNature } from '../core/enums';
import type { RestTable, RestZone } from '../core/records/restaurant.model';
import { settingsOf } from '../../testing/settings-of';
import { aUserRecord } from '../../testing/a-user-record';
import { newSale } from './new-sale.rules';

/**
 * The lookup of offline series is replaced by one that finds none, so no case depends on a series.
 */
const settingsWith = (record: Parameters<typeof aUserRecord>[0]) =>
  Object.assign(settingsOf(aUserRecord(record)), { getSerieOfflineByNature: () => null });
/**
 * Salesman 4 is the only one on the list, which makes 5 an unknown one further down.
 */
const settings = settingsWith({
  default_price_line_id: 1,
  config_system__use_internal_consumption: true,
  salesmen: [{ value: 4, text: 'Rui' }],
  constants: { config_document__internal_consumption_id: 72 },
});
/**
 * Without an offset this is local time, and the rules format local time as well: 20:05 is expected
 * in whichever time zone the tests run.
 */
const now = new Date('2025-03-14T20:05:00');

/**
 * The table's id, 112, differs from its number, 12, so that a mix-up of the two would show.
 */
function openAt(zone: Partial<RestZone>, table: Partial<RestTable> = {}) {
  return newSale(
    {
      number: 12,
      guid: 'sale-1',
      now,
      seating: {
        table: { id: 112, table_number: 12, ...table },
        zone: { id: 1, description: 'Sala', ...zone },
        seats: 2,
        showsSeats: false,
      },
    },
    settings,
  );
}

it.each<[string, Partial<RestZone>, object]>([
  ['the prices of its zone', { price_line: 2 }, { price_line: 2, table: 112, table_number: 12 }],
  [
    'the time at which a delivery was ordered',
    { is_delivery: true },
    { is_take_away: true, take_away_call_date: '2025-03-14', take_away_hour: '20:05' },
  ],
  [
    'payment before the kitchen starts',
    { is_pre_payment: true },
    { is_pre_payment: true, pre_payment_print_orders_separately: false },
  ],
])('a table brings %s', (_what, zone, sale) => {
  expect(openAt(zone)).toMatchObject(sale);
});

// The zone asks for payment in advance as well, but `newSale` returns the staff's sale before it
// gets to that, hence no `is_pre_payment`. A salesman who is not on the list and a table without
// one both give null.
it("the staff's own consumption is written down for somebody known, or not at all", () => {
  const staff = { is_internal_consumption: true, is_pre_payment: true };
  const sale = openAt(staff, { salesman_id: 4 });
  expect(sale).toMatchObject({
    salesman: 4,
    _salesman: 'Rui',
    document: 72,
    document_nature: DocumentNature.internal_document,
  });
  expect(sale).not.toHaveProperty('is_pre_payment');
  expect(openAt(staff, { salesman_id: 5 })).toBeNull();
  expect(openAt(staff)).toBeNull();
});

it('a terminal whose own document is a transport guide asks how the goods travel, as for a chosen one', () => {
  const seller = settingsWith({
    terminal__pos_document_id: 10,
    terminal__pos_document__document_nature: DocumentNature.transport_guide,
  });
  // Without seating the sale is returned right after the transport step, so the flag comes from
  // the terminal's document alone.
  expect(newSale({ number: 1, guid: 'sale-1', now, seating: null }, seller)).toMatchObject({
    document_nature: DocumentNature.transport_guide,
    is_transport_document: true,
  });
});
