/*
 * Creates a salesman through the company's dialog, first with a code that is taken and then with a
 * free one, and checks that the refusal keeps what was typed.
 */
import { expect, test } from './fixtures.ts';

test('a new salesman is refused, put right, and may sell at once', async ({ till, cloud }) => {
  const { salesmen } = cloud.world.company('MARE')!.tables;
  // Counted before the till starts; exactly one more at the end shows that the refused attempt
  // stored nothing.
  const known = salesmen.length;
  await till.startWith({});
  await till.press(/^Empresa/);
  await till.press('Vendedores');
  await till.press('Novo Vendedor');
  const field = (name: RegExp) => till.dialog.getByRole('textbox', { name });
  await field(/^Código/).fill(salesmen[0]!.code);
  await field(/^Nome/).fill('Inês <Caixa 2>');
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Criar Novo Vendedor')).toContainText('Já existe um vendedor com o código');
  await till.press('Ok, Compreendi!');
  await expect(field(/^Nome/)).toHaveValue('Inês <Caixa 2>');
  await field(/^Código/).fill('77');
  await till.press('Confirmar');
  await expect(till.page.getByRole('listitem').filter({ hasText: 'Inês <Caixa 2>' })).toBeVisible();
  expect(salesmen).toHaveLength(known + 1);
});
