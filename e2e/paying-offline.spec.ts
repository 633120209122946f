/*
 * Takes the internet, the master station or an answer away in the middle of a sale, and checks
 * that the sale goes on and its document is neither lost nor doubled. A document made offline is
 * first recorded at the station, `cloud.station()`, and reaches the cloud's side, read by
 * `arrived`, once it is sent. Most steps depend on order: the till has to be open, and often
 * synchronised, before `cloud.cut()`, and `cloud.restore()` has to come before anything can
 * arrive.
 */
import type { Control } from '../simulator/control.ts';
import { TpaPosState } from '../src/app/core/enums/devices.ts';
import { expect, test } from './fixtures.ts';
import { thisYear } from './this-year.ts';
import { COFFEE } from './one-coffee.ts';

/** Each document once, in one unbroken series; the cloud service refuses any other. */
const arrived = (cloud: Control, company = 'MARE') => {
  // Looks at the company's first location only, and fails outright for an unknown company. The
  // numbers keep the order in which the documents are held, so comparing them with [1, 2] checks
  // gaps and order, while `repeated` has to be empty.
  const { documents, repeated } = cloud.world.company(company)!.locations[0]!.offline;
  return { numbers: documents.map(({ number }) => number), repeated };
};

// Prepares the company that is used when none is named. Tests with another company make the same
// two calls for it themselves.
test.beforeEach(({ cloud }) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  cloud.sellOffline('MARE');
});

test('a customer gets his receipt, and another one, while the internet is down', async ({ till, cloud }) => {
  await till.sell('0,90 €', COFFEE);
  // The sale is opened while the line is still up; payment, closing and printing then have to do
  // without it.
  cloud.cut();
  await till.press(/^Pagar$/);
  await till.payWith(/^Dinheiro/, '5');
  await till.press('Fechar e Imprimir');

  await till.expectFinished();
  // The flag m lets `$` match at the end of the line with the number, and s lets the dots run on
  // over the following lines. The amount has a comma in the readable part and a point in the
  // bracketed code.
  await expect
    .poll(() => cloud.station().papers())
    .toEqual([expect.stringMatching(/^FR .*OFF\/1$.*Café.*0,90.*\[A:.*O:0\.90/ms)]);
  await till.press('Imprimir');
  await till.press('Duplicado');
  await expect.poll(() => cloud.station().papers().at(-1)).toContain('Duplicado');
  await expect(till.total).toHaveText('0,00 €');
  // The internet hasn't come back, so the station still holds its single record; printing a copy
  // added none.
  expect(cloud.station().offlineSales.records).toMatchObject([{ doc_key: expect.stringMatching(/OFF\/1$/) }]);
});

test('sales go on while the internet is down, in cash and by card, and arrive once it is back', async ({
  till,
  cloud,
  page,
}) => {
  cloud.equip('card-terminal');
  cloud.station().cardTerminal.setPeriod(TpaPosState.OPEN);
  cloud.change({ terminal: { tpa_payment_system_asked_start: true } });
  // Has to come before the page starts its timers, or `fastForward` below wouldn't move them.
  await page.clock.install();
  await till.sell('0,90 €', COFFEE);
  // Both keys are awaited before the line is cut. Otherwise the outage might start while the till
  // is still getting ready to sell offline, and the test would fail now and then.
  await expect(till.key('Sincronização: Concluída')).toBeVisible();
  await expect(till.key(/^Offline$/)).toBeVisible();
  cloud.cut();
  await till.payInCash();

  await till.press(COFFEE);
  await till.press(/^Pagar$/);
  // The card is presented first, so that it is there when the terminal is asked.
  cloud.presentCard();
  await till.press(/^Multibanco \(Terminal\)/);
  await till.expectFinished();
  await till.press('Continuar');
  await expect(till.text('Sem Ligação à Internet!')).toBeVisible();
  // Two sales are finished on the screen, yet none has left the station.
  expect(arrived(cloud).numbers).toEqual([]);

  cloud.restore();
  // Moves the page's clock on by ten seconds without a real wait; timers that fall due fire once
  // at most.
  await page.clock.fastForward(10_000);
  await till.press('Sincronização: Pendente');
  await expect(till.text('Sincronização Concluída!')).toBeVisible();
  expect(arrived(cloud)).toEqual({ numbers: [1, 2], repeated: [] });
});

test('two stations close tables while the internet is down, in one series', async ({
  till,
  colleague,
  cloud,
}) => {
  const company = 'FAROIS';
  cloud.change({ company, config: { app_ask_session_till_open_value: false } });
  cloud.sellOffline(company);
  const tables = [
    { waiter: till, code: 'R1', table: /^3/ },
    { waiter: colleague, code: 'R2', table: /^4/ },
  ];
  // One after the other, while the internet is up, both waiters sign in and put a coffee on a
  // table of their own. Awaiting the total makes sure that it is there before the cut.
  for (const { waiter, code, table } of tables) {
    await waiter.openSignedIn({ company, till: code });
    await waiter.identify(/Ana Ribeiro/, '1111');
    await waiter.press('Ir para Mesas');
    await waiter.press(table);
    await waiter.press(COFFEE);
    await expect(waiter.total).toHaveText('0,90 €');
  }
  cloud.cut();
  // Both tills close at the same time, so they compete for the next number. If each counted for
  // itself, there would be two documents with number 1 instead of 1 and 2.
  await Promise.all(tables.map(({ waiter }) => waiter.payInCash()));
  cloud.restore();
  // Whoever leaves the till has the documents sent first.
  await till.press('Sair');
  await expect.poll(() => arrived(cloud, company)).toEqual({ numbers: [1, 2], repeated: [] });
});

test('whoever looks at figures finds in them what was just sold offline, or reads that it is missing', async ({
  till,
  colleague,
  cloud,
  page,
}) => {
  const company = 'FAROIS';
  cloud.change({ company, config: { app_ask_session_till_open_value: false } });
  cloud.sellOffline(company);
  await till.openSignedIn({ company, till: 'R1' });
  await till.identify(/Ana Ribeiro/, '1111');
  await colleague.openSignedIn({ company, till: 'R2' });
  await colleague.identify(/Ana Ribeiro/, '1111');
  await colleague.press('Ir para Mesas');
  await colleague.press(/^4/);
  await colleague.press(COFFEE);
  await expect(colleague.total).toHaveText('0,90 €');
  // The line isn't cut in this test. The document still waits at the station, which is why the
  // screen for returns warns that sales are missing.
  await colleague.payInCash();
  await colleague.goHome();
  await colleague.press('Funções');
  await colleague.press(/^Devoluções/);
  await expect(colleague.text('Faltam Vendas Offline!')).toBeVisible();
  expect(arrived(cloud, company).numbers).toEqual([]);

  await till.press(/^Resumos & Relatórios/);
  await till.press(/^Resumos & Totais/);
  await expect(page.locator('component-dashboard-figures')).toContainText('Vendas a Pronto');
  // The other till asks for the totals, and the sale its colleague made has to be sent before
  // that. Other requests are left out; what remains must be exactly one sending followed by one
  // reading of the figures, since the reverse order would show totals without the coffee.
  const steps = cloud.requests().filter(({ path }) => /bulk_sale_sync|dashboard/.test(path));
  expect(steps.map(({ path }) => path)).toEqual([
    expect.stringContaining('bulk_sale_sync'),
    expect.stringContaining('dashboard'),
  ]);
});

test('a waiter without internet and master station reads which one to look after, and then closes his table', async ({
  colleague,
  cloud,
}) => {
  const company = 'FAROIS';
  cloud.change({ company, config: { app_ask_session_till_open_value: false } });
  cloud.sellOffline(company);
  // Puts the colleague's page on a clock that the test controls, which `pass` needs further down.
  await colleague.setClock(new Date().toISOString());
  await colleague.openSignedIn({ company, till: 'R2' });
  await colleague.identify(/Ana Ribeiro/, '1111');
  await colleague.press('Ir para Mesas');
  await colleague.press(/^4/);
  await colleague.press(COFFEE);
  await expect(colleague.total).toHaveText('0,90 €');
  cloud.cut();
  await colleague.press(/^Pagar$/);
  await colleague.press(/^Dinheiro/);
  // The station has stored the payment.
  await expect(colleague.key('Fechar Conta')).toBeEnabled();
  // The master station goes away between payment and closing. Any earlier, and the payment itself
  // would not have been stored.
  cloud.setMood('off');
  // A younger answer of the master station would do without another.
  await colleague.pass(1000);
  await colleague.press('Fechar Conta');
  await expect(colleague.alert('Erro de Ligação ao Posto Principal!')).toContainText('se encontra ligado');
  await colleague.press('Ok, Compreendi!');
  cloud.setMood('awake');
  // The same key is pressed again without a new payment, so the failed attempt must have left the
  // table and its payment as they were. One record at the end shows that it stored nothing either.
  await colleague.press('Fechar Conta');
  await colleague.expectFinished();
  expect(cloud.station().offlineSales.records).toHaveLength(1);
});

test('a sale whose till was loaded again while it was closed is not charged twice', async ({
  till,
  cloud,
  page,
}) => {
  await till.sell('0,90 €', COFFEE);
  cloud.silence('agent/offline_sales/add_single');
  await till.press(/^Pagar$/);
  await till.press(/^Dinheiro/);
  await till.press('Fechar Conta');
  // The station has to have received the sale before the page is loaded again; a reload that came
  // sooner could stop the call on its way, and nothing would be left to charge twice.
  await expect.poll(() => cloud.agentCalls('offline_sales/add_single')).toHaveLength(1);
  cloud.restore();
  await page.reload();
  await expect(till.key('Sincronização: Concluída')).toBeVisible();
  await till.press('Ir para Vendas');
  // The coffee is off the sale although the till never got an answer: it has learned that document
  // 1 exists.
  await expect(till.total).toHaveText('0,00 €');
  expect(arrived(cloud).numbers).toEqual([1]);
});

test('a customer brings back what he has just bought, while the internet was down', async ({
  till,
  cloud,
}) => {
  await till.sell('0,90 €', COFFEE);
  await expect(till.key('Sincronização: Concluída')).toBeVisible();
  cloud.cut();
  await till.payInCash();
  cloud.restore();
  await till.goHome();
  await till.press('Funções');
  await till.press(/^Devoluções/);
  // The dot stands for the slash in the number, and the space after the 1 keeps a number such as
  // 10 from matching.
  await till.press(new RegExp(`^Factura-Recibo ${thisYear()}OFF.1 `));
  await expect(till.key('Emitir Devolução')).toBeEnabled();
});

test('customers are found without the internet, and who wants to send something reads that it waits', async ({
  till,
  cloud,
  page,
}) => {
  await till.sell('0,90 €', COFFEE);
  cloud.cut();
  await till.press('Cons. Final');
  await till.press('Lista de Clientes');
  // Several names may begin like this, and a locator that matches more than one element fails
  // without `first()`.
  await expect(till.key(/^Adriana/).first()).toBeVisible();
  await expect(page.getByRole('alertdialog')).toBeHidden();
  await till.dialog.getByRole('button', { name: 'Fechar' }).last().click();
  await till.payInCash();
  await till.press(/^Última/);
  await till.press('Sincronizar');
  await expect(till.alert('Sem Ligação à Internet!')).toBeVisible();
});

test('an outage that lasts until the next day leads nobody to a sign-in that can’t work', async ({
  till,
  cloud,
  page,
}) => {
  await page.clock.install();
  await till.sell('0,90 €', COFFEE);
  cloud.cut();
  // 25 hours, or 90,000,000 ms, end on the following day whatever time the test starts.
  await till.pass(25 * 3_600_000);
  await till.press(/^Pagar$/);
  await expect(till.alert('A Sessão de Caixa Terminou!')).toBeVisible();
  await till.press('Ok, Compreendi!');
  // The end of the session stops the payment but doesn't cost the customer his sale.
  await expect(till.total).toHaveText('0,90 €');
  await till.goHome();
  await till.press('Sair Da Aplicação');
  // Names are compared without regard to capitals, so the search is kept inside the dialog, away
  // from the home screen's key of the same name.
  await page.locator('app-logout-pos').getByRole('button', { name: 'Sair da Aplicação' }).click();
  await expect(till.alert('Confirma Sair do POS?')).toContainText('ninguém pode voltar a entrar');
});

test('nobody takes the till away by mistake while it could not come back', async ({ till, cloud }) => {
  await till.openSignedIn();
  await till.expectHome();
  cloud.cut();
  // Both keys would leave the till without a way back during an outage. The message has to be
  // closed before the next key can be tried.
  for (const key of ['Reiniciar POS', /Mudar de Empresa/]) {
    await till.press(key);
    await expect(till.alert('Sem Ligação à Internet!')).toBeVisible();
    await till.press('Ok, Compreendi!');
  }
  await till.press('Ir para Vendas');
  await expect(till.total).toBeVisible();
});
