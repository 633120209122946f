/*
 * Checks how price fields, numeric pads and the checkout take input from fingers, mouse, keyboard,
 * on-screen keys and scanners. Small helpers imitate a hand, with a pace and events that
 * Playwright's plain calls do not give, while `scan` plays the scanner. Two rules run through the
 * tests: a number that is shown gives way to the first digit typed, and a scanned code must not
 * end up in a number that somebody is entering. Steps within a test share one page, so several put
 * the price back or close the pad for the next.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { scan, type Scanner } from './scanner.ts';

const WATER = '5600010000011';

test.use({ hasTouch: true });

/** Slowly enough for a hand, however quick the machine. */
const type = (page: Page, text: string) => page.keyboard.type(text, { delay: 110 });
/** Beside its digits a keyboard has one key for decimals; what it sends depends on the country of the keyboard. */
async function typeOnNumericBlock(page: Page, text: string, sign: string): Promise<void> {
  // Raw protocol events let the key's position and its character disagree, which the decimal key
  // needs here. Such a session exists only in Chromium.
  const devtools = await page.context().newCDPSession(page);
  for (const character of text) {
    // With "1.5" and a comma as `sign`, the page gets 1, then a comma from NumpadDecimal, then 5.
    // The point in `text` only marks where the decimal key is pressed.
    const key =
      character === '.'
        ? { key: sign, text: sign, code: 'NumpadDecimal' }
        : { key: character, text: character };
    await devtools.send('Input.dispatchKeyEvent', { type: 'keyDown', ...key });
    await devtools.send('Input.dispatchKeyEvent', { type: 'keyUp', ...key });
    await page.waitForTimeout(110);
  }
  await devtools.detach();
}

/** A quarter of a second apart, however slow the machine. */
async function tapTwice(field: Locator, page: Page): Promise<void> {
  const { x, y, width, height } = (await field.boundingBox())!;
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }];
  const devtools = await page.context().newCDPSession(page);
  // The first touch is dated 0.25 s back, so this wait keeps it from being dated before whatever
  // the page went through earlier.
  await page.waitForTimeout(250);
  const now = Date.now() / 1000;
  // Both touches are sent without a pause between them; the gap lies in the timestamps alone, in
  // seconds, so a slow machine cannot stretch it into two separate taps.
  for (const timestamp of [now - 0.25, now]) {
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp });
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp });
  }
  await devtools.detach();
}

/** Comes to a field that shows a number. */
const WAYS: Record<string, (field: Locator, page: Page) => Promise<unknown>> = {
  'a finger': (field) => field.tap(),
  'the mouse': (field) => field.click(),
  'two quick clicks': (field) => field.dblclick(),
  'a finger that touches twice': tapTwice,
  'a long press': (field) => field.click({ delay: 900 }),
  'its label': (field, page) =>
    field.getAttribute('id').then((id) => page.locator(`label[for="${id}"]`).click()),
  'the Tab key': async (field, page) => {
    // Focus is set by script only to find the place. Going back one stop and forward again makes
    // the field receive it from the Tab key itself.
    await field.focus();
    await page.keyboard.press('Shift+Tab');
    await page.keyboard.press('Tab');
  },
};

test('the first digit replaces the number that a field shows, however it was reached', async ({
  page,
  till,
  cloud,
}) => {
  cloud.change({ record: { terminal__pos_use_virtual_keyboard: true } });
  await till.startWith({});
  await till.press('Ir para Vendas');
  // A long press opens the choices for the product, while a short click would sell it.
  await till.tile(/^Café 0,90/).click({ delay: 900 });
  await till.press('Linhas de Preços');
  const price = till.dialog.getByRole('textbox', { name: 'PVP Balcão' });
  // The steps below share this one field. Filling leaves it focused, so the blur is needed for the
  // next step to really arrive at it anew.
  const start = async () => {
    await price.fill('0,90');
    await price.blur();
    await expect(price).toHaveValue('0,90');
  };

  for (const [way, reach] of Object.entries(WAYS)) {
    await test.step(way, async () => {
      await start();
      await reach(price, page);
      await type(page, '2,5');
      // The field still has the focus, so the text stands as typed, not yet padded to 2,50. Had
      // the old number stayed, its digits would be here too.
      await expect(price).toHaveValue('2,5');
    });
  }
  await test.step('a second touch puts the cursor where it falls', async () => {
    await start();
    await price.tap();
    // Later than a double press.
    await page.waitForTimeout(700);
    await price.tap();
    // No selected characters means that the second tap left a plain cursor instead of marking the
    // whole number again. The 5 typed at the end is therefore added to 0,90 and gives 0,905.
    await expect
      .poll(() => price.evaluate((input: HTMLInputElement) => input.selectionEnd! - input.selectionStart!))
      .toBe(0);
    await page.keyboard.press('End');
    await type(page, '5');
    await expect(price).toHaveValue('0,905');
  });
  await test.step('cents that were marked with the mouse', async () => {
    await start();
    const marked = () =>
      price.evaluate((input: HTMLInputElement) => input.selectionEnd! - input.selectionStart!);
    const { x, y, width, height } = (await price.boundingBox())!;
    // The key of the on-screen keyboard lies over its end.
    const right = await price.evaluate((input) => parseFloat(getComputedStyle(input).paddingRight));
    // `left` counts pixels from the right edge of the text towards its start, as the number stands
    // at the right of the field.
    const markTo = (left: number) => page.mouse.move(x + width - right - left, y + height / 2);
    await markTo(0);
    await page.mouse.down();
    // Drags two pixels at a time until two characters are marked, the 90 of 0,90, so no width of a
    // digit has to be assumed. The limit of 40 ends the loop if the marking never grows.
    for (let left = 0; left < 40 && (await marked()) < 2; left += 2) await markTo(left);
    await page.mouse.up();
    await type(page, '5');
    // Only the marked cents give way to the 5; "0," stays. Replacing the whole number here would
    // leave a bare 5.
    await expect(price).toHaveValue('0,5');
  });
  await test.step('the on-screen keyboard', async () => {
    await start();
    const row = till.dialog.locator('component-form-field').filter({ hasText: 'PVP Balcão' });
    await row.getByRole('button', { name: 'Teclado' }).click();
    const keys = page.locator('component-keyboard-modal');
    await keys.getByRole('button', { name: '2', exact: true }).click();
    await keys.getByRole('button', { name: 'Enter' }).click();
    await expect(price).toHaveValue(/^2(,00)?$/);
  });
  await test.step('a code scanned while the on-screen keyboard is there', async () => {
    await start();
    const row = till.dialog.locator('component-form-field').filter({ hasText: 'PVP Balcão' });
    await row.getByRole('button', { name: 'Teclado' }).click();
    await expect(page.locator('component-keyboard-modal')).toBeVisible();
    await scan(page, WATER);
    await expect(page.locator('.tk-toast')).toContainText(WATER);
    await expect(price).toHaveValue('0,90');
    await page.keyboard.press('Escape');
    await expect(page.locator('component-keyboard-modal')).toBeHidden();
  });
  for (const scanner of [{}, { pace: 55 }, { ends: ['Tab'] }] satisfies Scanner[]) {
    await test.step(`a scanned code is refused: ${JSON.stringify(scanner)}`, async () => {
      await start();
      await price.tap();
      await scan(page, WATER, scanner);
      await expect(page.locator('.tk-toast')).toContainText(WATER);
      await expect(price).toHaveValue('0,90');
      // The tap had marked the number, and the refused scan must leave it so: the 2 replaces 0,90
      // instead of joining it.
      await type(page, '2');
      await expect(price).toHaveValue('2');
    });
  }
});

const pad = (page: Page) => page.locator('component-numpad-modal');
const typed = (page: Page) => pad(page).locator('.tk-figure');

test('a pad takes each key once, and Enter confirms it', async ({ page, till }) => {
  await till.startWith({ sales: [{ number: 1, lines: { CAFE: 3 } }] });
  await till.press('Ir para Vendas');
  await till.press(/^Pagar$/);
  const cash = till.key(/^Dinheiro/).first();
  // The first press pays the whole 2,70 for three coffees. Later presses on the same key open the
  // pad to change that amount.
  await cash.click();
  const leave = async () => {
    await page.keyboard.press('Escape');
    await expect(pad(page)).toBeHidden();
  };

  for (const key of ['Enter', 'Space']) {
    await test.step(`opened with ${key}`, async () => {
      await cash.focus();
      await page.keyboard.press(key);
      await expect(pad(page)).toBeVisible();
      await type(page, '20');
      // Neither the key that opened the pad nor this Space may count as input or press the button
      // behind it, so the figure stays at 20.
      await page.keyboard.press('Space');
      await expect(typed(page)).toHaveText('20 €');
      await page.keyboard.press('Enter');
      await expect(pad(page)).toBeHidden();
      await expect(till.payment).toContainText('20,00 €');
      // The change: 20,00 handed over less 2,70 due.
      await expect(till.payment).toContainText('17,30 €');
    });
  }
  for (const scanner of [
    {},
    { pace: 55 },
    { ends: ['Tab'] },
    { ends: ['Enter', 'Enter'] },
  ] satisfies Scanner[]) {
    await test.step(`a scanned code is refused: ${JSON.stringify(scanner)}`, async () => {
      await cash.click();
      // The amount confirmed in the steps above is shown each time, which also proves that leaving
      // with Escape threw away the 7 of the round before.
      await expect(typed(page)).toHaveText('20,00 €');
      await type(page, '7');
      await scan(page, WATER, scanner);
      await expect(page.locator('.tk-toast')).toContainText(WATER);
      // The pad is still open with the 7 alone: the code's digits were not added, and the Enter or
      // Tab that ends a scan did not confirm it.
      await expect(typed(page)).toHaveText('7 €');
      await leave();
    });
  }
});

for (const [sign, grouping] of [
  [',', '.'],
  ['.', ','],
] as const) {
  test(`the numeric block writes "${sign}" where the company does, whatever the keyboard sends`, async ({
    page,
    till,
  }) => {
    await till.startWith({
      sales: [{ number: 1, lines: { CAFE: 1 } }],
      record: { config_system__decimal_separator: sign, config_system__thousands_separator: grouping },
    });
    await till.press('Ir para Vendas');
    // The unescaped point in the pattern matches either decimal sign, as the tile's price follows
    // the company's setting.
    await till.tile(/^Café 0.90/).click({ delay: 900 });
    await till.press('Linhas de Preços');
    const price = till.dialog.getByRole('textbox', { name: 'PVP Balcão' });
    await price.tap();
    // The keyboard sends the company's grouping sign. It must still count as the decimal sign and
    // give 1,50 or 1.50, not 15.
    await typeOnNumericBlock(page, '1.5', grouping);
    await price.blur();
    await expect(price).toHaveValue(`1${sign}50`);
    await till.press('Cancelar');

    await till.press(/^Pagar$/);
    await till.press(/^Dinheiro/);
    await till.press(/^Dinheiro/);
    await typeOnNumericBlock(page, '20.5', grouping);
    await expect(typed(page)).toHaveText(`20${sign}5 €`);
    await page.keyboard.press('Enter');
    await expect(till.payment).toContainText(`20${sign}50 €`);
  });
}

test('a foreign tax number can be typed on a touch screen', async ({ page, till }) => {
  await till.startWith({});
  await till.press('Ir para Vendas');
  await till.press(/^Cons. Final/);
  await till.press('Novo Cliente');
  await till.press('NIF Estrangeiro');
  await till.press(/^Espanha/);
  await pad(page).getByRole('button', { name: 'Teclado' }).click();
  const keys = page.locator('component-keyboard-modal');
  // Names are matched exactly, since a loose "e" would also find "Enter". That last key hands the
  // text over to the pad.
  for (const key of ['e', 's', 'b', '1', 'Enter'])
    await keys.getByRole('button', { name: key, exact: true }).click();
  await expect(typed(page)).toHaveText('esb1');
});

/** On one spot and without a look. */
const TWICE: Record<string, (page: Page, at: [number, number]) => Promise<void>> = {
  'a finger': async (page, at) => {
    // Touches a point, not a locator, which would wait for the key and refuse one that is covered.
    // The second touch lands on whatever has appeared there by then.
    await page.touchscreen.tap(...at);
    await page.waitForTimeout(120);
    await page.touchscreen.tap(...at);
  },
  'the mouse': async (page, at) => {
    await page.mouse.click(...at);
    await page.waitForTimeout(120);
    await page.mouse.down();
    await page.mouse.up();
  },
};

for (const [hand, pressTwice] of Object.entries(TWICE)) {
  test(`${hand} that presses twice the key that opens a pad types nothing on it`, async ({ page, till }) => {
    // Gives a point at a fraction of the key's width: a key at 100 that is 200 wide gives 170 for
    // 0.35.
    const spot = async (key: Locator, part: number): Promise<[number, number]> => {
      await expect(key).toBeVisible();
      // None where the lock is drawn anew in the moment in which its key is measured.
      let box = await key.boundingBox();
      while (!box) box = await key.boundingBox();
      return [box.x + box.width * part, box.y + box.height / 2];
    };
    // Different keys of the pad may come to lie under the finger, so the opening key is pressed at
    // four places along its width.
    const parts = [0.1, 0.35, 0.6, 0.9];
    await till.startWith({
      config: { pos_use_salesman_authentication: true },
      sales: [{ number: 1, lines: { CAFE: 1 } }],
    });
    for (const part of parts) {
      await pressTwice(page, await spot(till.key(/^Ana Ribeiro/), part));
      // Still no digit: the second press fell on the pad that had just opened and was not taken as
      // part of the PIN.
      await expect(till.key('PIN com 0 dígitos')).toBeVisible();
      await till.press(/mudar de/);
    }
    await till.identify(/^Ana Ribeiro/, '1111');
    await till.press('Ir para Vendas');
    for (const part of parts) {
      await till.press(/^Total/);
      await till.press(/^Desconto/);
      await pressTwice(page, await spot(till.key('Desconto em %'), part));
      await expect(typed(page)).toHaveText('0,00 %');
      await page.keyboard.press('Escape');
      await expect(pad(page)).toBeHidden();
    }
  });
}

const SCANNERS: Scanner[] = [
  { ends: ['Enter', 'Enter'] },
  { ends: ['Enter', 'Tab'] },
  { ends: ['Enter', 'LineFeed'] },
  { ends: ['Tab'] },
  { pace: 55 },
  { pace: 55, ends: ['Enter', 'Enter'] },
];

test('every scanner sells what it reads once, and answers no question', async ({ page, till }) => {
  await till.startWith({});
  await till.press('Ir para Vendas');
  await till.tile(/^Café 0,90/).click();
  await expect(till.total).toHaveText('0,90 €');
  for (const [index, scanner] of SCANNERS.entries()) {
    await test.step(JSON.stringify(scanner), async () => {
      // The sale grows by one water at 1,10 for each scanner, on top of the coffee at 0,90: 2,00
      // after the first, 7,50 after the sixth.
      const total = `${(0.9 + 1.1 * (index + 1)).toFixed(2).replace('.', ',')} €`;
      // The coffee tile has the focus when the code arrives. If a closing Enter reached it,
      // another coffee would be sold and the total would be 0,90 too high.
      await scan(page, WATER, scanner);
      await expect(till.total).toHaveText(total);
      await till.press('Cancelar');
      const question = till.alert('Confirma Cancelar Venda?');
      await expect(question).toBeVisible();
      // With the question open, a closing Enter or Tab could answer it or move on to its buttons.
      // The scan must be refused with a notice and leave both question and sale as they were.
      await scan(page, WATER, scanner);
      await expect(page.locator('.tk-toast')).toContainText(WATER);
      await expect(question).toBeVisible();
      await question.getByRole('button', { name: 'Não' }).click();
      await expect(question).toBeHidden();
      await expect(till.total).toHaveText(total);
      // The touched tile has the focus again.
      await till.tile(/^Café 0,90/).focus();
    });
  }
});

test('at the checkout, a quantity that is touched again is replaced', async ({ page, till }) => {
  await till.startWith({ record: { terminal__pos_layout_mode: 'checkout' } });
  await till.press('Ir para Vendas');
  const quantity = page.getByRole('textbox', { name: 'Quantidade' });
  await expect(quantity).toBeVisible();
  await type(page, 'CAFE*3');
  await expect(quantity).toHaveValue('3');
  // Touching the field marks the 3, so the 5 takes its place instead of making 35. Five coffees at
  // 0,90 then give 4,50.
  await quantity.tap();
  await type(page, '5');
  await expect(quantity).toHaveValue('5');
  await page.keyboard.press('Enter');
  await expect(till.total).toHaveText('4,50 €');
});

test('at the checkout, digits on the keypad outlast a product that is scanned meanwhile', async ({
  page,
  till,
}) => {
  await till.startWith({ record: { terminal__pos_layout_mode: 'checkout' } });
  await till.press('Ir para Vendas');
  const pad = page.locator('component-numpad-modal');
  for (const name of ['6', '5']) await pad.getByRole('button', { name, exact: true }).click();
  await scan(page, 'CAFE');
  await expect(till.total).toHaveText('0,90 €');
  // The 65 is neither lost nor used as a quantity: the scan sold a single coffee, as the total of
  // 0,90 shows.
  await expect(pad).toContainText('65');
});
