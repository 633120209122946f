import { DocumentNature } from '../src/app/core/enums/documents.ts';
import { expect, test } from './fixtures.ts';

const FORGOTTEN = 'CapacitorStorage.company_code__MARE__terminal_id_1__pos_sale__forgotten';

test('a till is opened with its coins, pays a supplier, and is closed with the figures of the books', async ({
  page,
  till,
  cloud,
}) => {
  cloud.change({
    config: {
      pos_can_close_tills_with_pending_sales: false,
      pos_can_close_tills_with_pending_sales_ignore_staff: false,
    },
  });
  const valueInTill = page.locator('app-tills-pos-details .tk-figure');
  const lastPaper = () =>
    JSON.stringify([...cloud.station().devices.printers.values()].flatMap(({ papers }) => papers).at(-1));

  await till.openSignedIn();
  await till.press('Ir para Vendas');
  await till.press('Abrir Caixa');
  await till.press('Usar Contador de Dinheiro');
  await till.key(/^2 €/).click();
  await page.keyboard.type('30');
  await till.press('Confirmar');
  await till.press('Definir Fundo de Maneio');
  await expect(valueInTill).toHaveText('60,00 €');

  await till.press('Movimentos de Caixas');
  await till.key('Saída de Caixa').first().click();
  await till.press('Pagamento a Fornecedor');
  await till.press(/^1$/);
  await till.press(/^2$/);
  cloud.delay('add_till_outbound', 300);
  await till.key('Guardar').dblclick();
  await till.press(/^Imprimir Saída de Caixa$/);
  await expect.poll(lastPaper).toContain('12,00');
  expect(cloud.requests('add_till_outbound').filter(({ method }) => method === 'POST')).toHaveLength(1);

  const sold = await page.request.post('/v2/sale/new/', {
    headers: { authorization: `Token ${cloud.signIn()}` },
    data: {
      document_nature: DocumentNature.simplified_invoice,
      total_amount: 0.9,
      details: [{ code: 'CAFE', base_qty: 1, line_unit_value: 0.9 }],
      payments: [{ payment_method: 1, amount_received_currency: 5 }],
    },
  });
  expect(sold.ok()).toBe(true);
  await till.press('Consulta de Caixa');
  await expect(valueInTill).toHaveText('48,90 €');

  await page.evaluate((key) => localStorage.setItem(key, '{"total_amount":5,"details":[{}]}'), FORGOTTEN);
  await till.press('Fechar Caixa');
  await expect(till.alert('Existem Vendas Abertas!')).toBeVisible();
  expect(cloud.world.company('MARE')!.sessions.at(-1)?.isOpen).toBe(true);
  await till.press('Ok, Compreendi');
  await page.evaluate((key) => localStorage.removeItem(key), FORGOTTEN);

  await till.open();
  await till.press('Sair Da Aplicação');
  await till.press('Fechar Caixa');
  await expect(valueInTill).toBeVisible();
  await till.press('Fechar Caixa');
  await till.press('Fechar e Imprimir Caixa');
  await till.expectSignInForm();
  // Nothing of the closed session is asked for any more, which would be refused.
  expect(cloud.requests('session/').at(-1)?.path).toMatch(/^session\/\d+\/close$/);
  expect(lastPaper()).toContain('48,90');
  expect(cloud.world.company('MARE')!.sessions.at(-1)).toMatchObject({ isOpen: false, workingCapital: 60 });
});
