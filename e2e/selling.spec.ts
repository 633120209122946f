/*
 * Sells by touch, by scanner and from the keyboard, and judges the outcome by the total, the lines
 * or the payment on the screen. The `till` fixture drives the page, and `cloud` plays the service
 * behind it. Cloud settings are changed before the till starts when it has to begin with them, and
 * later when it must meet something it has not loaded. Totals are running sums, so an expected
 * figure depends on the steps before it.
 */
import { expect, test } from './fixtures.ts';
import { scan } from './scanner.ts';

const WATER = '5600010000011';

// Set ahead of the start, because the tests go from 'Ir para Vendas' straight to the products,
// with no step in between.
test.beforeEach(({ cloud }) => cloud.change({ config: { app_ask_session_till_open_value: false } }));

test('a clerk sells by touch, changes his mind and takes a line away', async ({ till }) => {
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  // The lookahead keeps the pattern from also fitting the key of "Café Duplo".
  await till.press(/^Café(?! Duplo)/);
  await till.press(/^Meia de Leite/);
  await expect(till.total).toHaveText('2,30 €');

  // Plus and minus work on the line touched last, here the one at 1,40: 2,30 + 1,40 = 3,70. Two
  // presses of minus then take it to one unit and to none, which leaves the coffee at 0,90.
  await till.press('Mais uma unidade');
  await expect(till.total).toHaveText('3,70 €');
  await till.press('Menos uma unidade');
  await till.press('Menos uma unidade');
  await expect(till.total).toHaveText('0,90 €');
});

test('one press of "-" too many leaves the line above alone, until it has been seen', async ({
  till,
  page,
}) => {
  // The clock has to be in place before the page loads, or the page's timers would run outside the
  // test's control.
  await page.clock.install();
  await till.startWith({ sales: [{ number: 1, lines: { CAFE: 1, MLEITE: 1, GALAO: 1 } }] });
  await till.press('Ir para Vendas');
  await expect(till.lines).toHaveCount(3);
  await test.step('before the first line has gone', async () => {
    // Both clicks happen in one call inside the page, so the second comes before the screen can
    // show the first. Only the third line may go: 0,90 + 1,40 = 2,30.
    await till.key('Menos uma unidade').evaluate((minus: HTMLElement) => {
      minus.click();
      minus.click();
    });
    await expect(till.total).toHaveText('2,30 €');
  });
  await test.step('after it', async () => {
    // From here time moves only when the test moves it. The ten seconds make sure the target lies
    // ahead of the page's clock, which can't be paused in the past.
    await page.clock.pauseAt(Date.now() + 10_000);
    await till.press('Menos uma unidade');
    await till.passUntil(till.total.filter({ hasText: '0,90' }));
    // This press comes as soon as the total has changed and must not count: one line still stands
    // 400 ms later. The same press after that wait does take the last line.
    await till.pressAgain();
    await page.clock.runFor(400);
    await expect(till.lines).toHaveCount(1);
    await till.pressAgain();
    await page.clock.runFor(400);
    await expect(till.lines).toHaveCount(0);
  });
});

test('touches and scans in a row all count, also after the page is left and opened again', async ({
  till,
  page,
}) => {
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  const coffee = till.tile(/^Café(?! Duplo)/);
  // The touches follow each other without a look at the total, so a touch lost while an earlier
  // one is handled would show: 5 × 0,90 = 4,50. The two scans add 2 × 1,10.
  for (let touch = 0; touch < 5; touch++) await coffee.click({ noWaitAfter: true });
  await expect(till.total).toHaveText('4,50 €');
  await scan(page, WATER);
  await scan(page, WATER);
  await expect(till.total).toHaveText('6,70 €');

  await page.locator('component-session-header-pos').getByRole('button', { name: 'Início' }).click();
  await till.press('Ir para Vendas');
  await expect(till.total).toHaveText('6,70 €');
});

test('what the cloud service can not be asked about stays out of the sale', async ({ till, page, cloud }) => {
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  await expect(till.total).toHaveText('0,00 €');
  cloud.refuse('product/info', 500);
  await scan(page, '0000000000000');
  await expect(till.alert('Erro ao Procurar Info do Produto')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await expect(till.total).toHaveText('0,00 €');
});

test('sells what was picked from the list, also when this terminal has not heard of it', async ({
  till,
  cloud,
}) => {
  await till.sell('0,90 €', /^Café(?! Duplo)/);
  const { products } = cloud.world.company('MARE')!.tables;
  const water = products.find(({ code }) => code === 'AGUA33')!;
  // The row goes in after the till has started, so the till has to take it from the search. It
  // copies the price of the water: 0,90 + 1,10 = 2,00.
  products.push({ ...water, id: 9999, code: 'AGUAN', short_description: 'Água Nova', bar_code: '' });
  await till.press(/^Pesquisar$/);
  await till.dialog.getByPlaceholder(/^Pesquis/).fill('Água Nova');
  await till.dialog.getByRole('button', { name: 'Água Nova' }).click();
  await expect(till.total).toHaveText('2,00 €');
});

test('what was scanned is paid for, however late the cloud service knows the product', async ({
  till,
  page,
  cloud,
}) => {
  await till.sell('0,90 €', /^Café(?! Duplo)/);
  const tuna = cloud.world.company('MARE')!.tables.products.find(({ code }) => code === 'ATUM')!;
  tuna.bar_code = '5600010000998';
  // The answer takes 1.5 seconds, so 'Pagar' is pressed while the lookup is still open. The
  // payment must wait for it and ask for 0,90 + 4,60 = 5,50.
  cloud.delay('product/info', 1500);
  await scan(page, tuna.bar_code);
  await till.press(/^Pagar$/);
  await expect(till.payment).toContainText('5,50 €');
});

test('the scan of the next customer counts while the change is still on the screen', async ({
  till,
  page,
}) => {
  await till.sell('0,90 €', /^Café(?! Duplo)/);
  await till.press(/^Pagar$/);
  await till.press('Dinheiro');
  await till.press('Fechar Conta');
  await till.expectFinished();
  await scan(page, WATER);
  await scan(page, WATER);
  // Two waters at 1,10 and nothing of the 0,90 already paid: the first scan has to begin a new
  // sale, and the second has to join it.
  await expect(till.total).toHaveText('2,20 €');
});

test('a checkout sells what is scanned, and says what it does not know', async ({ till, page, cloud }) => {
  cloud.change({ record: { terminal__pos_layout_mode: 'checkout' } });
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  await expect(page.getByPlaceholder('Código de Produto')).toBeVisible();
  await scan(page, WATER);
  await expect(till.text('1 Linhas / 1 Uni')).toBeVisible();
  await scan(page, WATER);
  await expect(till.text('1 Linhas / 2 Uni')).toBeVisible();

  // By hand: code, star, quantity, and at once the next code.
  for (const key of 'CAFE*3\nCAFE\n') await page.keyboard.press(key === '\n' ? 'Enter' : key, { delay: 50 });
  // The two waters stay, "CAFE*3" adds three and the plain "CAFE" one more: 2 + 3 + 1 = 6 units on
  // two lines.
  await expect(till.text('2 Linhas / 6 Uni')).toBeVisible();
  await till.press('Escolher Quantidade');
  await till.dialog.getByRole('button', { name: '5', exact: true }).click();
  await till.press('Guardar');
  // The quantity chosen in the dialog has to outlast a touch on a line: the next code still counts
  // five times, 6 + 5 = 11.
  await till.lines.first().click();
  await page.keyboard.type('CAFE\n', { delay: 50 });
  await expect(till.text('2 Linhas / 11 Uni')).toBeVisible();

  await scan(page, '1234567890123');
  await expect(till.alert('Erro ao Lançar Código de Produto')).toBeVisible();
  // In this layout codes are looked up without asking the cloud service, even an unknown one.
  expect(cloud.requests('product/info')).toEqual([]);
});

test('digits that stay on the keypad of a checkout are not for the next customer', async ({ till, page }) => {
  await till.startWith({
    record: { terminal__pos_layout_mode: 'checkout' },
    sales: [{ number: 1, lines: { CAFE: 1 } }],
  });
  await till.press('Ir para Vendas');
  const keypad = page.locator('component-numpad-modal');
  for (const digit of '509') await keypad.getByRole('button', { name: digit, exact: true }).click();
  await till.payInCash();
  await expect(till.total).toHaveText('0,00 €');
  await keypad.getByRole('button', { name: '2', exact: true }).click();
  // Had the digits been kept, the figure would read 5092.
  await expect(keypad.locator('.tk-figure')).toHaveText('2');
});
