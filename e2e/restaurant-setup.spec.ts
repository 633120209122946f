/*
 * Drives the configuration screens of a restaurant till: zones and their tables, order groups,
 * order messages and the options of a message. Each test starts at till R1 of one company, goes
 * through `configure`, and then works in the dialogs that open from there, the later ones by way
 * of `openList`, `row` and `removeRow`. Saved records are checked by opening their list again, and
 * for the terrace also in the tables of the simulated cloud. Steps build on what earlier steps
 * have created, so their order matters.
 */
import { expect, test } from './fixtures.ts';
import type { Till } from './till.ts';

const company = 'FAROIS';

/**
 * The wait for a table key that begins with 12 makes sure that the table plan is drawn before
 * "Configuração" is pressed.
 */
async function configure(till: Till): Promise<void> {
  await till.goToTables();
  await expect(till.key(/^12/)).toBeVisible();
  await till.press('Configuração');
}

test('a manager opens a terrace: its zone and its tables, and takes all of it away again', async ({
  page,
  till,
  cloud,
}) => {
  await till.startWith({ company, till: 'R1', config: { pos_enable_zones_layout: true } });
  // The markup in the name has to come out as plain text: later steps find the zone's key by this
  // exact string.
  const terrace = 'Terraço <b>';
  await configure(till);
  await till.press('Nova Zona');
  await page.getByLabel('Descrição').fill(terrace);
  await page.getByLabel('Início de Numeração').fill('900');
  await page.getByLabel('Fim de Numeração').fill('910');
  await till.press('Confirmar');
  await till.press('Mesas');
  await till.press('Gerar Mesas');
  // Numbering starts at the zone's 900, so a last number of 902 makes three tables: 900, 901 and
  // 902.
  await page.getByLabel('Nº. Mesa Final').fill('902');
  await till.press('Criar Mesas');
  await expect(till.key('902')).toBeVisible();
  await till.press('Mesas');
  await till.press('Nova Mesa');
  await till.press('Mesa Redonda (6 lugares)');
  // The round table has been given the next free number, 903, and is selected here for editing.
  await till.press('903');

  await till.press('Editar Mesa');
  await page.getByLabel('Número').fill('902');
  await till.press('Confirmar');
  await expect(till.text('A mesa 902 já existe.')).toBeVisible();
  await till.press('Ok, Compreendi!');
  // The refused dialog is still open, so the number alone is corrected. 905 is free and lies
  // within the zone's 900 to 910.
  await page.getByLabel('Número').fill('905');
  await till.press('Confirmar');
  await expect(till.key('905')).toBeVisible();
  await till.press('901');
  await till.press('Remover Mesa');
  await till.press('Confirmar');
  await expect(till.key('901')).toBeHidden();
  await till.press(terrace);
  await till.press('Editar Fundo');
  await till.press('Textura 3');
  const { zones, tables } = cloud.world.company(company)!.tables;
  // Polled, because the choice of a background may reach the cloud later than the click returns.
  await expect
    .poll(() => zones.find(({ description }) => description === terrace)?.background_pattern)
    .toBe('texture_3');
  // Made were 900 to 902 and 903; then 903 became 905 and 901 was removed. The filter leaves out
  // tables of other zones, and the comparison also fixes their order.
  expect(tables.map(({ table_number }) => table_number).filter((number) => number >= 900)).toEqual([
    900, 902, 905,
  ]);

  await till.press(terrace);
  await till.press('Remover Zona');
  // A zone with tables is not removed: the alert comes instead, and the zone's key is still there
  // for the next press.
  await expect(till.alert('Atenção! Ainda existem mesas nesta zona')).toBeVisible();
  await till.press('Confirmar');
  await till.press(terrace);
  await till.press('Remover Mesas');
  await till.press('Confirmar');
  await expect(till.key('905')).toBeHidden();
  await till.press(terrace);
  await till.press('Remover Zona');
  await till.press('Confirmar');
  await expect(till.key(terrace)).toBeHidden();
});

/**
 * The name is pressed twice: first as a key of the configuration, then as the button in the dialog
 * which that key opens. `exact` keeps longer names that contain it from matching too.
 */
const openList = async (till: Till, name: string) => {
  await till.press(name);
  await till.dialog.getByRole('button', { name, exact: true }).click();
};
/**
 * A string matches a part of the button's name, whatever its case; pass an anchored pattern where
 * the beginning counts.
 */
const row = (till: Till, name: string | RegExp) => till.dialog.getByRole('button', { name });
/**
 * Goes through the list item and not through `row`, because the delete button is a separate button
 * inside the same item.
 */
const removeRow = (till: Till, name: string) =>
  till.dialog
    .locator('li[component-list-row]')
    .filter({ hasText: name })
    .getByRole('button', { name: 'Apagar' })
    .click();

for (const [list, newRecord] of [
  ['Grupos de Pedidos', 'Novo Grupo de Pedidos'],
  ['Mensagens de Pedidos', 'Nova Mensagem de Pedidos'],
] as const)
  test(`a manager adds, renames and deletes: ${list}`, async ({ page, till }) => {
    await till.startWith({ company, till: 'R1' });
    await configure(till);
    await till.press(list);
    await till.press(newRecord);
    await page.getByLabel('Código').fill('PEIXE');
    await page.getByLabel('Descrição').fill('Peixe & <b>Marisco');
    await till.press('Confirmar');
    await openList(till, list);
    await row(till, 'Peixe & <b>Marisco').click();
    await page.getByLabel('Descrição').fill('Peixes');
    await till.press('Confirmar');
    await openList(till, list);
    await expect(row(till, 'Peixes')).toBeVisible();
    await removeRow(till, 'Peixes');
    await till.press('Confirmar');
    await openList(till, list);
    // The dialog must be seen first: a row also counts as hidden while no list is open, and the
    // next check would then prove nothing.
    await expect(till.dialog.getByText(list).first()).toBeVisible();
    await expect(row(till, 'Peixes')).toBeHidden();
  });

test('what a group of dishes asks is offered when one of them is sold', async ({ page, till }) => {
  // Exactly 500 characters: 20 of its own and 480 of padding, whose last repeat is cut short. Rows
  // are therefore looked up by their beginning.
  const question = 'Como quer a bebida? '.padEnd(500, 'Muito quente, morna ou fria? ');
  await till.startWith({ company, till: 'R1' });
  await configure(till);

  await till.press('Mensagens de Pedidos');
  await till.press('Nova Mensagem de Pedidos');
  await page.getByLabel('Código').fill('TEMP');
  await page.getByLabel('Descrição').fill(question);
  await page.getByLabel('Tem Opções').click();
  await till.press('Confirmar');
  await openList(till, 'Mensagens de Pedidos');
  await row(till, /^Como quer/).click();
  await till.press('Ver Opções da Mensagem');
  for (const option of ['Gelada', 'Morna', 'Quente']) {
    await till.press('Criar Nova Opção');
    await page.getByLabel('Descrição').fill(option);
    await till.press('Confirmar');
    await expect(row(till, option)).toBeVisible();
  }
  await removeRow(till, 'Gelada');
  await expect(row(till, 'Gelada')).toBeHidden();
  await row(till, 'Morna').click();
  await page.getByLabel('Descrição').fill('Morninha');
  await till.press('Confirmar');
  await expect(row(till, 'Morninha')).toBeVisible();
  await till.dialog.getByText('Fechar').click();

  await openList(till, 'Grupos de Pedidos');
  await row(till, /^Bebidas/).click();
  await till.press('Ver Mensagens de Pedidos');
  await till.press('Atribuir Nova Mensagem ao Grupo');
  await till.press(/^Mensagem.* Nenhuma/);
  await row(till, /^Como quer/).click();
  await page.getByLabel('Abrir ao Lançar o Produto').click();
  await till.press('Confirmar');
  // Three options were made and "Gelada" was deleted, which leaves two.
  await expect(row(till, /^Como quer.* 2 Opções/)).toBeVisible();

  await till.dialog.getByText('Fechar').click();
  await till.press('Configuração');
  await till.press(/^12/);
  await till.press(/^Galão/);
  await expect(till.text(question.trim())).toBeVisible();
  await till.press('Morninha');
  // The chosen answer has to end up on the sale's line under its new name, not just close the
  // question.
  await expect(till.lines.first()).toContainText('Morninha');
});
