/*
 * Runs whole tills against a simulated cloud service and simulated agents, to check that documents
 * made offline arrive exactly once and that the offline mode starts and ends as it should. Most
 * tests sell on one or two tills, disturb a request or an agent's record, let the master station
 * synchronise, and then compare what has arrived with what still waits. A run that ends in an
 * alert goes on only after `till.answer()`, so such tests keep its promise, wait for the alert,
 * answer, and await the promise last. The simulator's state is shared by the tills of a test,
 * which is how one till sees what another has done.
 */
import { DocumentNature, DocumentStatus, OfflineStatus, SyncingStatus } from '../core/enums';
import { Cancelled } from '../core/cancelled';
import { MenusService } from '../components/menus/menus.service';
import { NavService } from '../core/navigation/nav.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { NetworkService } from '../core/platform/network.service';
import { Settings } from '../core/session/settings';
import { DevicesService } from '../devices/devices.service';
import { SaleStorageService } from '../sale/store/sale-storage.service';
import { SentSalesService } from '../sale/store/sent-sales.service';
import { StoredDocumentsService } from './documents/stored-documents.service';
import { OfflineModeService } from './offline-mode.service';
import { SaleOfflineService } from './sale-offline.service';
import { SyncActionsService } from './sync-actions.service';
import { SyncState } from './sync-state';
import { UnsentDocumentsService } from './unsent-documents.service';
import { delay } from '../core/utils';
import { TillClosingService } from '../till/till-closing.service';
import { aLine, aPayment, aSale } from '../../testing/a-sale';
import { preparedSync } from '../../../simulator/tills/start-sync.ts';
import { type Till, tillsBesideSimulator } from '../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();

beforeEach(() => tills.control.sellOffline());

/**
 * The two counts are mostly checked together: `arrived` looks at the cloud service, `waiting` at
 * the agent's unsynced records. [1, 1] after one sale therefore means that the document was taken,
 * but the agent doesn't know it.
 */
const arrived = () => tills.control.world.company('FAROIS')!.locations[0]!.offline.documents.length;
const waiting = () => tills.control.station().offlineSales.records.filter(({ synced }) => !synced).length;

/**
 * Never set back between tests, so that no two sales of this file share a guid.
 */
let sold = 0;
async function sell(till: Till, times = 1, document_nature = DocumentNature.invoice_receipt): Promise<void> {
  // Each sale is awaited before the next one begins, so the numbers follow the order of the calls.
  // The payment of 0.8 covers the single line of 0.8.
  for (let time = 0; time < times; time++)
    await till.get(SaleOfflineService).generateOfflineSale(
      aSale({
        guid: `sale ${(sold += 1)}`,
        document_nature,
        details: [aLine({ code: 'CAFE', line_unit_value: 0.8 })],
        payments: [aPayment({ amount_received_currency: 0.8 })],
      }),
    );
}

/**
 * Starts a till as the master station and hands out what the tests watch. `status` is the signal
 * itself, to be called for the current value, and `progress` is the same array that the prepared
 * sync fills, so it can be emptied in place.
 */
async function masterStation() {
  const till = await tills.reception();
  const master = preparedSync(till, tills.control);
  await master.start();
  return { ...master, till, status: till.get(SyncState).status };
}

describe('documents that were made offline', () => {
  it('wait while the connection is down, which the header tells, and all arrive once it is back', async () => {
    const { till, sync, status, progress } = await masterStation();
    const terrace = await tills.terrace();
    // An agent may hand them over in any order; the cloud service takes them in that of their numbers.
    const { offlineSales } = tills.control.station();
    // The original has to be bound before the spy replaces it; otherwise the mock would call
    // itself.
    const start = offlineSales.start.bind(offlineSales);
    vi.spyOn(offlineSales, 'start').mockImplementation((key) => start(key).toReversed());
    tills.control.cut();
    await sell(till, 6);
    await sell(terrace);
    // With the line cut, nothing can leave. This only counts what waits, which is what puts the
    // status on pending.
    await sync.noteWhatWaits();
    expect(status()).toBe(SyncingStatus.pending);
    await sync.syncAllUntilCompleted();
    // Without a connection the run ends quietly: nothing has arrived, and no progress was shown
    // for a run that could send nothing.
    expect([arrived(), progress]).toEqual([0, []]);

    tills.control.restore();
    // The cloud service says twice that it is still busy, so the run has to ask on before it may
    // report the end. The seven documents are six of the reception and one of the terrace.
    tills.control.change({ company: 'FAROIS', offline: { busyAnswers: 2 } });
    await sync.syncAllUntilCompleted();
    expect([arrived(), waiting(), status()]).toEqual([7, 0, SyncingStatus.running]);
    expect(progress.at(-1)).toBe('Sincronização Concluída!');
  });

  it('are entered at the cloud service before a till’s figures are shown', async () => {
    const { till, sync } = await masterStation();
    await sell(till);
    tills.control.change({ company: 'FAROIS', offline: { busyAnswers: 2 } });
    await sync.syncWhatWaits();
    // Zero means that both busy answers were used up: the call came back only after it had asked
    // until the cloud service was done.
    expect(tills.control.world.company('FAROIS')!.locations[0]!.offline.busyAnswers).toBe(0);
  });

  it('go by themselves as soon as there are five', async () => {
    const { till } = await masterStation();
    // Four documents still wait after five seconds; the fifth one sets off the run, and all five
    // go together. Nothing here calls the sync by hand.
    await sell(till, 4);
    await delay(5000);
    expect(arrived()).toBe(0);
    await sell(till);
    await vi.waitFor(() => expect([arrived(), waiting()]).toEqual([5, 0]));
  });

  it('go within a minute when a second station has shown guests their bill: they may have to pay online', async () => {
    await masterStation();
    const terrace = await tills.terrace();
    await sell(terrace);
    // A receipt alone stays for the whole first minute. This shows that the bill sold next is what
    // makes both documents go.
    await delay(60_000);
    expect(waiting()).toBe(1);
    await sell(terrace, 1, DocumentNature.table_consult);
    // Ten seconds more than the promised minute, to leave time for the sending itself.
    await delay(70_000);
    expect([arrived(), waiting()]).toEqual([2, 0]);
  });

  it.each([
    ['in sight on the home screen', true],
    ['without a dialog over a sale that was opened meanwhile', false],
  ])('go at the start %s', async (_where, isAtHome) => {
    const till = await tills.reception();
    await sell(till);
    const master = preparedSync(till, tills.control);
    // The answer is held for 1000 ms so that the route can be changed after 500 ms, while the
    // start is still under way. With an immediate answer, the start might be over before the mock
    // is in place.
    tills.control.delay('rest/status_sync', 1000);
    const started = master.start();
    await delay(500);
    vi.spyOn(till.get(NavService), 'isHomeRoute').mockReturnValue(isAtHome);
    await started;
    // The document arrives in both cases; only whether progress was shown depends on the route.
    expect([arrived(), master.progress.length > 0]).toEqual([1, isAtHome]);
  });

  it('are no failure when another one is made while they are on their way', async () => {
    const { till, sync, status } = await masterStation();
    await sell(till);
    // Only the first request is held back. The second sale is made while that one is on its way
    // and so can't be part of it.
    tills.control.delay('rest/bulk_sale_sync', 3000, 1);
    const sent = sync.syncAll();
    await vi.waitFor(() => expect(tills.control.requests('rest/bulk_sale_sync')).toHaveLength(1));
    await sell(await tills.terrace());
    await sent;
    // The newcomer is left for the next run, and that is no error: the status is running and
    // nobody gets an alert.
    expect([arrived(), waiting(), status(), till.alert]).toEqual([1, 1, SyncingStatus.running, undefined]);

    // Figures in which nothing may be missing wait for that one too.
    tills.control.delay('rest/bulk_sale_sync', 3000, 1);
    // One document waits from before, and another is sold while the request is out. This call has
    // to take both, which makes three arrived: 1 + 1 + 1.
    const completed = sync.syncAllUntilCompleted();
    await vi.waitFor(() => expect(tills.control.requests('rest/bulk_sale_sync')).toHaveLength(2));
    await sell(till);
    await completed;
    expect([arrived(), waiting()]).toEqual([3, 0]);
  });

  it('are seen to be on their way by who asks for them while a quiet run sends them', async () => {
    const { till, sync } = await masterStation();
    await sell(till);
    // Nine seconds leave enough time to look at the indicator before and after somebody asks.
    tills.control.delay('rest/bulk_sale_sync', 9000, 1);
    const sent = sync.syncAll({ quiet: true });
    await vi.waitFor(() => expect(tills.control.requests('rest/bulk_sale_sync')).toHaveLength(1));
    const { indicator } = till.get(LoadersService);
    // A quiet run shows nothing by itself. The indicator appears only once the second call wants
    // to know about the same documents.
    expect(indicator.busy()).toBeNull();
    const asked = sync.syncAllUntilCompleted();
    await vi.waitFor(() => expect(indicator.busy()?.title).toContain('Vendas em Curso'));
    await Promise.all([sent, asked]);
    // One arrival for two overlapping calls: the document isn't entered twice. The indicator must
    // also be gone when both have ended.
    expect([arrived(), indicator.busy()]).toEqual([1, null]);
  });

  it('are never said to be sent when the cloud service refuses them', async () => {
    const { till, sync, status, progress } = await masterStation();
    await sell(till);
    tills.control.refuse('rest/bulk_sale_sync', 400, { errors: 'Em manutenção.' });
    // Nobody is there in the night: nothing may wait for him.
    await sync.syncAll({ quiet: true });
    // A quiet run leaves its failure in the status alone. An alert would keep the run from ending
    // until somebody answers it.
    expect([status(), till.alert, progress]).toEqual([SyncingStatus.has_errors, undefined, []]);

    // The same refusal, now for somebody who asked: this time the alert has to come, and the
    // message of success must not.
    const asked = sync.syncAllUntilCompleted();
    await vi.waitFor(() => expect(till.alert).toBe('Erro ao Concluir Sincronização!'));
    till.answer();
    await asked;
    expect(progress).not.toContain('Sincronização Concluída!');
    tills.control.restore();
    await sync.syncAll();
    expect(arrived()).toBe(1);
  });

  it.each([
    ['the salesmen’s database is damaged', () => tills.control.refuse('agent/db_sync', 500)],
    ['a salesman’s action is refused', () => tills.control.refuse('rest/bulk_data_sync', 400)],
  ])('are sent although %s, of which only who asks for that reads', async (_what, damage) => {
    // Both switches are set before the till starts, so that the salesmen's actions are recorded
    // and synchronised from the beginning.
    for (const station of tills.control.stations) station.abilities.useSync = true;
    tills.control.change({ company: 'FAROIS', config: { pos_save_salesman_actions: true } });
    const { till, sync, status, progress } = await masterStation();
    // Leaves one action to be sent. It is recorded before the damage, so that the failure hits the
    // sending and not the recording.
    await till.get(SyncActionsService).openDrawerByHand(null);
    damage();
    await sell(till);
    // Drops what the start has reported, so that the check below sees only the messages of the
    // next run.
    progress.length = 0;
    await sync.syncWhatWaits();
    // The documents have gone although the other part failed: one arrived, none waits. The error
    // still shows in the status, but this call raises no alert for it.
    expect([arrived(), waiting(), status(), till.alert]).toEqual([1, 0, SyncingStatus.has_errors, undefined]);
    // Nor does anybody believe that all has gone.
    expect(progress).not.toContain('Sincronização Concluída!');

    const asked = sync.syncAll();
    await vi.waitFor(() => expect(till.alert).toBe('Erro ao Concluir Sincronização!'));
    till.answer();
    await asked;
  });

  it('are sent although the salesmen’s database was damaged before the till was started', async () => {
    for (const station of tills.control.stations) station.abilities.useSync = true;
    tills.control.change({ company: 'FAROIS', config: { pos_save_salesman_actions: true } });
    // Here the agent does answer, but says that the database is not in order. The start must get
    // past that, and the documents must go all the same.
    tills.control.refuse('agent/db_sync/status', 200, { status: false });
    const { till, sync } = await masterStation();
    await sell(till);
    await sync.syncAll();
    expect(arrived()).toBe(1);
  });

  it('are not counted as sent when the master station goes on keeping them for the next run', async () => {
    tills.control.setAbilities({ useSyncServerMultiOffline: false });
    const { till, sync, status } = await masterStation();
    await sell(till);
    // The agent answers 200 to the acknowledgement and yet keeps the record unsynced. A run that
    // trusted the answer would report success, so the status has to come from what still waits.
    tills.control.refuse(`agent/offline_sales/${till.get(Settings).syncSalesKey}/on_success`, 200);
    await sync.syncAll({ quiet: true });
    expect([arrived(), waiting(), status()]).toEqual([1, 1, SyncingStatus.has_errors]);
    tills.control.restore();
    await sync.syncAll({ quiet: true });
    // The second run clears the record, and the count at the cloud service stays at 1: the
    // document isn't entered again.
    expect([arrived(), waiting(), status()]).toEqual([1, 0, SyncingStatus.running]);
  });

  it('keep nobody waiting before a line that swallows them, and go again', async () => {
    const { till, sync } = await masterStation();
    await sell(till);
    // The request is out but gets no answer, and then the line is cut as well. The run must notice
    // this by itself, within the 20 seconds allowed below, or the operator would wait without end.
    tills.control.silence('rest/bulk_sale_sync');
    const asked = sync.syncAll();
    await vi.waitFor(() => expect(tills.control.requests('rest/bulk_sale_sync')).toHaveLength(1));
    tills.control.cut();
    await vi.waitFor(() => expect(till.alert).toBe('Erro ao Concluir Sincronização!'), 20_000);
    till.answer();
    await asked;
    tills.control.restore();
    await sync.syncAll();
    expect([arrived(), waiting()]).toEqual([1, 0]);
  });

  it('wait for a station that is taking a number', async () => {
    const { till, sync } = await masterStation();
    await sell(till);
    const [series] = await till.get(DevicesService).documentNumbers();
    // Locks the record of the series, as a station does while it takes a number. The run stops
    // with an alert instead of sending, and goes through once the lock is gone.
    tills.control.lockRecord(series!.guid);
    const asked = sync.syncAll();
    await vi.waitFor(() => expect(till.alert).toBe('Série Offline encontra-se em Uso!'));
    till.answer();
    await asked;
    tills.control.lockRecord(series!.guid, false);
    await sync.syncAll();
    expect(arrived()).toBe(1);
  });

  it('are sent also after the cloud service has ended the offline mode', async () => {
    const { till, sync } = await masterStation();
    await sell(till, 2);
    // The withdrawal comes after the two sales. They must still be sent, since the end of the mode
    // says nothing against documents that already have their numbers.
    tills.control.change({ company: 'FAROIS', offline: { canUseOffline: false } });
    await sync.syncAll({ quiet: true });
    expect([arrived(), waiting()]).toEqual([2, 0]);
    // `setAllowed` doesn't wait for the mode to be switched off, so the alert may come after the
    // run has ended.
    await vi.waitFor(() => expect(till.alert).toBe('Modo Offline com Erros Críticos!'));
    // The terrace got no message of its own: it reads the switch from the master station's agent,
    // where the mode is now off.
    expect(await (await tills.terrace()).get(OfflineModeService).canUseOfflineSale()).toBe(false);
  });

  it('are sent also by a till that is started after the location has gone back to selling online', async () => {
    // The sales have to come before the change, because no station makes documents offline once
    // the location's setting is off. The start of the master station then sends them without any
    // further call.
    await sell(await tills.terrace(), 2);
    tills.control.change({
      company: 'FAROIS',
      location: { pos_use_multi_station_offline: false },
      offline: { canUseOffline: false },
    });
    await masterStation();
    expect([arrived(), waiting()]).toEqual([2, 0]);
  });

  it('are sent by the station that has made them, though the back office names another master', async () => {
    await sell(await tills.terrace(), 2);
    // The second station is now named as master, while the documents lie with the agent of the
    // first.
    const { mac, address } = tills.control.station(1);
    tills.control.change({
      company: 'FAROIS',
      location: { pos_master_station_mac: mac, pos_master_station_ip: address },
    });
    const { till } = await masterStation();
    // This till may not start the offline mode any more, yet it sends what its own agent holds.
    // The two rights are separate.
    expect(till.get(SyncState).canStart()).toBe(false);
    await vi.waitFor(() => expect([arrived(), waiting()]).toEqual([2, 0]));
  });

  it('are sent by the master station, though the back office gives the location another series', async () => {
    await sell(await tills.terrace(), 2);
    const { series } = tills.control.world.company('FAROIS')!.tables;
    // The old series loses its mark and a new one takes its place, with no path as nobody has
    // begun it. The agent still holds records of the old one.
    series.find((one) => one.is_offline)!.is_offline = false;
    series.push({ id: 3, code: 'NOVA', description: 'Nova', is_offline: true });
    tills.control.change({ company: 'FAROIS', offline: { db_path: '', db_created: '' } });
    // Not awaited, because a start that ends in an alert would hold the test until somebody
    // answers. Only the sending matters here.
    void preparedSync(await tills.reception(), tills.control).start();
    await vi.waitFor(() => expect([arrived(), waiting()]).toEqual([2, 0]));
  });

  it('stay on the master station for copies, the newest hundred of them', async () => {
    const { till, sync } = await masterStation();
    await sell(till, 3);
    const { records } = tills.control.station().offlineSales;
    for (let count = 0; count < 99; count++)
      records.unshift({ ...records[0]!, id: -count, guid: `old ${count}`, synced: true });
    // Its station went dark before it could close the sale: whoever is paid for that looks for this document.
    const header = JSON.stringify({ guid: 'wanted' });
    // The header carries the guid by which an open sale looks for its document. By age alone this
    // record would be dropped.
    records.unshift({ ...records[0]!, id: -99, guid: 'old 99', header, synced: true });
    const open = await till.get(SaleStorageService).savePosSale(aSale({ guid: 'open' }));
    // Remembers the open sale together with the guid of its offline document; this link is what
    // the clearing up has to respect.
    await till.get(SentSalesService).remember({ ...open, offline_guid: 'wanted' });
    await sync.syncAll();
    const kept = tills.control.station().offlineSales.records.map(({ guid }) => guid);
    // There are 103 records: 3 new ones, 99 old ones and the wanted one. The newest hundred are
    // the 3 and `old 0` to `old 96`; `old 97` and `old 98` go, and `old 99` stays as the 101st
    // because it is looked for.
    expect([kept.length, kept.includes('old 98'), kept.includes('old 99')]).toEqual([101, false, true]);
  });
});

it('keeps a day from being closed until the master station has sent the documents', async () => {
  const { sync } = await masterStation();
  const terrace = await tills.terrace();
  await sell(terrace);
  const isOnline = vi.spyOn(terrace.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  const unsent = terrace.get(UnsentDocumentsService);
  // The expectation is attached before the alert is answered, so that the rejection finds a
  // handler as soon as it comes.
  const closing = expect(unsent.refuseWhileAnyWait()).rejects.toBeInstanceOf(Cancelled);
  await vi.waitFor(() => expect(terrace.alert).toBe('Existem Vendas por Sincronizar!'));
  terrace.answer();
  await closing;
  // Without a connection, its own notice says what to do: that button would send nothing.
  isOnline.mockResolvedValue(false);
  await expect(unsent.refuseWhileAnyWait()).rejects.toBeInstanceOf(Cancelled);
  expect(terrace.alert).toBeUndefined();

  // A single failed question to the agent. Not knowing whether documents wait must not open the
  // way to closing the day.
  tills.control.refuse('agent/offline_sales', 500, {}, 1);
  await expect(unsent.refuseWhileAnyWait()).rejects.toBeInstanceOf(Cancelled);
  await sync.syncAll();
  // The network is still mocked as absent, and the call resolves all the same: once nothing waits,
  // a missing connection is no reason to refuse.
  await unsent.refuseWhileAnyWait();
});

it("keeps the new year's first day from being closed until last year's documents have gone, which the header's button sends", async () => {
  // This document belongs to the old series and is made before the location gets the new one.
  await sell(await tills.terrace());
  const { series } = tills.control.world.company('FAROIS')!.tables;
  series.find((one) => one.is_offline)!.is_offline = false;
  series.push({ id: 3, code: 'NOVA', description: 'Nova', is_offline: true });
  const till = await tills.reception();
  const unsent = till.get(UnsentDocumentsService);
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockResolvedValue(true);
  const closing = expect(unsent.settleBeforeDayCloses()).rejects.toBeInstanceOf(Cancelled);
  await vi.waitFor(() => expect(till.alert).toBe('Existem Vendas por Sincronizar!'));
  till.answer();
  await closing;
  const { sync } = preparedSync(till, tills.control);
  // `start` isn't called here, so the permission that the test needs for sending is set by hand.
  till.get(SyncState).canStart.set(true);
  await sync.syncAll();
  expect([arrived(), waiting()]).toEqual([1, 0]);
  await unsent.settleBeforeDayCloses();
});

describe('the till of a second station, when nobody is at the master station', () => {
  // Prepares the answers to the menu and keeps the till from leaving for the login. It returns a
  // function, so that a test can try to close the same session more than once.
  const closing = async (till: Till) => {
    vi.spyOn(till.get(MenusService), 'choose').mockResolvedValue('close-till');
    vi.spyOn(till.get(NavService), 'gotoLogin').mockReturnValue();
    return () => till.get(TillClosingService).closeSession(till.get(Settings).appSessionId);
  };
  const asks = (till: Till, title: string) => vi.waitFor(() => expect(till.alert).toBe(title));

  it('is closed although its documents wait, if the operator wants to: they count there all the same', async () => {
    const { sync } = await masterStation();
    const terrace = await tills.terrace();
    await sell(terrace);
    const close = await closing(terrace);
    const refused = expect(close()).rejects.toBeInstanceOf(Cancelled);
    await asks(terrace, 'Existem Vendas por Sincronizar!');
    terrace.answer(false);
    await refused;
    // Declining must stop the closing before the cloud service hears of it, so no request for it
    // may have been made.
    expect(tills.control.requests('/close')).toEqual([]);

    const closed = close();
    await asks(terrace, 'Existem Vendas por Sincronizar!');
    terrace.answer();
    expect(await closed).toBe('close-till');
    // The document is sent only after its till was closed, and it still arrives.
    await sync.syncAll();
    expect(arrived()).toBe(1);
  });

  it('says what it waits for while the cloud service takes its time', async () => {
    const terrace = await tills.terrace();
    tills.control.delay('check_offline_sync', 4000);
    const closed = (await closing(terrace))();
    // Looks halfway through the four seconds: by then the operator must be told what the till is
    // waiting for.
    await delay(2000);
    expect(terrace.get(LoadersService).indicator.busy()?.title).toContain('Vendas por Sincronizar');
    expect(await closed).toBe('close-till');
  });

  it('is closed without a question when only documents of others wait', async () => {
    const { till } = await masterStation();
    await sell(till);
    const close = await closing(await tills.terrace());
    // The waiting document was made at the reception. A question here would go unanswered, and the
    // closing would not end.
    expect(await close()).toBe('close-till');
  });

  it('is not closed unasked while the cloud service still works through what it was sent', async () => {
    const terrace = await tills.terrace();
    // Nothing waits at the agent in this case. One busy answer of the cloud service is enough to
    // make the till ask.
    tills.control.change({ company: 'FAROIS', offline: { busyAnswers: 1 } });
    const closed = (await closing(terrace))();
    await asks(terrace, 'O Serviço Tessaro ainda Regista Vendas Offline!');
    terrace.answer();
    expect(await closed).toBe('close-till');
  });
});

describe('another series for the location, or none', () => {
  it('comes when all documents are sent, and no station can make one meanwhile', async () => {
    const { till } = await masterStation();
    const terrace = await tills.terrace();
    await sell(terrace);
    const mode = till.get(OfflineModeService);
    const turnOff = mode.turnOff.bind(mode);
    // Slips one more sale in just before the mode really ends. A document made this late is missed
    // if the sending is finished before the mode is off.
    vi.spyOn(mode, 'turnOff').mockImplementationOnce(async () => {
      // In the last moment.
      await sell(terrace);
      await turnOff();
    });
    await till.get(UnsentDocumentsService).changeSeries(async () => {
      // These checks run inside the change itself, the moment that counts: no station can make a
      // document any more, and both earlier ones have arrived.
      expect(await terrace.get(OfflineModeService).canUseOfflineSale()).toBe(false);
      expect([arrived(), waiting()]).toEqual([2, 0]);
    });
  });

  it('has no effect on who sells while it is refused', async () => {
    const { till } = await masterStation();
    const terrace = await tills.terrace();
    const refused = till.get(UnsentDocumentsService).changeSeries(() => Promise.reject(new Cancelled()));
    await expect(refused).rejects.toBeInstanceOf(Cancelled);
    // A refused change must leave the terrace able to sell offline; its answer comes from the
    // agent's switch, not from anything this till remembers.
    expect(await terrace.get(OfflineModeService).canUseOfflineSale()).toBe(true);
  });
});

it('tells at the master station what the others have written down', async () => {
  const { status } = await masterStation();
  await sell(await tills.terrace());
  // The reception has made nothing itself and nobody calls the sync, so the status has to follow
  // from what the agent holds.
  await vi.waitFor(() => expect(status()).toBe(SyncingStatus.pending), 10_000);
});

describe('annulling a document that was made offline', () => {
  const firstKey = () => tills.control.station().offlineSales.records[0]!.doc_key;

  it('reaches the cloud service with the document, and those after it follow', async () => {
    const { till, sync } = await masterStation();
    const terrace = await tills.terrace();
    await sell(terrace, 2);
    await terrace.get(StoredDocumentsService).annul(firstKey(), 'Erro de Emissão');
    const again = await till.get(StoredDocumentsService).annul(firstKey(), 'Outro Motivo');
    // Annulling again changes nothing: the first reason stays, although the second station gives
    // another.
    expect(again.status_reason).toBe('Erro de Emissão');
    await sync.syncAll();
    const { documents } = tills.control.world.company('FAROIS')!.tables;
    // The last two rows are the two sold here, in the order of their numbers, whatever the table
    // held before.
    const [annulled, valid] = documents.slice(-2);
    expect(annulled).toMatchObject({ status: DocumentStatus.annulled });
    expect(valid).toMatchObject({ status: DocumentStatus.finalized });

    // Once the document has been sent, this way of annulling it is closed, and the operator is
    // told why.
    await expect(till.get(StoredDocumentsService).annul(firstKey(), 'Erro de Emissão')).rejects.toMatchObject(
      {
        message: expect.stringContaining('já foi Sincronizada'),
      },
    );
  });

  const stored = () => tills.control.world.company('FAROIS')!.tables.documents;
  // Follows the documents in the order in which they arrived and looks up the status of each. A
  // list of two also proves that none was entered twice.
  const arrivedAs = () =>
    tills.control.world
      .company('FAROIS')!
      .locations[0]!.offline.documents.map(({ id }) => stored().find((one) => one.id === id)!.status);

  it.each([
    { who: 'the master station', isSwitchedOff: false },
    { who: 'a till that is switched off right away', isSwitchedOff: true },
  ])(
    'at $who reaches the cloud service also when that has taken the document before, and its answer was lost',
    async ({ isSwitchedOff }) => {
      const { till, sync } = await masterStation();
      await sell(till, 2);
      // The cloud service has taken both documents, but the till doesn't learn of it. For the
      // agent they still wait, so the annulment is accepted there and has to be made good at the
      // cloud service by the next run.
      tills.control.dropNextAnswer('rest/bulk_sale_sync');
      await sync.syncAll({ quiet: true });
      const annulling = isSwitchedOff ? await tills.terrace() : till;
      await annulling.get(StoredDocumentsService).annul(firstKey(), 'Desistência do Cliente');
      // Closed right after the annulment is written down: the rest must be done by the master
      // station, from what the agent holds.
      if (isSwitchedOff) annulling.close();
      await sync.syncAllUntilCompleted();
      expect(arrivedAs()).toEqual([DocumentStatus.annulled, DocumentStatus.finalized]);
      expect(stored().find(({ key }) => key === firstKey())).toMatchObject({
        reason: 'Desistência do Cliente',
      });
    },
  );

  it.each([400, 500])(
    'is said to have failed when the cloud service keeps the document (%i)',
    async (status) => {
      const { till, sync } = await masterStation();
      await sell(till);
      tills.control.dropNextAnswer('rest/bulk_sale_sync');
      await sync.syncAll({ quiet: true });
      const { id } = stored().at(-1)!;
      await till.get(StoredDocumentsService).annul(firstKey(), 'Engano');
      // The annulment succeeds at the agent, and then the cloud service refuses it for the
      // document it already has. Both a refusal (400) and a failure (500) must end in a warning
      // that the document is still valid.
      tills.control.refuse(`sale/${id}/annul`, status, { errors: 'O dia já foi fechado.' });
      await sync.syncAll({ quiet: true });
      await vi.waitFor(() => expect(till.alert).toBe(`${firstKey()} Continua Válido!`));
    },
  );

  // What counts is how far the annulment got. At the lock nothing has been written yet, so the
  // first document goes as it was; at the update the annulment is kept. In both cases the second
  // document must not be held up.
  it.each([
    ['lock', [DocumentStatus.finalized, DocumentStatus.finalized]],
    ['update', [DocumentStatus.annulled, DocumentStatus.finalized]],
  ])('keeps no document from being sent when its till goes dark at the %s', async (step, statuses) => {
    const { sync } = await masterStation();
    const terrace = await tills.terrace();
    await sell(terrace, 2);
    const { guid } = tills.control.station().offlineSales.records[0]!;
    tills.control.silence(`agent/offline_sales/${guid}${step === 'update' ? '/update' : ''}`);
    // The silenced request may stay open or fail when the till closes, so its outcome is neither
    // awaited nor allowed to surface.
    void terrace
      .get(StoredDocumentsService)
      .annul(firstKey(), 'Engano')
      .catch(() => undefined);
    // The till may go dark only after its request has reached the agent; closed earlier, it would
    // leave nothing behind to recover from.
    await vi.waitFor(() => expect(tills.control.agentCalls(`offline_sales/${guid}`)).not.toEqual([]));
    await delay(100);
    terrace.close();
    tills.control.restore();
    await sync.syncAll();
    expect([waiting(), arrivedAs()]).toEqual([0, statuses]);
  });

  it('reaches the cloud service also from a station so slow that its document was sent meanwhile', async () => {
    const { sync } = await masterStation();
    const terrace = await tills.terrace();
    await sell(terrace);
    const { guid } = tills.control.station().offlineSales.records[0]!;
    // Nine seconds on the update let the whole run overtake it. The document therefore arrives as
    // finalized first.
    tills.control.delay(`agent/offline_sales/${guid}/update`, 9000, 1);
    const annulled = terrace.get(StoredDocumentsService).annul(firstKey(), 'Engano');
    await vi.waitFor(() => expect(tills.control.agentCalls(`offline_sales/${guid}/update`)).toHaveLength(1));
    await sync.syncAll();
    expect(arrivedAs()).toEqual([DocumentStatus.finalized]);
    await annulled;
    // Nobody starts another run here: the late annulment has to find its own way to a document
    // that was already sent.
    await vi.waitFor(() => expect(arrivedAs()).toEqual([DocumentStatus.annulled]));
  });

  it('waits for nobody who changes it, and lets it go again although an answer is lost', async () => {
    const { till, sync } = await masterStation();
    await sell(till);
    const { guid } = tills.control.station().offlineSales.records[0]!;
    const stored = (await tills.terrace()).get(StoredDocumentsService);
    tills.control.lockRecord(guid);
    await expect(stored.annul(firstKey(), 'Erro')).rejects.toMatchObject({
      message: expect.stringContaining('está a ser alterada'),
    });
    // The lock belongs to somebody else, so a refused annulment must leave it in place.
    expect(tills.control.station().offlineSales.records[0]!.is_locked).toBe(true);
    tills.control.lockRecord(guid, false);

    // Now the annulment's own lock is taken, but the answer is lost. It fails without knowing
    // whether it holds the record, and still has to release it, or the document could not be sent.
    tills.control.dropNextAnswer(`agent/offline_sales/${guid}`);
    await expect(stored.annul(firstKey(), 'Erro')).rejects.toBeDefined();
    await vi.waitFor(() => expect(tills.control.station().offlineSales.records[0]!.is_locked).toBe(false));
    await sync.syncAll();
    expect(arrived()).toBe(1);
  });
});

describe('the offline mode of a location', () => {
  // Asks the agent and not the till's state, since the agent keeps the switch for all stations.
  const modeOf = async (till: Till) => till.get(DevicesService).getOfflineStatus();
  /** The cloud service has given the location its series, and no station has begun it. */
  const isNew = () => {
    const { numbering, offlineConfig } = tills.control.station();
    // All three places have to be emptied together. If the cloud service still knew a path while
    // the agent had no records, `seriesToBegin` would refuse with error 106.
    numbering.records.clear();
    offlineConfig.clear();
    tills.control.change({ company: 'FAROIS', offline: { db_path: '', db_created: '' } });
  };

  it('begins with a new series, which the cloud service then knows', async () => {
    const { numbering, offlineConfig } = tills.control.station();
    isNew();
    const { till } = await masterStation();
    // Four records, one for each kind of document in the series, are added by the start.
    expect([await modeOf(till), numbering.records.size]).toEqual([OfflineStatus.on, 4]);
    expect(tills.control.world.company('FAROIS')!.locations[0]!.offline.db_path).toMatch(/db$/);
    // Only the agent's settings are cleared; the records and the registration stay. The second
    // start meets its own series, finds that path and creation mark agree, and turns the mode on
    // again without a complaint.
    offlineConfig.clear();
    const again = await masterStation();
    expect([await modeOf(again.till), again.till.alert]).toEqual([OfflineStatus.on, undefined]);
    await sell(again.till);
  });

  it('lets go a number that a station has left behind', async () => {
    const [series] = tills.control.station().numbering.records.values();
    // The lock is set before the start and nobody holds it any more. Left in place, it would block
    // the next number of that series.
    tills.control.lockRecord(series!.guid);
    await masterStation();
    expect(series!.is_locked).toBe(false);
  });

  it('begins also while the cloud service has a hiccup', async () => {
    isNew();
    // Two troubles at once: one request fails, and the registration of the new series gets no
    // answer. Silence doesn't end the mode, so it is on as soon as a later attempt gets through.
    tills.control.refuse('rest/status_sync', 500);
    tills.control.dropNextAnswer('config/set_offline_path', 'before');
    const { till } = await masterStation();
    await vi.waitFor(async () => expect(await modeOf(till)).toBe(OfflineStatus.on));
  });

  it.each(['status', 'mac_address', 'db_offline/status', 'document_numbers', 'config_offline'])(
    'goes on at all stations when the agent’s answer to "%s" is lost at the start, which is tried again',
    async (path) => {
      tills.control.dropNextAnswer(`agent/${path}`, 'before');
      const terrace = await tills.terrace();
      // Watches what is written to the agent from here on. The final state alone would not show
      // that the mode was off for a moment, in which the terrace could not have sold.
      const switchedOff = vi.spyOn(tills.control.station().offlineConfig, 'set');
      const { till, sync } = await masterStation();
      await vi.waitFor(() => expect(till.get(SyncState).canStart()).toBe(true));
      expect(switchedOff.mock.calls.filter(([, value]) => value === OfflineStatus.off)).toEqual([]);
      expect([await modeOf(terrace), till.alert]).toEqual([OfflineStatus.on, undefined]);
      await sell(terrace);
      await sync.syncAll();
      expect(arrived()).toBe(1);
    },
  );

  // The first two cases are refused before any record is added. With the full disk adding fails,
  // and with the last one the registration is refused; there the records already begun have to be
  // taken back.
  it.each([
    ['a damaged database', () => tills.control.refuse('agent/db_offline/status', 200, { status: false })],
    ['a missing key', () => tills.control.change({ company: 'FAROIS', offline: { hasKey: false } })],
    ['a full disk', () => tills.control.refuse('agent/document_number/add', 500, {}, 1)],
    ['a series that is in use elsewhere', () => tills.control.refuse('config/set_offline_path', 400)],
  ])('ends with %s, and nothing is left of the attempt', async (_case, damage) => {
    const { numbering } = tills.control.station();
    isNew();
    damage();
    const till = await tills.reception();
    const started = preparedSync(till, tills.control).start();
    await vi.waitFor(() => expect(till.alert).toBe('Erro ao Iniciar Modo Offline!'));
    till.answer();
    await started;
    // A minute of waiting shows that the refusal is final: no later attempt turns the mode on or
    // adds records again.
    await delay(60_000);
    expect([await modeOf(till), numbering.records.size]).toEqual([OfflineStatus.off, 0]);
  });

  it('leaves nothing of a series that is refused, also when its first attempt had no clear answer', async () => {
    isNew();
    const { numbering } = tills.control.station();
    // After the 500 it is unclear whether the series was registered, so its four records stay. The
    // second start finds them and begins none itself; when the 400 makes the matter clear, it has
    // to remove these too, as they have no number and no hash.
    for (const [status, left] of [
      [500, 4],
      [400, 0],
    ] as const) {
      tills.control.refuse('config/set_offline_path', status);
      const till = await tills.reception();
      const started = preparedSync(till, tills.control).start();
      await vi.waitFor(() => expect(till.alert).toBe('Erro ao Iniciar Modo Offline!'));
      till.answer();
      await started;
      expect(numbering.records.size).toBe(left);
      tills.control.restore();
    }
  });

  it.each([400, 504])('begins when its series turns out to be registered here (%i)', async (status) => {
    isNew();
    const till = await tills.reception();
    const { db_path, db_name, db_created } = await till.get(DevicesService).offlinePath();
    // Entered only after the till exists. A till that already knew the path would skip the
    // registration, and the failing request would not be tried.
    tills.control.change({ company: 'FAROIS', offline: { db_path: `${db_path}${db_name}`, db_created } });
    tills.control.refuse('config/set_offline_path', status);
    await preparedSync(till, tills.control).start();
    // `register` asks the cloud service again after the failure. Path and creation mark are both
    // this agent's own, so the error is dropped and the start goes on.
    expect([await modeOf(till), till.alert]).toEqual([OfflineStatus.on, undefined]);
  });

  it('never begins a series that another agent has registered under the same path', async () => {
    isNew();
    const till = await tills.reception();
    const { db_path, db_name } = await till.get(DevicesService).offlinePath();
    // The path is the same but the creation mark isn't, so the registration belongs to another
    // database. Comparing paths alone would let two agents number the same series.
    tills.control.change({
      company: 'FAROIS',
      offline: { db_path: `${db_path}${db_name}`, db_created: 'another' },
    });
    tills.control.refuse('config/set_offline_path', 400);
    void preparedSync(till, tills.control).start();
    await vi.waitFor(() => expect(till.alert).toBe('Erro ao Iniciar Modo Offline!'));
    expect(await modeOf(till)).toBe(OfflineStatus.off);
  });

  it('begins with the next start when its series was registered, and a gateway said that it took too long', async () => {
    isNew();
    tills.control.refuse('config/set_offline_path', 504);
    const till = await tills.reception();
    const started = preparedSync(till, tills.control).start();
    await vi.waitFor(() => expect(till.alert).toBe('Erro ao Iniciar Modo Offline!'));
    till.answer();
    await started;
    // The mode is off for now, but the records stay with the agent, because a 504 is no refusal.
    // The next start depends on them.
    expect(await modeOf(till)).toBe(OfflineStatus.off);
    const [asked] = tills.control.requests('config/set_offline_path');
    // Takes over exactly what the till has sent, as if the registration had gone through behind
    // the gateway. With path, mark and records in agreement, the next start has nothing left to
    // begin and only turns the mode on.
    const { path: db_path, created: db_created } = asked!.body as { path: string; created: string };
    tills.control.change({ company: 'FAROIS', offline: { db_path, db_created } });
    tills.control.restore();
    expect(await modeOf((await masterStation()).till)).toBe(OfflineStatus.on);
  });
});
