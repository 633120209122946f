/*
 * Checks the drawn shape of tables, both as tiles and on the floor plan, by measuring boxes in the
 * browser. All tests start from one restaurant with two coffees on table 1 and vary the window,
 * the letters and the zones layout. The window is sized before the till starts, except where the
 * change of size is itself under test.
 */
import { expect, test } from './fixtures.ts';
import type { Scene } from './scene.ts';

const restaurant: Scene = { company: 'FAROIS', till: 'R1', sales: [{ number: 1, lines: { CAFE: 2 } }] };

test('tables keep a good shape: no higher than wide on an upright tablet, and whole with large letters', async ({
  till,
  page,
}) => {
  await page.setViewportSize({ width: 800, height: 1280 });
  await till.playDevice('tablet');
  await till.startWith({ ...restaurant, terminal: { pos_font_size: 20 } });
  await till.goToTables();
  const table = till.key(/^1 /);
  const { width, height } = (await table.boundingBox())!;
  // One pixel is allowed for fractions in the layout.
  expect(height).toBeLessThanOrEqual(width + 1);
  expect(height).toBeGreaterThan(110);

  // In a low window the rows are as low as they get: the waiter's name still ends above the amount.
  await page.setViewportSize({ width: 1024, height: 600 });
  const [waiter, amount] = [table.locator('.tk-second'), table.locator('.tk-state')];
  // Polled because the page is laid out anew after the change of size, and the first boxes may
  // still be the old ones.
  await expect
    .poll(async () => {
      const [above, below] = [await waiter.boundingBox(), await amount.boundingBox()];
      return above!.y + above!.height <= below!.y + 1;
    })
    .toBe(true);
});

test('on a small floor plan notes are legible, and lie on no table', async ({ till, page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await till.startWith({ ...restaurant, config: { pos_enable_zones_layout: true } });
  await till.goToTables();
  const note = till.text('(Pedidos por Efectuar)');
  await expect(note).toBeVisible();
  const { letters, isOnTable } = await note.evaluate((element) => {
    // The range gives the height of the text line as drawn, any scaling included, without the
    // padding of its element.
    const lines = new Range();
    lines.selectNodeContents(element);
    const table = element.closest('button')!.querySelector('svg')!.getBoundingClientRect();
    const { top, bottom } = element.getBoundingClientRect();
    // The boxes are compared by height only: they overlap when the note starts above the table's
    // lower edge and ends below its upper one, with a pixel of grace on both sides.
    return {
      letters: lines.getClientRects()[0]!.height,
      isOnTable: top < table.bottom - 1 && bottom > table.top + 1,
    };
  });
  expect(letters).toBeGreaterThanOrEqual(13);
  expect(isOnTable).toBe(false);
});

test('a floor plan wider than the phone says so, and ends at its last table', async ({ till, page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await till.playDevice('phone');
  const config = { pos_enable_zones_layout: true, pos_enable_zones_layout_on_tablets: true };
  await till.startWith({ ...restaurant, config });
  await till.goToTables();
  const more = page.locator('component-floor-plan > tk-icon');
  await expect(more).toHaveCSS('opacity', '1');
  const last = till.key(/^4$/);
  await last.scrollIntoViewIfNeeded();
  // The browser stops at the end of the plan, so the distance has only to be larger than any width
  // that occurs here.
  await page.locator('component-floor-plan .is-sideways').evaluate((plan) => plan.scrollBy(9999, 0));
  await expect(more).toHaveCSS('opacity', '0');
  const { x, width } = (await last.boundingBox())!;
  // Of 390 pixels fewer than 60 may stay empty to the right of the last table.
  expect(x + width).toBeGreaterThan(330);
  await expect(last).toBeInViewport({ ratio: 0.99 });
});
