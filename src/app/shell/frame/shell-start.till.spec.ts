/*
 * Tries ShellStartService on whole tills beside a simulator that plays back office, agent and
 * printers. A test arranges that world through `tills.control`, opens a till, calls `start` and
 * then looks at what came out: papers, documents, requests, the question on the screen or the
 * stored address. Where `start` is not awaited, `vi.waitFor` polls for the result instead.
 */
import { Router } from '@angular/router';
import { DocumentNature, PosLayoutMode } from '../../core/enums';
import { NavService } from '../../core/navigation/nav.service';
import { PlatformService } from '../../core/platform/platform.service';
import { AuthService } from '../../core/session/auth.service';
import { Settings } from '../../core/session/settings';
import { TokensService } from '../../core/session/tokens.service';
import { delay } from '../../core/utils';
import { KitchenPrintingService } from '../../sale/kitchen/kitchen-printing.service';
import { SaleService } from '../../sale/sale.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { LeftBehindService } from '../../offline/left-behind.service';
import { SaleOfflineService } from '../../offline/sale-offline.service';
import { aLine, aPayment, aSale } from '../../../testing/a-sale';
import { ShellStartService } from './shell-start.service';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
/**
 * A function, so that each call reads what the simulated back office holds at that moment.
 */
const storedAddress = () =>
  tills.control.world.company('FAROIS')!.locations[0]!.settings.pos_master_station_ip;

/** Soup for table 3, while the kitchen's printer is off. */
async function orderSoup(till: Till): Promise<void> {
  // The sale is opened first and the printer switched off only then, so that the ticket alone is
  // left undone. The key of the map is the printer type that the line carries.
  const sale = await till.get(SaleService).newPosSale({ table: till.get(Settings).getRestTable('3') });
  tills.control.switchPrinter('Impressora da Cozinha', false);
  const soup = aLine({ short_description: 'Sopa', order_printer_type: 'cozinha' });
  await till.get(KitchenPrintingService).printSaleOrders(sale!, new Map([['cozinha', [soup]]]));
}
/**
 * The list has to equal one single paper: a ticket printed twice fails as surely as none.
 */
const soupIsPrinted = () =>
  vi.waitFor(() => expect(tills.control.station().papers()).toEqual([expect.stringMatching('1 Sopa')]));

it('prints the ticket that was due when the till was closed, before anybody sells', async () => {
  const closed = await tills.reception();
  await orderSoup(closed);
  closed.close();
  // The printer comes back only after the first till is closed, so the paper must come from the
  // second.
  tills.control.switchPrinter('Impressora da Cozinha', true);
  const till = await tills.reception();
  void till.get(ShellStartService).start(new AbortController().signal);
  await soupIsPrinted();
});

it('prints it, too, when somebody had only signed out', async () => {
  const till = await tills.reception();
  const [start, auth, tokens] = [till.get(ShellStartService), till.get(AuthService), till.get(TokensService)];
  await start.start(new AbortController().signal);
  // Whatever part of the till comes later looks for such works, too.
  await delay(600_000);
  // Ordered after ten minutes of running, when the start's own look for unfinished works is over.
  // It cannot be what prints this ticket.
  await orderSoup(till);
  const { token } = tokens;
  await auth.endSession();
  await delay(60_000);
  tills.control.switchPrinter('Impressora da Cozinha', true);
  // A minute with a working printer and nobody signed in: the ticket has its chance and must not
  // take it.
  await delay(60_000);
  expect(tills.control.station().papers(), 'nobody is there to whom it belongs').toEqual([]);
  // The token was put aside before the session ended; the same user returns, and the same service
  // instance starts a second time.
  await tokens.setToken(token);
  await auth.loadUser(true);
  void start.start(new AbortController().signal);
  await soupIsPrinted();
});

it('leads whoever sells to the screen that the back office has given his terminal since', async () => {
  const till = await tills.counter();
  // The layout is followed only on the screens for selling, ordering and the kitchen, so the
  // router has to claim to be on one.
  vi.spyOn(till.get(Router), 'url', 'get').mockReturnValue('/pos/sale');
  const led = vi.spyOn(till.get(AuthService), 'gotoPosSale').mockReturnValue();
  await till.get(ShellStartService).start(new AbortController().signal);
  const record = till.get(UserRecordStore);
  // A change of the record that leaves the layout alone: it must lead nobody.
  record.merge({ company_name: 'Café Novo' });
  await delay(100);
  expect(led).not.toHaveBeenCalled();
  record.merge({ terminal__pos_layout_mode: PosLayoutMode.checkout });
  await vi.waitFor(() => expect(led).toHaveBeenCalledOnce());
});

it('sends the documents that wait, though the back office has ended selling offline, and with it the series', async () => {
  tills.control.sellOffline();
  const sale = aSale({
    document_nature: DocumentNature.invoice_receipt,
    details: [aLine({ code: 'CAFE', line_unit_value: 0.8 })],
    payments: [aPayment({ amount_received_currency: 0.8 })],
  });
  await (await tills.terrace()).get(SaleOfflineService).generateOfflineSale(sale);
  const { tables, locations } = tills.control.world.company('FAROIS')!;
  // With the offline series gone and the saving switched off below, the test aims at the branch of
  // `synchronise` for a till that keeps nothing any more.
  tables.series.find(({ is_offline }) => is_offline)!.is_offline = false;
  tills.control.change({
    company: 'FAROIS',
    config: { pos_save_salesman_actions: false },
    location: { pos_use_multi_station_offline: false, pos_use_multi_station: false },
    offline: { canUseOffline: false },
  });
  const till = await tills.reception();
  void till.get(ShellStartService).start(new AbortController().signal);
  await vi.waitFor(() => expect(locations[0]!.offline.documents).toHaveLength(1));
});

it('looks for no documents that wait when its till was left before that part of it had come', async () => {
  const till = await tills.counter();
  // The signal is aborted before the call and fires no event again, so `watch` has to look at its
  // state. Two hours leave room for any repeated request to show.
  till.get(LeftBehindService).watch(false, AbortSignal.abort());
  await delay(7_200_000);
  expect(till.power.asked.filter((request) => request.includes('document_numbers'))).toEqual([]);
});

describe('a master station that starts', () => {
  const start = async (ip: string) => {
    const till = await tills.reception();
    const { mac } = tills.control.station();
    // Answers with status 200 in the agent's place, giving the station's own MAC and the wished
    // address. It is set before the start, so that the first question already meets it.
    tills.control.refuse('agent/mac_address', 200, { mac_address: mac, ip_address: ip });
    // The promise travels inside an object: returned bare, it would be awaited along with `start`,
    // and no test could act while the till is still starting.
    return { till, started: till.get(ShellStartService).start(new AbortController().signal) };
  };

  it('offers its new address to the other stations', async () => {
    const { till, started } = await start('10.0.0.7');
    // The reload follows the sending, so once this spy is called the address can be compared.
    const reload = vi.spyOn(till.get(PlatformService), 'reload').mockReturnValue();
    await vi.waitFor(() => expect(till.alert).toBe('IP do Posto Principal Foi Alterado!'));
    till.answer();
    await started;
    await vi.waitFor(() => expect(reload).toHaveBeenCalled());
    expect(storedAddress()).toBe('10.0.0.7');
  });

  it('offers it, too, when its agent starts after the till', async () => {
    tills.control.setMood('off');
    const { till, started } = await start('10.0.0.7');
    // Resolves although the agent is silent: the check of the address runs on beside the start.
    await started;
    await delay(30_000);
    expect(till.alert).toBeUndefined();
    tills.control.setMood('awake');
    await vi.waitFor(() => expect(till.alert).toBe('IP do Posto Principal Foi Alterado!'));
  });

  it('asks nothing while a customer pays: the answer has the whole till start anew', async () => {
    tills.control.setMood('off');
    const { till } = await start('10.0.0.7');
    const { isCustomerBusy } = till.get(NavService);
    // Set while the agent is still off; afterwards the question might slip through before the till
    // counts as busy.
    isCustomerBusy.set(true);
    tills.control.setMood('awake');
    await delay(600_000);
    expect(till.alert).toBeUndefined();
    isCustomerBusy.set(false);
    await vi.waitFor(() => expect(till.alert).toBe('IP do Posto Principal Foi Alterado!'));
  });

  it('never offers an empty one, by which they would lose it', async () => {
    const before = storedAddress();
    const { till, started } = await start('');
    await started;
    // The check is not part of what `started` waits for, so it gets ten seconds more in which to
    // go wrong.
    await delay(10_000);
    expect([till.alert, storedAddress()]).toEqual([undefined, before]);
  });
});
