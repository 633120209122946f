/*
 * Keeps the lists of salesmen, turnstile users, turnstiles and cards, and the settings of the
 * access control, through their tabs. The small helpers find a row or a field by its visible name,
 * and `openTab` starts the till and goes to a tab. One scenario runs for every entry of `KEPT`,
 * comparing the screen with the table in the cloud service. The remaining tests cover records that
 * can't be deleted, hidden PINs and the settings.
 */
import { expect, test } from './fixtures.ts';
import type { Till } from './till.ts';

/** By its address: to some of these tabs no key leads. */
async function openTab(till: Till, tab: string): Promise<void> {
  await till.startWith({ config: { use_tickets: true } });
  await till.expectHome();
  // `pushState` changes the address without telling anyone, so the event that a router listens for
  // is sent by hand. A real load of the page would start the till anew. The home page has to be up
  // first, so that somebody is listening.
  await till.page.evaluate((tab) => {
    history.pushState({}, '', `/pos/settings/${tab}`);
    dispatchEvent(new PopStateEvent('popstate'));
  }, tab);
}

/**
 * Only the beginning of the label has to fit. The name goes into the pattern as it is, so it may
 * hold no characters with a meaning there.
 */
const field = (till: Till, name: string) => till.dialog.getByLabel(new RegExp(`^${name}`));
const row = (till: Till, name: string) => till.page.locator('[component-list-row]', { hasText: name });
const touch = (till: Till, name: string) => row(till, name).getByRole('button', { name }).click();

/**
 * Doesn't wait for the row to go, because a record in use brings up a second question instead.
 * Callers check the outcome themselves.
 */
async function remove(till: Till, name: string): Promise<void> {
  await row(till, name).getByRole('button', { name: 'Apagar' }).click();
  await till.press('Confirmar');
}

/**
 * `wrong` is either a value already taken or nothing at all, and `refusal` is what the alert has
 * to contain: a sentence, or the name of the field left empty. `as const` keeps the table names
 * literal, which indexing the cloud's tables relies on.
 */
const KEPT = [
  {
    one: 'Vendedor',
    tab: 'salesmen',
    table: 'salesmen',
    name: 'Nome',
    key: 'Código',
    wrong: '1',
    right: '77',
    refusal: 'Já existe um vendedor com o código 1.',
  },
  {
    one: 'Utilizador',
    tab: 'ticket_user',
    table: 'ticket_users',
    name: 'Nome',
    key: 'PIN',
    wrong: '9002',
    right: '9003',
    refusal: 'Este PIN já está em uso.',
  },
  {
    one: 'Torniquete',
    tab: 'ticket_door',
    table: 'ticket_doors',
    name: 'Descrição',
    key: 'Endereço IP',
    wrong: '',
    right: '10.0.0.7',
    refusal: 'Endereço IP',
  },
  {
    one: 'Cartão',
    tab: 'ticket_card',
    table: 'ticket_cards',
    name: 'Descrição',
    key: 'Número',
    wrong: '',
    right: '4711',
    refusal: 'Número',
  },
] as const;

for (const { one, tab, table, name, key, wrong, right, refusal } of KEPT)
  test(`a new ${one} is refused, put right, renamed and deleted`, async ({ till, cloud }) => {
    // This is the table itself and not a copy, so its length follows what the till does. That
    // holds only while the cloud service changes the array in place.
    const records = cloud.world.company('MARE')!.tables[table];
    const known = records.length;
    await openTab(till, tab);
    await till.press(`Novo ${one}`);
    // The angle brackets have to come back unchanged in the form and in the list.
    await field(till, name).fill('Norte <1>');
    await field(till, key).fill(wrong);
    await till.press('Confirmar');
    await expect(till.alert(`Erro ao Criar Novo ${one}`)).toContainText(refusal);
    await till.press('Ok, Compreendi!');
    await expect(field(till, name)).toHaveValue('Norte <1>');
    await field(till, key).fill(right);
    // Many press everything twice.
    await till.key('Confirmar').dblclick();
    await expect(row(till, 'Norte <1>')).toBeVisible();
    // One more and not two, although 'Confirmar' was pressed twice.
    expect(records).toHaveLength(known + 1);

    await touch(till, 'Norte <1>');
    await field(till, name).fill('Sul');
    await till.press('Confirmar');
    await expect(row(till, 'Norte <1>')).toBeHidden();
    await remove(till, 'Sul');
    await expect(row(till, 'Sul')).toBeHidden();
    expect(records).toHaveLength(known);
  });

for (const [tab, name, question] of [
  ['salesmen', 'João Matos', 'Não foi possível apagar o vendedor'],
  ['ticket_user', 'Marta Vilela Sampaio', 'Não foi possível apagar o Utilizador'],
] as const)
  test(`${name} can't be deleted, and is taken out of use instead`, async ({ till }) => {
    await openTab(till, tab);
    await remove(till, name);
    // The first confirmation was given in `remove`. This second question appears because deleting
    // was refused, and it is agreed to separately. Afterwards the row may be gone or marked
    // 'Inactivo': the check accepts both.
    await till.alert(question).getByRole('button', { name: 'Confirmar' }).click();
    // Salesmen out of use are not listed.
    await expect(row(till, name).filter({ hasNotText: 'Inactivo' })).toBeHidden();
  });

test('the PINs of who keeps the turnstiles stand nowhere in the page', async ({ till, page }) => {
  await openTab(till, 'ticket_user');
  // Waits for the list. On a page still loading, the search for the PIN would find nothing and
  // prove nothing.
  await expect(till.text('Rui Carvalhal')).toBeVisible();
  expect(await page.content()).not.toContain('9002');
  await touch(till, 'Rui Carvalhal');
  // The form does get the PIN, so that it can be kept on saving, but shows it masked.
  await expect(field(till, 'PIN')).toHaveValue('9002');
  await expect(field(till, 'PIN')).toHaveAttribute('type', 'password');
});

test('settings of the access control are changed, each in its own way, and a refused one keeps what was typed', async ({
  till,
  cloud,
}) => {
  await openTab(till, 'ticket_config');
  await touch(till, 'Mensagem de Boas-Vindas');
  await field(till, 'Valor').fill('Olá <3');
  // The message in `errors` has to reach the alert. One refusal only, so the next 'Confirmar'
  // sends the same text again without any typing.
  cloud.refuse('tickets/config/', 400, { errors: 'Tente mais tarde.' }, 1);
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Actualizar Configurações')).toContainText('Tente mais tarde.');
  await till.press('Ok, Compreendi!');
  await till.press('Confirmar');
  await expect(row(till, 'Mensagem de Boas-Vindas')).toContainText('Olá <3');

  await touch(till, 'Controlar Passagens Repetidas');
  // The switch starts on, so one click turns it off and the row has to read 'Não'.
  await field(till, 'Activo').click();
  await till.press('Confirmar');
  await expect(row(till, 'Controlar Passagens Repetidas')).toContainText('Não');

  await touch(till, 'Abrir Torniquetes');
  await till.choose(/^Permitido a/, 'Administradores');
  await till.press('Confirmar');
  await expect(row(till, 'Abrir Torniquetes')).toContainText('Administradores');
});
