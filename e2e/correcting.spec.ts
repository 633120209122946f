/*
 * A table's bill is paid in cash and annulled from another table, and its copy must come back with
 * the same total at table 3, where it was sold, not at table 4, where the waiter stands.
 */
import { expect, test } from './fixtures.ts';

test('a waiter puts a bill right that was paid with the wrong number', async ({ till, page, cloud }) => {
  const company = 'FAROIS';
  cloud.change({ company, config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn({ company, till: 'R1' });
  await till.goToTables();
  await till.press(/^3/);
  // The lookahead keeps 'Café Duplo' from matching too.
  await till.press(/^Café(?! Duplo)/);
  await till.press('Pagar');
  await till.press('Dinheiro');
  await till.press('Fechar Conta');
  await till.press('Continuar');
  await till.press(/^4/);
  await till.press(/^Última/);

  await till.press('Estorno');
  await page.getByRole('radio', { name: 'Dados Fiscais Errados' }).click();
  await page.locator('.tk-footer').getByRole('button', { name: 'Anular' }).click();
  await till.press('Não');
  await till.press('Duplicar');
  await expect(till.text('Mesa #3')).toBeVisible();
  await expect(till.total).toHaveText('0,90 €');
  // The kitchen has made it already.
  await expect(till.key('Anular')).toBeVisible();
});
