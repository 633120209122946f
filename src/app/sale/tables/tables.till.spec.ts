/*
 * Runs the transfer and part-payment services on whole tills against a simulated station, and
 * judges them by what the station holds afterwards. A case stores its tables through
 * `SaleService`, makes the call under test, then compares `tables()` and, where it matters, the
 * alert the operator sees. The line mover is replaced by scripted choices, since a dialog would
 * wait for a hand. Trouble is made at the station: by refusing a key, delaying a request,
 * switching its mood or spying on `sales.save`. Where a call waits for an alert to be read, the
 * case keeps the promise, answers the alert and only then awaits the outcome.
 */
import { Preferences } from '../../core/platform/preferences';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils/browser';
import { SaleOrdersService } from '../kitchen/sale-orders.service';
import { withIdentity } from '../lines/line-identity.rules';
import { SalePromptsService } from '../sale-prompts.service';
import { SaleService } from '../sale.service';
import { SaleLocksService } from '../store/sale-locks.service';
import { LINE_MOVER, type LineMover } from './line-mover';
import { SaleStorageService } from '../store/sale-storage.service';
import { SentSalesService } from '../store/sent-sales.service';
import { SaleRestService } from './sale-rest.service';
import { SaleTransferService } from './sale-transfer.service';
import { aKdsOrder, aLine } from '../../../testing/a-sale';
import { Refusal } from '../../../../simulator/answer.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

/**
 * Shared by both suites. Tills started from it work against one station, so two of them in a case
 * see each other's tables and locks, and `control` reads or disturbs what lies behind them.
 */
const tills = tillsBesideSimulator();

/** An operator who takes these units in the line mover. */
const taking = (...lines: (readonly [units: number, code: string])[]) => ({
  provide: LINE_MOVER,
  // Answers at once, and alike for a transfer and for a part. The fresh `guid` and the null
  // `updated` let the result be stored as a sale of its own beside the table. A code must stand on
  // the sale: `find` takes the first line that has it, and only `base_qty` is replaced, so taking
  // 1 of 2 TEA keeps the price and identity of the line.
  useFactory:
    (): LineMover =>
    async ({ sale }) => ({
      original: sale,
      partial: {
        ...sale,
        guid: crypto.randomUUID(),
        updated: null,
        is_partial: true,
        partial_number: '(Parcial)',
        details: lines.map(([units, code]) => ({
          ...sale.details.find((line) => line.code === code)!,
          base_qty: units,
        })),
      },
    }),
});

/**
 * Opens the table empty and stores the lines in a second step, as `changePosSale` works on a sale
 * that exists already. A line reads as units, code and unit price: `[2, 'TEA', 1]` is two teas at
 * 1 each. The returned sale is the one to hand on, since it carries the lines.
 */
async function tableWith(
  till: Till,
  number: number,
  ...lines: [units: number, code: string, price: number][]
) {
  const table = till.get(Settings).getRestTable(String(number));
  const empty = await till.get(SaleService).newPosSale({ table, save: true });
  const details = lines.map(([base_qty, code, line_unit_value]) =>
    aLine({ base_qty, code, line_unit_value, short_description: code }),
  );
  const sale = await till.get(SaleService).changePosSale(empty!, (newest) => ({ ...newest, details }));
  return sale!;
}

/** What stands on the tables of the restaurant: "3: 2 TEA, 1 WINE". */
const tables = () =>
  Object.values(tills.control.station().sales.all()).map(
    ({ number, partial_number = '', details }: PosSale) =>
      `${number}${partial_number}: ${details.map((line) => `${line.base_qty} ${line.code}`).join(', ')}`,
  );

/**
 * The key under which the station is asked for one sale. Refusing it hits that sale alone: the
 * origin of a transfer can fail while the target is still stored.
 */
const keyOf = ({ guid }: PosSale) => `agent/pos_sale/company_code__FAROIS__location_id_1__pos_sale__${guid}`;

describe('moving lines to another table', () => {
  // Table 5 has no sale yet, so `saleAt` opens one before the lines go there. One tea at 1 and one
  // wine at 4 make the total of 5; the second tea stays behind.
  it('opens it for them', async () => {
    const till = await tills.terrace([taking([1, 'TEA'], [1, 'WINE'])]);
    const sale = await tableWith(till, 3, [2, 'TEA', 1], [1, 'WINE', 4]);
    const target = await till.get(SaleTransferService).transferSale(sale, 5);
    expect(tables()).toEqual(['3: 1 TEA', '5: 1 TEA, 1 WINE']);
    expect(target.total_amount).toBe(5);
  });

  it('says so until they are there', async () => {
    const till = await tills.terrace([taking([1, 'TEA'])]);
    const sale = await tableWith(till, 3, [1, 'TEA', 1]);
    const { indicator } = till.get(LoadersService);
    // Holds the move up long enough for the indicator to be seen. Without it, the transfer might
    // be over before the first look.
    tills.control.delay('agent/POST pos_sale/', 300);
    const moved = till.get(SaleTransferService).transferSale(sale, 5);
    // The indicator splits its message: what stands before the `<br>` is the title.
    await vi.waitFor(() => expect(indicator.shown()?.title).toBe('A Transferir Mesa...'));
    await moved;
    expect(indicator.busy()).toBeNull();
  });

  it('takes discount, customer, waiter, seats and shown bills along when all guests move to a free one', async () => {
    const till = await tills.terrace([taking([2, 'TEA'])]);
    const table = await tableWith(till, 4, [2, 'TEA', 2.2]);
    // Bill 77 stands on no line, so it goes along only because nobody stays behind. Two teas at
    // 2.2 are 4.4, and the discount of 50 percent makes the expected 2.2: had it been lost on the
    // way, the total would be 4.4.
    const theirs = {
      global_discount1: 50,
      party_id: 2,
      party_name: 'Maria Santos',
      salesman: 3,
      table_show_number_of_seats: true,
      table_number_of_seats: 5,
      table_consults: [77],
    };
    const sale = await till.get(SaleService).changePosSale(table, (newest) => ({ ...newest, ...theirs }));
    const moved = await till.get(SaleTransferService).transferSale(sale, 7);
    expect(tables()).toEqual(['7: 2 TEA']);
    expect(moved).toMatchObject({ ...theirs, total_amount: 2.2, number: 7, table_number: 7 });
  });

  it('names a bill wherever its lines are paid, and nowhere else', async () => {
    const till = await tills.terrace([taking([1, 'TEA'])]);
    const table = await tableWith(till, 4, [1, 'TEA', 1]);
    const shown = await till
      .get(SaleService)
      .changePosSale(table, (newest) => ({ ...newest, table_consults: [77] }));
    const target = await till
      .get(SaleService)
      .changePosSale(await tableWith(till, 7, [1, 'WINE', 4]), (newest) => ({
        ...newest,
        table_consults: [55],
      }));
    const consultsAt = async () => (await till.get(SaleStorageService).getPosSale(target))!.table_consults;
    // Only the origin can't be stored, so the first try has to be undone. Bill 77 must then be
    // gone from table 7 as well, or an invoice there would name a bill whose tea is still on table
    // 4.
    tills.control.refuse(keyOf(shown), 500);
    await expect(till.get(SaleTransferService).transferSale(shown, 7)).rejects.toBeInstanceOf(Cancelled);
    tills.control.restore();
    expect(await consultsAt()).toEqual([55]);
    // The failed try leaves its alerts open; they are read before the second try, which then joins
    // 77 to the 55 already there.
    while (till.alert) till.answer();
    await till.get(SaleTransferService).transferSale(shown, 7);
    expect(await consultsAt()).toEqual([55, 77]);
  });

  // The two shares hold one tea each, while both teas move to table 5. `sale` was read before the
  // split, so the transfer has to find the shares in the station's list and not in what it was
  // given.
  it('leaves no shares behind that the next guests, or nobody, would pay', async () => {
    const people = { provide: SalePromptsService, useValue: { askNumberOfSeatsModal: async () => 2 } };
    const till = await tills.terrace([taking([2, 'TEA']), people]);
    const sale = await tableWith(till, 3, [2, 'TEA', 1]);
    await till.get(SaleRestService).splitSale(sale);
    await till.get(SaleTransferService).transferSale(sale, 5);
    expect(tables()).toEqual(['5: 2 TEA']);
  });

  it('takes a dish along that was ordered for a part whose payment was refused', async () => {
    const till = await tills.terrace([taking([1, 'SOUP'])]);
    const table = await tableWith(till, 3, [2, 'SOUP', 3]);
    const sale = await till.get(SaleService).changePosSale(table, ({ details: [soup], ...newest }) => ({
      ...newest,
      is_pre_payment: true,
      details: [withIdentity({ ...soup!, order: true, order_number: '0007' })],
    }));
    // Built by hand, because `ordered_as` has to match the order number of the soup on the table:
    // that match makes `dropOrderOf` take the order back before the part is removed. The operator
    // has chosen his line before that happens, which is why the choice goes through `afterParts`.
    // One of the two soups must still arrive.
    const part = till.get(SaleRestService).newSalePartial(sale);
    await till.get(SaleService).setPosSale({ ...part, details: sale.details, ordered_as: '0007' });
    await till.get(SaleTransferService).transferSale(sale, 5);
    expect(tables()).toEqual(['3: 1 SOUP', '5: 1 SOUP']);
  });

  it('goes to the table with that number, even where another one is called so', async () => {
    const other = tills.control.world
      .company('FAROIS')!
      .tables.tables.find((table) => table.table_number === 2);
    // Table 2 is now labelled with the number of another table. A lookup by description would send
    // the tea there.
    other!.description = '5';
    const till = await tills.terrace([taking([1, 'TEA'])]);
    await till.get(SaleTransferService).transferSale(await tableWith(till, 3, [1, 'TEA', 1]), 5);
    expect(tables()).toEqual(['5: 1 TEA']);
  });

  it('closes the table that is left empty, and keeps its dishes on the kitchen display', async () => {
    const till = await tills.terrace([taking([2, 'SOUP'])]);
    const table = await tableWith(till, 3, [2, 'SOUP', 3]);
    const sale = await till.get(SaleService).changePosSale(table, (newest) => {
      // The kitchen order is made from the very line that stands on the table, identity included.
      // After the move it must name the receiving sale and table 5, with both soups still on it,
      // though the sale it came from is closed.
      const soup = withIdentity({ ...newest.details[0]!, order: true, order_number: '0001' });
      return { ...newest, details: [soup], orders_kds: [aKdsOrder(soup)] };
    });
    const target = await till.get(SaleTransferService).transferSale(sale!, 5);
    expect(tables()).toEqual(['5: 2 SOUP']);
    expect(target.orders_kds).toMatchObject([
      { sale_guid: target.guid, table_number: 5, details: [{ quantity: 2 }] },
    ]);
  });

  // `refuseToLose` gets the table together with its parts, so a doubt about either stops the
  // transfer. It is asked before the lines are chosen and before any part is removed, hence
  // nothing may differ from `before`.
  it.each(['table', 'part of it'])('keeps all lines where a %s may be paid already', async (paid) => {
    const till = await tills.terrace([taking([1, 'TEA'])]);
    const sale = await tableWith(till, 3, [2, 'TEA', 1]);
    const sent = paid === 'table' ? sale : await till.get(SaleRestService).partialSale(sale);
    await till.get(SentSalesService).remember(sent);
    const before = tables();
    const transfer = till.get(SaleTransferService).transferSale(sale, 5);
    await vi.waitFor(() => expect(till.alert).toBe('O Documento Pode Já Existir!'));
    till.answer();
    await expect(transfer).rejects.toBeInstanceOf(Cancelled);
    expect(tables()).toEqual(before);
  });

  it('leaves a table alone that another terminal is working on', async () => {
    const [till, other] = [await tills.terrace([taking([1, 'TEA'])]), await tills.reception()];
    const sale = await tableWith(till, 3, [1, 'TEA', 1]);
    // The lock is not given back during the case. `saleAt` meets it after the lines were chosen,
    // but before any of them moves.
    await other.get(SaleLocksService).acquirePosSale(await tableWith(other, 5, [1, 'WINE', 4]));
    const transfer = till.get(SaleTransferService).transferSale(sale, 5);
    await vi.waitFor(() => expect(till.alert).toBe('A Mesa #5 está bloqueada!'));
    till.answer();
    await expect(transfer).rejects.toBeInstanceOf(Cancelled);
    expect(tables()).toEqual(['3: 1 TEA', '5: 1 WINE']);
  });

  it.each([
    { does: 'adds wine', teas: 2, end: ['3: 1 WINE', '5: 2 TEA'] },
    { does: 'takes one of them off for wine', teas: 1, end: ['3: 1 TEA, 1 WINE'] },
    { does: 'takes them off for wine', teas: 0, end: ['3: 1 WINE'] },
  ])('leaves each on one table when another terminal $does in the same moment', async ({ teas, end }) => {
    const till = await tills.terrace([taking([2, 'TEA'])]);
    const sale = await tableWith(till, 3, [2, 'TEA', 1]);
    const { sales } = tills.control.station();
    // Bound before the spy is set, so it reaches the real method from inside the replacement.
    const save = sales.save.bind(sales);
    // Slips a colleague's change in just before the origin is stored. The first save of that sale
    // restores the real method, writes the colleague's version, then lets the till's own save
    // follow, which by now rests on an older state. With both teas still there the move holds;
    // with one or none left it is given up, and table 5 must not keep teas that nobody ordered
    // twice.
    vi.spyOn(sales, 'save').mockImplementation((key, ...body) => {
      if (key.endsWith(sale.guid)) {
        vi.mocked(sales.save).mockRestore();
        const stored = sales.get(key)!;
        const left = stored.details.map((line) => ({ ...line, base_qty: teas }));
        const details = [...left, aLine({ code: 'WINE' })].filter(({ base_qty }) => base_qty > 0);
        save(key, { ...stored, details }, new Date());
      }
      return save(key, ...body);
    });
    await till.get(SaleTransferService).transferSale(sale, 5).catch(dropCancelled);
    expect(tables()).toEqual(end);
  });

  it('meets there whoever opens the same table in the same moment', async () => {
    const [till, other] = [await tills.terrace([taking([1, 'TEA'])]), await tills.reception()];
    const sale = await tableWith(till, 3, [2, 'TEA', 1]);
    const table = other.get(Settings).getRestTable('5');
    // Either till may be first to open table 5. Whoever comes second has to join that sale: two
    // sales numbered 5 would show up as two entries.
    await Promise.all([
      till.get(SaleTransferService).transferSale(sale, 5),
      other.get(SaleService).newPosSale({ table, save: true, skipSeats: true }),
    ]);
    expect(tables().sort()).toEqual(['3: 1 TEA', '5: 1 TEA']);
  });

  it('takes them back when they can not leave their own', async () => {
    const till = await tills.terrace([taking([1, 'TEA'])]);
    const sale = await tableWith(till, 3, [2, 'TEA', 1]);
    // Table 5 can be opened and stored, but the tea can't leave table 3. Both the tea and the
    // newly opened table have to go again, and no record of unfinished work may stay in the
    // preferences.
    tills.control.refuse(keyOf(sale), 500);
    await expect(till.get(SaleTransferService).transferSale(sale, 5)).rejects.toBeInstanceOf(Cancelled);
    expect(tables()).toEqual(['3: 2 TEA']);
    expect(till.alert).toBe('Transferência de Mesa Cancelada!');
    const { keys } = await Preferences.keys();
    expect(keys.filter((key) => key.includes('unfinished'))).toEqual([]);
  });
});

describe('paying a table in parts', () => {
  it('keeps every line on it until its part is paid', async () => {
    const till = await tills.terrace([taking([2, 'TEA'])]);
    const rest = till.get(SaleRestService);
    const sale = await tableWith(till, 3, [5, 'TEA', 1]);
    const partial = await rest.partialSale(sale);
    expect(tables()).toEqual(['3: 5 TEA', '3(Parcial): 2 TEA']);
    await rest.takePaidPartOffTable(partial);
    expect(tables()).toEqual(['3: 3 TEA']);
  });

  it('has the kitchen cook on what somebody may have paid for, though the answer was lost', async () => {
    const till = await tills.terrace([taking([2, 'TEA'])]);
    const sale = await tableWith(till, 3, [5, 'TEA', 1]);
    const part = await till.get(SaleRestService).partialSale(sale);
    await till.get(SentSalesService).remember(part);
    const annulled = till.get(SaleOrdersService).annulDetails(sale, sale.details);
    // The expectation is attached before the alert is answered, so the rejection has a handler the
    // moment it comes.
    const refused = expect(annulled).rejects.toBeInstanceOf(Cancelled);
    await vi.waitFor(() => expect(till.alert).toBe('O Documento Pode Já Existir!'));
    till.answer();
    await refused;
    expect(tables()).toEqual(['3: 5 TEA', '3(Parcial): 2 TEA']);
  });

  // The soup stands on the table and in the part. Annulling it on the table alone would leave a
  // part that still charges 5 for it.
  it('leaves no share behind that asks for what the kitchen has taken back', async () => {
    const till = await tills.terrace([taking([1, 'SOUP'])]);
    const sale = await tableWith(till, 3, [1, 'SOUP', 5], [1, 'TEA', 1]);
    const ordered = await till.get(SaleOrdersService).processSaleOrders(sale);
    await till.get(SaleRestService).partialSale(ordered);
    await till.get(SaleOrdersService).annulDetails(ordered, [ordered.details[0]!]);
    expect(tables()).toEqual(['3: 1 TEA']);
  });

  it('closes the table with its last part', async () => {
    const till = await tills.terrace([taking([2, 'TEA'])]);
    const rest = till.get(SaleRestService);
    await rest.takePaidPartOffTable(await rest.partialSale(await tableWith(till, 3, [2, 'TEA', 1])));
    expect(tables()).toEqual([]);
  });

  it('takes a paid part off at once where the master station was only away for a moment', async () => {
    const till = await tills.terrace([taking([2, 'TEA'])]);
    const rest = till.get(SaleRestService);
    const partial = await rest.partialSale(await tableWith(till, 3, [5, 'TEA', 1]));
    // The first attempt gets no answer. `takePaidPartOffTable` then waits for the connection and
    // tries once more, so the operator is told nothing and the table goes from 5 teas to 3.
    tills.control.setMood('off');
    const taken = rest.takePaidPartOffTable(partial);
    await delay(1500);
    tills.control.setMood('awake');
    await taken;
    expect([till.alert, tables()]).toEqual([undefined, ['3: 3 TEA']]);
  });

  it.each([
    ['stored', (sale: PosSale) => keyOf(sale)],
    ['read', () => 'agent/pos_sales'],
  ])('says what was paid when the table can not be %s, and takes it off later, once', async (_what, path) => {
    const till = await tills.terrace([taking([2, 'TEA'])]);
    const rest = till.get(SaleRestService);
    const sale = await tableWith(till, 3, [5, 'TEA', 1]);
    const partial = await rest.partialSale(sale);
    tills.control.refuse(path(sale), 500);
    await rest.takePaidPartOffTable(partial);
    // A table that can't be stored raises an alert of its own first; a list that can't be read
    // does not.
    if (till.alert === 'Erro ao Gravar Mesa!') till.answer();
    expect(till.alert).toBe('Artigos Pagos Continuam na Conta!');
    till.answer();
    tills.control.restore();
    await vi.waitFor(() => expect(till.alert).toBe('Artigos Pagos Retirados da Conta!'), 5000);
    // The same part again, though it was taken off in the meantime. The save mark with its guid
    // stops a second subtraction: 3 teas remain, not 1.
    await rest.takePaidPartOffTable(partial);
    expect(tables()[0]).toBe('3: 3 TEA');
  });

  it('takes nothing off the bill of the next guests', async () => {
    const till = await tills.terrace([taking([2, 'TEA'])]);
    const sale = await tableWith(till, 3, [5, 'TEA', 1]);
    const partial = await till.get(SaleRestService).partialSale(sale);
    await till.get(SaleStorageService).removePosSale(sale);
    // Gives the next sale a different `created`. A part belongs to a table only when number and
    // `created` both match; by number alone, the new guests' 4 teas would drop to 2.
    await delay(60_000);
    await tableWith(till, 3, [4, 'TEA', 1]);
    await till.get(SaleRestService).takePaidPartOffTable(partial);
    expect(tables()).toContain('3: 4 TEA');
    expect(till.alert).toBe('Artigos Pagos Já Não Estavam na Conta!');
  });

  it('keeps a paid part in sight of the others until its table is without it', async () => {
    const till = await tills.terrace([taking([2, 'TEA'])]);
    const partial = await till.get(SaleRestService).partialSale(await tableWith(till, 3, [5, 'TEA', 1]));
    // Only the guid is noted as finalized here; the table still has all 5 teas. Reading the list
    // must not clear the part away yet, and the delay gives a removal in the background time to
    // show.
    await till.get(SaleStorageService).rememberFinalizedPosSale(partial.guid);
    await till.get(SaleStorageService).getPosSales({ withPartials: true });
    await delay(1000);
    expect(tables()).toEqual(['3: 5 TEA', '3(Parcial): 2 TEA']);
  });

  it('does not call the whole table paid when the master station goes away after the document', async () => {
    const till = await tills.terrace([taking([2, 'TEA'])]);
    const partial = await till.get(SaleRestService).partialSale(await tableWith(till, 3, [5, 'TEA', 1]));
    await till.get(SaleStorageService).rememberFinalizedPosSale(partial.guid);
    // The part is invoiced but can't be removed now. The alert has to speak of the partial
    // payment, as 3 of the 5 teas are still unpaid.
    tills.control.setMood('off');
    await till.get(SaleStorageService).removeFinalizedPosSale(partial);
    expect(till.alert).toBe('O Pagamento Parcial da Mesa #3 já está Facturado!');
  });

  it('deals no share when another can not be stored: its dishes would never be asked for', async () => {
    const till = await tills.terrace([
      { provide: SalePromptsService, useValue: { askNumberOfSeatsModal: async () => 2 } },
    ]);
    const sale = await tableWith(till, 3, [2, 'SOUP', 5]);
    const { sales } = tills.control.station();
    const save = sales.save.bind(sales);
    const refuse = () => {
      throw new Refusal(500);
    };
    // The first share is stored and every later save is refused. `split` then has to remove the
    // share it has, or one soup would be in no share at all.
    vi.spyOn(sales, 'save').mockImplementationOnce(save).mockImplementation(refuse);
    await expect(till.get(SaleRestService).splitSale(sale)).rejects.toBeInstanceOf(Cancelled);
    expect(tables()).toEqual(['3: 2 SOUP']);
  });

  it('deals it to the people who sit there, anew each time', async () => {
    const till = await tills.terrace([
      { provide: SalePromptsService, useValue: { askNumberOfSeatsModal: async () => 2 } },
    ]);
    const rest = till.get(SaleRestService);
    const sale = await tableWith(till, 3, [3, 'SOUP', 5], [1, 'FISH', 9]);
    await rest.splitSale(sale);
    // Four units for two people, dealt as whole units: two each, and the soups of the second share
    // stay separate lines. Splitting again first removes the old shares, so there are two
    // afterwards and not four.
    const shares = ['3(1/2): 1 FISH, 1 SOUP', '3(2/2): 1 SOUP, 1 SOUP'];
    expect(tables()).toEqual(['3: 3 SOUP, 1 FISH', ...shares]);
    await rest.splitSale(sale);
    expect(tables()).toEqual(['3: 3 SOUP, 1 FISH', ...shares]);
  });
});
