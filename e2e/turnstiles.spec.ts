import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

/** No key leads to these pages. */
async function openPage(page: Page, tab: string): Promise<void> {
  await page.evaluate((tab) => {
    history.pushState({}, '', `/pos/settings/${tab}`);
    dispatchEvent(new PopStateEvent('popstate'));
  }, tab);
}

test('the PINs of who keeps the turnstiles stand nowhere in the page', async ({ till, page }) => {
  await till.startWith({ config: { use_tickets: true } });
  await till.press(/^Empresa/);
  await expect(till.text('Gestão de Tickets')).toBeVisible();
  await openPage(page, 'ticket_user');
  await expect(till.text('Rui Carvalhal')).toBeVisible();
  expect(await page.content()).not.toContain('9002');
  await till.press(/Rui Carvalhal/);
  const pin = till.dialog.getByLabel(/^PIN/);
  await expect(pin).toHaveValue('9002');
  await expect(pin).toHaveAttribute('type', 'password');
});

test('a turnstile is refused, set up, renamed and taken away', async ({ till, page }) => {
  await till.startWith({ config: { use_tickets: true } });
  await till.press(/^Empresa/);
  await expect(till.text('Gestão de Tickets')).toBeVisible();
  await openPage(page, 'ticket_door');
  await till.press('Novo Torniquete');
  const name = till.dialog.getByRole('textbox', { name: /^Descrição/ });
  const row = (text: string) => page.getByRole('listitem').filter({ hasText: text });
  await name.fill('Porta <Norte>');
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Criar Novo Torniquete')).toContainText('Endereço IP');
  await till.press('Ok, Compreendi!');
  await till.dialog.getByRole('textbox', { name: /^Endereço IP/ }).fill('10.0.0.7');
  await till.press('Confirmar');
  await row('Porta <Norte>').getByRole('button').first().click();
  await name.fill('Porta Sul');
  await till.press('Confirmar');
  await expect(row('Porta <Norte>')).toBeHidden();
  await row('Porta Sul')
    .getByRole('button', { name: /Apagar|Remover|Eliminar/ })
    .click();
  await till.press('Confirmar');
  await expect(row('Porta Sul')).toBeHidden();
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
