/*
 * Checks which touches count as a press on a tile and which do not, by reading the list of taken
 * products that the page keeps. Fingers are put down, slid and lifted one by one, and the text
 * only grows within a test, so each expectation also holds everything before it. The later tests
 * stop the page's clock and move it by hand, which makes the time between two presses exact.
 * Places are measured before the first press, as the keys change beneath the finger.
 */
import { glass } from './glass.ts';
import { expect, test } from './kit.ts';

test.use({ hasTouch: true });

test('every touch of a tile takes its product, a scroll takes none', async ({ page, openKit }) => {
  await openKit('touch');
  const tile = (number: number) => page.getByRole('button', { name: `Produto ${number} 1,00` }).first();
  const taken = page.getByLabel('Tomados');
  const roll = page.getByLabel('Rolo');
  const finger = await glass(page);
  await expect(tile(1)).toBeVisible();

  await test.step('two hands that do not wait for each other', async () => {
    // A product is taken when its finger lifts: finger 1 gives 1, finger 2 gives 4, then finger 1
    // again gives 2. One finger is still down while the other changes tiles.
    for (let round = 0; round < 3; round++) {
      await finger.down(1, tile(1));
      await finger.down(2, tile(4));
      await finger.up(1);
      await finger.down(1, tile(2));
      await finger.up(2);
      await finger.up(1);
    }
    await expect(taken).toHaveText('1 4 2 1 4 2 1 4 2');
  });

  await test.step('a finger that slides', async () => {
    await finger.down(1, tile(3));
    // A slip of 16 pixels, down or sideways, is still a touch, so product 3 is taken twice.
    await finger.slide(1, 0, 16);
    await finger.up(1);
    await finger.down(1, tile(3));
    await finger.slide(1, 16, 0);
    await finger.up(1);
    await expect(taken).toHaveText(/ 2 3 3$/);
  });

  await test.step('a scroll, quick or slow', async () => {
    const row = roll.getByRole('button').nth(12);
    await finger.down(1, row);
    // The first scroll covers 120 pixels in few steps, the second 30 in many; neither may take the
    // row beneath the finger.
    await finger.slide(1, 0, -120, 3);
    await finger.up(1);
    await finger.down(1, row);
    await finger.slide(1, 0, -30, 12);
    await finger.up(1);
    expect(await roll.evaluate((list) => list.scrollTop)).toBeGreaterThan(100);
    await expect(taken).toHaveText(/ 2 3 3$/);
    // Lets the list come to rest, so that the tap is not taken for part of the scroll.
    await page.waitForTimeout(500);
    // Counted from 0, so index 15 is the row R16.
    await roll.getByRole('button').nth(15).tap();
    await expect(taken).toHaveText(/ 3 R16$/);
  });
});

test('a long press takes the click that follows it, and needs a finger that holds still', async ({
  page,
  openKit,
}) => {
  await openKit('touch');
  const taken = page.getByLabel('Tomados');
  const tile = page.getByLabel('Rolo').getByRole('button').nth(4);
  const finger = await glass(page);
  await expect(tile).toBeVisible();

  await finger.down(1, tile);
  // The brackets mark a long press, which counts while the finger is still down. Lifting it must
  // not add a plain R5.
  await expect(taken).toHaveText('[R5]');
  await finger.up(1);
  // Longer than the browser takes for a tap, shorter than a long press.
  await finger.down(1, tile);
  await page.waitForTimeout(520);
  await finger.up(1);
  await expect(taken).toHaveText('[R5] R5');

  await finger.down(1, tile);
  // Moving 18 pixels ends the long press, so even after 900 milliseconds the lift gives a plain
  // R5.
  await finger.slide(1, 18, 0);
  await page.waitForTimeout(900);
  await finger.up(1);
  await expect(taken).toHaveText('[R5] R5 R5');

  // The same holds for the mouse: held for 900 milliseconds it is a long press, and its click is
  // swallowed.
  await tile.click({ delay: 900 });
  await expect(taken).toHaveText('[R5] R5 R5 [R5]');
  await tile.click();
  await expect(taken).toHaveText('[R5] R5 R5 [R5] R5');
});

for (const hand of ['finger', 'mouse'] as const)
  test(`a ${hand} that presses twice takes nothing of what the first press has brought up`, async ({
    page,
    openKit,
    till,
  }) => {
    // Installed before the page opens, so that the page's timers run on the controlled clock.
    await page.clock.install();
    await openKit('touch');
    const taken = page.getByLabel('Tomados');
    const { x, y, width, height } = (await till.key('Mesa').boundingBox())!;
    const [left, top] = [x + width / 2, y + height / 2];
    await page.mouse.move(left, top);
    // Both kinds press at the place measured before, whatever key stands there by now.
    const press = async () => {
      await (hand === 'finger' ? page.touchscreen.tap(left, top) : till.pressAgain());
    };
    // Runs the clock on to a minute ahead and stops it; from then on time passes just in runFor.
    await page.clock.pauseAt(Date.now() + 60_000);

    await press();
    await page.clock.runFor(100);
    await expect(till.key('Prato')).toBeVisible();
    // Pressed 100 milliseconds after the first and again 150 later, both times on the new key
    // "Prato", and neither may count.
    await press();
    await page.clock.runFor(150);
    await press();
    await page.clock.runFor(100);
    await expect(taken).toHaveText('');
    // At 350 milliseconds after the first press the new key is open to touches, and five in a row
    // without any time between them all count.
    for (let touch = 0; touch < 5; touch++) await press();
    await page.clock.runFor(50);
    await expect(taken).toHaveText('Prato Prato Prato Prato Prato');
  });

test('a second press takes nothing of it either where it falls on the other end of a large key', async ({
  page,
  openKit,
  till,
}) => {
  await page.clock.install();
  await openKit('touch');
  const { x, y, width, height } = (await till.key('Mesa').boundingBox())!;
  await page.clock.pauseAt(Date.now() + 60_000);
  await page.touchscreen.tap(x + 4, y + 4);
  await page.clock.runFor(100);
  await expect(till.key('Prato')).toBeVisible();
  // The far corner from the first tap, so nearness to the earlier place cannot be what holds the
  // press back.
  const pressAgain = () => page.touchscreen.tap(x + width - 4, y + height - 4);
  await pressAgain();
  await page.clock.runFor(100);
  await expect(page.getByLabel('Tomados')).toHaveText('');
  // The next press comes 400 milliseconds after the first tap and is taken, whereas the one at 100
  // was not.
  await page.clock.runFor(200);
  await pressAgain();
  await page.clock.runFor(50);
  await expect(page.getByLabel('Tomados')).toHaveText('Prato');
});

test('practised hands answer at once what a large key asks above itself', async ({ page, openKit, till }) => {
  await page.clock.install();
  await openKit('touch');
  const { x, y, width, height } = (await till.key('Casaco').boundingBox())!;
  await page.clock.pauseAt(Date.now() + 60_000);
  await page.touchscreen.tap(x + 4, y + height / 2);
  await page.clock.runFor(50);
  await expect(till.key('Entregue')).toBeVisible();
  // Just 50 milliseconds after the question came up, a tap at the other end of the key is taken as
  // its answer.
  await page.touchscreen.tap(x + width - 4, y + height / 2);
  await page.clock.runFor(50);
  await expect(page.getByLabel('Tomados')).toHaveText('Entregue');
});

test('a finger beside its last place takes what was there all the time', async ({ page, openKit, till }) => {
  await page.clock.install();
  await openKit('touch');
  const { x, y, width } = (await till.key('Produto 1 1,00').first().boundingBox())!;
  await page.clock.pauseAt(Date.now() + 60_000);
  await till.key('Mesa').tap();
  await page.clock.runFor(50);
  await page.touchscreen.tap(x + width - 6, y + 20);
  // The two taps are 20 pixels apart on either side of the tile's edge, with no time between them.
  // Products 1 and 2 were there before "Mesa" was touched, so both are taken.
  await page.touchscreen.tap(x + width + 14, y + 20);
  await page.clock.runFor(50);
  await expect(page.getByLabel('Tomados')).toHaveText('1 2');
});
