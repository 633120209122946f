import { expect, test } from './fixtures.ts';
import { COFFEE } from './one-coffee.ts';

test.beforeEach(({ cloud }) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  cloud.sellOffline('MARE');
});

test('a customer gets his receipt, and another one, while the internet is down', async ({ till, cloud }) => {
  await till.sell('0,90 €', COFFEE);
  cloud.cut();
  await till.press(/^Pagar$/);
  await till.payWith(/^Dinheiro/, '5');
  await till.press('Fechar e Imprimir');

  await till.expectFinished();
  await expect
    .poll(() => cloud.station().papers())
    .toEqual([expect.stringMatching(/^FR .*OFF\/1$.*Café.*0,90.*\[A:.*O:0\.90/ms)]);
  await till.press('Imprimir');
  await till.press('Duplicado');
  await expect.poll(() => cloud.station().papers().at(-1)).toContain('Duplicado');
  await expect(till.total).toHaveText('0,00 €');
  expect(cloud.station().offlineSales.records).toMatchObject([{ doc_key: expect.stringMatching(/OFF\/1$/) }]);
});
