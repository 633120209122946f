/*
 * Follows open sales through tills and a simulated master station: quick touches on one till, two
 * terminals at one table, tables closed elsewhere, lost answers, and sales whose document exists
 * already. Most tests store a sale with newSale, change it with add, often from a copy that is old
 * by then, and compare what read finds in the store. The rule behind them is that a till may build
 * on its own later saves, but neither overwrites what another terminal has stored nor brings back
 * a closed table. Messages matter as much: an open one can hold up the action that waits for its
 * answer.
 */
import { AuthService } from '../../core/session/auth.service';
import { dropCancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums/sale';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils/browser';
import { DevicesService } from '../../devices/devices.service';
import { SaleDetailsService } from '../lines/sale-details.service';
import { SaleService } from '../sale.service';
import { SaleLocksService } from './sale-locks.service';
import { SaleAlertsService } from './sale-alerts.service';
import { SaleStorageService } from './sale-storage.service';
import { SentSalesService } from './sent-sales.service';
import { aKdsOrder, aLine } from '../../../testing/a-sale';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();

/** A stored sale without lines, at table 3 where tables are billed. */
async function newSale(till: Till): Promise<PosSale> {
  // Where sales aren't billed by tables there is none to give, and the sale is known by its number
  // alone.
  const table = till.get(Settings).isPosBillingSystemTables ? till.get(Settings).getRestTable('3') : null;
  const sale = await till.get(SaleService).newPosSale({ number: 3, table, save: true });
  // newPosSale reports a refusal to the operator and returns nothing, so the message on the screen
  // tells why a test could not begin.
  if (!sale) throw new Error(`No sale: ${till.alert}`);
  return sale;
}
/** Undefined when nothing was stored. */
const add = (till: Till, sale: PosSale, code: string) =>
  till.get(SaleDetailsService).addPosSaleDetail(sale, aLine({ code })).catch(dropCancelled);
/**
 * Asks the store anew each time. Null means that the sale is gone, an empty text that it is there
 * without lines.
 */
const read = async (till: Till, { guid }: PosSale) => {
  const stored = await till.get(SaleStorageService).getPosSale(guid);
  return stored && stored.details.map(({ code, base_qty }) => `${base_qty} ${code}`).join(', ');
};

describe.each([
  ['on its own station', () => tills.counter()],
  ['on the master station', () => tills.terrace()],
])('quick touches, with the sale kept %s', (_where, openTill) => {
  it('all count, though none has seen what the others did', async () => {
    const till = await openTill();
    const sale = await newSale(till);
    // All four start from the same empty copy. Each has to be applied to what the one before has
    // stored, or the last would wipe out the others.
    const saved = await Promise.all(['TEA', 'COFFEE', 'TEA', 'WINE'].map((code) => add(till, sale, code)));
    expect(await read(till, sale)).toBe('2 TEA, 1 COFFEE, 1 WINE');
    // One unit costs 0.8, so totals that grow by just that show that the saves came one after the
    // other, each on top of the last.
    expect(saved.map((one) => one?.total_amount)).toEqual([0.8, 1.6, 2.4, 3.2]);

    // Taken from the first save, where TEA still had one unit. The store has two by now, and three
    // touches make five, because each adds to the stored line and not to this one.
    const [tea] = saved[0]!.details;
    const more = () =>
      till
        .get(SaleDetailsService)
        .updatePosSaleDetail(saved[0]!, tea!, (line) => ({ ...line, base_qty: line.base_qty + 1 }));
    await Promise.all([more(), more(), more()]);
    expect(await read(till, sale)).toBe('5 TEA, 1 COFFEE, 1 WINE');
    expect(till.alert).toBeUndefined();
  });

  it('say nothing of a sale that only the end of the session has taken out of sight', async () => {
    const till = await openTill();
    const sale = await newSale(till);
    // After this the sale can't be found any more, which looks like a table closed by a colleague
    // but is no reason for a message.
    await till.get(AuthService).endSession();
    await till.get(SaleStorageService).errorPosSaleOutOfDate(sale);
    expect(till.alert).toBeUndefined();
  });

  it('do not open a sale again that one of them has closed', async () => {
    const till = await openTill();
    const sale = await newSale(till);
    // The removal is asked for first. The dish comes while it is under way and has to find the
    // sale closed instead of storing it anew.
    const [isRemoved, saved] = await Promise.all([
      till.get(SaleStorageService).removePosSale(sale, SaleAction.set_id),
      add(till, sale, 'TEA'),
    ]);
    expect([isRemoved, saved, await read(till, sale)]).toEqual([true, undefined, null]);
    // Only the end is compared, since the beginning differs between a table and a sale without
    // one.
    await vi.waitFor(() => expect(till.alert).toMatch(/já foi Fechada!$/));
  });
});

it('says what is the matter where the browser stores nothing', async () => {
  const till = await tills.counter();
  const sale = await newSale(till);
  // Browsers throw this when a page may not store data. It is set only after newSale, which has to
  // store something itself.
  const refused = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('', 'SecurityError');
  });
  expect(await add(till, sale, 'TEA')).toBeUndefined();
  refused.mockRestore();
  expect(till.get(LoadersService).alerts.current()).toMatchObject({
    title: 'Erro ao Gravar Venda!',
    text: expect.stringContaining('não deixa o POS guardar dados'),
  });
});

it('adds no units beyond the limit of the company, counted with those that are there', async () => {
  const till = await tills.counter();
  const sale = await newSale(till);
  const details = till.get(SaleDetailsService);
  const most = await details.addPosSaleDetail(sale, aLine({ code: 'TEA', base_qty: 9999 }));
  // Not awaited yet: it goes on only when the message about the quantity has been answered.
  const more = details.addPosSaleDetail(most!, aLine({ code: 'TEA' }));
  await vi.waitFor(() => expect(till.alert).toBe('Quantidade Máxima Ultrapassada'));
  till.answer();
  await more;
  expect(await read(till, sale)).toBe('9999 TEA');
});

it('takes a whole copy that is older than what this terminal has stored since', async () => {
  const till = await tills.terrace();
  const sale = await newSale(till);
  await till.get(SaleService).setPosSale({ ...sale, obs: 'first' });
  // Both changes are made to the same first copy. The stamp of that copy was overtaken by this
  // till's own save, so the second one is accepted and not refused as out of date.
  expect(await till.get(SaleService).setPosSale({ ...sale, obs: 'second' })).toMatchObject({ obs: 'second' });
});

describe('two terminals on one table', () => {
  it('lets only one of them in', async () => {
    const [first, second] = [await tills.reception(), await tills.terrace()];
    const sale = await newSale(first);
    // Both hold the same unlocked copy. The one that comes second is refused, and dropCancelled
    // turns its Cancelled into undefined.
    const locked = await Promise.all(
      [first, second].map((till) => till.get(SaleLocksService).acquirePosSale(sale).catch(dropCancelled)),
    );
    expect(locked.filter(Boolean)).toHaveLength(1);
    // Which of them wins is left open, so the roles are given out afterwards.
    const [winner, loser] = locked[0] ? [first, second] : [second, first];
    await vi.waitFor(() => expect(loser.alert).toMatch(/está Desactualizada!$/));
    const stored = (await loser.get(SaleStorageService).getPosSale(sale))!;
    // The same stored record, seen from both sides: a lock keeps out the others, not the terminal
    // that holds it.
    expect(loser.get(SaleLocksService).canAcquirePosSale(stored)).toBe(false);
    expect(winner.get(SaleLocksService).canAcquirePosSale(stored)).toBe(true);
  });

  it('lets a waiter in while a cook ticks a dish there', async () => {
    const [waiter, kitchen] = [await tills.terrace(), await tills.reception()];
    const sale = await newSale(waiter);
    const ticked = { orders_kds: [aKdsOrder(aLine())] };
    // This save makes the waiter's copy an old one. As nobody holds the table, he is let in all
    // the same, and gets the ticked dish with it.
    await kitchen.get(SaleStorageService).changeQuietly(sale.guid, (stored) => ({ ...stored, ...ticked }));
    const entered = await waiter.get(SaleLocksService).acquirePosSale(sale);
    expect(entered).toMatchObject({ ...ticked, is_locked: true });
    expect(await read(waiter, (await add(waiter, entered, 'TEA'))!)).toBe('1 TEA');
  });

  it('finishes late works there on what the other one has stored since the table was read', async () => {
    const [first, second] = [await tills.reception(), await tills.terrace()];
    // In this test the name stands for the sale as the first terminal has seen it, and hides the
    // helper that reads lines.
    const read = await newSale(first);
    await add(second, read, 'WINE');
    // The change is given the newest stored sale, not the old copy passed in, so the note is added
    // and the wine stays.
    await first.get(SaleStorageService).changeQuietly(read, (stored) => ({ ...stored, obs: 'late' }));
    const stored = await first.get(SaleStorageService).getPosSale(read);
    expect(stored).toMatchObject({ obs: 'late', details: [{ code: 'WINE' }] });
  });

  it('opens it once, however close together they touch it', async () => {
    const both = [await tills.reception(), await tills.terrace()];
    const opened = both.map((till) => {
      const table = till.get(Settings).getRestTable('3');
      // Opens and locks in one go, which leaves no moment in which the other could enter a table
      // that was just made.
      return till.get(SaleService).newPosSale({ table, save: true, acquire: true }).catch(dropCancelled);
    });
    const later = await vi.waitUntil(() => both.find((till) => till.alert));
    expect(later.alert).toBe('A Mesa #3 está bloqueada!');
    // The refused terminal waits for this answer. Without it the promises below might never
    // settle.
    later.answer();
    expect((await Promise.all(opened)).filter(Boolean)).toHaveLength(1);
    // One lock isn't enough: two sales for one table, of which only one is seen, would also pass
    // the check above.
    expect(Object.values(tills.control.station().sales.all())).toHaveLength(1);
  });

  it('tells the one who comes back to it when the other has taken it', async () => {
    const [first, second] = [await tills.reception(), await tills.terrace()];
    const [mine, others] = [first, second].map((till) => till.get(SaleLocksService)) as [
      SaleLocksService,
      SaleLocksService,
    ];
    const held = await mine.acquirePosSale(await newSale(first));
    // Nothing has happened to the table yet, so the holder may go on, and no message appears.
    expect(await mine.handleCanReleasePosSale(held)).toBe(true);
    // The second terminal first releases the lock of the first one and then takes its own, while
    // the first still has its old copy in hand.
    await others.acquirePosSale(await others.releasePosSale(held));
    const mayGoOn = mine.handleCanReleasePosSale(held);
    await vi.waitFor(() => expect(first.alert).toBe('A Mesa #3 está Desactualizada!'));
    first.answer();
    expect(await mayGoOn).toBe(false);
  });

  it('refuses a copy that the other one has overtaken, and keeps what is there', async () => {
    const [first, second] = [await tills.reception(), await tills.terrace()];
    const sale = await newSale(first);
    await add(second, sale, 'WINE');
    // Unlike a late work done quietly, a dish that a waiter adds to an overtaken copy is refused:
    // he has to see the table as it is now.
    expect(await add(first, sale, 'TEA')).toBeUndefined();
    await vi.waitFor(() => expect(first.alert).toBe('A Mesa #3 está Desactualizada!'));
    expect(await read(first, sale)).toBe('1 WINE');
  });

  it('keeps a sale that looked empty to the one who leaves it', async () => {
    const [first, second] = [await tills.reception(), await tills.terrace()];
    const sale = await newSale(first);
    await add(second, sale, 'WINE');
    // The copy passed in has no lines, but the stored sale does. What decides is the store,
    // otherwise the wine would be lost.
    expect(await first.get(SaleService).clearEmptyActiveSale(sale)).toBe(false);
    expect(await read(first, sale)).toBe('1 WINE');
  });
});

describe('a table that another terminal has closed', () => {
  const opened = async () => {
    const [first, second] = [await tills.reception(), await tills.terrace()];
    return { first, second, sale: await newSale(first) };
  };
  // The table is opened by one terminal and closed by the other, while the first goes on with its
  // old copy.
  const closed = async () => {
    const { first, second, sale } = await opened();
    await second.get(SaleStorageService).removePosSale(sale, SaleAction.set_id);
    // Nobody closes a table in the same second in which another terminal has stored it.
    await delay(1000);
    return { till: first, sale };
  };

  // Both ways store the sale again, one with a new line and one with a note that its bill was
  // sent. Either would open the closed table if the station took it as a new one.
  it.each<[string, (till: Till, sale: PosSale) => Promise<unknown>]>([
    ['the next dish', (till, sale) => add(till, sale, 'TEA')],
    ['a second bill', (till, sale) => till.get(SentSalesService).remember(sale)],
  ])('does not come back with %s', async (_case, goOn) => {
    const { till, sale } = await closed();
    expect(await goOn(till, sale).catch(dropCancelled)).toBeUndefined();
    await vi.waitFor(() => expect(till.alert).toBe('A Mesa #3 já foi Fechada!'));
    expect(tills.control.station().sales.all()).toEqual({});
  });

  it('does not come back when it is unlocked by force in the same moment', async () => {
    const { first, second, sale } = await opened();
    const held = await second.get(SaleLocksService).acquirePosSale(sale);
    // Read while the second terminal holds it, so this copy carries the lock that is released by
    // force below.
    const seen = await first.get(SaleStorageService).getPosSale(sale);
    await second.get(SaleStorageService).removePosSale(held, SaleAction.set_id);
    // Releasing a lock is a save as well, and one that comes after the table was closed must not
    // create it again.
    expect(await first.get(SaleLocksService).releasePosSale(seen!).catch(dropCancelled)).toBeUndefined();
    expect(tills.control.station().sales.all()).toEqual({});
  });

  it('does not come back where its copy was held up on its way', async () => {
    const { first, second, sale } = await opened();
    // Keeps the opening of the table and its removal out of the same second.
    await delay(1000);
    const devices = first.get(DevicesService);
    const given = devices.getPosSale.bind(devices);
    // The copy is read before the table is closed, but arrives four seconds after that. Judged by
    // the time of its arrival it would seem newer than the removal.
    vi.spyOn(devices, 'getPosSale').mockImplementationOnce(async (key) => {
      const answer = await given(key);
      await second.get(SaleStorageService).removePosSale(sale, SaleAction.set_id);
      await delay(4000);
      return answer;
    });
    const stored = await first.get(SaleStorageService).getPosSale(sale);
    // The held-up copy must not pass for a current one, or the lock would be stored on a table
    // that is no longer there.
    expect(await first.get(SaleLocksService).acquirePosSale(stored!).catch(dropCancelled)).toBeUndefined();
    expect(tills.control.station().sales.all()).toEqual({});
  });

  it('does not come back with the next dish, where the answer to the last one was held up on its way', async () => {
    const { first, second, sale } = await opened();
    const devices = first.get(DevicesService);
    // Bound before the spy is set, so that the real save can still be called from within it.
    const store = devices.setPosSale.bind(devices);
    vi.spyOn(devices, 'setPosSale').mockImplementationOnce(async (...sent) => {
      const answer = await store(...sent);
      const storage = second.get(SaleStorageService);
      // Reads the table first, as its own copy lacks the wine and would be out of date for the
      // removal.
      await storage.removePosSale((await storage.getPosSale(sale))!, SaleAction.set_id);
      await delay(4000);
      return answer;
    });
    // This dish was stored before the table was closed, so its late answer is still a success.
    // Only the next one finds the table gone.
    expect(await add(first, sale, 'WINE')).toBeDefined();
    expect(await add(first, sale, 'TEA')).toBeUndefined();
    expect(tills.control.station().sales.all()).toEqual({});
  });

  it('counts as removed, though the master station refuses to remove what it does not have', async () => {
    const { till, sale } = await closed();
    // What the caller wants is that the sale is gone. That somebody else was faster is no failure.
    expect(await till.get(SaleStorageService).removePosSale(sale, SaleAction.set_id)).toBe(true);
  });
});

it('never brings back a table that this till has just closed itself, from a copy in hand', async () => {
  const till = await tills.terrace();
  const table = till.get(Settings).getRestTable('3');
  const sale = await till.get(SaleService).newPosSale({ table, save: true, acquire: true });
  const storage = till.get(SaleStorageService);
  await storage.removePosSale(sale!, SaleAction.set_id);
  // Null tells that there was nothing left to change. The copy in hand is not stored in its place.
  expect(await storage.changeQuietly(sale!, (stored) => ({ ...stored, obs: 'late' }))).toBeNull();
  expect(tills.control.station().sales.all()).toEqual({});
});

describe('a master station', () => {
  it('that is away loses no line, and doubles none when it is back', async () => {
    const till = await tills.terrace();
    const sale = await newSale(till);
    tills.control.setMood('off');
    // The dish is given up and the operator told. It must not be stored later by itself, because
    // he will enter it again.
    expect(await add(till, sale, 'TEA')).toBeUndefined();
    expect(till.alert).toBe('Erro ao Gravar Mesa!');
    till.answer();
    // The till is still busy leaving the sale after the message, and the next dish has to wait
    // until that is over.
    await vi.waitUntil(() => !till.get(SaleAlertsService).isLeaving);

    tills.control.setMood('awake');
    await add(till, sale, 'TEA');
    // One TEA and not two: the failed touch has left nothing behind.
    expect(await read(till, sale)).toBe('1 TEA');
  });

  it('that is away is told of once, however often somebody touches meanwhile', async () => {
    const till = await tills.terrace();
    const sale = await newSale(till);
    tills.control.setMood('off');
    const touches = Promise.all([1, 2, 3, 4].map(() => add(till, sale, 'TEA')));
    await vi.waitUntil(() => till.alert, 10_000);
    // A single answer has to be enough for all four touches. If each had its own message, the
    // others would never settle.
    till.answer();
    expect(await touches).toEqual([undefined, undefined, undefined, undefined]);
    expect(till.alert).toBeUndefined();
  });

  it.each([
    ['was gone for a moment', () => tills.control.dropNextAnswer('agent/POST pos_sale', 'before')],
    ['answers nonsense', () => tills.control.refuse('agent/POST pos_sale', 200, {}, 1)],
  ])('that %s gets the save once more', async (_case, disturb) => {
    const till = await tills.terrace();
    const sale = await newSale(till);
    // Set only now, because newSale has a save of its own that would use up the fault.
    disturb();
    await add(till, sale, 'TEA');
    // The save is sent twice but the dish counts once, and the operator hears nothing of it.
    expect(await read(till, sale)).toBe('1 TEA');
    expect(till.alert).toBeUndefined();
  });

  it.each([
    ['whose answer is lost', 'dropNextAnswer'],
    ['that hears of it twice, and refuses the second time', 'repeatNext'],
  ] as const)('%s has saved all the same', async (_case, disturb) => {
    const till = await tills.terrace();
    const sale = await newSale(till);
    tills.control[disturb]('agent/POST pos_sale');
    const saved = await add(till, sale, 'TEA');
    // Goes on from what the first save returned. Had that been taken for a failure, saved would be
    // undefined and the line itself would break.
    await add(till, saved!, 'TEA');
    // Three would mean that the first dish was added again after the fault, and one that it was
    // lost.
    expect(await read(till, sale)).toBe('2 TEA');
    expect(till.alert).toBeUndefined();
  });
});

it('never offers a sale again whose document exists, though it could not be removed', async () => {
  const till = await tills.terrace();
  const storage = till.get(SaleStorageService);
  const sale = await newSale(till);
  // Noted before the removal is tried, so that the till knows of the document even if the station
  // can't be reached afterwards.
  await storage.rememberFinalizedPosSale(sale.guid);
  tills.control.setMood('off');
  expect(await storage.removeFinalizedPosSale(sale)).toBe(false);
  expect(till.alert).toBe('A Mesa #3 já está Facturada!');

  tills.control.setMood('awake');
  // A new till at the same seat, as after a restart. It knows of the document only through what
  // the first one has kept.
  const restarted = await tills.terrace();
  expect(await restarted.get(SaleStorageService).isFinalizedPosSale(sale.guid)).toBe(true);
  // The sale is left out of the list from the first reading on, and the station is then rid of it
  // in the background.
  expect(await restarted.get(SaleStorageService).getPosSales()).toEqual([]);
  await vi.waitFor(() => expect(tills.control.station().sales.all()).toEqual({}));
});

it('takes such a sale away once the master station is back, before another terminal charges it', async () => {
  const till = await tills.terrace();
  const sale = await newSale(till);
  tills.control.setMood('off');
  await till.get(SaleStorageService).removeFinalizedPosSale(sale);
  tills.control.setMood('awake');
  // No reading of the list starts this: the till tries the removal again by itself. Until then a
  // colleague could still charge the table.
  await vi.waitFor(() => expect(tills.control.station().sales.all()).toEqual({}), 8000);
});

describe('a sale whose till went dark after its document', () => {
  // Builds the state that a till leaves when it stops between document and removal: the soup is
  // billed, the table still open, and a colleague has it locked without knowing of the bill.
  const paidInTheDark = async () => {
    const [till, colleague] = [await tills.terrace(), await tills.reception()];
    const sale = (await add(till, await newSale(till), 'SOUP'))!;
    await till.get(SentSalesService).remember(sale);
    await till.get(SaleStorageService).rememberFinalizedPosSale(sale.guid);
    const stored = (await colleague.get(SaleStorageService).getPosSale(sale))!;
    const held = await colleague.get(SaleLocksService).acquirePosSale(stored);
    return { till, colleague, held };
  };
  const tables = () =>
    Object.values(tills.control.station().sales.all()).map(
      ({ number, details }) => `${number}: ${details.map(({ code }) => code).join()}`,
    );

  it('leaves there what a colleague has served since', async () => {
    const { till, colleague, held } = await paidInTheDark();
    const served = await add(colleague, held, 'TEA');
    const storage = till.get(SaleStorageService);
    // While the colleague holds the table it stays in the list as locked, although its document
    // exists, since taking it away would lose what he is adding.
    expect(await storage.getPosSales(), 'while he is there').toMatchObject([{ is_locked: true }]);
    // Refused for the same reason, and nothing is removed.
    expect(await storage.removePosSale(held, SaleAction.set_id)).toBe(false);
    expect(tables()).toEqual(['3: SOUP,TEA']);

    await colleague.get(SaleLocksService).releasePosSale(served!);
    // Once the table is free, reading the list sets off the tidying. The billed soup goes, and the
    // tea stays as a sale to be paid.
    await storage.getPosSales();
    await vi.waitFor(() => expect(tables()).toEqual(['3: TEA']));
    const [rest] = await storage.getPosSales();
    // Only the one TEA at 0.8 is left. Payments of the billed sale don't count for the rest, or it
    // would seem partly paid.
    expect(rest).toMatchObject({ total_amount: 0.8, payments: [] });
    // The rest isn't marked as sent either, so it can get a document of its own.
    expect(await till.get(SentSalesService).has(rest!)).toBe(false);
    expect([till.alert, colleague.alert]).toEqual([undefined, undefined]);
  });

  it('does not bring that back once it is paid, too', async () => {
    const { till, colleague, held } = await paidInTheDark();
    const served = await add(colleague, held, 'TEA');
    await colleague.get(SaleLocksService).releasePosSale(served!);
    const storage = till.get(SaleStorageService);
    await storage.keepUnsold(held);
    // The rest has a guid of its own, which is how it is told apart from the billed sale.
    const rest = Object.values(tills.control.station().sales.all()).find(({ guid }) => guid !== held.guid)!;
    await storage.rememberFinalizedPosSale(rest);
    await storage.removeFinalizedPosSale(rest);
    // The billed sale is removed once more after its rest was paid. The tea must not be split off
    // a second time, or it would be charged again.
    await storage.removeFinalizedPosSale(held);
    expect(tables()).toEqual([]);
  });

  it('goes when nobody has added anything', async () => {
    const { till, colleague, held } = await paidInTheDark();
    // Released without a change, so the sale holds just what was billed. Nothing has to be kept,
    // and the table goes as a whole.
    await colleague.get(SaleLocksService).releasePosSale(held);
    await till.get(SaleStorageService).getPosSales();
    await vi.waitFor(() => expect(tables()).toEqual([]));
  });
});

it('goes on with a sale that could not be removed', async () => {
  const till = await tills.terrace();
  const sale = (await add(till, await newSale(till), 'SOUP'))!;
  const key = `company_code__FAROIS__location_id_1__pos_sale__${sale.guid}`;
  // Refuses one removal only. The saves of the same sale go through.
  tills.control.refuse(`agent/POST pos_sale/${key}/delete`, 500, {}, 1);
  expect(await till.get(SaleStorageService).removePosSale(sale)).toBe(false);
  // A removal that failed must not leave the sale marked as closed on this till, or the next dish
  // would be refused at a table that is still open.
  expect(await read(till, (await add(till, sale, 'TEA'))!)).toBe('1 SOUP, 1 TEA');
  expect(till.alert).toBeUndefined();
});

it('shows names as they were typed, never as markup', async () => {
  const till = await tills.terrace();
  const name = '<img src=x onerror=alert(1)>';
  // Puts the same name into the three fields that the messages may show: the table, the last user
  // and the salesman.
  const sale = { ...(await newSale(till)), table_description: name, updated_fullname: name, _salesman: name };
  const alerts = till.get(SaleAlertsService);
  // Functions and not results, so that one message is shown, read and answered before the next.
  // Those marked void are not awaited, as the loop answers them itself.
  const shown = [
    () => alerts.saleOutOfDate(sale, sale),
    () => void alerts.saleAlreadyLocked(sale),
    () => void alerts.finalizedSaleStays(sale),
  ].map((show) => {
    show();
    const text = till.get(LoadersService).alerts.current()!.text;
    till.answer();
    return text;
  });
  // The first check makes sure that the name is shown at all. Without it, the second would also
  // pass if the messages left it out.
  expect(shown.join()).toContain('img src=x');
  expect(shown.join()).not.toContain('<img');
});

it("keeps a waiter's working copy on his terminal until he hands it back", async () => {
  const till = await tills.terrace();
  const sale = await newSale(till);
  // From here on the place of the sale is the terminal, and changes no longer reach the station.
  const working = await till.get(SaleService).setPosSale({ ...sale, is_active: true });
  const [changed] = await Promise.all([add(till, working!, 'TEA'), add(till, working!, 'WINE')]);
  // The stored sale is still the empty one from the start, although two dishes are on the working
  // copy.
  expect(await read(till, sale)).toBe('');
  expect((await till.get(SaleStorageService).getActivePosSale())?.details).toHaveLength(2);

  // Reads the copy anew, because the one from before the dishes has no lines and would hand back
  // an empty table.
  const newest = await till.get(SaleStorageService).getActivePosSale();
  // Without is_active the sale belongs in the store again, and both dishes arrive there with this
  // one save.
  await till.get(SaleService).setPosSale({ ...newest!, is_active: false }, SaleAction.sync_active_sale);
  expect(await read(till, sale)).toBe('1 TEA, 1 WINE');
  expect(changed).toBeDefined();
});
