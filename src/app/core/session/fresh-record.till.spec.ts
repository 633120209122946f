/*
 * Runs tills against a simulated cloud service and checks when FreshRecordService reads the record
 * again, when the result may take effect and what the operator gets to see. Most tests begin with
 * wokenTill(), change something on the service's side through tills.control and let time pass with
 * delay(). The price of the first product shows that a new record is in force, the count of info
 * requests that one was asked for. A day closed elsewhere has its own setup, restaurantTill().
 */
import { type Provider, signal } from '@angular/core';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { SaleService } from '../../sale/sale.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { salePage } from '../../selling/layouts/sale-page';
import { SaleOpeningService } from '../../selling/opening/sale-opening.service';
import { NavService } from '../navigation/nav.service';
import { LoadersService } from '../overlays/loaders.service';
import { NetworkService } from '../platform/network.service';
import { PlatformService } from '../platform/platform.service';
import { delay } from '../utils';
import { FreshRecordService } from './fresh-record.service';
import { Settings } from './settings';
import { UserRecordStore } from './user-record.store';

const tills = tillsBesideSimulator();
const HOURS = 3_600_000;

/** A till at the counter that slept, while the price of the first product went up to 9 €. */
async function wokenTill() {
  // Set before the till signs in, so its record dates from 10:00; the jump at the end of this
  // function makes it three hours old at 13:00 without firing a timer in between.
  vi.setSystemTime('2025-03-14T10:00:00Z');
  const till = await tills.counter();
  const { control } = tills;
  vi.spyOn(till.get(NetworkService), 'isNetworkConnected', 'get').mockImplementation(
    () => !control.state().cut,
  );
  till.get(FreshRecordService).watch(new AbortController().signal);
  control.world.company('MARE')!.tables.products[0]!.prices[0] = 9;
  vi.setSystemTime(Date.now() + 3 * HOURS);
  return till;
}
const priceAt = (till: Till) => till.get(Settings).terminalMobileProductsLibrary[0]!.unit_price_tax_inc_raw;
const readings = () => tills.control.requests('info').length;

it('changes nothing under a payment, and everything after it', async () => {
  const till = await wokenTill();
  // Set before the next look of the watch. The record is asked for all the same, but the refresh
  // then waits in pause(), which checks each second whether it may take effect.
  till.get(NavService).isCustomerBusy.set(true);
  await vi.waitFor(() => expect(readings()).toBe(2));
  await delay(600_000);
  expect(priceAt(till)).not.toBe(9);
  till.get(NavService).isCustomerBusy.set(false);
  await vi.waitFor(() => expect(priceAt(till)).toBe(9));
});

it('goes on with what it has until there is a connection, and says nothing of it', async () => {
  const till = await wokenTill();
  tills.control.cut();
  await delay(600_000);
  expect([priceAt(till) === 9, till.alert, till.get(LoadersService).isErrorVisible]).toEqual([
    false,
    undefined,
    false,
  ]);
  tills.control.restore();
  // Others have a connection again, too, and all take their turn.
  await delay(600_000);
  await vi.waitFor(() => expect(priceAt(till)).toBe(9));
});

it('has whoever comes after an outage not wait for the turn of his till', async () => {
  // Must come before the till is made, since its share is drawn in a field: 0.9 puts its turn late
  // in the spread, so the minute below is too short for it.
  vi.spyOn(Math, 'random').mockReturnValue(0.9);
  const till = await wokenTill();
  tills.control.cut();
  await delay(600_000);
  tills.control.restore();
  await delay(60_000);
  expect(priceAt(till)).not.toBe(9);
  // Runs the effect in watch(), which calls came(): that clears the turn and looks at once.
  till.get(UserRecordStore).activeSalesman.set(till.get(Settings).salesmen[0]!);
  await delay(30_000);
  expect(priceAt(till)).toBe(9);
});

it('throws nobody out of a payment when the cloud service has ended the session', async () => {
  const till = await wokenTill();
  const loaders = till.get(LoadersService);
  const refused = vi.spyOn(loaders, 'showErrorNetworkModal').mockResolvedValue();
  // The service now refuses the token. read() goes on to load the user, which brings up the
  // message, but only after pause(), and that waits while the customer is busy.
  tills.control.world.revoke(till.get(UserRecordStore).record().token);
  till.get(NavService).isCustomerBusy.set(true);
  await vi.waitFor(() => expect(readings()).toBe(2));
  await delay(600_000);
  expect(refused).not.toHaveBeenCalled();
  // Before the next customer pays.
  till.get(NavService).isCustomerBusy.set(false);
  await vi.waitFor(() => expect(refused).toHaveBeenCalledWith('denied', true));
});

it('loses nothing that was changed here while the record was on its way', async () => {
  const till = await wokenTill();
  till.get(NavService).isCustomerBusy.set(true);
  await vi.waitFor(() => expect(readings()).toBe(2));
  await delay(5000);
  const [ana] = tills.control.world.company('MARE')!.tables.salesmen;
  ana!.pos_pin = '4711';
  const salesmen = till.get(Settings).salesmen.map((one) => ({ ...one, pin: '4711' }));
  // The record on its way still has the old PIN. The price of 9 shows that a new record took
  // effect, and the PIN must have outlived that.
  till.get(UserRecordStore).merge({ salesmen });
  till.get(NavService).isCustomerBusy.set(false);
  await vi.waitFor(() => expect(priceAt(till)).toBe(9));
  expect(till.get(Settings).salesmen[0]!.pin).toBe('4711');
});

it('is up to date soon after a clock that went wrong was put right', async () => {
  const till = await wokenTill();
  await vi.waitFor(() => expect(priceAt(till)).toBe(9));
  const { prices } = tills.control.world.company('MARE')!.tables.products[0]!;
  // Somebody has set next year, and notices it.
  vi.setSystemTime(Date.now() - 8760 * HOURS);
  // The last look now lies 365 days ahead, which look() notices by now < lookedAt. beginAnew()
  // then sets readAt to 0, so the record counts as unread.
  prices[0] = 10;
  await delay(600_000);
  expect(priceAt(till)).toBe(10);
});

// A key the service leaves out has to weigh as much as a changed one: the old value must not stay
// in force. Access and session below are tested with the same pair.
it.each([{ record: { till_id: 77 } }, { withoutRecordKeys: ['till_id'] }])(
  'starts anew where its terminal has another till or none: nothing on the screen belongs to that one: %j',
  async (change) => {
    const till = await wokenTill();
    const reload = vi.spyOn(till.get(PlatformService), 'reload').mockReturnValue();
    tills.control.change(change);
    await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce());
  },
);

it.each([{ record: { has_access_pos: false } }, { withoutRecordKeys: ['has_access_pos'] }])(
  'sells no more for a user who was shut out of it: %j',
  async (change) => {
    const till = await wokenTill();
    tills.control.change(change);
    await vi.waitFor(() => expect(till.alert).toBe('Sem Permissões de Acesso!'));
  },
);

// Takes more than one look: the first reads the record without a session, a later one finds the
// till missing, asks once more for the session alone and then shows the message.
it.each([{ record: { app_session_id: 0 } }, { withoutRecordKeys: ['app_session_id'] }])(
  'sells no more in a till that was closed elsewhere: %j',
  async (change) => {
    const till = await wokenTill();
    const refused = vi.spyOn(till.get(LoadersService), 'showErrorNetworkModal').mockResolvedValue();
    tills.control.change(change);
    await vi.waitFor(() => expect(refused).toHaveBeenCalledWith('denied', true));
  },
);

describe('when the day is closed at another till', () => {
  /** One that was left in the evening. */
  async function restaurantTill(terminal: Record<string, unknown> = {}) {
    vi.setSystemTime('2025-03-14T22:00:00Z');
    const company = 'FAROIS';
    tills.control.change({ company, config: { app_ask_session_till_open_value: false }, record: terminal });
    const till = await tills.reception(salePage('normal') as Provider[]);
    // Stays true even after cut(), unlike in wokenTill(): the watch believes in its connection and
    // finds out by a request that fails.
    vi.spyOn(till.get(NetworkService), 'isNetworkConnected', 'get').mockReturnValue(true);
    const refused = vi.spyOn(till.get(LoadersService), 'showErrorNetworkModal').mockResolvedValue();
    till.get(UserRecordStore).activeSalesman.set(till.get(Settings).salesmen[0]!);
    till.get(FreshRecordService).watch(new AbortController().signal);
    tills.control.change({ company, record: { ...terminal, app_session_id: 0 } });
    return { till, refused };
  }

  it('throws nobody out of his table, and says so once that is left', async () => {
    const { till, refused } = await restaurantTill();
    const table = till.get(Settings).getRestTable('3');
    const sale = await till.get(SaleService).newPosSale({ table, save: true, acquire: true });
    await till.get(SaleOpeningService).gotoSale(sale!);
    await delay(2 * HOURS);
    expect(till.get(Settings).appSessionId).toBe(0);
    // While the line is down he would not get in again.
    tills.control.cut();
    await till.get(SaleOpeningService).openNext();
    await delay(60_000);
    expect(refused).not.toHaveBeenCalled();
    tills.control.restore();
    // The failed request has put off the next one by a minute, and looks are ten seconds apart:
    // two minutes cover both.
    await delay(120_000);
    expect(refused).toHaveBeenCalledWith('denied', true);
  });

  it('says so at a counter, where an empty sale opens by itself and is there all day', async () => {
    const { till, refused } = await restaurantTill({
      terminal__pos_layout_mode: 'touch',
      terminal__pos_default_sale: 3,
    });
    await till.get(SaleOpeningService).start();
    // A sale is on the screen, but it is empty and mustn't count as open, else the message would
    // not come.
    expect(till.get(OpenSale).sale()?.number).toBe(3);
    await delay(2 * HOURS);
    expect(refused).toHaveBeenCalledWith('denied', true);
  });

  it.each([
    ['a kitchen display', { terminal__pos_use_layout_kds: true }],
    ['a terminal that only takes orders', { terminal__pos_use_layout_orders: true }],
  ])('leaves %s alone: it needs no till', async (_terminal, settings) => {
    const { till, refused } = await restaurantTill(settings);
    await delay(2 * HOURS);
    // Makes sure that the closing did arrive; the silence would prove nothing otherwise.
    expect(till.get(Settings).appSessionId).toBe(0);
    expect(refused).not.toHaveBeenCalled();
  });
});

it('knows a new PIN as soon as somebody comes to the lock in the morning', async () => {
  const till = await wokenTill();
  // Its record is of this day, and nobody has touched it since.
  await vi.waitFor(() => expect(priceAt(till)).toBe(9));
  tills.control.change({ config: { pos_use_salesman_authentication: true } });
  till.get(UserRecordStore).merge({ config_system__pos_use_salesman_authentication: true });
  await delay(5 * HOURS);
  tills.control.world.company('MARE')!.tables.salesmen[0]!.pos_pin = '4711';
  // Eight touches over four seconds, like somebody typing. With nobody signed in, each counts as
  // coming and looks at once, without waiting for the ten-second timer.
  for (let touch = 0; touch < 8; touch++) {
    dispatchEvent(new Event('pointerdown'));
    await delay(500);
  }
  expect(till.get(Settings).salesmen[0]!.pin).toBe('4711');
});

it('has a refused PIN compared again with one that was changed a few minutes ago', async () => {
  const till = await wokenTill();
  await vi.waitFor(() => expect(priceAt(till)).toBe(9));
  tills.control.change({ config: { pos_use_salesman_authentication: true } });
  till.get(UserRecordStore).merge({ config_system__pos_use_salesman_authentication: true });
  // doubtPins() changes nothing within a minute of the last reading, so more than that must pass
  // before a refusal can have the record read again.
  await delay(300_000);
  tills.control.world.company('MARE')!.tables.salesmen[0]!.pos_pin = '4711';
  void till.get(ActiveSalesmanService).showWrongPin();
  till.answer();
  dispatchEvent(new Event('pointerdown'));
  await delay(3000);
  expect(till.get(Settings).salesmen[0]!.pin).toBe('4711');
});

it('reads nothing anew for a salesman who stays, however often the connection changes', async () => {
  const till = await wokenTill();
  // A real signal, so that an effect reading it would run again. watch() calls came() untracked
  // for that reason: else each change of the connection would count as somebody coming.
  const isConnected = signal(true);
  vi.spyOn(till.get(NetworkService), 'isNetworkConnected', 'get').mockImplementation(isConnected);
  till.get(UserRecordStore).activeSalesman.set(till.get(Settings).salesmen[0]!);
  // He has left, and it was read once since.
  await delay(2 * HOURS);
  const before = readings();
  for (let hour = 0; hour < 6; hour++) {
    await delay(HOURS);
    isConnected.set(false);
    await delay(1000);
    isConnected.set(true);
  }
  expect(readings()).toBe(before);
});

it('asks a cloud service that has trouble more and more seldom', async () => {
  const till = await wokenTill();
  tills.control.refuse('info', 500);
  await delay(4 * HOURS);
  // Pauses of 1, 2, 4, 8, 16, 32 and then 60 minutes put the tries at about 0, 1, 3, 7, 15, 31,
  // 63, 123 and 183 minutes: nine, and ten with the sign-in. One each minute would make about 240.
  expect(readings()).toBeLessThan(12);
  expect(priceAt(till)).not.toBe(9);
});
