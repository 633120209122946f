import { expect, test } from './fixtures.ts';
import type { Till } from './till.ts';

const openFunction = async (till: Till, name: RegExp) => {
  await till.openSignedIn({}, '/pos/home');
  await till.press('Funções');
  await till.press(name);
};

test('a customer brings one of two articles back', async ({ till, page, cloud }) => {
  await openFunction(till, /^Devoluções/);
  await page.getByPlaceholder('Pesquise por Nº de Doc').fill('FR 2026A/1');
  await till.press(/^Factura-Recibo 2026A.1 /);
  await till.press('Desmarcar Todos');
  await expect(till.key('Emitir Devolução')).toBeDisabled();

  await till.press(/^GEL1/);
  await till.press('Confirmar');
  await till.press('Emitir Devolução');
  await till.press('Confirmar');
  await till.press(/^Dinheiro/);
  await till.press('Confirmar');
  await expect(till.text('Notas de Crédito [1]')).toBeVisible();
  await expect(till.key(/^GEL1/)).toBeHidden();
  const sent = cloud.requests('sale/').find(({ method }) => method === 'POST');
  expect(sent?.body).toMatchObject({ details: [{ base_qty: 2, line_unit_value: 2.5 }], finalize: true });
});

test('a customer pays a part of his invoice, not more than he owes', async ({ till, page }) => {
  await openFunction(till, /^Emitir Recibo/);
  await till.press(/^Factura 2026A.3 /);
  await till.press(/Em Dívida: 16,05/);
  for (const digit of [/^9$/, /^9$/]) await till.press(digit);
  await till.press('Confirmar');
  await expect(till.alert('Aviso!')).toContainText('no máximo 16,05');
  await till.press('Ok, Compreendi!');

  await till.press(/^Limpar/);
  await till.press(/^6$/);
  await till.press('Confirmar');
  await till.press(/^Dinheiro/);
  await till.press('Confirmar');
  await till.press('Não');
  await expect(page.getByText('Em Dívida: 10,05 €')).toBeVisible();
  await expect(till.text('Recibos [2]')).toBeVisible();
});
