/*
 * Adds a choice to a menu in the editor and then sells that menu, to prove that the new drink can
 * be picked without the till being loaded again.
 */
import { expect, test } from './fixtures.ts';

test('a manager adds a choice to a menu during service, and sells it at once', async ({
  till,
  page,
  cloud,
}) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  const row = (name: string | RegExp) => page.locator('ion-modal').getByRole('button', { name });

  await page.locator('component-sale-touch-families').getByRole('button').last().click();
  await till.press('Refeições');
  await till.press('Menus');
  // Holding the key for 900 ms makes this a long press; the plain press further down starts a sale
  // of the menu.
  await till.key(/^Menu de Almoço/).click({ delay: 900 });
  await till.press('Editar Menu');
  await row('Bebida').click();
  await till.press('Ver Items do Nível de Menu');
  await till.press('Adicionar Item ao Nível de Menu');
  await till.press(/^Produto/);
  await row('Galão').click();
  await page.getByLabel('Acresce ao Preço').fill('2');
  await till.press('Confirmar');
  await expect(row(/^Galão 2,00 €/)).toBeVisible();
  await till.dialog.getByText('Fechar').click();
  await expect(row('Entrada')).toBeVisible();
  await till.dialog.getByText('Fechar').click();

  await till.press(/^Menu de Almoço/);
  await till.press('Não, Obrigado');
  await till.press('Salada de Frango Grelhado');
  await row(/^Galão/).click();
  await till.press('Não, Obrigado');
  // The surcharge counts: 13,90 € less the 2,00 € for the Galão leaves 11,90 € for the rest.
  await expect(till.total).toHaveText('13,90 €');
});
