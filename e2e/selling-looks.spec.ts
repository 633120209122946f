/*
 * Checks what can be measured about the look of the sale screen: sizes of letters and photos, text
 * that stays in one piece, and things that keep their place or stay in sight. Figures are read
 * from the rendered page, by bounding boxes and computed styles, after a wait for the element
 * concerned. Limits are in CSS pixels and leave some room, so that small changes of style do not
 * break them.
 */
import type { Scene } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';
import { scan } from './scanner.ts';

const SCREENS: { name: string; size: [number, number]; device?: 'phone' | 'tablet'; scene?: Scene }[] = [
  { name: 'a phone', size: [360, 640], device: 'phone' },
  { name: 'a narrow window', size: [390, 844] },
  { name: 'an upright tablet', size: [768, 1024], device: 'tablet' },
  { name: 'the sale below', size: [390, 844], scene: { terminal: { pos_menu_layout: 'bottom' } } },
  { name: 'the checkout', size: [1024, 768], scene: { record: { terminal__pos_layout_mode: 'checkout' } } },
];

for (const { name, size, device, scene } of SCREENS) {
  test(`${name}: a total of thousands is read from afar, however long the name of its prices`, async ({
    till,
    page,
    cloud,
  }) => {
    await page.setViewportSize({ width: size[0], height: size[1] });
    // The limit set here lies above the 42.124,90 that the coffee is about to cost. A scene with
    // its own `config` would replace this object whole.
    cloud.change({
      config: { app_ask_session_till_open_value: false, max_value_prices_pos: 99_999 },
      ...scene,
    });
    // Changed directly in the simulated cloud, and before the till opens, so that it starts with
    // the long name and the high price.
    const { price_lines, products } = cloud.world.company('MARE')!.tables;
    price_lines[0]!.description = 'Preço de Venda ao Público';
    products.find(({ code }) => code === 'CAFE')!.prices[0] = 42_124.9;
    if (device) await till.playDevice(device);
    await till.openSignedIn();
    await till.press('Ir para Vendas');
    await expect(till.total).toBeVisible();
    // Scanned and not touched, so that the same step works in every layout of the list.
    await scan(page, 'CAFE');
    await expect(till.total).toHaveText('42.124,90 €');

    // Both boxes are measured in one call, in the same state of the page. The sides are compared
    // with those of the parent, since a figure that overflows still counts as visible.
    const { letters, isInside } = await till.total.evaluate((figure) => {
      const place = figure.parentElement!.getBoundingClientRect();
      const { left, right } = figure.getBoundingClientRect();
      return {
        letters: parseFloat(getComputedStyle(figure).fontSize),
        isInside: left >= place.left && right <= place.right,
      };
    });
    expect(letters).toBeGreaterThanOrEqual(18);
    expect(isInside).toBe(true);
  });
}

test('in a narrow window the lines to take back keep their names in one piece', async ({
  till,
  page,
  cloud,
}) => {
  const company = 'FAROIS';
  await page.setViewportSize({ width: 390, height: 844 });
  cloud.change({ company, config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn({ company, till: 'R1' });
  await till.goToTables();
  await till.press(/^3/);
  await till.tile(/^Meia de Leite/).click();
  // The line has to be ordered first: "Anular" then offers it in the dialog to be taken back.
  await till.press('Pedir');
  await till.press('Anular');
  const name = till.dialog.locator('component-sale-detail-pos').getByText('Meia de Leite');
  await expect(name).toBeVisible();
  // One row of letters fits into less than 30 pixels; a name broken over two rows would be higher.
  expect((await name.boundingBox())!.height).toBeLessThan(30);
});

for (const [width, height] of [
  [1280, 800],
  [390, 844],
] as const)
  test(`no tile moves under the finger when the connection breaks, in a window of ${width} by ${height}`, async ({
    till,
    page,
  }) => {
    await page.setViewportSize({ width, height });
    await till.startWith({});
    await till.press('Ir para Vendas');
    const tile = till.tile(/^Café(?! Duplo)/);
    const before = await tile.boundingBox();
    await page.context().setOffline(true);
    // Without this wait the tile might be measured before the notice has come up, and a shift
    // would go unseen.
    await expect(till.text('Sem Ligação à Internet!')).toBeInViewport({ ratio: 1 });
    // Compares place and size, so a tile that merely shrinks fails as well.
    expect(await tile.boundingBox()).toEqual(before);
  });

test('photos of a page are equally high, and its names equally large', async ({ till, page }) => {
  await till.startWith({});
  await till.press('Ir para Vendas');
  // `evaluateAll` takes whatever is there at the moment and does not wait, so the tiles must be
  // drawn first.
  await expect(till.tile(/^Café(?! Duplo)/)).toBeVisible();
  const looks = await page.locator('.tk-tile').evaluateAll((tiles) =>
    tiles.map((tile) => {
      const letters = parseFloat(getComputedStyle(tile.querySelector('.tk-name')!).fontSize);
      // One text per tile, so that a failure lists readable differences. Letters are rounded to a
      // tenth to even out tiny fractions.
      return `photo ${tile.querySelector('img')?.clientHeight} px, letters ${letters.toFixed(1)} px`;
    }),
  );
  expect([...new Set(looks)]).toHaveLength(1);
  // The first number in the text is the photo's height. Without a photo it would be the size of
  // the letters, which falls short of 50 as well.
  expect(Number(/\d+/.exec(looks[0]!)![0])).toBeGreaterThanOrEqual(50);
});

test('the selected line stays in full sight when the window gets lower', async ({ till, page }) => {
  const lines = Object.fromEntries(
    ['CAFE', 'MLEITE', 'GALAO', 'SUMOLR', 'DESCAF', 'CAPPU'].map((code) => [code, 1]),
  );
  await till.startWith({ sales: [{ number: 1, lines }] });
  await till.press('Ir para Vendas');
  const selected = till.page.locator('component-sale-lines .is-selected');
  // Seen in full before the window changes, so that a later failure is due to the change.
  await expect(selected).toBeInViewport({ ratio: 1 });
  await page.setViewportSize({ width: 1280, height: 640 });
  await expect(selected).toBeInViewport({ ratio: 1 });
});
