/*
 * Plays random evenings in a simulated restaurant and expects the books to report nothing wrong at
 * the end of each. Zones, menu and display are prepared first, then the tills are opened, and
 * three random waiters and a plain one work side by side while one trouble after another is caused
 * and undone. Once all have done their actions, the waiters settle, the sales still open are paid
 * and the documents are synchronised before the books are read. The random choices draw on one
 * generator per evening, which the seed starts.
 */
import { failureText } from '../../core/http/failure.rules';
import type { PosSale } from '../../core/records/sale.model';
import { delay } from '../../core/utils/browser';
import { SyncService } from '../../offline/sync.service';
import { SyncState } from '../../offline/sync-state';
import { pick, type Random, randomFrom } from '../../../testing/random-sale';
import { PlainWaiter } from '../../../../simulator/tills/plain-waiter.ts';
import { EveningBooks } from '../../../../simulator/tills/evening-books.ts';
import {
  codeOf,
  Evening,
  PAY_FIRST,
  RandomWaiter,
  TAKE_AWAY,
} from '../../../../simulator/tills/random-waiter.ts';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { waiter } from '../../../../simulator/tills/waiter.ts';

/** For a longer look: `EVENINGS=200 SEED=7 ACTIONS=20 npx vitest run random-evenings`. */
const EVENINGS = Number(process.env['EVENINGS'] ?? 3);
/**
 * The first evening's seed, from which the others count up: SEED=7 with three evenings plays 7, 8
 * and 9. Whether the restaurant sells offline hangs on it too.
 */
const SEED = Number(process.env['SEED'] ?? 1);
/** Of each waiter. */
const ACTIONS = Number(process.env['ACTIONS'] ?? 8);
const company = 'FAROIS';

const tills = tillsBesideSimulator();
/**
 * Looked up anew at each call, so that nobody works on a company record kept from earlier.
 */
const restaurant = () => tills.control.world.company(company)!;

/** Takes some of the lines, or all; now and then nobody pays after all. */
const atRandom = (random: Random) =>
  waiter({
    divides: () => pick(random, ['part', 'people']),
    // Each line is drawn at even odds, and the draw counts only half the time; an empty one falls
    // back to all the lines, so nobody chooses nothing from a sale that has some. With two lines,
    // both are taken in three cases out of four.
    takes: ({ sale: { details } }) => {
      const some = details.filter(() => random() < 0.5);
      return some.length && random() < 0.5 ? some : details;
    },
    leaves: () => random() < 0.1,
  });

/** Three tills on two computers, at the tables of one restaurant. */
async function seat(evening: Evening): Promise<[RandomWaiter, ...RandomWaiter[]]> {
  restaurant().terminals.find(({ name }) => name === 'Tablet')!.settings.pos_use_layout_orders = false;
  const providers = atRandom(evening.random);
  return [
    new RandomWaiter('Ana', evening, await tills.reception(providers)),
    new RandomWaiter('Rui', evening, await tills.terrace(providers)),
    new RandomWaiter('Eva', evening, await tills.open({ company, till: 'R4', station: 'second', providers })),
  ];
}

/** Some guests pay before they eat, and some take their food home. */
function openZones(): void {
  // These arrays are changed in place below, and the first zone is the pattern for the new ones.
  const { zones, tables, zone_printers } = restaurant().tables;
  const [room] = zones;
  const kinds: { numbers: readonly number[]; description: string; [is: string]: unknown }[] = [
    { description: 'Balcão', numbers: PAY_FIRST, is_pre_payment: true },
    { description: 'Take-Away', numbers: TAKE_AWAY, is_delivery: true },
  ];
  for (const { numbers, ...kind } of kinds) {
    // Worked out again in each round, because the zone just added counts as well: if the highest
    // id is 2, the two get 3 and 4.
    const id = Math.max(...zones.map((zone) => zone.id)) + 1;
    zones.push({ ...room!, ...kind, id, is_default_zone: false, ask_customer_count: false });
    const printers = zone_printers.filter(({ pos_zone }) => pos_zone === room!.id);
    // Read before anything is pushed, so the copies get consecutive ids: after a highest id of 5,
    // two printers become 6 and 7.
    const first = Math.max(...zone_printers.map((printer) => printer.id)) + 1;
    zone_printers.push(
      ...printers.map((printer, index) => ({ ...printer, id: first + index, pos_zone: id })),
    );
    for (const table of tables) if (numbers.includes(table.table_number)) table.pos_zone = id;
  }
}

/** What the kitchen reads on paper stands on a display, too. */
function putUpDisplay(): void {
  tills.control.change({ company, config: { pos_use_orders_kds: true } });
  const { order_sections, zone_printers } = restaurant().tables;
  const display = order_sections.find(({ code }) => code === 'copa')!.id;
  const kitchen = order_sections.find(({ code }) => code === 'cozinha')!;
  Object.assign(kitchen, { use_mirror_order_print: true, mirror_print_type: display });
  // Sets the flag both ways: a printer of any other section loses it.
  for (const printer of zone_printers) printer.use_kds = printer.order_printer_type === display;
}

function putDishesOnTheMenu(): void {
  const { products } = restaurant().tables;
  const soup = products.find(({ code }) => code === 'SOPA')!;
  const first = Math.max(...products.map(({ id }) => id)) + 1;
  // Grows with the length of the evening: 96 dishes at the default 8 actions, coded from codeOf(1)
  // to codeOf(96).
  const dishes = Array.from({ length: 4 * 3 * ACTIONS }, (_, dish) => codeOf(dish + 1));
  products.push(
    ...dishes.map((code, index) => ({
      ...soup,
      id: first + index,
      code,
      short_description: code,
      bar_code: '',
    })),
  );
}

/** The line, the master station, a printer, a till or an answer goes away; all but the answer come back. */
async function disturb(evening: Evening, waiters: readonly [RandomWaiter, ...RandomWaiter[]]) {
  const { random, control } = evening;
  // Between one second and just under 21, drawn anew at each call.
  const awhile = () => delay(1000 + random() * 20_000);
  const troubles = {
    line: async () => {
      control.cut();
      await awhile();
      control.restore();
    },
    'master station': async () => {
      control.setMood('off');
      await awhile();
      control.setMood('awake');
    },
    printer: async () => {
      const printer = pick(random, ['Impressora da Cozinha', 'Impressora do Balcão']);
      control.switchPrinter(printer, false);
      await awhile();
      control.switchPrinter(printer, true);
    },
    till: async () => {
      // Chosen once and kept, so that the till that went dark is the one that returns. The plain
      // waiter is not among these.
      const unlucky = pick(random, waiters);
      unlucky.goDark();
      await awhile();
      await unlucky.comeBack((till) => tills.restart(till));
    },
    'agent’s clock': async () => {
      // Between minus a third and zero: a draw of 0.6 gives -0.2.
      control.setAgentClock(-random() / 3);
      await awhile();
      control.setAgentClock(0);
    },
    'answer to the documents': async () => {
      // Has to be set before the synchronisation, whose request is the one to lose its answer.
      control.dropNextAnswer('rest/bulk_sale_sync');
      await waiters[0].does('sends', () => waiters[0].get(SyncService).syncAll({ quiet: true }));
    },
    answer: async () => {
      const path = pick(random, [
        'agent/pos_sale/',
        'agent/pos_sales',
        'agent/print',
        'agent/offline_sales',
        'agent/',
        'sale/new',
      ]);
      // Nothing is awaited here: the loss strikes a later request to that path, perhaps after the
      // note below says that the answer is back.
      control.dropNextAnswer(path, pick<'before' | 'after'>(random, ['before', 'after']));
    },
  };
  const names = Object.keys(troubles) as [keyof typeof troubles];
  const what = pick(random, names);
  evening.note(`the ${what} goes`);
  await troubles[what]();
  evening.note(`the ${what} is back`);
}

/**
 * A sale without lines does not count, as there is nothing in it to pay.
 */
const openSales = () =>
  (Object.values(tills.control.station().sales.all()) as PosSale[]).filter(({ details }) => details.length);

/** What was interrupted has come to its end. */
async function settled(): Promise<void> {
  const left = () => Object.keys(localStorage).filter((key) => key.includes('pos_unfinished'));
  for (let wait = 0; left().length; wait++) {
    // Gives up after a thousand waits and names the keys that are left, instead of looping until
    // the test times out.
    expect(wait, `never finished: ${left().join()}`).toBeLessThan(1000);
    await delay(1000);
  }
}

async function payAll(ana: RandomWaiter): Promise<void> {
  // The open sales are read again in each round, since a guest may pay only a part or leave
  // without paying, and the same table then comes up again. Twenty rounds are allowed in all.
  for (let round = 0; openSales().length; round++) {
    expect(round, 'tables that nobody can close').toBeLessThan(20);
    const { number } = openSales()[0]!;
    await ana.does(`has ${number} pay`, () => ana.pay(number));
    await settled();
  }
}

it.each(Array.from({ length: EVENINGS }, (_, index) => SEED + index))(
  'has every dish cooked and paid once, though connection, master station and tills go away and come back (%i)',
  { timeout: 300_000 },
  async (seed) => {
    // All this stands before the tills open, and the zones come before the display, which must
    // also reach the printers copied for them.
    openZones();
    putDishesOnTheMenu();
    putUpDisplay();
    // Every second restaurant makes its documents itself.
    const sellsOffline = seed % 2 === 0;
    if (sellsOffline) tills.control.sellOffline(company);
    // Documents from before the evening are left out of its books by their ids.
    const old = new Set(restaurant().tables.documents.map(({ id }) => id));
    const documents = () => restaurant().tables.documents.filter(({ id }) => !old.has(id));
    const evening = new Evening(randomFrom(seed), tills.control, documents);
    const books = new EveningBooks(evening);
    const waiters = await seat(evening);
    const everybody = [...waiters, new PlainWaiter('Ivo', evening, { company, till: 'R3' })];
    // Counts those still working; the troubles go on until it reaches zero.
    let busy = everybody.length;
    const work = async (waiter: RandomWaiter | PlainWaiter) => {
      for (let action = 0; action < ACTIONS; action++) {
        // A dark till does nothing until the trouble that darkened it brings it back.
        while (waiter.isDark) await delay(500);
        await waiter.actAtRandom();
        await delay(evening.random() * 2000);
      }
      busy--;
    };
    const trouble = async () => {
      // Looked at only between two troubles, so one that has begun is undone before the evening
      // goes on to its end.
      while (busy) {
        await disturb(evening, waiters);
        await delay(evening.random() * 8000);
      }
    };
    try {
      await Promise.all([...everybody.map(work), trouble()]);
      tills.control.restore();
      for (const waiter of waiters) await waiter.does('settles', () => waiter.settle());
      await settled();
      // Taken before the last bills are paid, and judged only at the end with the rest.
      const late = books.stillCooked();
      await payAll(waiters[0]);
      // A master station whose agent came up after it begins to send up to a minute later.
      if (sellsOffline)
        await vi.waitFor(() => expect(waiters[0].get(SyncState).canStart()).toBe(true), 600_000);
      // Comes after the last payments, so that their documents are sent too.
      await waiters[0].get(SyncService).syncAllUntilCompleted();
      await settled();
      expect([...books.wrongs(), ...late]).toEqual([]);
    } catch (error) {
      busy = 0;
      throw new Error([failureText(error), ...evening.story, JSON.stringify(openSales())].join('\n'), {
        cause: error,
      });
    }
  },
);
