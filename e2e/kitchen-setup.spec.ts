/*
 * Sets up the kitchen through the manager's screens, a new section first and then the printers of
 * the zones, and after each confirmation polls the tables of the simulated cloud until the change
 * has arrived there.
 */
import { expect, test } from './fixtures.ts';

test('a manager tells which sections the kitchen has, and where each zone prints them', async ({
  till,
  cloud,
}) => {
  const company = 'FAROIS';
  cloud.change({ company, config: { app_ask_session_till_open_value: false } });
  const { tables } = cloud.world.company(company)!;
  await till.openSignedIn({ company, till: 'R1' });
  await till.identify(/Ana Ribeiro/, '1111');
  await till.press('Ir para Mesas');
  await till.press('Configuração');

  await till.press('Secções de Pedidos');
  await till.press('Nova Secção de Pedidos');
  await till.dialog.getByLabel('Código').fill('grelha');
  await till.dialog.getByLabel('Descrição').fill('Grelha');
  await till.press('Confirmar');
  await expect.poll(() => tables.order_sections.map(({ code }) => code)).toContain('grelha');

  await till.press('Impressoras de Pedidos');
  await till.dialog.getByRole('button', { name: 'Impressoras de Pedidos' }).click();
  await till.dialog.getByRole('button', { name: /^Cozinha/ }).click();
  await till.dialog.getByLabel('Usar Monitor de Cozinha').click();
  await till.press('Confirmar');
  // Exactly one: the printer chosen in the dialog gets the display, and no other may have it.
  await expect.poll(() => tables.zone_printers.filter(({ use_kds }) => use_kds)).toHaveLength(1);

  await till.press('Impressoras de Pedidos');
  await till.dialog.getByRole('button', { name: 'Impressoras de Pedidos' }).click();
  await expect(till.dialog.getByText('Monitor KDS')).toBeVisible();
  // Taken before the removal, as the check below wants one printer fewer and doesn't care how many
  // there were.
  const count = tables.zone_printers.length;
  await till.dialog
    .getByRole('button', { name: /^Apagar|^Remover/ })
    .first()
    .click();
  await till.press('Confirmar');
  await expect.poll(() => tables.zone_printers).toHaveLength(count - 1);
});
