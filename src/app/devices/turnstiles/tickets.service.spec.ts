import { TestBed } from '@angular/core/testing';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import { DevicesService } from '../devices.service';
import { TicketsService } from './tickets.service';

describe('the passes of the turnstiles', () => {
  // The service waits 4000 ms before its first question, which would otherwise pass in real time.
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  function aVenue(...states: string[]) {
    const devices = {
      getTicketLogsSyncList: vi.fn().mockResolvedValue([{ id: 7 }, { id: 9 }]),
      setTicketLogsSynced: vi.fn().mockResolvedValue({}),
    };
    // Each question takes the next state off the list. Once it is empty the status is undefined,
    // which doesn't count as an end.
    const getTaskStatus = vi.fn(() => Promise.resolve({ status: states.shift() }));
    const cloud = { ticketLogsDataSync: vi.fn().mockResolvedValue({ task_id: '1' }), getTaskStatus };
    TestBed.configureTestingModule({
      providers: [
        { provide: DevicesService, useValue: devices },
        { provide: ApiRoutesService, useValue: cloud },
        { provide: NetworkService, useValue: { checkNetworkStatus: () => Promise.resolve(true) } },
      ],
    });
    // A function, because the alert comes up only after the venue is made.
    const alert = () => TestBed.inject(LoadersService).alerts.current()?.text;
    return { tickets: TestBed.inject(TicketsService), devices, cloud, alert };
  }

  // `marked` lists the calls: `[[[7, 9]]]` is one call whose only argument is the array of both
  // ids, and `[]` is no call.
  it.each([
    ['are marked once the cloud service has them', ['running', 'completed'], [[[7, 9]]], undefined],
    ['stay where they are when it could not take them', ['failed'], [], 'Estado da Tarefa: Falhado'],
  ])('%s', async (_rule, states, marked, text) => {
    const { tickets, devices, alert } = aVenue(...states);
    const sent = tickets.startTicketLogsSync(new AbortController().signal);
    // Room for two questions, at 4000 and at 8000 ms: "running" at the first, "completed" at the
    // second. Awaiting `sent` before this would hang, as the clock stands still.
    await vi.advanceTimersByTimeAsync(8000);
    await sent;
    expect(devices.setTicketLogsSynced.mock.calls).toEqual(marked);
    expect(alert()).toBe(text);
  });

  // Neither reply has a `task_id`, so the sync returns before its first wait and the clock needn't
  // move.
  it.each([null, {}])('go up again without a word when %j comes for them', async (begun) => {
    const { tickets, devices, cloud, alert } = aVenue();
    cloud.ticketLogsDataSync.mockResolvedValue(begun);
    await tickets.startTicketLogsSync(new AbortController().signal);
    expect(cloud.getTaskStatus).not.toHaveBeenCalled();
    expect([devices.setTicketLogsSynced.mock.calls, alert()]).toEqual([[], undefined]);
  });

  it('are nobody’s business any more when the till was left', async () => {
    const { tickets, cloud, alert } = aVenue('failed');
    const shell = new AbortController();
    const sent = tickets.startTicketLogsSync(shell.signal);
    // One second before the first question is due.
    await vi.advanceTimersByTimeAsync(3000);
    shell.abort();
    // As long as 25 questions at 4000 ms each. A question asked in spite of the abort would get
    // "failed" and raise an alert.
    await vi.advanceTimersByTimeAsync(100_000);
    await sent;
    expect(cloud.getTaskStatus).not.toHaveBeenCalled();
    expect(alert()).toBeUndefined();
  });
});
