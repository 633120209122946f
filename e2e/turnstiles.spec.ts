import { expect, test } from './fixtures.ts';

test('the PINs of who keeps the turnstiles stand nowhere in the page', async ({ till, page }) => {
  await till.startWith({ config: { use_tickets: true } });
  await till.press(/^Empresa/);
  await expect(till.text('Gestão de Tickets')).toBeVisible();
  // No key leads there.
  await page.evaluate(() => {
    history.pushState({}, '', '/pos/settings/ticket_user');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await expect(till.text('Rui Carvalhal')).toBeVisible();
  expect(await page.content()).not.toContain('9002');
  await till.press(/Rui Carvalhal/);
  const pin = till.dialog.getByLabel(/^PIN/);
  await expect(pin).toHaveValue('9002');
  await expect(pin).toHaveAttribute('type', 'password');
});

test('a visitor whom the turnstiles did not take at first passes after another try', async ({
  till,
  cloud,
}) => {
  const museum = cloud.world.company('MARE')!.tables.products.find(({ code }) => code === 'CAFE')!;
  museum.is_ticket = true;
  const { turnstiles } = cloud.station();
  turnstiles.refuses = [1];
  await till.startWith({ config: { use_tickets: true }, sales: [{ number: 1, lines: { CAFE: 3 } }] });
  await till.press('Ir para Vendas');
  await till.press(/^Pagar$/);
  await till.press(/^Dinheiro/);
  await till.press('Fechar Conta');
  await expect(till.alert('Atenção!')).toContainText('Bilhetes Registados: 2Bilhetes Não Registados: 1');
  expect(turnstiles.tickets).toHaveLength(2);
  await till.press('Tentar Novamente');
  await expect(till.text('Todos os Bilhetes foram Registados com Sucesso!')).toBeVisible();
  await till.expectFinished();
  expect(turnstiles.tickets).toHaveLength(3);
});
