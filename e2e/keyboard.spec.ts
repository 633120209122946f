/*
 * Two journeys by keyboard. The first steps through each screen with the tabulator key, takes a
 * picture of every stop with and without the focus, and counts the pixels that differ clearly;
 * stops with too few are reported by name. The second chooses a payment date in the calendar and
 * checks the order in which its keys are met.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

/** How many stand out from what was there before, by the contrast that eyes need for a shape. */
async function changedPixels(page: Page, ...shots: Buffer[]): Promise<number> {
  // The browser decodes the pictures, so the work is done in the page; they travel as base64
  // because a Buffer cannot be handed over as it is.
  return page.evaluate(
    async (shots) => {
      const [a, b] = await Promise.all(
        shots.map(async (shot) => {
          const image = new Image();
          image.src = `data:image/png;base64,${shot}`;
          await image.decode();
          const canvas = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
          canvas.drawImage(image, 0, 0);
          const { data } = canvas.getImageData(0, 0, image.width, image.height);
          // Undoes the screen's gamma roughly, so that light can be added up. White comes to 1.05
          // and black to 0.05; a grey of 128 comes to about 0.27, which against white is a
          // contrast of 3.9 and counts.
          const linear = (value: number) => (value / 255) ** 2.2;
          return Array.from(
            { length: data.length / 4 },
            (_, at) =>
              0.05 +
              0.2126 * linear(data[4 * at]!) +
              0.7152 * linear(data[4 * at + 1]!) +
              0.0722 * linear(data[4 * at + 2]!),
          );
        }),
      );
      // Divided both ways, as the focus may make a pixel lighter or darker. Both pictures need the
      // same size, which the shared clip gives them.
      return a!.filter((light, at) => Math.max(light / b![at]!, b![at]! / light) >= 3).length;
    },
    shots.map((shot) => shot.toString('base64')),
  );
}

/** Goes once through the screen with the tabulator key. Gives the keys on which nobody can see where he is. */
async function unseenStops(page: Page): Promise<string[]> {
  const unseen: string[] = [];
  // An earlier round on the same page may have left its marks, and the first stop would then end
  // this one at once.
  await page.evaluate(() =>
    document.querySelectorAll('[data-stop]').forEach((stop) => stop.removeAttribute('data-stop')),
  );
  for (;;) {
    await page.keyboard.press('Tab');
    const stop = await page.evaluate(() => {
      const element = document.activeElement as HTMLElement;
      const { x, y, width, height } = element.getBoundingClientRect();
      const name = (element.ariaLabel ?? element.textContent ?? '').trim().replace(/\s+/g, ' ');
      // Asked before the mark is set, or every stop would seem known. The page's body is marked
      // too, so the round ends even where nothing else takes the focus.
      const isKnown = 'stop' in element.dataset;
      element.dataset['stop'] = '';
      return {
        isKnown,
        isPage: element === document.body,
        name: `${name.slice(0, 40)}`,
        x,
        y,
        width,
        height,
      };
    });
    if (stop.isKnown) break;
    // After the last one the browser's own keys would follow, and then the first.
    if (stop.isPage) continue;
    // Six pixels more on each side take in a ring drawn outside the key. At the window's edge the
    // clip begins at 0 and its size is counted from there: a key at x = 2, 40 wide, gives 2 + 40 +
    // 6 - 0 = 48.
    const [x, y] = [Math.max(0, stop.x - 6), Math.max(0, stop.y - 6)];
    const clip = { x, y, width: stop.x + stop.width + 6 - x, height: stop.y + stop.height + 6 - y };
    const focused = await page.screenshot({ clip });
    // The next Tab still goes on from here, as the browser remembers the place where the focus
    // was.
    await page.evaluate(() => (document.activeElement as HTMLElement).blur());
    const plain = await page.screenshot({ clip });
    const changed = await changedPixels(page, focused, plain);
    // Asks for half the outline: a key of 100 by 40 needs 140 changed pixels, and a ring one pixel
    // wide has about 280.
    if (changed < stop.width + stop.height) unseen.push(stop.name);
  }
  return unseen;
}

test('whoever works with the keyboard sees where he is', async ({ page, till }) => {
  const sales = [{ number: 3, lines: { SOPA: 2, CAFE: 1 } }];
  await till.startWith({ company: 'FAROIS', sales });
  await expect(till.key(/^Tiago Freitas/)).toBeVisible();
  // Soft, so that one bad screen does not hide what the later ones have to report.
  expect.soft(await unseenStops(page), 'lock').toEqual([]);
  await till.press(/^Tiago Freitas/);
  expect.soft(await unseenStops(page), 'home').toEqual([]);

  // Who comes to a page by keyboard goes on from its first key.
  await till.key('Ir para Mesas').press('Enter');
  await expect(till.key(/^Sala$/)).toBeFocused();
  expect.soft(await unseenStops(page), 'tables').toEqual([]);
  await till.press(/^3/);
  await till.lines.first().click();
  expect.soft(await unseenStops(page), 'sale').toEqual([]);
  await till.press(/^Pagar$/);
  await till.press(/^Dinheiro/);
  expect.soft(await unseenStops(page), 'payment').toEqual([]);
});

test('a date is chosen by keyboard alone, in a calendar that speaks Portuguese', async ({ till, page }) => {
  await till.startWith({ sales: [{ number: 1, lines: { CAFE: 1 } }] });
  await till.press('Ir para Vendas');
  await till.press(/^Pagar$/);
  await till.press(/^NIF/);
  await till.type('503456128');
  await till.press('Sim, Seleccionar Cliente');
  await till.press(/^Cheque/);
  const field = till.dialog.getByRole('button', { name: /^Data Pagamento/ });
  // While the form slides in, it still takes the focus for its first field.
  await expect(async () => {
    await page.getByLabel('Referência Pagamento').press('Tab');
    await expect(field).toBeFocused({ timeout: 500 });
  }).toPass();
  await page.keyboard.press('Enter');
  const calendar = page.locator('component-date-picker');
  const today = calendar.getByRole('button', { name: /^Hoje, / });
  await expect(today).toBeFocused();
  // These are promises: the reading starts while the calendar is open, and is awaited only after
  // it has been confirmed.
  const [day, month, year] = ['day', 'month', 'year'].map((part) => today.getAttribute(`data-${part}`));
  await page.keyboard.press('Enter');

  // While the calendar draws the chosen day, it has no key to go on to.
  await expect(async () => {
    await today.press('Tab');
    await expect(calendar.getByRole('button', { name: 'Confirmar' })).toBeFocused({ timeout: 500 });
  }).toPass();
  // Once round, every key of the calendar is met.
  const met: string[] = [];
  // Starts on 'Confirmar', so the fifth stop must be 'Confirmar' again.
  for (let stop = 0; stop < 5; stop++) {
    await page.keyboard.press('Tab');
    met.push(
      await page.evaluate(() => {
        let element = document.activeElement!;
        // The document names only the outermost host, so this goes down through the shadow roots
        // to the key that really has the focus.
        while (element.shadowRoot?.activeElement) element = element.shadowRoot.activeElement;
        const host = (element.getRootNode() as ShadowRoot).host;
        return element.ariaLabel ?? host?.getAttribute('aria-label') ?? element.textContent.trim();
      }),
    );
  }
  expect(met).toEqual([
    'Escolher Mês e Ano',
    'Mês Anterior',
    'Mês Seguinte',
    expect.stringMatching(/^Hoje, /),
    'Confirmar',
  ]);
  await calendar.getByRole('button', { name: 'Confirmar' }).press('Enter');
  // Fills up to two digits: 2025, 3 and 9 become 2025-03-09.
  const two = async (part?: Promise<string | null>) => (await part)!.padStart(2, '0');
  await expect(field).toContainText(`${await year}-${await two(month)}-${await two(day)}`);
});
