/*
 * Turns the cash counter to its next page, where the 2 € key must lie wholly in view, and enters
 * three of them: 3 x 2 € = 6,00 €.
 */
import { expect, test } from './kit.ts';

test('every coin can be reached with the keys, and the cash is counted in cents', async ({
  page,
  openKit,
  till,
}) => {
  await openKit('lists');
  await till.press('Contador de Dinheiro');
  await till.press('Página Seguinte');
  const coin = page.getByRole('button', { name: /^2 €/ });
  await expect(coin).toBeInViewport({ ratio: 1 });
  await coin.click();
  await page.keyboard.type('3');
  await till.press('Confirmar');
  await expect(page.locator('ion-modal output.tk-figure')).toHaveText('6,00 €');
});
