import { Preferences } from '../../core/platform/preferences';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils/browser';
import { SaleOrdersService } from '../kitchen/sale-orders.service';
import { SaleDetailsService } from '../lines/sale-details.service';
import { SaleService } from '../sale.service';
import { SaleLocksService } from '../store/sale-locks.service';
import { SaleStorageService } from '../store/sale-storage.service';
import { type LineMove, LINE_MOVER } from './line-mover';
import { SaleTransferService } from './sale-transfer.service';
import { aLine } from '../../../testing/a-sale';
import { pick, type Random, randomFrom } from '../../../testing/random-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
const ROUNDS = 14;

afterEach(() => vi.restoreAllMocks());

/** Takes some lines of a table, at random, or all of them. */
const takesSome = (random: Random) => ({
  provide: LINE_MOVER,
  useValue: async ({ sale }: LineMove) => {
    const some = sale.details.filter(() => random() < 0.6);
    return { original: sale, partial: { ...sale, details: some.length ? some : sale.details } };
  },
});

/** Null when the master station does not say which sale it is, or another terminal holds it. */
async function saleAt(till: Till, number: number): Promise<PosSale | null> {
  const table = till.get(Settings).getRestTable(String(number));
  const open = till.get(SaleStorageService).getPosSaleByNumber(number);
  return open
    .then((sale) => sale ?? till.get(SaleService).newPosSale({ table, save: true, skipSeats: true }))
    .then((sale) => (sale && till.get(SaleLocksService).canAcquirePosSale(sale) ? sale : null))
    .catch(() => null);
}

/** Each request to an agent takes its own time, up to half a second. */
function letAnswersLag(random: Random): void {
  const { control } = tills;
  const faultsFor = control.faultsFor.bind(control);
  vi.spyOn(control, 'faultsFor').mockImplementation((path) => [
    ...faultsFor(path),
    { does: 'delay', path, times: 1, ms: 500 * random() ** 4 },
  ]);
}

/** Answers are lost, before or after the save; now and then the master station is gone for a while. */
function letSomethingFail(random: Random): void {
  if (random() > 0.35) return;
  tills.control.dropNextAnswer('agent/pos_sale/', pick(random, ['before', 'after']));
  if (random() > 0.4) return;
  const leaves = 30 + random() * 150;
  setTimeout(() => tills.control.setMood('off'), leaves);
  setTimeout(() => tills.control.setMood('awake'), leaves + 1000 + random() * 7000);
}

// Each dish has a code of its own, so that one that is lost or doubled shows. These seeds have found faults.
it.each([2, 7, 8, 20, 108, 118, 187])(
  'no dish is lost, doubled or cooked twice while two terminals work on two tables (%i)',
  { timeout: 180_000 },
  async (seed) => {
    const random = randomFrom(seed);
    const both = [await tills.terrace([takesSome(random)]), await tills.reception([takesSome(random)])];
    letAnswersLag(randomFrom(1000 + seed));
    const operators = setInterval(() => both.forEach((till) => till.answer()), 200);
    const isStored = new Map<string, boolean>();

    const actions: Record<string, (till: Till, sale: PosSale) => Promise<unknown>> = {
      add: async (till, sale) => {
        const code = `X${isStored.size + 1}`;
        isStored.set(code, false);
        const line = aLine({ code, short_description: code, order_printer_type: 'cozinha' });
        await till.get(SaleDetailsService).addPosSaleDetail(sale, line);
        isStored.set(code, true);
      },
      order: (till, sale) => till.get(SaleOrdersService).processSaleOrders(sale),
      move: async (till, sale) =>
        sale.details.length && till.get(SaleTransferService).transferSale(sale, sale.number === 3 ? 5 : 3),
    };
    const act = async (till: Till) => {
      const [number, name] = [pick(random, [3, 5]), pick(random, ['add', 'add', 'add', 'order', 'move'])];
      const sale = await saleAt(till, number);
      // What goes wrong the operator reads, and goes on.
      if (sale) await actions[name]!(till, sale).catch(() => undefined);
    };
    for (let round = 0; round < ROUNDS; round++) {
      letSomethingFail(random);
      await Promise.all(both.map(act));
    }

    await vi.waitFor(
      async () => {
        const { keys } = await Preferences.keys();
        expect(tills.control.station().mood).toBe('awake');
        expect(keys.filter((key) => key.includes('pos_unfinished'))).toEqual([]);
      },
      { timeout: 90_000, interval: 500 },
    );
    await delay(500);
    clearInterval(operators);

    const { sales } = tills.control.station();
    const lines = Object.values(sales.all()).flatMap(({ details }) => details);
    const numbers = Object.values(sales.all()).map(({ number }) => number);
    expect(numbers, 'one sale a table').toEqual([...new Set(numbers)]);
    const tickets = tills.control.station().papers().join('\n');
    for (const [code, isSure] of isStored) {
      const there = lines.filter((line) => line.code === code);
      // What could not be confirmed may be there all the same, once.
      expect(there.length, code).toBeLessThanOrEqual(1);
      if (isSure) expect(there, code).toHaveLength(1);
      const printed = tickets.split('\n').filter((line) => line.trim() === `1 ${code}`);
      expect(printed, `${code} on paper`).toHaveLength(there[0]?.order ? 1 : 0);
    }
  },
);
