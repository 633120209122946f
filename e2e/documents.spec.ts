/*
 * Documents are followed through what can happen after a sale: they are found, printed, annulled,
 * copied, refunded and sent. Touches come through `till` and `page`, while `cloud` delays answers,
 * loses them, cuts the connection or changes records behind the till's back. The screen is then
 * compared with the requests, papers and balances that `cloud` has kept. A delay, a cut or a lost
 * answer has to be arranged before the touch whose request it is to meet.
 */
import type { Route } from '@playwright/test';
import { TpaPosState } from '../src/app/core/enums/devices.ts';
import { DocumentStatus } from '../src/app/core/enums/documents.ts';
import { expect, test } from './fixtures.ts';
import { thisYear } from './this-year.ts';
import type { Till } from './till.ts';

test('a clerk prints the last sale once more, and annuls it', async ({ till, page, cloud }) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  // Nothing has been sold at this till yet, so there is no last sale to show and the key must say
  // so.
  await till.press('Última');
  await expect(till.alert('Erro ao Carregar Última Venda')).toBeVisible();
  await till.press('Ok, Compreendi!');

  await till.press(/^Café(?! Duplo)/);
  await till.press('Pagar');
  await till.press('Dinheiro');
  await till.press('Fechar Conta');
  await till.press('Continuar');
  await till.press(/^Última/);
  await expect(page.frameLocator('.tk-frame').getByText('1 x Café')).toBeVisible();

  await till.press('Imprimir Talão');
  await till.press('Original');
  await expect.poll(() => cloud.agentCalls('print').length).toBe(1);
  // Two forms over each other would annul twice.
  cloud.delay('sale/', 200);
  // The second click arrives while the first may still wait for its answer. A second form would
  // also bring a second radio of the same name, and Playwright refuses to click when two match.
  await till.key('Anular').dblclick();
  await page.getByRole('radio', { name: 'Erro no Lançamento' }).click();
  await page.locator('.tk-footer').getByRole('button', { name: 'Anular' }).click();
  await till.press('Não');
  await expect(page.getByText('Anulado', { exact: true })).toBeVisible();
  await expect(till.key('Anular')).toBeHidden();
});

test('a clerk looks for what is still owed, and finds the list again as he left it', async ({
  till,
  page,
  cloud,
}) => {
  await till.openFunction(/^Vendas/);
  await page.getByRole('radio', { name: 'Em Dívida' }).click();
  await expect(till.dialog.getByText('Dinheiro')).toHaveCount(0);
  await page.getByPlaceholder('Pesquise por Nº de Doc, Cliente...').fill(`FT ${thisYear()}A/3`);
  // The dot accepts whatever separator the row shows between series and number. The space at the
  // end keeps 3 from matching 30 or 31.
  await till.press(new RegExp(`FT ${thisYear()}A.3 `));
  await expect(till.text(/^Valor em Dívida: 16,05/)).toBeVisible();
  // Counted while the document is open. Closing it must bring the filtered list back without
  // asking the cloud again, so the number has to be the same afterwards.
  const asked = cloud.requests('sales').length;
  await till.dialog.getByText('Fechar').click();
  await expect(till.key(new RegExp(`FT ${thisYear()}A.3 `))).toBeVisible();
  expect(cloud.requests('sales')).toHaveLength(asked);
});

test('among 5,000 documents a clerk finds one while he types', async ({ till, cloud }) => {
  cloud.fillArchive(5000);
  const { key } = cloud.world.company('MARE')!.tables.documents.find(({ due }) => due > 0)!;
  await till.openFunction(/^Vendas/);
  const rows = till.dialog.getByRole('listitem').filter({ hasText: '€' });
  await expect(rows).toHaveCount(15);
  // Each question is still being answered when the next key is touched.
  cloud.delay('sales', 300);
  const search = till.field('Pesquise por Nº de Doc, Cliente...');
  // At 60 ms a key and 300 ms an answer, about five keys go in before the first answer is back.
  // Late answers to shorter texts must neither end up in the list nor change what stands in the
  // field. The space at the end tells the number from longer ones that begin alike.
  await search.pressSequentially(`${key} `, { delay: 60 });
  await expect(rows.filter({ hasText: `${key} ` }).first()).toBeVisible();
  await expect(rows.filter({ hasNotText: key })).toHaveCount(0);
  await expect(search).toHaveValue(`${key} `);
});

// Each pair becomes a test of its own. `as const` keeps the pairs as tuples, so that `list` is a
// string and `row` a pattern, not either of the two.
for (const [list, row] of [
  ['Encomendas', /Encomenda.*Pendente|Nota Encom/],
  ['Guias', /Guia/],
] as const)
  test(`${list}: each says how far it has been invoiced`, async ({ till }) => {
    await till.openFunction(list);
    await expect(till.dialog.getByRole('button', { name: row }).first()).toBeVisible();
  });

test('the laundry tells the counter that a suit is ready', async ({ till, cloud }) => {
  cloud.change({ config: { use_laundry_options: true } });
  const documents = cloud.world.company('MARE')!.tables.documents;
  // This is the cloud's own record, not a copy: what is assigned here reaches the till with its
  // next answer, and what the till saves can be read from the same object at the end. The status
  // goes from 1, 'Recebido', to 3, 'Pronto'.
  const [line] = documents.at(-4)!.details;
  Object.assign(line!, { is_laundry: true, service_status: 1 });
  await till.openFunction('Trabalhos');
  await till.press(/Recebido/);
  await till.press(/^Pronto/);
  await expect(till.dialog.getByText('Pronto').last()).toBeVisible();
  expect(line!.service_status).toBe(3);
});

test('a laundry hands out one job after another, and none of them moves under the finger', async ({
  till,
  cloud,
}) => {
  cloud.change({ config: { use_laundry_options: true } });
  const documents = cloud.world.company('MARE')!.tables.documents;
  // Documents without lines are left out before the last six are taken, because `details[0]` would
  // be undefined there.
  for (const { details } of documents.filter((one) => one.details.length).slice(-6))
    Object.assign(details[0]!, { is_laundry: true, service_status: 3 });
  await till.openFunction('Trabalhos');
  await till.dialog.getByRole('radio', { name: 'Pronto' }).click();
  const jobs = till.dialog.getByRole('listitem').filter({ hasText: 'Qtd' });
  await expect(jobs.nth(1)).toBeVisible();
  const before = await jobs.allTextContents();
  await jobs.first().getByRole('button').click();
  await till.press(/^Entregue/);
  await expect(jobs.first()).toContainText('Entregue');
  // Only the first text, at index 0, is changed; the others stay as they were. Comparing the whole
  // list checks order and length as well: the job just handed out must stay in its place, although
  // the list was filtered for 'Pronto'.
  const after = before.map((text, at) => (at ? text : text.replaceAll('Pronto', 'Entregue')));
  expect(await jobs.allTextContents()).toEqual(after);
});

test('nobody waits for a copy: the document closes with one touch, and isn’t read again', async ({
  till,
  page,
  cloud,
}) => {
  await openSalePaidInCash(till);
  await expect(page.locator('.tk-frame')).toBeVisible();
  // Only reads are counted; anything that is written to the same address doesn't matter here.
  const reads = () => cloud.requests('sale/').filter(({ method }) => method === 'GET').length;
  const before = reads();
  // The print answer takes three seconds, so the document is closed while it is still on its way.
  // The paper must come out all the same.
  cloud.delay('agent/print', 3000);
  await till.press('Imprimir Talão');
  await till.press('Original');
  await till.dialog.getByText('Fechar').last().click();
  await expect(page.locator('.tk-frame')).toBeHidden();
  await expect.poll(() => cloud.station().papers()).toHaveLength(1);
  expect(reads()).toBe(before);
});

/**
 * Takes the first row that names cash, whichever document that is, and leaves it open. A test that
 * has to know which one reads its key from the header.
 */
async function openSalePaidInCash(till: Till): Promise<void> {
  await till.openFunction(/^Vendas/);
  await till.dialog
    .getByRole('button', { name: /Dinheiro/ })
    .first()
    .click();
}

test('a document that another till has annulled meanwhile is shown as it stands', async ({
  till,
  page,
  cloud,
}) => {
  await openSalePaidInCash(till);
  await expect(till.key('Anular')).toBeVisible();
  // Finds the key in the header's text, such as 'FR A/12': FR or FS, a space, and everything up to
  // the next space.
  const key = /(F[RS] \S+)/.exec(
    (await till.dialog.locator('component-page-header').textContent()) ?? '',
  )![1];
  const document = cloud.world.company('MARE')!.tables.documents.find((each) => each.key === key)!;
  // Set after the till has read the document, so the screen still offers 'Anular' for something
  // already annulled. The attempt fails, and the till then has to show the new status.
  document.status = DocumentStatus.annulled;

  await till.press('Anular');
  await page.getByRole('radio', { name: 'Erro no Lançamento' }).click();
  await page.locator('.tk-footer').getByRole('button', { name: 'Anular' }).click();
  await expect(till.alert('Erro ao Anular Venda')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await expect(page.getByText('Anulado', { exact: true })).toBeVisible();
  await expect(till.key('Anular')).toBeHidden();
});

test('an annulment whose answer is lost is seen to have happened, and is sent once', async ({
  till,
  page,
  cloud,
}) => {
  await openSalePaidInCash(till);
  await till.press('Anular');
  await page.getByRole('radio', { name: 'Erro no Lançamento' }).click();
  // Counts what reached the cloud, whether or not an answer came back, so a repeated annulment
  // would show.
  const annulments = () =>
    cloud.requests('sale/').filter(({ method, path }) => method === 'POST' && path.includes('annul'));
  // The annulment takes effect and only its answer goes missing. To the till this looks like a
  // failure, and it has to find out what really happened.
  cloud.dropNextAnswer('sale/');
  await page.locator('.tk-footer').getByRole('button', { name: 'Anular' }).dblclick();
  await expect(till.alert('Erro ao Anular Venda')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await till.press('Não');
  await expect(page.getByText('Anulado', { exact: true })).toBeVisible();
  expect(annulments()).toHaveLength(1);
});

test('a document of an outage is annulled at the till, and the cloud service gets it annulled', async ({
  till,
  page,
  cloud,
}) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  cloud.sellOffline('MARE');
  await till.sell('0,90 €', /^Café 0,90/);
  // The cut falls between entering the product and paying, so the sale begins with a connection
  // and its document is made without one.
  cloud.cut();
  await till.payInCash();
  await till.press(/^Última/);
  await expect(till.text('Venda por Sincronizar')).toBeVisible();
  await till.press('Imprimir Talão');
  await till.press('2ª Via');
  await expect.poll(() => cloud.station().papers()).toEqual([expect.stringContaining('2ª Via')]);

  await till.press('Anular');
  // A locator is looked up again at each click, so the same one serves for the attempt without a
  // reason, which is refused, and for the one with a reason.
  const annul = page.locator('.tk-footer').getByRole('button', { name: 'Anular' });
  await annul.click();
  await expect(till.alert('Erro ao Indicar Motivo de Anulação')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await page.getByRole('radio', { name: 'Erro de Emissão' }).click();
  await annul.click();
  await till.press(/^Imprimir$/);
  await expect(page.getByText('Anulado', { exact: true })).toBeVisible();
  await expect.poll(() => cloud.station().papers()).toHaveLength(2);
  await expect(till.key('Anular')).toBeHidden();

  cloud.restore();
  await till.press('Sincronizar');
  await expect(till.text('Venda por Sincronizar')).toBeHidden();
  await expect(page.getByText('Anulado', { exact: true })).toBeVisible();

  await till.dialog.getByRole('button', { name: 'Fechar' }).last().click();
  // With the master station off, the cloud service still has it.
  cloud.setMood('off');
  await till.press(/^Última/);
  // With the station off, the touch first brings an alert. Once it is closed, the document
  // appears, still annulled.
  await till.press('Ok, Compreendi!');
  await expect(page.getByText('Anulado', { exact: true })).toBeVisible();
});

test('a waiter corrects the bill of a table while the internet is down', async ({ till, page, cloud }) => {
  const company = 'FAROIS';
  cloud.change({ company, config: { app_ask_session_till_open_value: false } });
  cloud.sellOffline(company);
  await till.openSignedIn({ company, till: 'R1' });
  await till.identify(/Ana Ribeiro/, '1111');
  await till.press('Ir para Mesas');
  await till.press(/^3/);
  await till.press(/^Café 0,90/);
  await expect(till.total).toHaveText('0,90 €');
  cloud.cut();
  await till.payInCash();
  await till.press('Funções');
  await till.press(/^Última/);

  await till.press('Estorno');
  await page.getByRole('radio', { name: 'Erro de Emissão' }).click();
  await page.locator('.tk-footer').getByRole('button', { name: 'Anular' }).click();
  await till.press('Não');
  await expect(till.key('Duplicar')).toBeVisible();
  await till.press('Não');
  // The bill is annulled by now, but its copy was declined. Touching 'Estorno' again offers the
  // copy once more.
  await expect(till.text('prima Estorno outra vez')).toBeVisible();
  await till.press('Estorno');
  await till.press('Duplicar');
  await expect(till.total).toHaveText('0,90 €');
  // For a list, `toMatchObject` also demands the same length: one open sale is left at the
  // station, number 3, and it doesn't count as offline.
  expect(Object.values(cloud.station().sales.all())).toMatchObject([{ number: 3, is_offline: false }]);
});

test('a customer gets the ticket of his card payment once more, and then his money back', async ({
  till,
  page,
  cloud,
}) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  cloud.equip('card-terminal');
  cloud.station().cardTerminal.setPeriod(TpaPosState.OPEN);
  await till.sell('0,90 €', /^Café 0,90/);
  await till.press(/^Pagar$/);
  cloud.presentCard();
  await till.press(/^Multibanco \(Terminal\)/);
  await till.expectFinished();
  await till.press('Continuar');
  await till.goHome();
  await till.press('Gerir TPA');
  await till.press(/^Talões$/);
  await till.press(/^Talão nº/);
  // The sale itself may have printed already, so the copy is counted from here on.
  const papers = cloud.station().papers().length;
  await till.press('Imprimir Talão');
  await expect.poll(() => cloud.station().papers()).toHaveLength(papers + 1);
  await expect(till.key('Imprimir Talão')).toBeHidden();

  const { book } = cloud.station().cardTerminal;
  // The book counts in cents: 0,90 € is 90.
  expect(book.balance()).toBe(90);
  await till.press(/^Talão nº/);
  await till.press('Efectuar Devolução');
  // Both clicks together must give the money back once: 90 less 90 is 0, while a second refund
  // would leave -90.
  await page.locator('.tk-footer').getByRole('button', { name: 'Confirmar' }).dblclick();
  await expect.poll(() => book.balance()).toBe(0);
  await expect(till.key('Efectuar Devolução')).toBeHidden();
});

test('the slips that go with a document are printed once more, and only once', async ({
  till,
  page,
  cloud,
}) => {
  cloud.change({ config: { use_tickets: true }, terminal: { use_stub_printer: true, stub_printer: 2 } });
  const sale = cloud.world.company('MARE')!.tables.documents.findLast(({ payments }) => payments.length)!;
  sale.tickets = [{ code: 'A-17' }, { code: 'A-18' }];
  Object.assign(sale.details[0]!, { is_laundry: true, hanger_description: 'Cabide 12' });
  await till.openFunction(/^Vendas/);
  await till.press(new RegExp(sale.key));
  const held: Route[] = [];
  // The first print request is kept without an answer, so printing is still under way when the key
  // is touched again. With `times: 1` a second request would get past this route and put another
  // paper on the pile.
  await page.route('**/print/**', (route) => void held.push(route), { times: 1 });
  await till.press('Imprimir Stub');
  // The second touch must wait until the first request is really held, or it could come before any
  // printing has begun.
  await expect.poll(() => held).toHaveLength(1);
  await till.press('Imprimir Stub');
  await held[0]!.continue();
  await expect.poll(() => cloud.station().papers()).toEqual([expect.stringContaining('Cabide 12')]);
  await till.press('Imprimir Tickets');
  await expect(till.text('Todos os Bilhetes foram Registados com Sucesso!')).toBeVisible();
  expect(cloud.station().papers()).toEqual([expect.anything(), expect.stringContaining('A-18')]);
  // Both tickets are registered in a single call; a second call would make this list longer.
  expect(cloud.agentCalls('tickets/add').map(({ body }) => body)).toEqual([sale.tickets]);
});

test('a customer gets his receipt by e-mail and on a page, and leaves a tip', async ({
  till,
  page,
  cloud,
}) => {
  cloud.change({ config: { pos_use_tips: true }, record: { location_use_pos_a4_print_layout: true } });
  await openSalePaidInCash(till);
  await till.press('Enviar E-mail');
  // An address without an @ has to be refused before anything is sent. The single mail in the
  // outbox further down shows that this attempt left none.
  await till.dialog.getByLabel('Endereço de E-mail').fill('ana.mar');
  const send = page.locator('.tk-footer').getByRole('button', { name: 'Enviar E-Mail' });
  await send.click();
  await expect(till.alert('Erro ao Enviar E-mail')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await till.dialog.getByLabel('Endereço de E-mail').fill('ana@mar.test');
  await send.click();
  await expect(till.text('E-mail com venda enviado com sucesso!')).toBeVisible();
  expect(cloud.outbox()).toHaveLength(1);

  await till.press('Gorjeta');
  await till.type('2');
  await expect
    .poll(() => cloud.requests('sale/').filter(({ path }) => path.includes('add-tip')))
    .toHaveLength(1);
  await till.press('Imprimir A4');
  await till.press('Original');
  // Any of these elements may display the page; it is enough that the first one found can be seen.
  await expect(till.dialog.locator('iframe, canvas, object, embed').first()).toBeVisible();
});
