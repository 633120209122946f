/*
 * Two journeys change product families from the menu that a long press on a family's key opens.
 * The first renames a family and links a message to it, then presses a product to see the message
 * come up by itself. The second is refused a deletion and a code that is taken, and reads the
 * simulator's own table to see what was really stored.
 */
import { expect, test } from './fixtures.ts';

test('what the kitchen asks about a whole family is linked at the till, and asked at the next dish', async ({
  till,
  page,
}) => {
  await till.startWith({ company: 'FAROIS', till: 'R1' });
  await till.goToTables();
  await till.press(/^12/);
  const tab = (name: RegExp) => till.dialog.locator('component-segment').getByText(name);
  // Held for 900 ms, the press brings up the family's menu, where the key for editing is.
  await till.key('Cafetaria').click({ delay: 900 });
  await till.press('Editar Família');
  await till.dialog.getByLabel('Descrição').fill('Bebidas Quentes');
  await tab(/^Gestão/).click();
  // The key leads out of the form, and would drop what was typed.
  await till.press('Ver Mensagens Associadas');
  await expect(till.alert('Sair sem Gravar?')).toBeVisible();
  await till.press('Não');
  await expect(till.alert('Sair sem Gravar?')).toBeHidden();
  // The answer 'Não' went back to the form with the typed name still in it, so this saves it; the
  // next step finds the key by that name.
  await till.press('Confirmar');

  await till.key('Bebidas Quentes').click({ delay: 900 });
  await till.press('Editar Família');
  await tab(/^Gestão/).click();
  await till.press('Ver Mensagens Associadas');
  await till.press('Atribuir Nova Mensagem à Família');
  await till.press(/^Mensagem.* Nenhuma/);
  await page.locator('ion-modal').getByRole('button', { name: 'Sabores' }).click();
  await page.getByLabel('Abrir ao Lançar o Produto').click();
  await till.press('Confirmar');
  await expect(till.dialog.getByText('Sabores')).toBeVisible();
  await till.dialog.getByText('Fechar').click();

  await till.press(/^Descafeinado/);
  await expect(till.text('Sabores')).toBeVisible();
});

test('a family with products stays, and a new one is made once its code is its own', async ({
  till,
  cloud,
}) => {
  const { families } = cloud.world.company('MARE')!.tables;
  // The table is read in place: whatever stands beyond this length at the end was added by the
  // journey. It must be one record, so the refused code has left none behind.
  const known = families.length;
  await till.startWith({});
  await till.press('Ir para Vendas');
  await till.key('Cafetaria').click({ delay: 900 });
  await till.press('Apagar Família');
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Apagar Família')).toContainText('já existem items associados');
  await till.press('Ok, Compreendi!');

  await till.key('Cafetaria').click({ delay: 900 });
  await till.press('Nova Família');
  await till.dialog.getByLabel('Descrição').fill('Cabazes');
  await till.dialog.getByLabel('Código').fill(families[0]!.code);
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Criar Nova Família')).toContainText('já está em uso');
  await till.press('Ok, Compreendi!');
  await till.dialog.getByLabel('Código').fill('CAB');
  await till.press('Confirmar');
  await expect(till.dialog).toBeHidden();
  expect(families.slice(known)).toMatchObject([{ code: 'CAB', description: 'Cabazes' }]);
});
