/*
 * Checks the simulated card terminal and cash machine over HTTP, as a till would talk to them,
 * while `simulator.control` plays the customer. One simulator serves all tests and is reset before
 * each, so a test must open the terminal's period itself. Besides the answers, the tests compare
 * the balance of the device's own book, because the answer and the money can disagree.
 */
import type { CardEnd } from './agent/card-terminal.ts';
import { startSimulator, type Simulator } from './simulator.ts';

let simulator: Simulator;
beforeAll(async () => {
  simulator = await startSimulator({ port: 0, agentPort: 0, application: 'none' });
});
afterAll(() => simulator.close());
beforeEach(() => simulator.control.reset());

type Reply = Record<string, unknown> & { data?: Record<string, unknown> };

describe('the card terminal', () => {
  // Any body, even an empty object, makes this a POST; without one it is a GET.
  const ask = async (path: string, body?: unknown): Promise<Reply> => {
    const response = await fetch(`${simulator.ownAgent}/ingenico/${path}`, {
      method: body ? 'POST' : 'GET',
      headers: { 'content-type': 'application/json' },
      ...(body ? { body: JSON.stringify(body) } : {}),
    });
    const text = await response.text();
    // Without a result it has worked.
    return { result: 0, ...(JSON.parse(text || '{}') as Reply) };
  };
  const charged = () => simulator.control.station().cardTerminal.book.balance();
  // The card's outcome is set before the purchase is asked for. Amounts are sent in euros and
  // booked in cents: 12.5 becomes 1250.
  const pay = (end: CardEnd, amount = 12.5) => {
    simulator.control.presentCard(end);
    return ask('purchase', { amount });
  };

  it('takes no money before its period is open', async () => {
    expect(await pay('paid')).toEqual({ result: 18 });
    expect(charged()).toBe(0);
  });

  // A result other than 0 does not mean that no money moved: 97 leaves 1250 cents charged, and 98
  // can go either way.
  it.each<[CardEnd, result: number, cents: number]>([
    ['paid', 0, 1250],
    ['refused', 10, 0],
    ['wrong-pin', 11, 0],
    ['out-of-context', 14, 0],
    ['half-done', 97, 1250],
    ['lost-charged', 98, 1250],
    ['lost-uncharged', 98, 0],
  ])('ends a payment as "%s" with result %d', async (end, result, cents) => {
    await ask('tpa_activate', {});
    expect(await pay(end)).toMatchObject({ result });
    expect(charged()).toBe(cents);
  });

  it('can be cancelled until the card is in', async () => {
    await ask('tpa_activate', {});
    // The purchase is wrapped in an object because an async function that returned the bare
    // promise would wait for it, and it is not answered before the test cancels or presents a
    // card.
    const start = async () => {
      const purchase = ask('purchase', { amount: 1 });
      await vi.waitFor(async () => expect(await ask('poll')).toMatchObject({ ppDataValue: '907' }));
      return { purchase };
    };
    const { purchase: cancelled } = await start();
    expect(await ask('cancel_purchase', {})).toEqual({ result: 0 });
    expect(await cancelled).toEqual({ result: 31 });

    const { purchase } = await start();
    // The purchase is still running, so there is no last result to give yet.
    expect(await ask('last_transaction_result')).toEqual({ result: 100 });
    simulator.control.insertCard();
    expect(await ask('poll')).not.toMatchObject({ ppDataValue: '907' });
    expect(await ask('cancel_purchase', {})).toEqual({ result: 15 });
    simulator.control.presentCard();
    expect(await purchase).toMatchObject({ result: 0, data: { A061: '00000100' } });
  });

  it('remembers a payment whose answer was lost, and gives it back once', async () => {
    await ask('tpa_activate', {});
    // The payment is made but its answer never arrives, so the request fails and the till has to
    // ask for the last transaction.
    simulator.control.dropNextAnswer('agent/ingenico/purchase');
    await expect(pay('paid')).rejects.toThrow();
    expect((await ask('last_transaction_result')).data).toMatchObject({ A061: '00001250' });
    // Payments are told apart by their time.
    simulator.control.moveClock(1);
    // 1250 and 300 cents make 1550. The refund takes back the 300, and repeating it with the same
    // data is refused and leaves 1250.
    const { data } = await pay('half-done', 3);
    expect(charged()).toBe(1550);
    expect(await ask('refund', data)).toMatchObject({ result: 0 });
    expect(await ask('refund', data)).toEqual({ result: 24 });
    expect(charged()).toBe(1250);
  });
});

describe('the cash machine', () => {
  const ask = async (path: string, { method = 'GET', operation = {}, login = 'caixa:troco-certo' } = {}) => {
    // The address is looked up at each call, from the last hardware row of the company.
    const machine = simulator.control.world.company('MARE')!.tables.hardware.at(-1)!.port_address!;
    const response = await fetch(`${machine}/api/${path}`, {
      method,
      headers: { 'content-type': 'application/json', authorization: `Basic ${btoa(login)}` },
      ...(method === 'GET' ? {} : { body: JSON.stringify({ operation }) }),
    });
    const text = await response.text();
    const reply = (text ? JSON.parse(text) : {}) as { code?: number; data?: { operation: Reply } };
    return { status: response.status, code: reply.code, operation: reply.data?.operation };
  };
  const kept = () => simulator.control.cashMachine.book.balance();
  const sell = (amount: number) => ask('operation/sale/', { method: 'POST', operation: { amount } });
  // This and `read` name operation 1, so they fit tests whose first operation is the one of
  // interest.
  const cancel = () => ask('operation/?operation_id=1', { method: 'PATCH', operation: { state: 5 } });
  const read = async () => (await ask('operation?operation_id=1')).operation;

  it('wants to know who asks', async () => {
    expect(await ask('status/', { login: 'caixa:errada' })).toMatchObject({ status: 401 });
  });

  it('gives change, and keeps what was paid even when the till then cancels', async () => {
    expect(await sell(90)).toMatchObject({ code: 1, operation: { operation_id: 1 } });
    // A second sale is turned away while the first is open.
    expect(await sell(90)).toMatchObject({ code: 2 });
    simulator.control.insertCash(50);
    expect(await read()).toMatchObject({ state: 2, total_in: '50' });
    simulator.control.insertCash(200);
    // The sale was complete once 250 had come in for 90, so the cancellation changes nothing: 160
    // went out and 90 stays.
    await cancel();
    expect(await read()).toMatchObject({ state: 4, total_in: '250', total_out: '160' });
    expect(kept()).toBe(90);
  });

  // The end state differs, 5 or 6, but both leave the book at 0. The 20 put into the jammed
  // machine is not counted, so `total_in` stays '50', and `total_out` stays null although the
  // money went back.
  it.each<[string, () => unknown, state: number]>([
    ['is cancelled', cancel, 5],
    [
      'jams',
      () => {
        simulator.control.setCashMachine('jammed');
        simulator.control.insertCash(20);
      },
      6,
    ],
  ])('gives everything back when it %s, and says nothing of that', async (_how, stop, state) => {
    await sell(90);
    simulator.control.insertCash(50);
    await stop();
    expect(await read()).toMatchObject({ state, total_in: '50', total_out: null });
    expect(kept()).toBe(0);
  });

  it('pays out', async () => {
    await ask('operation/dispense/', { method: 'POST', operation: { amount: 1235 } });
    expect(await read()).toMatchObject({ state: 4, total_out: '1235' });
    // Paying out without a sale takes the balance below zero.
    expect(kept()).toBe(-1235);
  });
});
