/*
 * Plays fast and clumsy hands on the sale screen and checks that what was meant, and nothing else,
 * is sold. Fingers come from `glass`, scanned codes from `scan`, and the result is read from the
 * total or the number of lines. Where the gap between two touches decides the outcome, the page's
 * clock is installed before the till opens and later paused, so that the speed of the machine does
 * not matter.
 */
import { expect, test } from './fixtures.ts';
import { glass } from './glass.ts';
import { scan } from './scanner.ts';

const WATER = '5600010000011';
/**
 * The lookahead keeps "Café Duplo" out, which begins with the same word.
 */
const COFFEE = /^Café(?! Duplo)/;
const LATTE = /^Meia de Leite/;

test.use({ hasTouch: true });
test.beforeEach(({ cloud }) => cloud.change({ config: { app_ask_session_till_open_value: false } }));

test('every touch of quick hands sells once, a scroll sells nothing', async ({ till, page, cloud }) => {
  cloud.change({ terminal: { pos_layout_products_use_scroll: true, pos_layout_product_num_rows: 2 } });
  await page.setViewportSize({ width: 390, height: 844 });
  await till.playDevice('phone');
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  const coffee = till.tile(COFFEE);
  const latte = till.tile(LATTE);
  await expect(coffee).toBeVisible();
  const finger = await glass(page);

  // Both fingers are down before either is lifted. One coffee at 0,90 and one latte at 1,40 make
  // 2,30.
  await test.step('two fingers on two tiles', async () => {
    await finger.down(1, coffee);
    await finger.down(2, latte);
    await finger.up(1);
    await finger.up(2);
    await expect(till.total).toHaveText('2,30 €');
  });

  // A slide of a few pixels is still a touch: another latte takes 2,30 to 3,70.
  await test.step('a finger that slides a little', async () => {
    await finger.down(1, latte);
    await finger.slide(1, 12, 4);
    await finger.up(1);
    await expect(till.total).toHaveText('3,70 €');
  });

  // The same kind of movement, but 90 pixels up, has to scroll. The check of `scrollTop` proves
  // that the tiles did move; without it an unchanged total would say nothing.
  await test.step('a scroll through the products', async () => {
    await page.getByRole('radio', { name: 'Cafetaria' }).click();
    const tiles = page.locator('component-sale-touch-products .tk-tile');
    await finger.down(1, tiles.nth(4));
    await finger.slide(1, 0, -90, 6);
    await finger.up(1);
    expect(await tiles.first().evaluate((tile) => tile.parentElement!.scrollTop)).toBeGreaterThan(20);
    // The total is already right, so the next check would pass at once. The pause gives a late,
    // mistaken sale time to show.
    await page.waitForTimeout(300);
    await expect(till.total).toHaveText('3,70 €');
  });
});

test('three touches a second for a minute all count', async ({ till, page, cloud }) => {
  // On a phone whose products scroll, each touch might as well begin a scroll, and the lines move below the thumb.
  cloud.change({ terminal: { pos_layout_products_use_scroll: true } });
  await page.setViewportSize({ width: 390, height: 844 });
  await till.playDevice('phone');
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  const tiles = page.locator('component-sale-touch-products .tk-tile');
  await expect(tiles.first()).toBeVisible();
  const finger = await glass(page);

  const start = Date.now();
  for (let touch = 0; touch < 180; touch++) {
    // Fingers 1 and 2 take turns over six tiles, and the point of contact shifts by up to 8 and 6
    // pixels, so that no two touches in a row are alike.
    await finger.tap(1 + (touch % 2), tiles.nth(touch % 6), touch % 9, touch % 7);
    // Each wait is reckoned from the common start: touch 0 ends at 333 ms, touch 179 at 60
    // seconds. A slow tap shortens the wait after it instead of delaying all the rest, and a late
    // one does not wait.
    await page.waitForTimeout(Math.max(0, start + ((touch + 1) * 1000) / 3 - Date.now()));
  }
  // 180 touches on six tiles are 30 of each, gathered in six lines. One lost or doubled touch
  // would change the total.
  await expect(till.lines).toHaveCount(6);
  await expect(till.total).toHaveText('282,00 €');
});

test('codes that are no product are named, and the next good one counts', async ({ till, page }) => {
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  await expect(till.total).toHaveText('0,00 €');
  // An unknown code, two readings run together, and a reading that broke off after seven digits.
  // The alert has to name the code exactly as it was read.
  for (const code of ['9999999999994', WATER + WATER, WATER.slice(0, 7)]) {
    await scan(page, code);
    const refusal = page.getByRole('alertdialog');
    await expect(refusal).toContainText(code);
    await refusal.getByRole('button').click();
    await expect(refusal).toBeHidden();
  }
  await scan(page, WATER);
  await expect(till.total).toHaveText('1,10 €');
});

test('whoever has read an alert sells at once what its wide key has covered', async ({ till, page }) => {
  await page.clock.install();
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  await expect(till.total).toHaveText('0,00 €');
  await scan(page, '9999999999994');
  // Measured while the alert is up, since the second tap needs the place of a button that is gone
  // by then.
  const { x, y, width, height } = (await page.getByRole('alertdialog').getByRole('button').boundingBox())!;
  // From here the page's time stands still except for `runFor`: the two taps are 50 ms apart for
  // the page, however long they really take. They hit opposite ends of the button's place.
  await page.clock.pauseAt(Date.now() + 60_000);
  await page.touchscreen.tap(x + 10, y + height / 2);
  await page.clock.runFor(50);
  await page.touchscreen.tap(x + width - 10, y + height / 2);
  await page.clock.resume();
  await expect(till.lines).toHaveCount(1);
});

test('a tile whose picture does not load shows its whole name and sells', async ({ till, page }) => {
  // Has to be in place before the till asks for its pictures.
  await page.route('**/media/pictures/**', (route) => route.abort());
  await till.sell('1,40 €', LATTE);
  await expect(page.locator('.tk-tile img')).toHaveCount(0);
});

test('whoever flicks to the end of a list sees the rows that follow', async ({ till, page }) => {
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  await till.press('Cons. Final');
  await till.press('Lista de Clientes');
  const list = till.dialog.locator('.has-headers');
  const length = () => list.evaluate(({ scrollHeight }) => scrollHeight);
  // The first rows must have arrived, else the height taken next would be that of an unfilled
  // list.
  await expect(list.getByRole('listitem').nth(20)).toBeAttached();
  const before = await length();
  await list.evaluate((element) => element.scrollTo(0, element.scrollHeight));
  await expect.poll(length).toBeGreaterThan(before);
  const { x, y, width, height } = (await list.boundingBox())!;
  // Tells whether a real row, and not blank space, lies at the middle of the list. The point is
  // measured beforehand, as the list itself does not move.
  const middle = () =>
    page.evaluate(([x, y]) => !!document.elementFromPoint(x, y)!.closest('[data-row]'), [
      x + width / 2,
      y + height / 2,
    ] as const);
  await expect.poll(middle).toBe(true);
});

test('a waiter touches a line and at once "Mais", which has come up in its place', async ({
  till: tablet,
  page,
}) => {
  await tablet.playDevice('tablet');
  await page.clock.install();
  await tablet.startWith({
    company: 'FAROIS',
    till: 'R2',
    terminal: { pos_use_layout_orders: true },
    sales: [{ number: 3, lines: { CAFE: 1, GALAO: 1 } }],
  });
  await tablet.goToTables();
  await tablet.press(/^3/);
  await tablet.lines.first().click();
  await expect(tablet.key('Mais')).toBeVisible();
  // The clock can only be paused at a moment still to come, so the page is asked for its own time
  // and a second is added.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000));
  // The keys of the line above it close, so that its own ones open where it stood.
  await tablet.lines.last().tap({ position: { x: 20, y: 24 } });
  // Narrowed to the line of "Galão", because the line above has shown a key of the same name.
  const more = page.getByRole('listitem').filter({ hasText: 'Galão' }).getByRole('button', { name: 'Mais' });
  await tablet.passUntil(more, 1);
  await more.tap();
  await page.clock.resume();
  // The sale began at 2,40. A second "Galão" at 1,50 makes 3,90, whereas a second coffee would
  // have made 3,30.
  await expect(tablet.total).toHaveText('3,90 €');
});

test('who touches "Pedir" twice only orders; a later touch asks for a message to the kitchen', async ({
  till,
  page,
}) => {
  await page.clock.install();
  await till.startWith({ company: 'FAROIS', till: 'R1', sales: [{ number: 3, lines: { CAFE: 1 } }] });
  await till.goToTables();
  await till.press(/^3/);
  await expect(till.key('Pedir')).toBeVisible();
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000));
  await till.key('Pedir').tap();
  // "Anular" shows that the order has gone through; the second touch follows as soon as it is
  // there.
  await till.passUntil(till.key('Anular'), 1);
  await till.key('Pedir').tap();
  // Lets a message that comes late appear before its absence is checked.
  await page.clock.runFor(1000);
  const message = till.text('Enviar Mensagem Para');
  await expect(message).toBeHidden();
  await page.clock.resume();
  await till.press('Pedir');
  await expect(message).toBeVisible();
});
