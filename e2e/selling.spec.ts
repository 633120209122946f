import { expect, test } from './fixtures.ts';

test.beforeEach(({ cloud }) => cloud.change({ config: { app_ask_session_till_open_value: false } }));

test('a clerk sells by touch, changes his mind and takes a line away', async ({ till, page }) => {
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  const total = page.locator('[data-id=open-sale-actions] .tk-figure');
  await till.press(/^Café(?! Duplo)/);
  await till.press(/^Meia de Leite/);
  await expect(total).toHaveText('2,30 €');

  await till.press('Mais uma unidade');
  await expect(total).toHaveText('3,70 €');
  await till.press('Menos uma unidade');
  await till.press('Menos uma unidade');
  await expect(total).toHaveText('0,90 €');
});
