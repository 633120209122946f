import { expect, test } from './fixtures.ts';

test('a clerk prints the last sale once more, and annuls it', async ({ till, page, cloud }) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  await till.press('Última');
  await expect(till.alert('Erro ao Carregar Última Venda')).toBeVisible();
  await till.press('Ok, Compreendi!');

  await till.press(/^Café(?! Duplo)/);
  await till.press('Pagar');
  await till.press('Dinheiro');
  await till.press('Fechar Conta');
  await till.press('Continuar');
  await till.press(/^Última/);
  await expect(page.frameLocator('.tk-frame').getByText('1 x Café')).toBeVisible();

  await till.press('Imprimir Talão');
  await till.press('Original');
  await expect.poll(() => cloud.agentCalls('print').length).toBe(1);
  // Two forms over each other would annul twice.
  cloud.delay('sale/', 200);
  await till.key('Anular').dblclick();
  await page.getByRole('radio', { name: 'Erro no Lançamento' }).click();
  await page.locator('.tk-footer').getByRole('button', { name: 'Anular' }).click();
  await till.press('Não');
  await expect(page.getByText('Anulado', { exact: true })).toBeVisible();
  await expect(till.key('Anular')).toBeHidden();
});
