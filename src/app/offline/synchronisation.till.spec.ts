/*
 * Drives SyncService against simulated tills and checks what reaches rest/bulk_data_sync and which
 * SyncingStatus remains. Records go in through DevicesService.syncAdd, start or syncAll runs the
 * sending, and the outcome is read back from tills.control. The expectations compare whole lists
 * of requests, so they rely on each test beginning with none recorded.
 */
import { SyncActionType, SyncingStatus } from '../core/enums/synchronisation';
import type { SyncDataRecord } from '../core/records/sync-record.model';
import { DevicesService } from '../devices/devices.service';
import { SyncState } from './sync-state';
import { SyncService } from './sync.service';
import { preparedSync } from '../../../simulator/tills/start-sync.ts';
import { tillsBesideSimulator } from '../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
const reception = async () => {
  const till = await tills.reception();
  preparedSync(till, tills.control);
  return till;
};

describe('what the master station has written down', () => {
  const opening = (value1: string): SyncDataRecord => ({
    key: 'FAROIS-1',
    type: SyncActionType.salesman_open_cash_drawer,
    type_description: 'Abertura de Gaveta',
    value1,
    value2: value1,
    value3: '',
    value4: '',
    value5: '',
    value6: '',
  });
  // Gives one inner list per request. Other record types are filtered out inside each list, so a
  // request without drawer openings still counts, as [].
  const sent = () =>
    tills.control
      .requests('rest/bulk_data_sync')
      .map(({ body }) => (body as { records: SyncDataRecord[] }).records)
      .map((records) => records.filter(({ type }) => type === SyncActionType.salesman_open_cash_drawer))
      .map((openings) => openings.map(({ value1 }) => value1));
  const shell = () => new AbortController().signal;

  beforeEach(() => {
    for (const station of tills.control.stations) station.abilities.useSync = true;
  });

  it('goes to the cloud service at the start, and what comes later with the next run', async () => {
    const till = await reception();
    const [devices, sync, state] = [till.get(DevicesService), till.get(SyncService), till.get(SyncState)];
    await devices.syncAdd([opening('first'), opening('second')]);
    await sync.start(shell());
    expect([sent(), state.status()]).toEqual([[['first', 'second']], SyncingStatus.running]);

    // Added after the start has finished, this record is left for the next run: the status goes to
    // pending, and back to running once syncAll has sent it.
    await devices.syncAdd([opening('third')]);
    await sync.noteWhatWaits();
    expect(state.status()).toBe(SyncingStatus.pending);
    await sync.syncAll();
    expect([sent().at(-1), state.status()]).toEqual([['third'], SyncingStatus.running]);
  });

  it('goes again when the cloud service did not take it', async () => {
    const till = await reception();
    const [sync, state] = [till.get(SyncService), till.get(SyncState)];
    await till.get(DevicesService).syncAdd([opening('first')]);
    tills.control.refuse('rest/bulk_data_sync', 400, { errors: 'Base de dados em manutenção.' }, 1);
    // Not awaited yet: the refusal raises an alert, which has to be seen and answered before the
    // start is awaited.
    const started = sync.start(shell());
    await vi.waitFor(() => expect(till.alert).toBe('Erro ao Concluir Sincronização!'), 5000);
    till.answer();
    await started;
    expect(state.status()).toBe(SyncingStatus.has_errors);

    await sync.syncAll({ quiet: true });
    // The refused request is in the list as well, so the same record shows up twice.
    expect([sent(), state.status()]).toEqual([[['first'], ['first']], SyncingStatus.running]);
  });

  it('goes once when two runs are asked for at the same time', async () => {
    const till = await reception();
    const sync = till.get(SyncService);
    await sync.start(shell());
    await till.get(DevicesService).syncAdd([opening('first')]);
    await Promise.all([sync.syncAll({ quiet: true }), sync.syncAll({ quiet: true })]);
    // Flattened, because requests without an opening leave empty lists. What counts is that
    // 'first' occurs a single time over all of them.
    expect(sent().flat()).toEqual(['first']);
  });

  it('holds the state of the tables once, as it is now', async () => {
    const till = await reception();
    const sync = till.get(SyncService);
    await sync.start(shell());
    await sync.syncAll({ quiet: true });
    // toMatchObject also compares the length of an array, so a tables_status record left from the
    // first run would fail here.
    expect(tills.control.station().syncData.records).toMatchObject([
      { type: SyncActionType.tables_status, synced: true },
    ]);
    expect(sent()).toHaveLength(2);
  });

  it('is none of the other stations’ business', async () => {
    const till = await tills.terrace();
    await till.get(SyncService).start(shell());
    expect([till.get(SyncState).canStart(), tills.control.requests('rest/')]).toEqual([false, []]);
  });
});
