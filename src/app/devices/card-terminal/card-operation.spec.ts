/*
 * Plays card payments, with every step of the terminal replaced by a function, to see when money
 * counts as moved, not moved or unknown. `steps` describes a payment that goes well, and each test
 * changes what should go wrong. `outcomeOf` runs an operation to its end on fake time, pressing
 * cancel on the way; `waiting` keeps the payment open until the test calls `pay`. Doubt has to end
 * as "unknown", never as a guess.
 */
import { CardOperation, type CardOperationSteps } from './card-operation';
import type { IngenicoPoll } from './ingenico-reply.model';

/**
 * The shape of a request that got no answer, as opposed to a refusal, which arrives as a normal
 * reply with a code.
 */
const broken = { kind: 'unanswered', message: '' };
const lost = () => Promise.reject(broken);
/**
 * A new promise for each call, which never settles: the operation has to stop waiting by itself.
 */
const never = () => new Promise<never>(() => undefined);
const says = (ppDataValue: string) => ({ ppDataType: 'M001', ppDataValue });

/**
 * The changes are spread last, so even `cancel: undefined` replaces the default and leaves an
 * operation that can't be cancelled. The spies are new for each call, so counts don't run from one
 * test into the next.
 */
const steps = (change: Partial<CardOperationSteps> = {}): CardOperationSteps => ({
  start: async () => true,
  // An empty reply has no code and so counts as a success.
  move: async () => ({}),
  isAlone: true,
  isOthersTurn: async () => false,
  poll: async () => says('907'),
  cancel: vi.fn(async () => ({})),
  beginRecovery: async () => true,
  lastTransaction: async () => ({}),
  // By default the last transaction is the one in question. A test in which nothing was paid has
  // to say so with "none".
  findingOf: () => 'this' as const,
  giveBack: vi.fn(async () => true),
  ...change,
});

describe('money moved by card', () => {
  // The waits here add up to minutes, so time is moved by hand.
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  /** Whoever stands there with cash presses the key until he may go on. */
  const outcomeOf = async (operation: CardOperation, run = operation.run()) => {
    // Started together with the race, it fires after 4 + 6 seconds, just as the advancing ends. An
    // operation that hangs thus gives "too late" and a readable failure instead of a test that
    // never ends.
    const late = new Promise((resolve) => setTimeout(resolve, 10_000, 'too late'));
    const outcome = Promise.race([run.then(({ is }) => is), late]);
    await vi.advanceTimersByTimeAsync(4000);
    // An operation that has ended by itself before these 4 seconds gets the key press as well, and
    // its outcome must not change.
    void operation.cancel();
    await vi.advanceTimersByTimeAsync(6000);
    return outcome;
  };

  // Result 11 is a refusal, yet with the default finding "this" it ends as moved, because the last
  // transaction proves the payment. To end as not moved, a row changes the finding to "none" or
  // lets `lastTransaction` hang. The same silence after a lost answer gives "unknown": there, no
  // refusal speaks against the payment.
  it.each<[string, string, Partial<CardOperationSteps>]>([
    ['moved', 'the terminal says so', { move: async () => ({ result: 0 }) }],
    ['moved', 'its answer is empty', {}],
    ['not-moved', 'the terminal refuses', { move: async () => ({ result: 11 }), findingOf: () => 'none' }],
    [
      'not-moved',
      'it refuses, and does not say what it did last',
      { move: async () => ({ result: 11 }), lastTransaction: never },
    ],
    [
      'moved',
      'the terminal refuses a request that the browser had repeated, after the first one was paid',
      { move: async () => ({ result: 11 }) },
    ],
    [
      'unknown',
      'it refuses, but names a payment without its time that nobody knows',
      { move: async () => ({ result: 11 }), findingOf: () => 'likely' },
    ],
    ['moved', 'its refusal speaks of a receipt, and there is one', { move: async () => ({ result: 25 }) }],
    ['not-begun', 'the terminal is not ready', { start: async () => false, move: never }],
    ['moved', 'the connection broke after the customer had paid', { move: lost }],
    ['not-moved', "the last transaction is the previous customer's", { move: lost, findingOf: () => 'none' }],
    [
      'unknown',
      'that is so, but the terminal can not be stopped',
      { move: lost, findingOf: () => 'none', cancel: async () => ({ result: 15 }) },
    ],
    [
      'unknown',
      'that is so, but a terminal that several tills share still waits for a card',
      { move: lost, findingOf: () => 'none', isAlone: false },
    ],
    ['unknown', 'the last transaction may be anybody’s', { move: lost, findingOf: () => 'unsure' }],
    ['moved', 'the terminal had lost the answer itself', { move: async () => ({ result: 98 }) }],
    [
      'not-moved',
      'it turns out that it was not performed',
      { move: async () => ({ result: 99 }), lastTransaction: async () => ({ result: 15 }) },
    ],
    ['unknown', 'nobody answers any more', { move: lost, lastTransaction: lost, poll: lost, cancel: lost }],
    ['unknown', 'the terminal does not say what it did', { move: lost, lastTransaction: never }],
    [
      'unknown',
      'the operator gives up',
      { move: async () => ({ result: 98 }), beginRecovery: async () => false },
    ],
    ['not-moved', 'what was half accepted is given back', { move: async () => ({ result: 97 }) }],
    [
      'unknown',
      'what was half accepted may still be there',
      { move: async () => ({ result: 97 }), giveBack: async () => false },
    ],
    [
      'moved',
      'the browser had sent the request again, and the first one was paid',
      { move: async () => ({ result: 100 }) },
    ],
    [
      'not-moved',
      'it is busy with the customer of another sale',
      { move: async () => ({ result: 100 }), isOthersTurn: async () => true },
    ],
    [
      'not-moved',
      'another till was asking a terminal that they share how it is',
      { move: async () => ({ result: 100 }), isAlone: false, findingOf: () => 'none' },
    ],
  ])('counts as %s when %s', async (is, _when, change) => {
    expect(await outcomeOf(new CardOperation(steps(change)))).toBe(is);
  });

  it.each([
    ['stops the customer of a lost request', true, 1],
    ["leaves another till's customer alone", false, 0],
  ])('%s', async (_what, isAlone, cancels) => {
    // `outcomeOf` presses cancel too, so the counts also show that this press sends no second
    // cancel in the first case and none at all in the second.
    const card = steps({ move: lost, isAlone });
    await outcomeOf(new CardOperation(card));
    expect(card.cancel).toHaveBeenCalledTimes(cancels);
  });

  /** `pay` ends it as the terminal would. */
  function waiting(change: Partial<CardOperationSteps> = {}) {
    // Filled in only when `move` is called, which may be after `waiting` has returned. That's why
    // `pay` is handed out inside a function that looks it up late, and why tests let some time
    // pass before they pay.
    let pay!: (reply: object) => void;
    const card = steps({ move: () => new Promise((resolve) => (pay = resolve)), ...change });
    const operation = new CardOperation(card);
    return { card, operation, run: operation.run(), pay: (reply: object) => pay(reply) };
  }

  it('believes the terminal, not the cancel that came too late', async () => {
    const { card, operation, run, pay } = waiting();
    await vi.advanceTimersByTimeAsync(600);
    void operation.cancel();
    void operation.cancel();
    // The key was pressed twice, but the terminal is told once.
    expect(card.cancel).toHaveBeenCalledTimes(1);
    pay({ result: 0 });
    // The cancel had been accepted, yet the reply to the payment itself decides.
    expect((await run).is).toBe('moved');
  });

  it('is in doubt when a terminal that says nothing more is left', async () => {
    // Polls and cancel hang as well, so nothing from the terminal can end this one; only the
    // operator's key can.
    const { operation, run } = waiting({ poll: never, cancel: never });
    await vi.advanceTimersByTimeAsync(60_000);
    void operation.cancel();
    // Passes the run that is already under way; without it `outcomeOf` would start the operation a
    // second time.
    expect(await outcomeOf(operation, run)).toBe('unknown');
  });

  it('can be left while money is given back, which no terminal can be told to stop', async () => {
    // With no cancel step, the key can't stop the terminal. It only ends the waiting, and since
    // `pay` is never called the outcome stays unknown.
    const { operation, run } = waiting({ cancel: undefined });
    await vi.advanceTimersByTimeAsync(600);
    void operation.cancel();
    expect(await outcomeOf(operation, run)).toBe('unknown');
  });

  it('takes the cancel away while the card is in, and waits for the PIN as long as it takes', async () => {
    // Kept in a variable that the step looks up at each poll, so the terminal can change what it
    // says in the middle of a run.
    let poll: () => Promise<IngenicoPoll> = async () => says('907');
    const { operation, run, pay } = waiting({ poll: () => poll() });
    await vi.advanceTimersByTimeAsync(600);
    void operation.cancel();
    poll = async () => says('908');
    await vi.advanceTimersByTimeAsync(600);
    // It speaks of other things, too.
    poll = async () => ({});
    await vi.advanceTimersByTimeAsync(60_000);
    // The earlier key press hasn't ended the operation, and a minute of polls without a message
    // hasn't changed what it waits for.
    expect(operation.state).toEqual({ is: 'waiting', for: 'customer' });
    poll = never;
    await vi.advanceTimersByTimeAsync(2000);
    // Polls that get no answer are different from empty ones: within 2 seconds the state goes back
    // to waiting for the card. The payment is still open, and its success counts.
    expect(operation.state).toEqual({ is: 'waiting', for: 'card' });
    pay({ result: 0 });
    expect((await run).is).toBe('moved');
  });

  it('waits for a customer however slow the polls are, one at a time, and sends none after the end', async () => {
    let polls = 0;
    // Counts the polls under way: up at the start, down after 12 seconds. With a new one each time
    // the clock ticks, they would pile up.
    const poll = vi.fn(async () => {
      polls++;
      await new Promise((resolve) => setTimeout(resolve, 12_000));
      polls--;
      return {};
    });
    const { card, run, pay } = waiting({ poll });
    for (let second = 0; second < 60; second++) {
      await vi.advanceTimersByTimeAsync(1000);
      // Checked after each of 60 seconds, so an overlap can't hide between two slow polls.
      expect(polls).toBeLessThan(2);
    }
    // Slow answers alone are no reason to stop a customer.
    expect(card.cancel).not.toHaveBeenCalled();
    pay({ result: 0 });
    expect((await run).is).toBe('moved');
    const asked = poll.mock.calls.length;
    // Longer than the 12 seconds of a poll, so one still open at the end has time to finish and
    // would show if it started another.
    await vi.advanceTimersByTimeAsync(30_000);
    expect(poll).toHaveBeenCalledTimes(asked);
  });
});
