/*
 * Fills in and saves forms on the kit page, then reads the simulated company's tables to see what
 * really arrived. The page and the tables are linked by the cloud control, which can also delay an
 * answer or drop it to bring about the awkward cases. Expectations on the page retry by
 * themselves, but reads of the tables do not, so each test first waits for a sign on the page that
 * the saving is over. Other tests stay on the page and follow focus, scrolling and the on-screen
 * keyboard.
 */
import type { Locator, Page } from '@playwright/test';
import type { TableName } from '../simulator/cloud/tables.ts';
import type { Control } from '../simulator/control.ts';
import { expect, test } from './kit.ts';

/**
 * A string name matches part of the label without regard to case, so "Contribuinte" is enough for
 * a longer label.
 */
const field = (page: Page, name: string): Locator => page.getByRole('textbox', { name });
/**
 * Gives undefined for an empty table, on which toMatchObject fails.
 */
const last = (cloud: Control, table: TableName) => cloud.world.company('MARE')!.tables[table].at(-1);
const count = (cloud: Control, table: TableName) => cloud.world.company('MARE')!.tables[table].length;

test('a customer is saved with what the cloud service knows of the tax number', async ({
  page,
  till,
  cloud,
  openKit,
}) => {
  await openKit('forms');
  await till.press('Criar Cliente');
  await field(page, 'Contribuinte').fill('512345678');
  // Leaving the field sets off the lookup; the name has to be there before the form is confirmed.
  await field(page, 'Contribuinte').press('Tab');
  await expect(field(page, 'Nome')).toHaveValue('Oficina Mãos de Ferro, Unipessoal Lda');
  await till.press('Confirmar');
  // The form goes away once it is saved, and the table below is read just once, so this wait has
  // to come first.
  await expect(till.key('Confirmar')).toBeHidden();
  expect(last(cloud, 'customers')).toMatchObject({ fiscal_number: '512345678' });
});

test('a refused product keeps what was typed, and is saved once it is right', async ({
  page,
  till,
  cloud,
  openKit,
}) => {
  await openKit('forms');
  await till.press('Criar Produto');
  // Confirmed with nothing filled in, to get the refusal that names the missing description.
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Criar Produto')).toContainText('Descrição');
  await till.press('Ok, Compreendi!');
  await till.choose(/^Família/, 'Bebidas');
  // Quotes and tags in the text have to reach the table as typed, neither escaped nor stripped.
  await field(page, 'Descrição:').fill('Sumo <b>"da Avó"</b>');
  await till.press('Confirmar');
  await expect(till.key('Confirmar')).toBeHidden();
  expect(last(cloud, 'products')).toMatchObject({ description: 'Sumo <b>"da Avó"</b>', family: 2 });
});

test('a family whose saving got no answer is not created twice without a warning', async ({
  page,
  till,
  cloud,
  openKit,
}) => {
  await openKit('forms');
  await till.press('Criar Família');
  await field(page, 'Descrição').fill('Gelados Artesanais');
  const before = count(cloud, 'families');
  // The family is stored although its answer is lost, as the count of one more at the end shows.
  cloud.dropNextAnswer('family/new', 'after');
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Criar Família')).toContainText('pode ter ficado gravado');
  await till.press('Ok, Compreendi!');

  await till.press('Confirmar');
  await expect(till.alert('Gravar Outra Vez?')).toBeVisible();
  await till.press('Não');
  // Declining the warning leaves the form open with its text, and no second family is added.
  await expect(field(page, 'Descrição')).toHaveValue('Gelados Artesanais');
  expect(count(cloud, 'families')).toBe(before + 1);
});

test('an amount reached with the Tab key is replaced by the first digit', async ({ page, openKit }) => {
  await openKit('forms');
  await field(page, 'Nome').press('Tab');
  // With a digit added to the amount instead of replacing it, the field would hold more than "7".
  await page.keyboard.type('7');
  await expect(field(page, 'Preço')).toHaveValue('7');
});

test('what is typed on the on-screen keyboard stays when another field is asked for, and goes with Esc', async ({
  page,
  openKit,
}) => {
  // Finds the key through the form field around it, since the keys of all fields share the name
  // "Teclado".
  const keyboardOf = (label: string) =>
    page.locator('component-form-field', { hasText: label }).getByRole('button', { name: 'Teclado' });
  const keys = page.locator('component-keyboard-modal');
  await openKit('forms');
  await keyboardOf('Nome:').click();
  await keys.getByRole('button', { name: 'a', exact: true }).click();
  await keyboardOf('E-mail:').click();
  await expect(field(page, 'Nome')).toHaveValue('a');

  // Before it shows the other field's text, what stands there may still be the first field's keyboard.
  await expect(keys.getByRole('status')).toHaveText('ana.martins');
  await keys.getByRole('button', { name: 'b', exact: true }).click();
  // Esc drops the "b" typed just before, so the e-mail is unchanged below, while the "a" of the
  // first field was kept on changing over.
  await keys.getByRole('button', { name: 'Esc' }).click();
  await expect(keys).toBeHidden();
  await expect(field(page, 'E-mail')).toHaveValue('ana.martins');
});

test('the last of many choices is reached with the keys below the list, and empties the field', async ({
  page,
  till,
  openKit,
}) => {
  await openKit('forms');
  await page.getByLabel(/^Lista Longa/).click();
  // The list opens where the present choice stands.
  await expect(page.getByRole('button', { name: 'Opção 12' })).toBeInViewport({ ratio: 1 });
  const none = page.getByRole('button', { name: 'Nenhuma' });
  // Three pages on from option 12 the list has to have reached its end, where "Nenhuma" stands.
  for (let view = 0; view < 3; view++) await till.press('Página Seguinte');
  await expect(none).toBeInViewport();
  await none.click();
  await expect(page.getByLabel(/^Lista Longa/)).toHaveText('Nenhuma');
});

test('the Tab key stays in a dialog above other fields', async ({ page, till, openKit }) => {
  await openKit('forms');
  await till.press('Formulário Local');
  // Starts on "Confirmar", from where Tab has to go round to "Fechar" instead of out to the fields
  // beneath the dialog.
  await till.key('Confirmar').focus();
  await page.keyboard.press('Tab');
  await expect(till.key('Fechar')).toBeFocused();
});

test('a form that the operator no longer waited for stays away when it comes', async ({
  page,
  till,
  cloud,
  openKit,
}) => {
  await openKit('forms');
  cloud.delay('family/new', 2000, 1);
  // The wait is set up before the key is pressed, because it sees just those responses that come
  // after it began.
  const late = page.waitForResponse(/family\/new/);
  await till.press('Criar Família');
  await page.getByText('Clique no ecrã para fechar janela...').waitFor();
  // Clicks beside the waiting message until it is gone, as a single click might come before the
  // message can be closed.
  await expect(async () => {
    await page.mouse.click(5, 5);
    await expect(till.text('A Preparar Ficha de Família')).toBeHidden({ timeout: 100 });
  }).toPass();
  await till.press('Formulário Local');
  // The late answer has to be in completely before the dialogs are counted; otherwise the count of
  // one would prove nothing.
  await (await late).finished();
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await expect(page.getByRole('dialog', { name: 'Novo Cliente' })).toBeVisible();
});

test('an impatient second press on the key that asked for a form still brings it', async ({
  page,
  till,
  cloud,
  openKit,
}) => {
  await openKit('forms');
  cloud.delay('family/new', 1500, 1);
  // Measured before the first press, because afterwards something may lie over the key. The mouse
  // then clicks at bare coordinates, without Playwright's wait for the key to be free.
  const { x, y, width, height } = (await till.key('Criar Família').boundingBox())!;
  await till.press('Criar Família');
  await expect(async () => {
    await page.mouse.click(x + width / 2, y + height / 2);
    await expect(page.getByRole('dialog')).toBeVisible({ timeout: 300 });
  }).toPass();
});

test('on a phone a form is as wide as the screen, and each tab opens at its first field', async ({
  page,
  till,
  openKit,
}) => {
  // Set before the page opens, so that it is laid out for the narrow screen from the start.
  await page.setViewportSize({ width: 390, height: 600 });
  await openKit('forms');
  await till.press('Formulário Local');
  await expect(till.text('Produtos Regionais, Conservas e Mercearias').last()).toBeVisible();
  const isTooWide = await page
    .locator('ion-modal component-form-fields .body')
    .evaluate((body) => body.scrollWidth > body.clientWidth);
  expect(isTooWide).toBe(false);
  await till.press('Cancelar');

  await till.press('Criar Produto');
  const fields = page.locator('ion-modal component-form-field');
  // Scrolls the first tab to its end, so that the next tab would open part way down if the
  // position were carried over.
  await fields.last().scrollIntoViewIfNeeded();
  await page.getByRole('radio', { name: 'Outros' }).click();
  await expect(fields.first()).toBeInViewport({ ratio: 1 });
});
