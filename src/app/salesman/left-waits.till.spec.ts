/*
 * Checks that what one salesman has begun does not reach the next one at the same till, and that
 * the till locks once a dismissed salesman's business is done. Services come from a simulated
 * till, with dialogs replaced by standInDialogs, whose list shows what is open. Most tests set an
 * active salesman, start work without awaiting it, call takeOver while it hangs, and then let it
 * end and look for dialogs, alerts or navigation. The last test removes the salesman from the user
 * record instead.
 */
import { signal } from '@angular/core';
import { SelectorsService } from '../components/pickers/selectors.service';
import { dropCancelled } from '../core/cancelled';
import { DateRange, PosDeviceType, ReportType } from '../core/enums';
import { NavService } from '../core/navigation/nav.service';
import { type DialogHandle, Dialogs } from '../core/overlays/dialogs.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { NetworkService } from '../core/platform/network.service';
import { Settings } from '../core/session/settings';
import { UserRecordStore } from '../core/session/user-record.store';
import { delay } from '../core/utils';
import { AgentLogsService } from '../devices/logs/agent-logs.service';
import { CustomersService } from '../master-data/customers/customers.service';
import { LinkedMessagesService } from '../master-data/messages/linked-messages.service';
import { ProductImagesService } from '../master-data/products/product-images.service';
import { ProductStocksService } from '../master-data/products/product-stocks.service';
import { ReportsService } from '../reports/catalogue/reports.service';
import { InternalConsumptionsService } from '../restaurant/configuration/internal-consumptions.service';
import { OrderGroupsService } from '../restaurant/configuration/order-groups.service';
import { HardwareSettingsService } from '../settings/hardware/hardware-settings.service';
import { AGENT } from '../../../simulator/control.ts';
import { type Till, tillsBesideSimulator } from '../../../simulator/tills/till.ts';
import { ActiveSalesmanService } from './active-salesman.service';

/**
 * Ids as setActiveSalesman takes them. ANA has the till first and TIAGO takes it over; in the last
 * test TIAGO is the one dismissed.
 */
const [ANA, TIAGO] = [1, 4];
/** The manager has touched the busy indicator away long before. */
const SLOW = 1900;

const tills = tillsBesideSimulator();

/** Nothing is drawn here: a dialog stands until it is closed. Gives those that were opened. */
function standInDialogs(till: Till) {
  const dialogs = till.get(Dialogs);
  const opened: DialogHandle[] = [];
  // Replaces open before the work starts, so the lock that openScreenSaverPos opens lands in the
  // list as well.
  vi.spyOn(dialogs, 'open').mockImplementation(() => {
    // A promise runs its executor at once, so end is set before close can be called.
    let end!: () => void;
    const closed = new Promise<void>((resolve) => (end = resolve));
    const close = async () => end();
    // Already resolved, because openScreenSaverPos awaits it and would otherwise hang with nothing
    // drawn.
    const shown = Promise.resolve();
    const dialog: DialogHandle = { busy: signal(false), shown, closed, close, whileBusy: (work) => work() };
    opened.push(dialog);
    return dialog;
  });
  // A dialog closed through its own handle stays in the list; it is closeEverything that empties
  // it.
  vi.spyOn(dialogs, 'closeEverything').mockImplementation(async () => {
    // Calling splice(0) empties the very array the tests hold, so their toEqual([]) sees the
    // change. A handle closed twice does no harm, as its promise is already resolved.
    for (const dialog of opened.splice(0)) await dialog.close();
  });
  return opened;
}

/** Chooses in the pickers that come before the wait. */
function choosing(till: Till, option: number, item: DateRange): Till {
  // Each answer serves one call; a second call would reach the real picker.
  vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValueOnce(option);
  vi.spyOn(till.get(SelectorsService), 'openSelectItemModal').mockResolvedValueOnce(item);
  return till;
}

// The second column is what tills.control.delay gets, so it has to match a request the work makes
// after its pickers. The third starts the work and gives its promise.
it.each<[what: string, slow: string, work: (till: Till) => Promise<unknown>]>([
  [
    "everybody's consumption",
    'salesman/internal_consumption',
    (till) => choosing(till, ANA, DateRange.today).get(InternalConsumptionsService).open(),
  ],
  [
    'the form of a report',
    'sales-vat-map-report',
    (till) =>
      till.get(ReportsService).open({ type: ReportType.sales_vat_map, title: 'Mapa de IVA', main: [] }),
  ],
  ['the order groups', 'rest/order_groups', (till) => till.get(OrderGroupsService).selectOrderGroup()],
  ['the messages of a product', 'product/', (till) => till.get(LinkedMessagesService).open('product', 1)],
  [
    'what is known of a tax number',
    'get-nif-data',
    (till) => till.get(CustomersService).requestCustomerNIF(null, '507957547'),
  ],
  [
    'the stocks of a product',
    'product/',
    (till) =>
      till.get(ProductStocksService).showProductStocks({ id: 1, code: '1', short_description: '' } as never),
  ],
  [
    'the album of pictures',
    'products_pos_image_bucket',
    (till) => till.get(ProductImagesService).selectFromPOSAlbum(),
  ],
  ['the activity log', `${AGENT}export_logs`, (till) => till.get(AgentLogsService).openPosLogsModal()],
])(
  'whoever takes over the till sees nothing of %s, which a colleague has waited for',
  async (_, slow, work) => {
    const till = await tills.reception();
    const dialogs = standInDialogs(till);
    till.get(ActiveSalesmanService).setActiveSalesman(ANA);
    // Set before the work starts, or its request could be answered before the handover.
    tills.control.delay(slow, SLOW);
    let isOver = false;
    // Not awaited, since the handover has to fall in the middle of it. The finally comes after the
    // catch, so isOver turns true after a cancellation too.
    const worked = work(till)
      .catch(dropCancelled)
      .finally(() => (isOver = true));
    const { indicator } = till.get(LoadersService);
    // Dismissing before the indicator is up would do nothing for the wait that follows.
    await vi.waitFor(() => expect(indicator.busy()).not.toBeNull());
    // Dismisses again on each try until the indicator is really gone.
    await vi.waitFor(() => {
      indicator.dismiss();
      expect(indicator.busy()).toBeNull();
    });
    await takeOver(till);
    // Proves that the handover came first: work already over by now would make the next check
    // worthless.
    expect(isOver).toBe(false);

    // takeOver has emptied the list, lock included, so a dialog found here was opened afterwards
    // for the wrong person.
    await vi.waitFor(() => expect([isOver, dialogs, till.alert]).toEqual([true, [], undefined]));
    // An error that dropCancelled lets through fails the test here.
    await worked;
  },
);

it('nor a refusal that is about what the colleague was doing', async () => {
  const till = await tills.reception();
  till.get(ActiveSalesmanService).setActiveSalesman(ANA);
  const dialogs = standInDialogs(till);
  const worked = till
    .get(HardwareSettingsService)
    .openAddHardware(PosDeviceType.pos_printer)
    .catch(dropCancelled);
  // The dialog has to stand before the handover, because its being closed is what lets
  // openAddHardware go on.
  await vi.waitFor(() => expect(dialogs).toHaveLength(1));
  await takeOver(till);
  await worked;
  expect(till.alert).toBeUndefined();
});

it('nor the choice of another company, which the colleague was on his way to', async () => {
  const till = await tills.reception();
  till.get(ActiveSalesmanService).setActiveSalesman(ANA);
  standInDialogs(till);
  // The network check hangs until answer is called, which puts the handover between the check and
  // the step to the choice of company.
  let answer!: () => void;
  vi.spyOn(till.get(NetworkService), 'requireNetwork').mockReturnValue(
    new Promise((resolve) => (answer = resolve)),
  );
  const nav = till.get(NavService);
  // Stubbed to count calls without navigating.
  const chooses = vi.spyOn(nav, 'gotoSelectCompany').mockReturnValue();
  const led = nav.gotoChangeCompany();
  await takeOver(till);
  answer();
  // Waits for the whole path to end, so a late call would be counted before the expectation.
  await led;
  expect(chooses).not.toHaveBeenCalled();
});

/** The manager locks the till, and a trainee opens the lock. */
async function takeOver(till: Till): Promise<void> {
  // Follows the order of selectActiveSalesmanModal: the new salesman is set first, then the lock
  // closes. Closing it settles lock.closed, which sets the lock signal back to null, so a later
  // lock can open.
  const salesmen = till.get(ActiveSalesmanService);
  await salesmen.clearActiveSalesman(true);
  // clearActiveSalesman does not await the screensaver, so the lock is awaited here.
  await vi.waitFor(() => expect(salesmen.isScreenSaverPosOpen()).toBe(true));
  salesmen.setActiveSalesman(TIAGO);
  await till.get(Dialogs).closeEverything();
}

// Each row starts what holds the lock back and returns the function that ends it.
it.each<[what: string, begin: (till: Till) => () => void]>([
  [
    'a customer pays',
    (till) => {
      // letGoOfDismissed reads this signal inside its effect, so setting it back to false makes
      // the effect run again.
      till.get(NavService).isCustomerBusy.set(true);
      return () => till.get(NavService).isCustomerBusy.set(false);
    },
  ],
  ['he waits for something', (till) => till.get(LoadersService).presentLoadingMessage('A Gravar...').hide],
])('the till locks itself as soon as it can when a salesman is dismissed while %s', async (_, begin) => {
  const till = await tills.terrace();
  const salesmen = till.get(ActiveSalesmanService);
  salesmen.setActiveSalesman(TIAGO);
  const opened = standInDialogs(till);
  const end = begin(till);
  const others = till.get(Settings).salesmen.filter(({ value }) => value !== TIAGO);
  // This is the dismissal: nobody is active any more, though the session in which he was
  // identified still runs.
  till.get(UserRecordStore).merge({ salesmen: others });
  // Gives a lock that comes too early a second to show itself.
  await delay(1000);
  expect(opened).toEqual([]);
  end();
  // letGo(0) locks without the pause of LOCKS_AFTER_SALE, even from a sale.
  await vi.waitFor(() => expect(salesmen.isScreenSaverPosOpen()).toBe(true));
});
