/*
 * Plays long stretches of a till's life, from the opening float to the closed day, and holds the
 * printed figures against the sessions and documents of the simulated company. The first test is
 * one chain: every step leaves an empty sale for the next, and the sums at the end depend on every
 * amount before them. The others cover what goes wrong around a session: a night in which the
 * clocks change, a lost answer, a second window, and a till closed from elsewhere. Sessions are
 * looked up in the live array, where the newest one comes last.
 */
import type { Locator, Page } from '@playwright/test';
import type { Control } from '../simulator/control.ts';
import { PosLayoutMode } from '../src/app/core/enums/session.ts';
import { expect, test } from './fixtures.ts';
import { scan } from './scanner.ts';
import { Till } from './till.ts';

const WATER = '5600010000011';

test('a whole day: the float counted, fifteen sales, a supplier paid, and figures at the end that are those of the books', async ({
  page,
  till,
  cloud,
  colleague,
}) => {
  // Gives the test three times the usual timeout.
  test.slow();
  cloud.change({
    config: {
      pos_use_salesman_authentication: true,
      pos_can_close_tills_with_pending_sales: false,
      pos_can_close_tills_with_pending_sales_ignore_staff: false,
    },
    terminal: { pos_layout_mode: PosLayoutMode.touch, pos_default_sale: 1, pos_allow_quick_finalize: true },
  });

  await till.open('/login');
  await till.signIn();
  await till.identify(/João Matos/, '2222');
  await till.key('Ir para Vendas').dblclick();
  await till.press('Abrir Caixa');
  await till.press('Usar Contador de Dinheiro');
  await till.key(/^2 €/).click();
  // Thirty coins of 2 € make the float of 60,00 €.
  await page.keyboard.type('30');
  await till.press('Confirmar');
  await till.press('Definir Fundo de Maneio');
  await expect(valueInTill(page)).toHaveText('60,00 €');

  await till.goHome();
  await till.press('Ir para Vendas');
  await test.step('a coffee, paid with a note', async () => {
    await till.press(/^Café 0,90/);
    await till.press(/^Pagar$/);
    await till.payWith(/^Dinheiro/, '5');
    await till.press('Fechar Conta');
    // The change: 5,00 € less 0,90 €.
    await expect(page.locator('component-sale-finished output')).toHaveText('4,10 €');
    await till.press('Continuar');
  });
  await test.step('two waters from the scanner', async () => {
    await scan(page, WATER);
    // The same code twice must count as two units, 2,20 €, and not be dropped as a repeated
    // reading.
    await scan(page, WATER);
    await payQuickly(till, '2,20 €');
  });
  await test.step('three pastries', async () => {
    await till.press(/^Pastel de Nata/);
    // The key for the tile has added one unit already, so two more make the three at 1,30 €.
    await till.press('Mais uma unidade');
    await till.press('Mais uma unidade');
    await payQuickly(till, '3,90 €');
  });
  for (let coffee = 0; coffee < 4; coffee++) {
    await till.press(/^Café 0,90/);
    await payQuickly(till, '0,90 €');
  }

  await test.step('somebody else takes over', async () => {
    await page.locator('component-pos-sidebar button').click();
    await till.identify(/Ana Ribeiro/, '1111');
  });
  await test.step('a toast with a discount', async () => {
    await till.press(/^Tosta Mista/);
    await till.press(/^Total/);
    await till.press(/^Desconto:/);
    await till.press('Desconto em %');
    await till.press(/^1$/);
    await till.press(/^0$/);
    await till.press('Guardar');
    // The digits 1 and 0 make ten per cent. The toast costs 3,20 €, less 0,32 € is 2,88 €.
    await payQuickly(till, '2,88 €');
  });
  await test.step('half in cash, the rest by card', async () => {
    await till.press(/^Tosta Mista/);
    await till.press(/^Galão/);
    await till.press(/^Pagar$/);
    // Of 4,70 € only 2,00 € go into the drawer; the card takes the remaining 2,70 € without an
    // amount being typed.
    await till.payWith(/^Dinheiro/, '2');
    await till.press(/^Multibanco/);
    await till.press('Fechar Conta');
    await till.press('Continuar');
  });
  await test.step('an invoice with a tax number, paid by card', async () => {
    await till.press(/^Meia de Leite/);
    await till.press(/^Pagar$/);
    await till.press(/^NIF/);
    await page.keyboard.type('123456789', { delay: 50 });
    await till.press('Guardar');
    await till.press(/^Multibanco/);
    await till.press('Fechar Conta');
    await till.press('Continuar');
  });
  await test.step('a line taken back', async () => {
    await till.press(/^Café 0,90/);
    await expect(till.total).toHaveText('0,90 €');
    await till.press(/^Galão/);
    await expect(till.total).toHaveText('2,40 €');
    // Acts on the line added last: the milk coffee goes, and 0,90 € of the 2,40 € is left.
    await till.press('Menos uma unidade');
    await payQuickly(till, '0,90 €');
  });
  for (let coffee = 0; coffee < 3; coffee++) {
    await till.press(/^Café 0,90/);
    await payQuickly(till, '0,90 €');
  }

  // This coffee belongs to the session of the other till and must not show up in the figures
  // checked at the end.
  await test.step('a second till of the location sells beside it', async () => {
    await colleague.openSignedIn({ email: 'caixa@tessaro.test', till: 'CX2' });
    await colleague.identify(/Carla Nunes/, '3333');
    await colleague.press('Ir para Vendas');
    await colleague.press('Abrir Caixa');
    await colleague.press('Definir Fundo de Maneio');
    await colleague.press(/^9$/);
    await colleague.press('Confirmar');
    await colleague.goHome();
    await colleague.press('Ir para Vendas');
    await colleague.press(/^Café 0,90/);
    await colleague.press('Pagar Dinheiro');
    await colleague.press('Continuar');
  });

  await test.step('a supplier is paid, once in spite of a double tap', async () => {
    await till.goHome();
    await till.press(/^Caixa$/);
    await till.press('Movimentos de Caixas');
    await till.key('Saída de Caixa').first().dblclick();
    await till.press('Pagamento a Fornecedor');
    await till.press(/^1$/);
    await till.press(/^2$/);
    // The answer is held back, so that the second tap falls while the first request is still under
    // way.
    cloud.delay('add_till_outbound', 300);
    await till.key('Guardar').dblclick();
    await till.press(/^Imprimir Saída de Caixa$/);
    await expect.poll(() => lastPaper(cloud)).toContain('12,00');
  });

  await test.step('an open sale keeps the till open', async () => {
    await till.goHome();
    await till.press('Ir para Vendas');
    await till.press(/^Meia de Leite/);
    await expect(till.total).toHaveText('1,40 €');
    await page.locator('component-session-header-pos').getByRole('button', { name: 'Sair' }).click();
    await till.press('Fechar Caixa');
    await expect(valueInTill(page)).toBeVisible();
    await till.press('Fechar Caixa');
    await expect(till.alert('Existem Vendas Abertas!')).toBeVisible();
    await till.press('Ok, Compreendi');
    // The refusal has left both the till and its open sale as they were. The sale is paid, and
    // nothing stands in the way of closing any more.
    await payQuickly(till, '1,40 €');
  });

  await page.locator('component-session-header-pos').getByRole('button', { name: 'Sair' }).click();
  await till.press('Fechar Caixa');
  // 60,00 € float and 20,48 € of cash sales, less 12,00 € for the supplier. Of the mixed payment
  // 2,00 € count here, and of the invoice paid by card nothing.
  await expect(valueInTill(page)).toHaveText('68,48 €');
  await till.press('Fechar Caixa');
  await till.press('Fechar e Imprimir Caixa');
  await till.expectSignInForm();

  const { sessions, tables } = cloud.world.company('MARE')!;
  const [own, others] = [1, 2].map((till) => sessions.findLast(({ tillId }) => tillId === till)!);
  // The filter by session keeps out the sale of the second till, whose documents are in the same
  // table.
  const books = tables.documents.filter(({ session }) => session === own!.id);
  // Fifteen sales in the order in which they were made, and between the last two the 12,00 € paid
  // to the supplier, which is a document as well. A double tap that went through would show as a
  // second 12.
  expect(books.map(({ total }) => total)).toEqual([
    0.9, 2.2, 3.9, 0.9, 0.9, 0.9, 0.9, 2.88, 4.7, 1.4, 0.9, 0.9, 0.9, 0.9, 12, 1.4,
  ]);
  const ticket = lastPaper(cloud);
  for (const figure of [
    /Fundo de Maneio +60,00 €/,
    /Entradas +0,00 €/,
    /Saídas +-12,00 €/,
    /Vendas a Dinheiro +20,48 €/,
    /Recibos +0,00 €/,
    /TOTAL EM CAIXA +68,48 €/,
  ])
    expect(ticket).toMatch(figure);
  expect([own!.isOpen, others!.isOpen]).toEqual([false, true]);
  // Nothing of the closed session is asked for any more, which would be refused.
  expect(cloud.requests('session/').at(-1)?.path).toMatch(/^session\/\d+\/close$/);
});

test('a bar closes after midnight, in the night in which the clocks change', async ({
  till,
  cloud,
  colleague,
}) => {
  test.slow();
  // 01:40 in UTC, forty minutes after the Portuguese clocks went from one to two.
  const LATE = '2025-03-30T02:40:00+01:00';
  cloud.startWith({
    now: '2025-03-29T18:00:00Z',
    config: { app_ask_session_till_open_value: false },
    terminal: { pos_layout_mode: PosLayoutMode.touch, pos_default_sale: 1 },
  });
  const second = { email: 'caixa@tessaro.test', till: 'CX2' };
  // Both sessions are opened before the clock moves, so they belong to the 29th although
  // everything else happens on the 30th.
  cloud.signIn();
  cloud.signIn(second);
  cloud.moveClock(LATE);
  const { sessions } = cloud.world.company('MARE')!;
  // The browsers have clocks of their own, which must agree with the simulated one.
  await till.setClock(LATE);
  await colleague.setClock(LATE);
  await colleague.openSignedIn(second);
  await colleague.expectHome();
  await till.openSignedIn();
  await till.press(/^Caixa$/);

  await test.step('both days are printed', async () => {
    await till.press('Histórico de Caixas');
    await till.press('Imprimir Entre Datas');
    for (const [field, day] of [
      ['Data de Início', /29 de março/],
      ['Data de Fim', /30 de março/],
    ] as const) {
      await till.press(new RegExp(field));
      await till.press(day);
      // The dialog with both dates has a key of the same name, pressed further down; the last one
      // belongs to the calendar on top.
      await till.key('Confirmar').last().click();
      // Waits until the calendar has gone, or the next press could still land on it.
      await expect(till.key(day)).toBeHidden();
    }
    await till.press('Confirmar');
    await till.press('Em Talão');
    await expect.poll(() => lastPaper(cloud)).toContain('Sala, Caixa 2: 2025-03-29');
  });

  await test.step("the colleague's till is closed from here, and he is told", async () => {
    await till.press(/Caixa: Sala, Caixa 2.*Aberta/);
    await till.press(/^Fechar Caixa$/);
    // The closed session keeps the day on which it was opened, not that of its closing.
    await expect.poll(() => sessions.at(-1)).toMatchObject({ isOpen: false, date: '2025-03-29' });
    await colleague.press(/^Caixa$/);
    await expect(colleague.text('A sua Sessão de Caixa foi Fechada ou Expirou!')).toBeVisible();
  });

  await till.press('Consulta de Dia');
  await expect(till.text('Consulta do Dia: Data 2025-03-29')).toBeVisible();
  await till.press('Fechar Dia');
  await till.press('Fechar e Imprimir Dia');
  await till.expectSignInForm();
  expect(lastPaper(cloud)).toMatch(/^Fecho de Dia/);
  // Closing the day has closed the caller's own till too; the colleague's was closed in the step
  // before.
  expect(sessions.some(({ isOpen }) => isOpen)).toBe(false);
});

test('a till whose closing got no answer is printed from the history', async ({ till, cloud }) => {
  // After midnight the tills of the evening before stand above one that was opened since.
  const EVENING = '2025-03-29T18:00:00Z';
  cloud.startWith({ now: EVENING, config: { app_ask_session_till_open_value: false } });
  await till.setClock(EVENING);
  await till.openSignedIn();
  // Remembered before closing, because signing in again adds a newer session at the end.
  const { id } = cloud.world.company('MARE')!.sessions.at(-1)!;
  // The till is closed by the request but does not learn of it. The history below lists it as
  // closed.
  cloud.dropNextAnswer(`session/${id}/close`);
  await till.press(/^Caixa$/);
  await till.press('Fechar Caixa');
  await till.press('Fechar e Imprimir Caixa');
  await expect(till.alert('Erro ao Fechar e Imprimir Caixa')).toContainText('Histórico de Caixas');
  await till.press(/Compreendi/);
  await till.press('Iniciar Nova Sessão');
  await till.signIn();
  await till.press(/^Caixa$/);
  await till.press('Histórico de Caixas');
  await till
    .key(/^Caixa: .*Fechada/)
    .first()
    .click();
  await till.press('Ver Totais de Caixa');
  await till.press('Imprimir Caixa');
  await till.press('Em Talão');
  await expect.poll(() => lastPaper(cloud)).toContain('Resumo de Caixa');
  // The paper must come from the session whose closing got no answer, not from the one opened
  // since.
  expect(cloud.requests('session/').some(({ path }) => path === `session/${id}/print`)).toBe(true);
});

const valueInTill = (page: Page): Locator => page.locator('app-tills-pos-details .tk-figure');

/**
 * Checks the amount before paying, and then waits for an empty sale, so that the next press cannot
 * land on the old one.
 */
async function payQuickly(till: Till, amount: string): Promise<void> {
  await expect(till.total).toHaveText(amount);
  await till.press('Pagar Dinheiro');
  await till.press('Continuar');
  await expect(till.total).toHaveText('0,00 €');
}

/**
 * An empty text while nothing has been printed lets a polling test go on waiting.
 */
const lastPaper = (cloud: Control): string => cloud.station().papers().at(-1) ?? '';

test('a second window does not ask for the float that the first one was given', async ({
  page,
  till,
  cloud,
}) => {
  await till.openSignedIn();
  await till.expectHome();
  // A page of the same context shares its storage with the first one, as two windows of one
  // browser do.
  const other = await page.context().newPage();
  const second = new Till(other, cloud);
  await second.open('/pos/home');
  // The second window is fully open before the float is given, so what it knows of the till is out
  // of date by then.
  await second.expectHome();

  await till.press('Ir para Vendas');
  await till.press('Abrir Caixa');
  await till.press('Definir Fundo de Maneio');
  await till.press(/^5$/);
  await till.press(/^0$/);
  await till.press('Confirmar');
  await expect(valueInTill(page)).toHaveText('50,00 €');

  await second.press('Ir para Vendas');
  await expect(second.tile(/^Café(?! Duplo)/)).toBeVisible();
  // The second window reaches the products without having sent a float of its own.
  expect(cloud.requests('set-working-capital')).toHaveLength(1);
});

test('a till that somebody closed and opened anew elsewhere goes on in the new session', async ({
  till,
  cloud,
}) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn();
  await till.expectHome();
  const { sessions } = cloud.world.company('MARE')!;
  // Closed directly in the simulated company, without the till being told. The sign-in that
  // follows opens the session in which it has to go on.
  sessions.at(-1)!.isOpen = false;
  cloud.signIn();
  await till.press(/^Caixa$/);
  await expect(till.alert('A Caixa foi Fechada e Aberta de Novo!')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await till.press('Fechar Caixa');
  await till.press('Fechar e Imprimir Caixa');
  await till.expectSignInForm();
  // Looked up anew: the last session is now the later one, so this proves that the till has closed
  // that and not its old one.
  expect(sessions.at(-1)!.isOpen).toBe(false);
});
