/*
 * Checks how a till copes with a master station that is gone, slow, silent or failing, in three
 * parts: the connection test, the reading of open sales and the counting of order numbers. A test
 * opens its tills, disturbs the simulated station and then asks. Counted agent calls show whether
 * a request was made at all, which the answer alone wouldn't tell. Time is real here, so the
 * delays have to fit the limits in MasterConnectionService, such as seven seconds for an answer
 * and one second between two tries.
 */
import { Cancelled } from '../../core/cancelled';
import type { Failure } from '../../core/http/failure.rules';
import { PlatformService } from '../../core/platform/platform.service';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils/browser';
import { DevicesService } from '../../devices/devices.service';
import { OrderNumbersService } from '../orders/order-numbers.service';
import { SaleService } from '../sale.service';
import { MasterConnectionService } from './master-connection.service';
import { SaleStorageService } from './sale-storage.service';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();

describe('the connection to the master station', () => {
  it('is waited for while it is gone for a moment', async () => {
    const till = await tills.terrace();
    tills.control.setMood('off');
    // Tries that fail at once come after about 0, 1 and 2 seconds, so the third one finds it
    // awake, well within the seven seconds.
    setTimeout(() => tills.control.setMood('awake'), 1500);
    expect(await till.get(MasterConnectionService).checkServerConnection()).toBe(true);
    expect(till.alert).toBeUndefined();
  });

  // The check is forced because the reception is the master station itself, which would otherwise
  // be taken as connected without any test.
  it.each([
    [
      'the master station itself',
      'reception',
      (master: MasterConnectionService) => master.checkServerConnection(true),
    ],
    ['a tablet', 'terrace', (master: MasterConnectionService) => master.checkServerConnection(true)],
    ['what was interrupted', 'terrace', (master: MasterConnectionService) => master.isBack()],
  ] as const)(
    'is there for %s, though its agent is busy with what the screens ask',
    async (_who, seat, ask) => {
      const till = await tills[seat]();
      tills.control.keepShopPace();
      // Not awaited: these four have to be still under way when the connection is tested.
      for (let request = 0; request < 4; request++) void till.get(DevicesService).getStatus();
      expect(await ask(till.get(MasterConnectionService))).toBe(true);
      expect(till.alert).toBeUndefined();
      // A single call, as the till waits for the late answer and doesn't ask again while the agent
      // is busy.
      expect(tills.control.agentCalls('pos_status')).toHaveLength(1);
    },
  );

  it('is tested once for all who ask, and told once', async () => {
    const till = await tills.terrace();
    tills.control.setMood('off');
    const connection = till.get(MasterConnectionService);
    // Both ask before the first test is over, so the second one gets the promise that the service
    // keeps in its check field.
    const answers = Promise.all([connection.checkServerConnection(), connection.checkServerConnection()]);
    await vi.waitFor(() => expect(till.alert).toBe('Erro de Ligação ao Posto Principal!'), {
      timeout: 20_000,
    });
    till.answer();
    expect(await answers).toEqual([false, false]);
    // A second test would have brought the same message again after the first was answered.
    expect(till.alert).toBeUndefined();
  });

  it('needs no test for a till that was answered a moment ago, until something has failed', async () => {
    const till = await tills.terrace();
    const connection = till.get(MasterConnectionService);
    const read = () => till.get(SaleStorageService).getPosSales();
    // This answer counts for two seconds, within which the check returns true without a request
    // for pos_status.
    await read();
    expect(await connection.checkServerConnection()).toBe(true);
    expect(tills.control.agentCalls('pos_status')).toEqual([]);

    tills.control.setMood('off');
    await expect(read()).rejects.toMatchObject({ kind: 'unanswered' });
    // The good answer may still be less than two seconds old. The failed read has to outweigh it,
    // or this would return true without a test.
    const answer = connection.checkServerConnection();
    await vi.waitFor(() => expect(till.alert).toBe('Erro de Ligação ao Posto Principal!'));
    till.answer();
    expect(await answer).toBe(false);
  });

  it('is there for what was interrupted when it answers, though it cannot say how it is', async () => {
    const till = await tills.terrace();
    // Even a 404 is an answer. It is enough to know that somebody is there, though not that the
    // station is ready.
    tills.control.refuse('agent/pos_status', 404);
    tills.control.dropNextAnswer('agent/pos_sale/');
    const table = till.get(Settings).getRestTable('3');
    const sale = await till.get(SaleService).newPosSale({ table, save: true });
    expect([await till.get(SaleStorageService).getPosSales(), till.alert]).toMatchObject([
      [{ guid: sale?.guid }],
      undefined,
    ]);
  });

  it('can be mended on the master station itself when its address has changed', async () => {
    // The location now names another address than the one the station has, which is what the probe
    // compares once the test has failed.
    tills.control.change({ company: 'FAROIS', location: { pos_master_station_ip: '127.0.0.9' } });
    const till = await tills.reception();
    // A real reload would take the running test with it.
    const reload = vi.spyOn(till.get(PlatformService), 'reload').mockReturnValue();
    // The addresses are compared only after the status has failed, so it has to fail here.
    tills.control.refuse('agent/pos_status', 500);
    const answer = till.get(MasterConnectionService).checkServerConnection(true);
    await vi.waitFor(() => expect(till.alert).toBe('IP do Posto Principal foi Alterado!'));
    till.answer();
    // False even though the address was corrected: the till starts anew and tests the connection
    // again then.
    expect(await answer).toBe(false);
    expect(reload).toHaveBeenCalled();
    expect(tills.control.requests('location/update')).toMatchObject([
      { body: { pos_master_station_ip: tills.control.station().address } },
    ]);
  });
});

describe('a master station that is asked for the open sales', () => {
  // Returns either the list or the kind of the failure, so that a test can compare both in the
  // same way, and how long it took.
  const ask = async () => {
    const till = await tills.terrace();
    const startedAt = performance.now();
    const answer = await till.get(SaleStorageService).getPosSales().catch(failureKind);
    return { till, answer, took: performance.now() - startedAt };
  };
  const failureKind = (error: Failure) => error.kind;

  it('may take its time while it says that it is there', async () => {
    // Only this one request is slow. The station goes on answering others, and so the till keeps
    // waiting.
    tills.control.delay('agent/pos_sales', 7000);
    expect((await ask()).answer).toEqual([]);
  });

  it('is given up once it is silent, and asked again as soon as it speaks', { timeout: 20_000 }, async () => {
    tills.control.setMood('silent');
    const { till, answer, took } = await ask();
    expect(answer).toBe('unanswered');
    // Less than the slow answer above was given: what ends the waiting is the silence, not the
    // length of the request.
    expect(took).toBeLessThan(7000);
    const storage = till.get(SaleStorageService);
    const calls = () => tills.control.agentCalls('pos_sales').length;
    const before = calls();
    await expect(storage.getPosSales()).rejects.toMatchObject({ kind: 'unanswered' });
    // The second read fails without having been sent, so a screen doesn't wait once more for a
    // station known to be silent.
    expect(calls()).toBe(before);
    tills.control.setMood('awake');
    // Nobody has to test the connection first: the next read after its return succeeds.
    expect(await storage.getPosSales()).toEqual([]);
  });
});

describe('order numbers', () => {
  const next = (till: Awaited<ReturnType<typeof tills.open>>) =>
    till.get(OrderNumbersService).incrementSaleOrderNumber();

  // Set before any till is opened, so that the tills start with order numbers in use.
  beforeEach(() => tills.control.change({ company: 'FAROIS', config: { pos_use_order_numbers: true } }));

  it('are never the same on two terminals that order at the same moment', async () => {
    const [first, second] = [await tills.reception(), await tills.terrace()];
    const numbers = await Promise.all([next(first), next(second), next(first), next(second)]);
    // Sorted, as it doesn't matter who gets which number. The four have to differ and to leave no
    // gap.
    expect(numbers.sort()).toEqual(['0001', '0002', '0003', '0004']);
  });

  it('are not the same either when everybody is busy', async () => {
    const [first, second] = [await tills.reception(), await tills.terrace()];
    tills.control.keepShopPace();
    const numbers = await Promise.all([next(first), next(second), next(first), next(second)]);
    expect(numbers.sort()).toEqual(['0001', '0002', '0003', '0004']);
  });

  it('are not the same either over a slow Wi-Fi, where both write long after they have read the last one', async () => {
    const [first, second] = [await tills.reception(), await tills.terrace()];
    await next(first);
    // The write takes 600 ms and the second terminal starts after 300 ms, in the middle of it. If
    // both simply added one to the last number they had read, which is 0001, both would get 0002.
    tills.control.delay('agent/set_pos_last_order_number', 600);
    const earlier = next(first);
    await delay(300);
    expect([await next(second), await earlier].sort()).toEqual(['0002', '0003']);
  });

  it.each([
    [5, 'where cooks tell orders by them', true],
    [2, 'where nobody reads them', false],
  ])('take as long as %d requests %s', async (requests, _where, pos_use_order_numbers) => {
    tills.control.change({ company: 'FAROIS', config: { pos_use_order_numbers } });
    const till = await tills.reception();
    // Takes the first number before the delay is set, so that what is done only once doesn't
    // count.
    await next(till);
    tills.control.delay('agent/', 100);
    const begun = performance.now();
    await next(till);
    // Requests that follow each other take 100 ms each, so 500 ms mean five of them. Those made at
    // the same time count as one.
    expect(Math.round((performance.now() - begun) / 100)).toBe(requests);
  });

  it.each([
    ['once', 1],
    ['each time', Infinity],
  ])('do not start anew because the master station fails over the last one %s', async (_when, times) => {
    const till = await tills.terrace();
    await next(till);
    tills.control.refuse('agent/pos_last_order_number', 500, { message: 'Busy' }, times);
    // With 0001 given out, a till that took the failure for "no number yet" would begin with 0001
    // again. That holds also when the station never tells the last one.
    expect(await next(till)).toBe('0002');
  });

  it('do not start anew because the last one was not answered', async () => {
    const till = await tills.terrace();
    await next(till);
    tills.control.dropNextAnswer('agent/pos_last_order_number');
    expect(await next(till)).toBe('0002');
  });

  it('are not asked for once more when the master station has gone, which the operator has read', async () => {
    const till = await tills.terrace();
    tills.control.setMood('off');
    // The expectation is attached before anything is awaited: the rejection then has its handler
    // whenever it comes.
    const refused = expect(next(till)).rejects.toBeInstanceOf(Cancelled);
    await vi.waitFor(() => expect(till.alert).toBe('Erro de Ligação ao Posto Principal!'), 10_000);
    till.answer();
    await refused;
  });
});
