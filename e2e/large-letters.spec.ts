/*
 * Walks through selling, paying, tables, a divided bill, the checkout and the totals with large
 * letters or long figures, and has `illegible` look at each screen. Screen size and device are set
 * before the till opens. A check of an amount or a key comes before each look, so that the right
 * screen is there to be judged.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { illegible } from './legible.ts';
import type { Scene } from './scene.ts';

/** The settings allow no larger ones. */
const LARGEST = 24;
const SALES = [{ number: 1, lines: { CAFE: 2, SUMOLR: 12, GALAO: 1 } }];
const RESTAURANT: Scene = { company: 'FAROIS', till: 'R1', sales: [{ number: 3, lines: { TMISTA: 3 } }] };

/**
 * Polls, as a screen may still be moving. The list is compared with an empty one, so a failure
 * names the texts and keys concerned.
 */
const expectLegible = (page: Page, screen: string) =>
  expect.poll(() => illegible(page), `${screen}: what lies on another or is cut`).toEqual([]);

// A row makes two tests, and a browser row a third for the checkout: 4 × 2 + 2 = 10. Their titles
// carry size and letters, as Playwright refuses two tests of the same title in a file.
for (const [width, height, device, pos_font_size] of [
  [390, 844, 'phone', 20],
  [360, 640, 'phone', LARGEST],
  [1024, 600, 'browser', LARGEST],
  [1024, 768, 'browser', 20],
] as const) {
  const at = `letters of ${pos_font_size} px on a ${device} of ${width} by ${height}`;

  test(`nothing lies on anything while something is sold and paid, with ${at}`, async ({ till, page }) => {
    await page.setViewportSize({ width, height });
    if (device === 'phone') await till.playDevice(device);
    await till.startWith({ sales: SALES, terminal: { pos_font_size } });
    await till.press('Ir para Vendas');
    await expect(till.total).toHaveText('41,70 €');
    await expectLegible(page, 'selling');
    await till.press(/^Pagar$/);
    await till.payWith(/^Dinheiro/, '50');
    // The change: 50 − 41,70 = 8,30.
    await expect(till.payment.getByText('8,30 €')).toBeVisible();
    await expectLegible(page, 'paying');
  });

  test(`nothing lies on anything on the tables and a divided bill, with ${at}`, async ({ till, page }) => {
    await page.setViewportSize({ width, height });
    if (device === 'phone') await till.playDevice(device);
    await till.startWith({ ...RESTAURANT, terminal: { pos_font_size } });
    await till.goToTables();
    await expect(till.key(/^3/)).toBeVisible();
    await expectLegible(page, 'tables');
    await till.press('Dividir');
    await till.press(/^3/);
    await till.press('Dividir por Nº de Pessoas');
    await till.dialog.getByRole('button', { name: '3', exact: true }).click();
    await till.press('Confirmar');
    // Three TMISTA among three people come to 3,20 € for each, so the amount can stand there more
    // than once and the first will do.
    await expect(till.payment.getByText('3,20 €').first()).toBeVisible();
    await expectLegible(page, 'the divided bill');
  });

  if (device === 'browser')
    test(`nothing lies on anything at the checkout, with ${at}`, async ({ till, page }) => {
      await page.setViewportSize({ width, height });
      await till.startWith({
        sales: SALES,
        record: { terminal__pos_layout_mode: 'checkout' },
        terminal: { pos_font_size },
      });
      await till.press('Ir para Vendas');
      await expect(till.total).toHaveText('41,70 €');
      await expectLegible(page, 'the checkout');
    });
}

test('figures of a million find room on a phone', async ({ till, page }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await till.playDevice('phone');
  await page.route(/\/v2\/.*dashboard\//, async (route) => {
    const response = await route.fetch();
    // Replaces amounts that fill a whole JSON string: "12,50 €" becomes "1.000.000,00 €", while
    // one inside a longer text stays. The route has to be in place before the totals are opened.
    const body = (await response.text()).replace(/"[\d.]+,\d\d\s€"/g, '"1.000.000,00 €"');
    await route.fulfill({ response, body });
  });
  await till.openFunction(/^Resumos & Totais/);
  await expect(till.text('1.000.000,00 €').first()).toBeVisible();
  await expectLegible(page, 'the day');
  await page.getByRole('radio', { name: 'Vendas Semana' }).click();
  await expect(till.text(/^Há 2 Semanas/).first()).toBeVisible();
  await expectLegible(page, 'the week');
});
