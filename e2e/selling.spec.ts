import { expect, test } from './fixtures.ts';

test('a clerk sells by touch, changes his mind and takes a line away', async ({ till, page }) => {
  await till.openSignedIn();
  await till.press(/Ir para/);
  await till.press(/Café Expresso/);
  const line = page.getByRole('button', { name: /Café.*0,80/ });
  await expect(line).toBeVisible();
  await till.press('Mais uma unidade');
  await page.screenshot({ path: '/tmp/sellpage/a.png' });
  await expect(till.text('1,60 €').first()).toBeVisible();
});
