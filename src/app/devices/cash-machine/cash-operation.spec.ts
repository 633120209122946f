/*
 * Runs `CashOperation` against a faked machine and a faked clock, and checks how a run ends when
 * the network fails, the operator cancels or leaves, or the start goes wrong. Each test replaces
 * some steps of a machine that otherwise starts at once and reports itself done on the first read.
 * The clock moves only when a test advances it, so polls and the limit on silence pass without
 * real waiting.
 */
import type { AliceOperation } from './alice.model';
import { readReport } from './cash-operation.rules';
import {
  CashOperation,
  type CashOperationState,
  type CashOperationSteps,
  type CashOutcome,
} from './cash-operation';

/**
 * State 2 isn't in `AliceState`, so the operation goes on; 4 ends it as done and 5 as cancelled.
 */
const operation = (state: number): AliceOperation => readReport({ operation_id: 7, state });
const broken = { kind: 'unanswered', message: '' } as const;
const lost = () => Promise.reject(broken);
const refused = () => Promise.reject({ kind: 'cash-machine', message: '' });

const steps = (change: Partial<CashOperationSteps> = {}) => ({
  start: async () => operation(2),
  hasBegun: async () => false,
  read: vi.fn(async () => operation(4)),
  cancel: vi.fn(async () => undefined),
  begun: vi.fn(),
  ...change,
});

describe('an operation of the cash machine', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('survives a network that blinks, and is unknown once it stays away', async () => {
    let isAway = true;
    const read = async () => (isAway ? lost() : operation(4));
    const run = new CashOperation(steps({ read })).run();
    // Half of the 20 seconds of silence that a run puts up with, so it must still be polling when
    // the network returns.
    await vi.advanceTimersByTimeAsync(10_000);
    isAway = false;
    await vi.advanceTimersByTimeAsync(1000);
    expect((await run).is).toBe('ended');

    const gone = new CashOperation(steps({ read: lost })).run();
    // Beyond the limit on silence, so the run gives up without having heard an end.
    await vi.advanceTimersByTimeAsync(30_000);
    expect((await gone).is).toBe('unknown');
  });

  it('is asked for once the computer wakes that slept while the customer paid', async () => {
    let read: CashOperationSteps['read'] = async () => operation(2);
    // Wrapped in an arrow function so that the running operation sees each later assignment to
    // `read`.
    const run = new CashOperation(steps({ read: (id) => read(id) })).run();
    await vi.advanceTimersByTimeAsync(1000);
    // Its network takes a moment.
    read = lost;
    // Moves the clock without firing timers, as sleep does. Were these ten minutes counted as
    // silence, the run would end as unknown before the network is back.
    vi.setSystemTime(Date.now() + 600_000);
    await vi.advanceTimersByTimeAsync(10_000);
    read = async () => operation(4);
    await vi.advanceTimersByTimeAsync(1000);
    expect((await run).is).toBe('ended');
  });

  it('has been paid when the machine says so, also after a cancel', async () => {
    let state = 2;
    const machine = steps({ read: async () => operation(state) });
    const cash = new CashOperation(machine);
    const run = cash.run();
    // Enough for the start, the first read and one more after the 500 ms pause.
    await vi.advanceTimersByTimeAsync(600);
    await cash.cancel();
    // The payment was finished before the cancel took effect: the outcome follows the machine's
    // report, not the operator's wish.
    state = 4;
    await vi.advanceTimersByTimeAsync(600);
    expect(machine.cancel).toHaveBeenCalledWith('7');
    expect(await run).toMatchObject({ operation: { state: 4 } });
    // After the end a cancel returns at once, so the machine is still told only once.
    await cash.cancel();
    expect(machine.cancel).toHaveBeenCalledTimes(1);
  });

  it('is cancelled as soon as it has begun when nobody wants it any more', async () => {
    let begin!: () => void;
    const machine = steps({
      // `run` calls this at once, so `begin` is set by the time the test uses it; the start stays
      // open until then.
      start: () => new Promise((resolve) => (begin = () => resolve(operation(2)))),
      read: async () => operation(5),
    });
    const cash = new CashOperation(machine);
    const run = cash.run();
    // No id is known yet, so this only notes the wish; the cancel is sent once the start has been
    // answered.
    await cash.cancel();
    begin();
    await run;
    expect(machine.cancel).toHaveBeenCalledWith('7');
  });

  // A lost answer to the start is unknown straight away. After a refusal or a missing operation,
  // `hasBegun` decides between refused and unknown.
  it.each<[CashOutcome['is'], string, Partial<CashOperationSteps>]>([
    ['unknown', 'the answer to the start is lost', { start: lost }],
    ['refused', 'it does not begin', { start: refused }],
    ['refused', 'it names no operation', { start: async () => null }],
    [
      'unknown',
      'it refuses what the browser has sent again, and works on the first',
      { start: refused, hasBegun: async () => true },
    ],
  ])('is %s when %s', async (is, _when, change) => {
    expect((await new CashOperation(steps(change)).run()).is).toBe(is);
  });

  it('waits for as long as the machine answers, though it has nothing to report', async () => {
    let report: AliceOperation | null = null;
    const run = new CashOperation(steps({ read: async () => report })).run();
    // Three times the limit on silence. Null is an answer and starts the count again; only a read
    // that fails lets it run on.
    await vi.advanceTimersByTimeAsync(60_000);
    report = operation(4);
    await vi.advanceTimersByTimeAsync(1000);
    expect((await run).is).toBe('ended');
  });

  it('can be left while the machine is still being asked to begin, and is cancelled if it then does', async () => {
    let begin!: () => void;
    const start = () => new Promise<AliceOperation>((resolve) => (begin = () => resolve(operation(2))));
    const machine = steps({ start });
    const shown: CashOperationState[] = [];
    const cash = new CashOperation(machine, (state) => shown.push(state));
    const run = cash.run();
    await cash.cancel();
    expect(shown.at(-1)).toEqual({ is: 'starting', isStopping: true });
    cash.leave();
    // There is no id in the outcome, since the start hasn't been answered.
    expect(await run).toEqual({ is: 'unknown' });
    begin();
    // Moves no time, but lets the pending promise callbacks run, among them the one that cancels
    // the late start.
    await vi.advanceTimersByTimeAsync(0);
    expect(machine.cancel).toHaveBeenCalledWith('7');
  });

  it('can be left at once when the machine was told to stop and says nothing', async () => {
    // This read never settles, so only `leave` can release the run from it.
    const cash = new CashOperation(steps({ read: () => new Promise(() => undefined) }));
    const run = cash.run();
    await vi.advanceTimersByTimeAsync(600);
    await cash.cancel();
    cash.leave();
    // Leaving ends the read, but the loop still sits out its 500 ms pause before it stops.
    await vi.advanceTimersByTimeAsync(600);
    expect(await run).toEqual({ is: 'unknown', id: '7' });
  });
});
