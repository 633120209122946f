import type { Locator, Page } from '@playwright/test';
import type { Control } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';
import type { Till } from './till.ts';

test.beforeEach(({ cloud }) =>
  cloud.change({
    config: { app_ask_session_till_open_value: false },
    terminal: { pos_allow_quick_finalize: true },
  }),
);

/** What the cloud service has stored against what the till has asked for, sale by sale. */
function ledger(cloud: Control) {
  const asked = cloud.requests('sale/new').map(({ body }) => (body as { guid: string }).guid);
  const documents = cloud.world.company('MARE')!.tables.documents.filter(({ guid }) => asked.includes(guid));
  return {
    sales: new Set(asked).size,
    documents: documents.length,
    received: documents.flatMap(({ payments }) => payments.map(({ amount }) => amount)),
  };
}

async function sellCoffee(till: Till, page: Page): Promise<void> {
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  await till.press(/^Café 0,90/);
  await expect(total(page)).toHaveText('0,90 €');
}

const total = (page: Page): Locator => page.locator('[data-id=open-sale-actions] .tk-figure');
const pay = (till: Till) => till.press(/^Pagar$/);
const finished = (page: Page): Locator => page.getByText('Venda Finalizada com Sucesso!');

test('a customer pays with a note and gets his change and receipt', async ({ till, page, cloud }) => {
  await sellCoffee(till, page);
  await pay(till);
  await till.press(/^Dinheiro/);
  await till.press(/^Dinheiro/);
  await till.press(/^5$/);
  await till.press('Guardar');
  await expect(page.locator('component-sale-finalize-pos')).toContainText('Troco:4,10 €');
  await till.press('Fechar e Imprimir');

  await expect(finished(page)).toBeVisible();
  await expect(page.locator('component-sale-finished output')).toHaveText('4,10 €');
  await till.press('Continuar');
  await expect(total(page)).toHaveText('0,00 €');
  expect(ledger(cloud)).toEqual({ sales: 1, documents: 1, received: [0.9] });
  await expect.poll(() => cloud.agentCalls('print').length).toBe(1);
});

test('three presses and a slow answer make one document', async ({ till, page, cloud }) => {
  await sellCoffee(till, page);
  cloud.delay('sale/new', 1500, 1);
  const key = till.key('Pagar Dinheiro');
  await key.evaluate((element: HTMLElement) => {
    element.click();
    element.click();
    setTimeout(() => element.click(), 900);
  });
  await expect(finished(page)).toBeVisible();
  await till.press('Continuar');
  await expect(total(page)).toHaveText('0,00 €');
  expect(cloud.requests('sale/new')).toHaveLength(1);
  expect(ledger(cloud)).toEqual({ sales: 1, documents: 1, received: [0.9] });
});

test('an answer lost on its way is no second document, after a reload neither', async ({
  till,
  page,
  cloud,
}) => {
  await sellCoffee(till, page);
  cloud.dropNextAnswer('sale/new');
  await till.press('Pagar Dinheiro');
  await expect(till.alert('Sem Resposta do Tessaro!')).toBeVisible();
  await page.reload();
  await till.press('Ir para Vendas');
  await expect(total(page)).toHaveText('0,90 €');
  await till.press('Pagar Dinheiro');
  await expect(finished(page)).toBeVisible();
  expect(cloud.requests('sale/new')).toHaveLength(2);
  expect(ledger(cloud)).toEqual({ sales: 1, documents: 1, received: [0.9] });
});

test('a refused quick payment leaves the sale open and the screen in use', async ({ till, page, cloud }) => {
  await sellCoffee(till, page);
  cloud.refuse('sale/new', 400, { errors: 'A caixa está fechada.' }, 1);
  await till.press('Pagar Dinheiro');
  await expect(till.text('A caixa está fechada.')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await till.press(/^Meia de Leite/);
  await expect(total(page)).toHaveText('2,30 €');
  await till.press('Pagar Dinheiro');
  await expect(finished(page)).toBeVisible();
  expect(ledger(cloud)).toEqual({ sales: 1, documents: 1, received: [2.3] });
});

test('a total too high for its document is sent again as an invoice-receipt', async ({
  till,
  page,
  cloud,
}) => {
  await sellCoffee(till, page);
  cloud.refuse(
    'sale/new',
    400,
    { errors: { error_code: 'total_amount_exceeded', non_field_errors: ['Limite'] } },
    1,
  );
  await pay(till);
  await till.press(/^Dinheiro/);
  await till.press('Fechar Conta');
  await expect(till.alert('Valor Máximo de Venda Excedido!')).toBeVisible();
  await till.press('Alterar para Factura-Recibo');
  await expect(finished(page)).toBeVisible();
  expect(cloud.requests('sale/new').at(-1)?.body).toMatchObject({ document_nature: 303 });
  expect(ledger(cloud)).toEqual({ sales: 1, documents: 1, received: [0.9] });
});

test('a customer wants his tax number on the invoice, and pays by card', async ({ till, page, cloud }) => {
  await sellCoffee(till, page);
  await pay(till);
  await till.press(/^NIF/);
  for (const digit of '123456789') await till.press(new RegExp(`^${digit}$`));
  await till.press('Guardar');
  await expect(till.key(/^NIF/)).toContainText('123456789');
  await till.press(/^Multibanco/);
  await till.press('Fechar Conta');
  await expect(finished(page)).toBeVisible();
  expect(cloud.requests('sale/new').at(-1)?.body).toMatchObject({
    party_fiscal_number: '123456789',
    payments: [{ payment_method: 2 }],
  });
});
