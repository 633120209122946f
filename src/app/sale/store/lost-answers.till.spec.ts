/*
 * Runs tills against a simulated master station that loses, repeats or breaks off its answers to a
 * save, and compares what the station has in the end with what was printed and what the operator
 * read. A test first sets its tables, then arms the fault for the next save of one sale, and only
 * then sends the order or moves the lines. That order counts, since setting a table saves the same
 * sale, too. In the last group the station stays away until comeBack wakes it and waits for the
 * unfinished works to disappear from the preferences.
 */
import { Preferences } from '../../core/platform/preferences';
import { Cancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { SaleOrdersService } from '../kitchen/sale-orders.service';
import { SaleService } from '../sale.service';
import { type LineMove, LINE_MOVER } from '../tables/line-mover';
import { SaleTransferService } from '../tables/sale-transfer.service';
import { aLine } from '../../../testing/a-sale';
import { Refusal } from '../../../../simulator/answer.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

/*
 * The master station stores a sale and is gone before it has said so. Whoever takes that for a failure sends lines to
 * two tables, to none, or marks dishes as ordered that the kitchen never hears of.
 */

const tills = tillsBesideSimulator();
/**
 * With the guid of a sale behind it this names the saves of that one sale, so that a fault at one
 * table leaves the other table's saves alone.
 */
const KEY = 'agent/POST pos_sale/company_code__FAROIS__location_id_1__pos_sale__';

/**
 * Moves whole tables: the part that goes is a copy with all lines of the sale. That is why table 3
 * is missing from the lists expected after a move.
 */
const takesAll = {
  provide: LINE_MOVER,
  useValue: async ({ sale }: LineMove) => ({ original: sale, partial: { ...sale } }),
};

/**
 * Saves twice, first the empty table and then its lines. A fault that was armed earlier would hit
 * one of these saves and not the one under test.
 */
async function tableWith(till: Till, number: number, ...details: SaleDetail[]): Promise<PosSale> {
  const table = till.get(Settings).getRestTable(String(number));
  const empty = await till.get(SaleService).newPosSale({ table, save: true });
  return (await till.get(SaleService).changePosSale(empty!, (newest) => ({ ...newest, details })))!;
}

/**
 * Reads the station's own records, not a till's copy, as lines such as "3: 1 SOUP, 1 TEA".
 */
const tables = () =>
  Object.values(tills.control.station().sales.all()).map(
    ({ number, details }) =>
      `${number}: ${details.map((line) => `${line.base_qty} ${line.code}`).join(', ')}`,
  );

/** It stores the next save of the sale, and is away while the till looks for it so many times. */
function loseAnswerTo({ guid }: PosSale, looks = 1): void {
  tills.control.dropNextAnswer(KEY + guid);
  tills.control.refuse('agent/pos_status', 500, undefined, looks);
}

it('sends dishes to the kitchen that are stored as sent', async () => {
  const till = await tills.terrace();
  const sale = await tableWith(till, 3, aLine({ code: 'SOUP', order_printer_type: 'cozinha' }));
  loseAnswerTo(sale);
  // The save has gone through and only its answer is lost. Given up here, the soup would be marked
  // as ordered without a ticket.
  await till.get(SaleOrdersService).processSaleOrders(sale);
  await vi.waitFor(() => expect(tills.control.agentCalls('print')).toHaveLength(1));
});

it('counts a save once that the browser has sent twice, and blames nobody for it', async () => {
  const till = await tills.terrace();
  const sale = await tableWith(till, 3, aLine({ code: 'SOUP' }));
  // Appends a line to whatever is newest, so every run that counts leaves one more TEA. A change
  // that was applied again by mistake would show as a third one.
  const change = () =>
    till.get(SaleService).changePosSale(sale, (newest) => ({
      ...newest,
      details: [...newest.details, aLine({ code: 'TEA' })],
    }));
  tills.control.repeatNext(KEY + sale.guid);
  await change();
  // Starts from the same old copy as the first change, which this till's own save has overtaken
  // meanwhile.
  await change();
  expect(tables()).toEqual(['3: 1 SOUP, 1 TEA, 1 TEA']);
  expect(till.alert).toBeUndefined();
});

it('asks to confirm an order in the kitchen when a colleague has moved the dishes on meanwhile', async () => {
  const till = await tills.terrace();
  const sale = await tableWith(till, 3, aLine({ code: 'SOUP', order_printer_type: 'cozinha' }));
  const { sales } = tills.control.station();
  // Bound before the spy takes its place: otherwise the implementation below would call itself.
  const save = sales.save.bind(sales);
  vi.spyOn(sales, 'save').mockImplementationOnce((...given) => {
    const stamp = save(...given);
    // The sale is stored and gone again at once, so a till that looks for its save finds nothing
    // that tells whether it ever arrived.
    sales.remove(given[0], '', new Date());
    return stamp;
  });
  tills.control.dropNextAnswer(KEY + sale.guid);
  await expect(till.get(SaleOrdersService).processSaleOrders(sale)).rejects.toBeInstanceOf(Cancelled);
  // Kept outside the wait, so that it gathers the messages of all attempts. Others may come before
  // the one that counts, and each is answered to let the next one through.
  const read: (string | undefined)[] = [];
  await vi.waitFor(() => {
    read.push(till.alert);
    till.answer();
    expect(read).toContain('Pedido por Confirmar!');
  }, 15_000);
});

it.each([
  ['receives', 1],
  ['loses', 1],
  ['loses', 4],
])('moves lines once, when it is the table that %s them (%i)', async (which, looks) => {
  const till = await tills.terrace([takesAll]);
  const sale = await tableWith(till, 3, aLine({ code: 'SOUP' }));
  const target = await tableWith(till, 5, aLine({ code: 'TEA' }));
  // The fault hits either the save that brings the lines or the one that takes them away. The
  // result is the same for both: soup once, at table 5.
  loseAnswerTo(which === 'receives' ? target : sale, looks);
  await till.get(SaleTransferService).transferSale(sale, 5);
  expect(tables()).toEqual(['5: 1 TEA, 1 SOUP']);
});

/** It is gone while it gets the next save of the sale, for as long as nobody says otherwise. */
function leaveDuringSave({ guid }: PosSale, { isStored = true, isAnswered = false }): void {
  const { sales } = tills.control.station();
  const save = sales.save.bind(sales);
  // Stays in place until the right sale comes, as saves of other sales may come first and have to
  // pass unchanged.
  vi.spyOn(sales, 'save').mockImplementation((key, ...sale) => {
    if (!key.endsWith(guid)) return save(key, ...sale);
    // Off before the save is done, so that whatever the till asks next finds nobody there.
    tills.control.setMood('off');
    // Only one save is disturbed. The bound original still works for the last line, and later
    // saves reach it without the spy.
    vi.mocked(sales.save).mockRestore();
    if (!isStored) throw new Refusal(503);
    return save(key, ...sale);
  });
  // Unless it is answered, the till can't tell a stored save from one that was refused.
  if (!isAnswered) tills.control.dropNextAnswer(KEY + guid);
}

/** It answers again, and the tills have finished what waited for it. */
async function comeBack(): Promise<void> {
  tills.control.setMood('awake');
  const unfinished = async () =>
    (await Preferences.keys()).keys.filter((key) => key.includes('pos_unfinished'));
  // Without this check the wait below would also succeed where no work had been noted at all, and
  // the test would prove nothing.
  expect(await unfinished()).toHaveLength(1);
  await vi.waitFor(async () => expect(await unfinished()).toEqual([]), 15_000);
}

// comeBack alone may wait 15 seconds, on top of the time in which the till finds out that nobody
// answers.
describe('when the master station stays away', { timeout: 30_000 }, () => {
  it.each([
    ['prints an order that it had stored', true, 1],
    ['prints none that it had not', false, 0],
  ])('%s, once it is back', async (_case, isStored, prints) => {
    const till = await tills.terrace();
    const sale = await tableWith(till, 3, aLine({ code: 'SOUP', order_printer_type: 'cozinha' }));
    leaveDuringSave(sale, { isStored });
    // The operator's action ends here, undecided; what follows is done by the till itself after
    // the station's return.
    await expect(till.get(SaleOrdersService).processSaleOrders(sale)).rejects.toBeInstanceOf(Cancelled);
    await comeBack();
    await vi.waitFor(() => expect(tills.control.agentCalls('print')).toHaveLength(prints));
    const [table] = Object.values(tills.control.station().sales.all());
    // Mark and ticket have to agree: a stored save gives a dish marked as ordered and one print, a
    // refused one an unmarked dish and none.
    expect(table!.details).toMatchObject([{ code: 'SOUP', order: isStored }]);
  });

  it('prints an order that it had answered, too', async () => {
    const till = await tills.terrace();
    const sale = await tableWith(till, 3, aLine({ code: 'SOUP', order_printer_type: 'cozinha' }));
    leaveDuringSave(sale, { isAnswered: true });
    // Resolves, unlike in the cases above, because the save was answered. Only the printing finds
    // the station gone.
    await till.get(SaleOrdersService).processSaleOrders(sale);
    await vi.waitFor(() => expect(till.alert).toBe('Pedidos por Imprimir!'));
    expect(till.get(LoadersService).alerts.current()!.text).toContain('O Posto Principal não responde');
    till.answer();
    expect(till.alert, 'one message for one fault').toBeUndefined();
    await comeBack();
    // Exactly one: the ticket that failed is made up for, but not printed a second time.
    expect(tills.control.agentCalls('print')).toHaveLength(1);
  });

  // The turning point is the save of table 5. If it wasn't stored, nothing has moved and both
  // tables stay as they were. Once it is stored the soup is there, and the move has to be
  // completed at table 3, even if the save there was refused: otherwise the soup would stand on
  // both.
  it.each([
    ['moves lines once, when it left over the table that receives them', 5, true, ['5: 1 TEA, 1 SOUP']],
    ['leaves them where they were, when that was not stored', 5, false, ['3: 1 SOUP', '5: 1 TEA']],
    ['moves them once, when it left over the table that loses them', 3, true, ['5: 1 TEA, 1 SOUP']],
    ['goes on with that, when it was not stored', 3, false, ['5: 1 TEA, 1 SOUP']],
  ])('%s', async (_case, left, isStored, expected) => {
    const till = await tills.terrace([takesAll]);
    const sale = await tableWith(till, 3, aLine({ code: 'SOUP' }));
    const target = await tableWith(till, 5, aLine({ code: 'TEA' }));
    leaveDuringSave(left === 5 ? target : sale, { isStored });
    await expect(till.get(SaleTransferService).transferSale(sale, 5)).rejects.toBeInstanceOf(Cancelled);
    await comeBack();
    expect(tables()).toEqual(expected);
  });
});
