import type { AliceOperation } from './alice.model';
import { CashOperation, type CashOperationSteps, type CashOutcome } from './cash-operation';

const operation = (state: number): AliceOperation => ({ operation_id: 7, state, amount: 500 });
const broken = { kind: 'unanswered', message: '' } as const;
const lost = () => Promise.reject(broken);

const steps = (change: Partial<CashOperationSteps> = {}) => ({
  start: async () => operation(2),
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
    await vi.advanceTimersByTimeAsync(10_000);
    isAway = false;
    await vi.advanceTimersByTimeAsync(1000);
    expect((await run).is).toBe('ended');

    const gone = new CashOperation(steps({ read: lost })).run();
    await vi.advanceTimersByTimeAsync(30_000);
    expect((await gone).is).toBe('unknown');
  });

  it('has been paid when the machine says so, also after a cancel', async () => {
    let state = 2;
    const machine = steps({ read: async () => operation(state) });
    const cash = new CashOperation(machine);
    const run = cash.run();
    await vi.advanceTimersByTimeAsync(600);
    await cash.cancel();
    state = 4;
    await vi.advanceTimersByTimeAsync(600);
    expect(machine.cancel).toHaveBeenCalledWith('7');
    expect(await run).toMatchObject({ operation: { state: 4 } });
    await cash.cancel();
    expect(machine.cancel).toHaveBeenCalledTimes(1);
  });

  it('is cancelled as soon as it has begun when nobody wants it any more', async () => {
    let begin!: () => void;
    const machine = steps({
      start: () => new Promise((resolve) => (begin = () => resolve(operation(2)))),
      read: async () => operation(5),
    });
    const cash = new CashOperation(machine);
    const run = cash.run();
    await cash.cancel();
    begin();
    await run;
    expect(machine.cancel).toHaveBeenCalledWith('7');
  });

  it.each<[CashOutcome['is'], string, CashOperationSteps['start']]>([
    ['unknown', 'the answer to the start is lost', lost],
    ['refused', 'it is busy', () => Promise.reject({ kind: 'cash-machine', message: '' })],
    ['refused', 'it names no operation', async () => undefined],
  ])('is %s when %s', async (is, _when, start) => {
    expect((await new CashOperation(steps({ start })).run()).is).toBe(is);
  });
});
