/*
 * Plays a weekend on simulated tills: they are opened on Friday, the company's data changes behind
 * them, and on Monday they must sell by the new data without having been reopened. The tills are
 * driven through their real services, while tills.control plays the server, the stations and the
 * connection. Time is set by hand, and waitFor gives the background work time to bring the changes
 * in. The order counts: open, change, set the clock to Monday, begin the day, then check.
 */
import { DocumentNature } from '../../core/enums';
import { delay } from '../../core/utils';
import { NetworkService } from '../../core/platform/network.service';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { SaleOfflineService } from '../../offline/sale-offline.service';
import { OfflineModeService } from '../../offline/offline-mode.service';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { LibraryService } from '../../sale/library/library.service';
import { productPrice } from '../../sale/library/products.rules';
import { aLine, aPayment, aSale } from '../../../testing/a-sale';
import { preparedSync } from '../../../../simulator/tills/start-sync.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { ShellStartService } from './shell-start.service';

const tills = tillsBesideSimulator();
const FRIDAY = '2025-03-28T19:00:00Z';
const MONDAY = '2025-03-31T08:00:00Z';
/**
 * The order of the seats is used throughout: the till at index 0 gets salesman 1, and the expected
 * lists follow the same order.
 */
const SEATS = [{ till: 'R1' }, { till: 'R2', station: 'second' }, { till: 'R4' }] as const;

/** Opened on Friday, each with somebody at work, and with all that runs beside its screens. */
async function leftOn(): Promise<Till[]> {
  vi.setSystemTime(FRIDAY);
  const open: Till[] = [];
  for (const [index, seat] of SEATS.entries()) {
    const till = await tills.open({ company: 'FAROIS', ...seat });
    preparedSync(till, tills.control);
    vi.spyOn(till.get(NetworkService), 'isNetworkConnected', 'get').mockImplementation(
      () => !tills.control.state().cut,
    );
    // Salesmen 1, 2 and 3, one at each till, so that each of the three changes to the staff can be
    // seen at a till of its own.
    till.get(ActiveSalesmanService).setActiveSalesman(index + 1);
    await till.get(ShellStartService).start(new AbortController().signal);
    open.push(till);
  }
  // They are in full swing.
  await delay(60_000);
  // Waits until the start-up work has settled, so that the changes meet running tills and not ones
  // that are still loading.
  return open;
}

const company = () => tills.control.world.company('FAROIS')!;

/**
 * The station at index 1 as the company's record names it, used to move the master role there.
 */
const secondAsMaster = () => {
  const { address, mac } = tills.control.station(1);
  return { pos_master_station_ip: address, pos_master_station_mac: mac };
};

/** What the owner does from home on Sunday. */
function changeEverything(): void {
  // These are the simulator's own tables, edited in place: the tills hear nothing of it directly
  // and have to fetch it.
  const { products, taxes, salesmen, series } = company().tables;
  const [coffee] = products;
  coffee!.prices[0] = 1.1;
  taxes.find(({ id }) => id === coffee!.vat_tax)!.rate = 12;
  products.find(({ code }) => code === 'PNATA')!.is_disabled = true;
  salesmen[0]!.is_disabled = true;
  salesmen[1]!.pos_pin = '9876';
  series.find(({ is_offline }) => is_offline)!.code = 'NOVA';
  tills.control.change({
    company: 'FAROIS',
    withoutRights: ['pos_change_global_discount'],
    location: { ...secondAsMaster(), pos_use_multi_station_offline: true },
    offline: { canUseOffline: true, db_path: '', db_created: '' },
  });
}

/** Somebody has begun each till's new day on another computer. */
const beginDay = () => SEATS.forEach(({ till }) => tills.control.signIn({ company: 'FAROIS', till }));

it('sells rightly on Monday at three tills that were left on since Friday', async () => {
  const open = await leftOn();
  // Reads the price from the till's library at the moment of the call. While a till still holds
  // Friday's data this gives the old price, which is why it is called again on each try below.
  const coffeeAt = (till: Till) => {
    const coffee = till.get(LibraryService).getProductLibrary('CAFE')!;
    return aLine({ code: 'CAFE', line_unit_value: productPrice(coffee, 'unit_price_tax_inc') });
  };
  // Must be taken before the changes, as it is the line with Friday's price that is sold on
  // Monday.
  const ordered = coffeeAt(open[0]!);
  changeEverything();
  vi.setSystemTime(MONDAY);
  beginDay();
  for (const till of open) await vi.waitFor(() => expect(coffeeAt(till).line_unit_value).toBe(1.1));
  // A disabled product is gone from the library, so the lookup gives null.
  expect(open.map((till) => till.get(LibraryService).getProductLibrary('PNATA'))).toEqual([null, null, null]);

  // One salesman was dismissed, one has another PIN, and the third has lost a right.
  expect(open.map((till) => till.get(Settings).activeSalesmanId)).toEqual([0, 0, 3]);
  // The third salesman stays signed in, so the right has to vanish during a running session.
  expect(open[2]!.get(PermissionsService).hasPermissionPosChangeGlobalDiscount()).toBe(false);

  // The new master station has switched the offline mode on, so that all go on when the connection breaks.
  for (const till of open)
    await vi.waitFor(async () => expect(await till.get(OfflineModeService).canUseOfflineSale()).toBe(true));
  // From here on the mocked isNetworkConnected is false at every till, because it reads this state
  // on each call.
  tills.control.cut();
  const keys: unknown[] = [];
  // One sale after the other, each awaited, so that the numbers 1, 2 and 3 fall to the tills in
  // the order of the seats.
  for (const [index, till] of open.entries()) {
    // What a guest has ordered keeps the price that he was told.
    const details = [ordered, coffeeAt(till)];
    const sale = aSale({
      guid: `monday ${index}`,
      document_nature: DocumentNature.invoice_receipt,
      details,
      payments: [aPayment({ amount_received_currency: 2 })],
    });
    keys.push((await till.get(SaleOfflineService).generateOfflineSale(sale)).doc_key);
  }
  // One series runs across all three tills, under its new code, without gaps or repeats.
  expect(keys).toEqual([1, 2, 3].map((number) => expect.stringContaining(`NOVA/${number}`)));
  // The sales are kept at the new master; the former one must hold none.
  const [former, master] = [0, 1].map((station) => tills.control.station(station).offlineSales.records);
  expect(former).toEqual([]);
  // The taxes are stored as JSON text. A single entry at 12 means that the line with the old price
  // is also taxed at the new rate.
  for (const { taxes } of master!)
    expect(JSON.parse(taxes)).toEqual([expect.objectContaining({ tax_rate: 12 })]);
});

it('goes on selling offline on Monday where another station has become the master since', async () => {
  // Switched on before the tills open, so that they start on Friday already able to sell offline
  // and have to keep that ability through the change of master.
  tills.control.sellOffline();
  const open = await leftOn();
  tills.control.change({
    company: 'FAROIS',
    location: secondAsMaster(),
    offline: { db_path: '', db_created: '' },
  });
  vi.setSystemTime(MONDAY);
  beginDay();
  const { mac } = tills.control.station(1);
  // The whole check is repeated until all three tills pass in the same try: each must know the new
  // master and still be able to sell offline.
  await vi.waitFor(async () => {
    for (const till of open) {
      expect(till.get(Settings).locationPosMasterStationMac).toBe(mac);
      expect(await till.get(OfflineModeService).canUseOfflineSale()).toBe(true);
    }
  });
});
