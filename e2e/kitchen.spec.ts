/*
 * Orders dishes at a restaurant till and reads what the simulated station has printed for the
 * kitchen. One test follows an order, a message and a cancellation on paper; the other switches
 * the printer off and on around a reload. Papers pile up during a test, so a check looks for its
 * text among all of them.
 */
import { expect, test } from './fixtures.ts';

test('the kitchen reads what a waiter orders, writes and takes back', async ({ till, page, cloud }) => {
  const company = 'FAROIS';
  cloud.change({
    company,
    config: { app_ask_session_till_open_value: false, pos_use_order_numbers: true },
  });
  const papers = () => expect.poll(() => cloud.station().papers().join('\n'));
  await till.openSignedIn({ company, till: 'R1' });
  await till.goToTables();
  await till.press(/^3/);
  await till.press(/^Tosta Mista/);
  await till.press(/^Café(?! Duplo)/);
  // A double touch, and the paper still has to carry the number P/0001.
  await till.key('Pedir').dblclick();
  // `[^✂]*` runs across line breaks but not past a cut, so the table and the dish must be on the
  // same paper.
  await papers().toMatch(/PEDIDO P\/0001\nMesa: 3[^✂]*1 Tosta Mista/);

  await till.press('Pedir');
  await till.press('Cozinha');
  await till.press('Ou Indique Mensagem...');
  await expect(page.getByRole('textbox', { name: 'Indique Mensagem' })).toBeFocused();
  await page.keyboard.type('Com pressa');
  await till.press('Guardar');
  await papers().toMatch(/MENSAGEM LIVRE\nMesa: 3[^✂]*Com pressa/);

  await till.press('Anular');
  await till.dialog.getByRole('button', { name: /Tosta Mista/ }).click();
  await till.dialog.getByRole('button', { name: 'Anular', exact: true }).click();
  await page.keyboard.press('Escape');
  await till.press('Sim, Imprimir Anulações!');
  await papers().toMatch(/ANULACAO \*\*\*\nPEDIDO P\/0001\nMesa: 3[^✂]*-1 Tosta Mista/);
  // The toast is off the bill, and the coffee for 0,90 € is left.
  await expect(till.total).toHaveText('0,90 €');
});

test('a dish reaches the kitchen once its printer is on, though the till was reloaded meanwhile', async ({
  till,
  page,
  cloud,
}) => {
  const company = 'FAROIS';
  cloud.change({ company, config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn({ company, till: 'R1' });
  await till.goToTables();
  await till.press(/^3/);
  cloud.switchPrinter('Impressora da Cozinha', false);
  await till.press(/^Sopa do Dia/);
  await till.press('Pedir');
  await expect(till.alert('Pedidos por Imprimir!')).toContainText('Impressora da Cozinha');
  // The page loses what it held in memory, so the waiting order has to outlive it elsewhere.
  await page.reload();
  cloud.switchPrinter('Impressora da Cozinha', true);
  await expect
    .poll(() => cloud.station().papers().join('\n'))
    .toMatch(/ATRASADO DESDE \d\d:\d\d[^✂]*Mesa: 3[^✂]*1 Sopa do Dia/);
});
