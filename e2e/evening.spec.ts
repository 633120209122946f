/*
 * Plays one evening with three waiters' tills and a kitchen display, and keeps a `TablesBook`
 * beside them as the expected state. The steps act on the screens, enter the same change in the
 * book, and compare it with the station's open sales and the soups on display. They build on each
 * other: tables that were moved, joined or paid stay so, and the steps can't be reordered. At the
 * end the book is held against stored documents, printed orders and the takings of the three
 * tills.
 */
import type { PosSale } from '../src/app/core/records/sale.model.ts';
import type { Control } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';
import { DISHES, type Dish, dishesOf, TablesBook, unitsOf } from './tables-book.ts';
import type { Till } from './till.ts';

const company = 'FAROIS';
/** For a longer look: `BY_HAND=38 npx playwright test evening` has the waiters serve every table themselves. */
const BY_HAND = Number(process.env['BY_HAND'] ?? 9);
const TABLES = Array.from({ length: 40 }, (_, index) => index + 1);
/** Nobody sits there at first. */
const FREE = [39, 40];
const MENU = Object.keys(DISHES) as Dish[];
/**
 * Two neighbouring dishes, wrapping round after the fourth: table 6 gets MENU[2] and MENU[3],
 * table 7 gets MENU[3] and MENU[0]. DISHES therefore needs at least four entries.
 */
const wishesAt = (table: number): Dish[] => [MENU[table % 4]!, MENU[(table + 1) % 4]!];

test('an evening at forty tables: every dish is cooked once, and paid once', async ({
  till,
  colleague,
  tablet,
  kitchen,
  cloud,
}) => {
  test.setTimeout(600_000);
  const book = new TablesBook();
  const waiters = [till, colleague, tablet];
  // With nine served by hand, tables 1 to 9 are served, 10 to 38 are seated, and 39 and 40 stay
  // free.
  const [served, seated] = [TABLES.slice(0, BY_HAND), TABLES.slice(BY_HAND, -FREE.length)];
  furnish(cloud);
  const expectBook = () => expect.poll(() => TablesBook.read(openTables(cloud))).toEqual(book.tables());
  const expectCards = () => {
    // Those who sat first order with their bill.
    const hasOrdered = (table: number) => !seated.includes(table) || !book.at(table).length;
    return expectOnDisplay(kitchen, book.tablesWith('SOPA').filter(hasOrdered));
  };

  await test.step('most guests sit already', async () => {
    for (const table of seated) book.serve(table, ...wishesAt(table));
    const sales = seated.map((number) => ({ number, lines: unitsOf(book.at(number)) }));
    await tablet.playDevice('tablet');
    for (const who of [...waiters, kitchen]) await who.setClock(cloud.world.now().toISOString());
    // Loads the seated tables' sales, so this till starts before the others open.
    await till.startWith({ company, till: 'R1', sales });
    await colleague.openSignedIn({ company, till: 'R2' });
    await tablet.openSignedIn({ company, till: 'R4' });
    await kitchen.openSignedIn({ company, till: 'R3' });
    await kitchen.press('Ir para Monitor KDS');
    await Promise.all(waiters.map(goToTables));
  });

  await test.step('three waiters serve the others', async () => {
    const serveTheirs = async (waiter: Till, place: number) => {
      // The remainder shares out the tables without overlap: the till gets 3, 6 and 9, the
      // colleague 1, 4 and 7, the tablet 2, 5 and 8.
      for (const table of served.filter((table) => table % waiters.length === place)) {
        await order(waiter, table, wishesAt(table));
        book.serve(table, ...wishesAt(table));
      }
    };
    await Promise.all(waiters.map(serveTheirs));
    await expectBook();
    await expectCards();
  });

  await test.step('one wants his soup without salt, another none at all', async () => {
    await enter(till, 4);
    await till.tile(DISHES.SOPA.tile).click();
    // The click needs exactly one match, so table 4 must not have had a soup before this one.
    await till.lines.filter({ hasText: 'Sopa' }).click();
    await till.press('Mensagens');
    await till.press('Outra Mensagem');
    await till.dialog.getByRole('textbox').fill('Sem sal');
    await till.press('Guardar');
    await till.press('Confirmar');
    await till.press('Pedir');
    await expect(till.key('Anular')).toBeVisible();
    await till.press('Mesas');
    book.serve(4, 'SOPA');

    await enter(colleague, 2);
    await colleague.lines.filter({ hasText: 'Sopa' }).click();
    // Nothing is ordered afterwards: taking the soup off and leaving the table has to be enough
    // for the kitchen to learn of it.
    await colleague.press('Menos');
    await colleague.press('Mesas');
    book.takeBack(2, 'SOPA');
    await expectBook();
    await expectCards();
    await expect(kitchen.page.locator('component-kds-card').filter({ hasText: 'Sem sal' })).toHaveCount(1);
  });

  await test.step('a table moves to a free one, another joins its friends', async () => {
    await move(till, 1, 40);
    book.move(1, 40);
    // Table 6 is taken already, so the orders merge: MENU[1] and MENU[2] from table 5 join MENU[2]
    // and MENU[3], and one dish stands there twice.
    await move(colleague, 5, 6);
    book.move(5, 6);
    await expectBook();
    await expectCards();
  });

  await test.step('the master station goes away for a minute', async () => {
    await enter(till, 3);
    await enter(tablet, 7);
    // Switched off only after both have entered their tables, so the failure hits them in the
    // middle of an order.
    cloud.setMood('off');
    await till.tile(DISHES.CAFE.tile).click();
    await expect(till.alert('Erro ao Gravar Mesa!')).toBeVisible();
    await tablet.tile(DISHES.CAFE.tile).click();
    await tablet.press('Pedir');
    await expect(tablet.page.getByRole('alertdialog')).toBeVisible();
    for (const who of [...waiters, kitchen]) await who.pass(60_000);
    await expect(colleague.text('O Posto Principal não responde')).toBeVisible();
    await expect(kitchen.text('Erro de Ligação ao Posto Principal!')).toBeVisible();

    cloud.setMood('awake');
    await till.press('Voltar para Mesas');
    await enter(till, 3);
    // The till's failed coffee is entered anew, whereas the tablet below only repeats the order it
    // still holds. Either way one coffee is added per table, as the book says.
    await till.tile(DISHES.CAFE.tile).click();
    await till.press('Pedir');
    await expect(till.key('Anular')).toBeVisible();
    await till.press('Mesas');
    await tablet.press(/Compreendi/);
    await tablet.press('Pedir');
    await expect(tablet.key('Anular')).toBeVisible();
    await tablet.press('Mesas');
    for (const table of [3, 7]) book.serve(table, 'CAFE');
    await expectBook();
  });

  await test.step('a bill is split by people, and one paid in parts', async () => {
    await split(till, 6, 'Dividir por Nº de Pessoas');
    await till.dialog.getByRole('button', { name: '2', exact: true }).click();
    await till.press('Confirmar');
    await payInCash(till);
    // Two people mean two payments, but the book closes the table once, with the whole amount for
    // R1.
    await payInCash(till);
    book.pay(6, 'R1');

    await split(colleague, 7, 'Conta Parcial');
    await colleague.dialog
      .getByRole('button', { name: /^1.*Café/ })
      .first()
      .click();
    await colleague.press('Confirmar');
    await payInCash(colleague);
    await colleague.press('Passar Tudo');
    await colleague.press('Confirmar');
    await payInCash(colleague);
    book.pay(7, 'R2');
    await expectBook();
  });

  await test.step('everybody else pays', async () => {
    // Gives the tablet takings of its own, which the last step compares for R4.
    await enter(tablet, 3);
    await tablet.press('Acções');
    await tablet.press('Pagar');
    await payInCash(tablet);
    book.pay(3, 'R4');
    // A fixed list taken before anyone pays, because paying changes the book while both waiters
    // are at work.
    const open = Object.keys(book.tables()).map(Number);
    const payAll = async (waiter: Till, place: number) => {
      // Shares by position in the list and not by table number: of 2, 4 and 8 the till gets 2 and
      // 8, the colleague 4.
      for (const number of open.filter((_, index) => index % 2 === place)) {
        await enter(waiter, number);
        await waiter.press('Pagar');
        await payInCash(waiter);
        book.pay(number, ['R1', 'R2'][place]!);
      }
    };
    await Promise.all([till, colleague].map(payAll));
    await expectBook();
  });

  await test.step('the books agree', async () => {
    // Only documents whose guid was sent during this evening count, so others in the company's
    // tables don't disturb the sums.
    const sent = cloud.requests('sale/new').map(({ body }) => (body as PosSale).guid);
    const { documents } = cloud.world.company(company)!.tables;
    const sold = unitsOf(
      dishesOf(documents.flatMap(({ guid, details }) => (sent.includes(guid) ? details : []))),
    );
    const printed = cloud.station().papers().join('\n');
    for (const dish of MENU) {
      const served = book.tablesWith(dish).length;
      expect(sold[dish], dish).toBe(served);
      // Units may be negative, so a dish ordered and then taken back adds up to zero. The `m` flag
      // lets the pattern begin at each line of the joined papers.
      const onPaper = [...printed.matchAll(new RegExp(`^(-?\\d+) ${DISHES[dish].name}`, 'gm'))];
      const ordered = onPaper.reduce((sum, [, units]) => sum + Number(units), 0);
      // Soup goes to the display, so none may be on paper; every other dish must be printed as
      // often as it was served.
      expect(ordered, `${dish} on paper`).toBe(dish === 'SOPA' ? 0 : served);
    }
    await expectCards();
    for (const [waiter, code] of [
      [till, 'R1'],
      [colleague, 'R2'],
      [tablet, 'R4'],
    ] as const) {
      await waiter.open();
      await waiter.press(/Tiago Freitas/);
      // The master station first sends what waits, and the dialog that shows it would take the touch.
      if (code === 'R1') await expect(waiter.key('Sincronização: Concluída')).toBeVisible();
      await waiter.press(/^Caixa$/);
      // The book counts in cents: 1250 becomes 12.50 and then 12,50 as on the screen.
      const amount = (book.takenAt(code) / 100).toFixed(2).replace('.', ',');
      await expect(waiter.page.locator('app-tills-pos-details .tk-figure')).toHaveText(`${amount} €`);
    }
  });
});

/** Forty tables in one room. The kitchen reads its orders on a display, everybody else on paper. */
function furnish(cloud: Control): void {
  cloud.change({
    company,
    config: {
      app_ask_session_till_open_value: false,
      pos_use_order_numbers: true,
      pos_use_orders_kds: true,
      // Nobody touches a till while the master station is away.
      pos_unbind_salesman_after_timeout: 600,
    },
    terminal: { mobile_favourites: MENU, pos_use_layout_kds_items_per_list: 16 },
  });
  const { zones, tables, order_sections, zone_printers } = cloud.world.company(company)!.tables;
  zones.splice(1);
  zones[0]!.table_number_range_max = TABLES.length;
  const [model] = tables;
  // The first table serves as the pattern for all forty. `splice` refills the same array, so
  // whoever holds it sees the new tables.
  tables.splice(0, tables.length, ...TABLES.map((id) => ({ ...model!, id, table_number: id })));
  const kitchen = order_sections.find(({ code }) => code === 'cozinha')!.id;
  // Sets the flag both ways: printers of the kitchen section go to the display, the rest stay on
  // paper.
  for (const printer of zone_printers) printer.use_kds = printer.order_printer_type === kitchen;
}

/**
 * Parts of a split bill are left out, since the book knows only whole tables.
 */
const openTables = (cloud: Control): PosSale[] =>
  (Object.values(cloud.station().sales.all()) as PosSale[]).filter(({ is_partial }) => !is_partial);

async function goToTables(waiter: Till): Promise<void> {
  await waiter.goToTables();
  await expect(table(waiter, 1)).toBeVisible();
}

/**
 * The lookahead keeps table 4 from matching 40, and table 1 from matching 10 to 19.
 */
const table = (waiter: Till, number: number) => waiter.key(new RegExp(`^${number}(?!\\d)`));

async function enter(waiter: Till, number: number): Promise<void> {
  // Works only from the view of the tables, so callers go back there when they are done.
  await table(waiter, number).click();
  await expect(waiter.tile(DISHES.CAFE.tile)).toBeVisible();
}

async function order(waiter: Till, number: number, dishes: readonly Dish[]): Promise<void> {
  await enter(waiter, number);
  for (const dish of dishes) await waiter.tile(DISHES[dish].tile).click();
  await waiter.press('Pedir');
  // The key shows that the order went through; only then is the table left.
  await expect(waiter.key('Anular')).toBeVisible();
  await waiter.press('Mesas');
}

async function move(waiter: Till, from: number, to: number): Promise<void> {
  await waiter.press('Transferir');
  await table(waiter, from).click();
  await table(waiter, to).click();
  await waiter.press('Passar Tudo');
  await waiter.press('Confirmar');
}

/**
 * Stops once the way of splitting is chosen; the caller picks the parts and pays.
 */
async function split(waiter: Till, number: number, how: string): Promise<void> {
  await waiter.press('Dividir');
  await table(waiter, number).click();
  await waiter.press(how);
}

async function payInCash(waiter: Till): Promise<void> {
  await waiter.payment.getByRole('button', { name: /^Dinheiro/ }).click();
  await waiter.press('Fechar Conta');
  await waiter.press('Continuar');
}

/** Each table once for each of its soups. The display reads them again by itself; whoever can't wait touches it. */
async function expectOnDisplay(kitchen: Till, soups: readonly number[]): Promise<void> {
  const shown = () =>
    kitchen.page.locator('component-kds-card').evaluateAll((cards) =>
      cards.flatMap((card) => {
        const units = [...card.querySelectorAll('.line:not(.is-annulled) .quantity')];
        const sum = units.reduce((sum, { textContent }) => sum + Number(textContent), 0);
        // Repeats the table number from the heading once per unit: a card for `#7` with quantities
        // 1 and 2 gives 7, 7, 7. Annulled lines don't count.
        return Array<number>(sum).fill(Number(card.querySelector('h2')!.textContent.split('#')[1]));
      }),
    );
  const next = kitchen.key('Página Seguinte');
  await expect(async () => {
    await kitchen.press(/^Concluídos/);
    await kitchen.press(/^Em Curso/);
    const tables = await shown();
    // The cards may fill several pages, so it turns them until there is no next one.
    while (await next.isEnabled()) {
      await next.click();
      tables.push(...(await shown()));
    }
    // Without a comparator numbers sort as text, 10 before 9, which does no harm as both sides
    // sort alike. `soups` is copied because `sort` works in place.
    expect(tables.sort()).toEqual([...soups].sort());
  }).toPass({ timeout: 20_000 });
}
