import { verdictOf } from './answer.rules';
import { CardOperation, type CardOperationSteps } from './card-operation';

const broken = { kind: 'unanswered', message: '' };
const lost = () => Promise.reject(broken);
const never = () => new Promise<never>(() => undefined);

const steps = (change: Partial<CardOperationSteps> = {}): CardOperationSteps => ({
  start: async () => true,
  move: async () => ({ result: 0 }),
  isUnderWay: () => false,
  verdictOf,
  isAlone: true,
  poll: async () => ({ ppDataType: 'M001', ppDataValue: '907' }),
  cancel: vi.fn(async () => ({})),
  beginRecovery: async () => true,
  lastTransaction: async () => ({ result: 0 }),
  findingOf: () => 'this' as const,
  giveBack: vi.fn(async () => true),
  ...change,
});

describe('money moved by card', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('lets a customer finish before it asks what became of his payment', async () => {
    let isAtCustomer = true;
    const lastTransaction = vi.fn(async () => ({ result: 0 }));
    const poll = async () => (isAtCustomer ? { ppDataType: 'M001', ppDataValue: '908' } : {});
    const looked = new CardOperation(steps({ poll, lastTransaction })).lookUp();
    await vi.advanceTimersByTimeAsync(20_000);
    expect(lastTransaction).not.toHaveBeenCalled();
    isAtCustomer = false;
    await vi.advanceTimersByTimeAsync(1000);
    expect((await looked).is).toBe('moved');
  });

  const outcomeOf = async (change: Partial<CardOperationSteps>) => {
    const run = new CardOperation(steps(change)).run();
    await vi.advanceTimersByTimeAsync(180_000);
    return (await run).is;
  };

  it.each<[string, string, Partial<CardOperationSteps>]>([
    ['moved', 'the terminal says so', {}],
    ['not-moved', 'the terminal refuses', { move: async () => ({ result: 11 }), findingOf: () => 'none' }],
    [
      'moved',
      'the terminal refuses a request that the browser had repeated, after the first one was paid',
      { move: async () => ({ result: 11 }) },
    ],
    ['moved', 'its refusal speaks of a receipt, and there is one', { move: async () => ({ result: 25 }) }],
    ['not-begun', 'the terminal is not ready', { start: async () => false, move: never }],
    ['moved', 'the connection broke after the customer had paid', { move: lost }],
    ['not-moved', "the last transaction is the previous customer's", { move: lost, findingOf: () => 'none' }],
    ['unknown', 'the last transaction may be anybody’s', { move: lost, findingOf: () => 'unsure' }],
    ['moved', 'the terminal had lost the answer itself', { move: async () => ({ result: 98 }) }],
    [
      'not-moved',
      'it turns out that it was not performed',
      { move: async () => ({ result: 99 }), lastTransaction: async () => ({ result: 15 }) },
    ],
    ['unknown', 'the terminal stays silent', { move: lost, lastTransaction: lost }],
    ['unknown', 'the operator gives up', { move: lost, beginRecovery: async () => false }],
    ['not-moved', 'what was half accepted is given back', { move: async () => ({ result: 97 }) }],
    [
      'unknown',
      'what was half accepted may still be there',
      { move: async () => ({ result: 97 }), giveBack: async () => false },
    ],
    ['moved', 'the agent went away without a word', { move: never, poll: lost }],
    [
      'unknown',
      'the agent is back without a charge, but may still hand the request on',
      { move: never, poll: lost, findingOf: () => 'none', isUnderWay: () => true },
    ],
    [
      'moved',
      'the browser had sent the request again, and the first one was paid',
      { move: async () => ({ result: 100 }) },
    ],
    ['not-moved', 'nothing but an empty answer came', { move: async () => ({}), findingOf: () => 'none' }],
  ])('counts as %s when %s', async (is, _when, change) => {
    expect(await outcomeOf(change)).toBe(is);
  });

  it.each([
    ['stops the customer of a lost request', true, 1],
    ["leaves another till's customer alone", false, 0],
  ])('%s', async (_what, isAlone, cancels) => {
    const card = steps({ move: lost, isAlone });
    await outcomeOf(card);
    expect(card.cancel).toHaveBeenCalledTimes(cancels);
  });

  it('believes the terminal, not the cancel that came too late', async () => {
    let pay!: (reply: object) => void;
    const card = steps({ move: () => new Promise((resolve) => (pay = resolve)) });
    const operation = new CardOperation(card);
    const run = operation.run();
    await vi.advanceTimersByTimeAsync(600);
    void operation.cancel();
    void operation.cancel();
    expect(card.cancel).toHaveBeenCalledTimes(1);
    pay({ result: 0 });
    expect((await run).is).toBe('moved');
  });

  it.each([
    ['was paid', false],
    ['was told to stop, and was paid all the same', true],
  ])('is listened to when the computer wakes that slept while the terminal %s', async (_what, isStopped) => {
    let pay!: (reply: object) => void;
    let isAsleep = false;
    const lastTransaction = vi.fn(async () => ({}));
    const operation = new CardOperation(
      steps({
        move: () => new Promise((resolve) => (pay = resolve)),
        poll: async () => (isAsleep ? lost() : {}),
        lastTransaction,
      }),
    );
    const run = operation.run();
    await vi.advanceTimersByTimeAsync(1000);
    if (isStopped) void operation.cancel();
    isAsleep = true;
    vi.setSystemTime(Date.now() + 600_000);
    await vi.advanceTimersByTimeAsync(5000);
    pay({ result: 0 });
    expect((await run).is).toBe('moved');
    expect(lastTransaction).not.toHaveBeenCalled();
  });

  it('takes the cancel away once the card is in, and waits for the PIN as long as it takes', async () => {
    let pay!: (reply: object) => void;
    let value = '907';
    const operation = new CardOperation(
      steps({
        move: () => new Promise((resolve) => (pay = resolve)),
        poll: async () => ({ ppDataType: 'M001', ppDataValue: value }),
      }),
    );
    const run = operation.run();
    await vi.advanceTimersByTimeAsync(600);
    void operation.cancel();
    value = '908';
    await vi.advanceTimersByTimeAsync(60_000);
    expect(operation.state).toEqual({ is: 'waiting', for: 'customer' });
    pay({ result: 0 });
    expect((await run).is).toBe('moved');
  });

  it('never has two polls on their way, and none after the end', async () => {
    let polls = 0;
    const poll = vi.fn(async () => {
      polls++;
      await new Promise((resolve) => setTimeout(resolve, 3000));
      polls--;
      return {};
    });
    let pay!: (reply: object) => void;
    const run = new CardOperation(
      steps({ poll, move: () => new Promise((resolve) => (pay = resolve)) }),
    ).run();
    for (let second = 0; second < 10; second++) {
      await vi.advanceTimersByTimeAsync(1000);
      expect(polls).toBeLessThan(2);
    }
    pay({ result: 0 });
    await run;
    const asked = poll.mock.calls.length;
    await vi.advanceTimersByTimeAsync(30_000);
    expect(poll).toHaveBeenCalledTimes(asked);
  });
});
