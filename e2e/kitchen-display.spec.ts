/*
 * Plays waiters at their tills and a cook at a display against one simulated cloud, and checks
 * that what happens at the tables shows on the cook's cards. The hook before the tests sends the
 * orders of the section `cozinha` to the display. A test then orders something and finds its card
 * by number, 0001 for the first order and 0002 for the second, so a step moved or left out changes
 * what later ones find.
 */
import { countBeeps } from './beeps.ts';
import { expect, test } from './fixtures.ts';
import type { Till } from './till.ts';

const company = 'FAROIS';
const SOUP = /^Sopa do Dia/;

test.beforeEach(({ cloud }) => {
  cloud.change({
    company,
    config: { app_ask_session_till_open_value: false, pos_use_order_numbers: true, pos_use_orders_kds: true },
  });
  const { order_sections, zone_printers } = cloud.world.company(company)!.tables;
  const kitchen = order_sections.find(({ code }) => code === 'cozinha');
  // Sets the flag both ways: a printer of another section loses it if it had it before.
  for (const printer of zone_printers) printer.use_kds = printer.order_printer_type === kitchen?.id;
});

async function openTables(waiter: Till, till: string): Promise<void> {
  await waiter.openSignedIn({ company, till });
  await waiter.goToTables();
}

async function openDisplay(kitchen: Till): Promise<void> {
  await kitchen.openSignedIn({ company, till: 'R3' });
  await kitchen.press('Ir para Monitor KDS');
}

/** The display reads the orders again by itself; whoever can't wait touches it. */
async function expectCard(kitchen: Till, number: string, text: RegExp): Promise<void> {
  // Touch and look are repeated together. The look gives up after half a second, so that a card
  // that isn't there yet leads to another touch instead of one long wait.
  await expect(async () => {
    await kitchen.press(/^Em Curso/);
    await expect(kitchen.card(number)).toHaveText(text, { timeout: 500 });
  }).toPass();
}

test('the kitchen follows each dish from the table to its end, also when that is paid or moved meanwhile', async ({
  till,
  colleague,
  kitchen,
  cloud,
}) => {
  // 11 characters and 489 more make a message of 500, which has to arrive on the card uncut.
  const plea = `Sem glúten ${'x'.repeat(489)}`;
  await openTables(till, 'R1');
  await openTables(colleague, 'R2');
  await openDisplay(kitchen);
  await expect(kitchen.text('Não existem pedidos em curso')).toBeVisible();

  await till.press(/^3/);
  await till.press(SOUP);
  await till.press(SOUP);
  await till.press(/^Café(?! Duplo)/);
  await till.press('Pedir');
  // Two touches on the soup make one row of 2. Just white space may stand between the table, the
  // number, the dish and the word after it, so a coffee among them would fail.
  await expectCard(kitchen, '0001', /Mesa #3\s*2\s*Sopa do Dia\s*Definir/);
  await colleague.press(/^4/);
  await colleague.press(SOUP);
  await colleague.lines.first().click();
  await colleague.press('Mensagens');
  await colleague.press('Outra Mensagem');
  await colleague.dialog.getByRole('textbox').fill(plea);
  await colleague.press('Guardar');
  await colleague.press('Confirmar');
  await colleague.press('Pedir');
  await expectCard(kitchen, '0002', /Mesa #4\s*1\s*Sopa do Dia/);
  await expect(kitchen.card('0002')).toContainText(plea);

  // A waiter is at the table: what the cook has done waits until he has left it.
  const waits = kitchen.card('0001').getByText('À espera da mesa...');
  await kitchen.card('0001').getByRole('button', { name: '2 Sopa do Dia' }).click();
  await expect(waits).toBeVisible();

  await till.lines.first().click();
  await till.press('Menos');
  // Of 2 soups 1 is left: the old row stays, marked as cancelled, and the rest follows in a row of
  // its own.
  await expectCard(kitchen, '0001', /2\s*Sopa do Dia\s*Anulado\s*1\s*Sopa do Dia\s*Marcar/);

  await colleague.press('Mesas');
  await colleague.press('Transferir');
  await colleague.press(/^4/);
  await colleague.press(/^5/);
  await colleague.dialog.getByRole('button', { name: /Sopa do Dia/ }).click();
  await colleague.press('Confirmar');
  // The order keeps its number while its dish moves from table 4 to table 5.
  await expectCard(kitchen, '0002', /Mesa #5\s*1\s*Sopa do Dia/);

  // The guests pay while their soup is still on the stove, and somebody pulls the display's plug.
  await till.press('Pagar');
  await till.press('Dinheiro');
  await till.press('Fechar Conta');
  await till.expectFinished(/Finalizada com Sucesso!/);
  await expect(waits).toBeHidden();
  await kitchen.open();
  await kitchen.press('Ir para Monitor KDS');
  await kitchen.press('Marcar como Concluído!');
  // The pattern ends before the exclamation mark, so it can't match the key that was pressed
  // first.
  await kitchen.press(/^Marcar como Concluído$/);
  await expect(kitchen.card('0001')).toBeHidden();
  await expect(kitchen.card('0002')).toBeVisible();
  // Read once, at the very end, so that it covers the orders, the cancellation and the move: none
  // of them put the soup on paper.
  expect(cloud.station().papers().join()).not.toContain('Sopa');
});

test('a display whose master station goes away says so, keeps what it shows and goes on by itself', async ({
  till,
  kitchen,
  cloud,
}) => {
  await openTables(till, 'R1');
  await till.press(/^3/);
  await till.press(SOUP);
  await till.press('Pedir');
  await kitchen.setClock(cloud.world.now().toISOString());
  await openDisplay(kitchen);
  await expectCard(kitchen, '0001', /Sopa do Dia/);
  cloud.setMood('off');
  await kitchen.pass(15_000);
  await expect(kitchen.text('Erro de Ligação ao Posto Principal!')).toBeVisible();
  await expect(kitchen.card('0001')).toBeVisible();
  cloud.setMood('awake');
  // No touch here, unlike in expectCard: the display has to find the station again by itself.
  await kitchen.pass(15_000);
  await expect(kitchen.text('Erro de Ligação ao Posto Principal!')).toBeHidden();

  // In the morning it is switched on before the master station.
  cloud.setMood('off');
  await kitchen.open();
  await kitchen.press('Ir para Monitor KDS');
  await expect(kitchen.text('Erro de Ligação ao Posto Principal!')).toBeVisible();
  cloud.setMood('awake');
  await kitchen.pass(15_000);
  await expect(kitchen.card('0001')).toBeVisible();

  // Whoever stands at a till may look too, and comes back to his tables.
  await till.press('Mesas');
  await till.press('Monitor KDS');
  await expect(till.card('0001')).toBeVisible();
  await till.press('Fechar');
  await expect(till.card('0001')).toBeHidden();
});

test('the kitchen hears of a new order, also when another one is finished in the same moment', async ({
  till,
  kitchen,
  cloud,
}) => {
  cloud.change({ company, terminal: { pos_use_layout_kds_beep_on_new_order: true } });
  // Counts from before the display opens, so that a beep for the order already waiting there would
  // be noticed.
  const beeps = await countBeeps(kitchen.page);
  const order = async (table: RegExp) => {
    await till.press(table);
    await till.press(SOUP);
    await till.press('Pedir');
    await expect(till.key('Anular')).toBeVisible();
    await till.press('Mesas');
  };
  await openTables(till, 'R1');
  await order(/^3/);
  await openDisplay(kitchen);
  await kitchen.card('0001').getByRole('button', { name: '1 Sopa do Dia' }).click();
  await expect(kitchen.key('Marcar como Concluído!')).toBeVisible();
  expect(await beeps()).toBe(0);
  await order(/^4/);
  // The cards go from 1 to 2 and back to 1. A display that compared just their number could miss
  // the new order.
  await kitchen.press('Marcar como Concluído!');
  await kitchen.press(/^Marcar como Concluído$/);
  await expect.poll(beeps).toBeGreaterThan(0);
});
