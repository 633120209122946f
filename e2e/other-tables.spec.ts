/*
 * Works through the tables of customers, products and families as an operator would, and compares
 * the screen with the rows that the simulated company holds. Several tests take those arrays once
 * and read them again later, which works because the simulator changes them in place. Counts and
 * codes rest on the company's starting data, so a change there can break tests here. Some answers
 * are refused or dropped, to see that the till neither loses nor doubles a record.
 */
import { expect, test } from './fixtures.ts';
import type { Till } from './till.ts';

async function openTable(till: Till, name: RegExp): Promise<void> {
  await till.press(/^Outras/);
  await till.press(name);
}

/**
 * The label must begin with the name and a colon, so that 'Nome' doesn't also find a label that
 * merely contains the word.
 */
const field = (till: Till, name: string) =>
  till.dialog.getByRole('textbox', { name: new RegExp(`^${name}:`) });
const row = (till: Till, name: RegExp) =>
  till.page.locator('component-list-items').getByRole('button', { name });

/**
 * Types the number key by key in the dialog; `exact` keeps a digit from matching a longer key name
 * that contains it. It stops after 'Continuar', so the caller meets either the refusal of the
 * number or the form.
 */
async function newCustomer(till: Till, number: string): Promise<void> {
  await till.press('Novo Cliente');
  await till.press('NIF Português');
  for (const digit of number) await till.dialog.getByRole('button', { name: digit, exact: true }).click();
  await till.press('Continuar');
}

test('a customer is refused, put right, renamed and deleted, unless he has bought something', async ({
  till,
  cloud,
}) => {
  const { customers } = cloud.world.company('MARE')!.tables;
  const known = customers.length;
  await till.startWith({});
  await openTable(till, /^Clientes/);
  // The last digit is a check digit: 9·1 + 8·2 + 7·3 + 6·4 + 5·5 + 4·6 + 3·7 + 2·8 = 156, which
  // leaves 2 when divided by 11, and 11 − 2 = 9. So 123456780 is refused and 123456789 is taken.
  await newCustomer(till, '123456780');
  await expect(till.alert('NIF-PT Inválido!')).toBeVisible();
  await till.press('Ok, Compreendi!');

  await newCustomer(till, '123456789');
  await field(till, 'Nome').fill('Quitéria <& Filhas>');
  await field(till, 'Código').fill('1');
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Criar Novo Cliente')).toContainText('Já existe um cliente com o código 1');
  await till.press('Ok, Compreendi!');
  // A refusal must leave the form as it was typed, including signs such as < and & that would be
  // spoilt if read as markup.
  await expect(field(till, 'Nome')).toHaveValue('Quitéria <& Filhas>');
  await field(till, 'Código').fill('9001');
  // A 200 with an empty list doesn't tell whether the customer was made. The till therefore sends
  // the operator to the list, and asks before it saves again.
  cloud.refuse('customer/new', 200, [], 1);
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Criar Novo Cliente')).toContainText('Procure-o na lista');
  await till.press('Ok, Compreendi!');
  await till.press('Confirmar');
  await expect(till.alert('Gravar Outra Vez?')).toBeVisible();
  // Looked for inside the alert, because the form behind it has a 'Confirmar' of its own.
  await till.alert('Gravar Outra Vez?').getByRole('button', { name: 'Confirmar' }).click();
  await expect(till.dialog).toBeHidden();
  expect(customers).toHaveLength(known + 1);

  await till.field('Pesquise por Nome, Código, NIF, ...').fill('Quitéria');
  await row(till, /Quitéria <& Filhas> \(9001\)/).click();
  await till.press('Editar Cliente');
  await field(till, 'Nome').fill('Quitéria Reis');
  await till.press('Confirmar');
  await row(till, /Quitéria Reis/).click();
  await till.press('Apagar Cliente');
  // The deletion goes through and only its answer is lost. The till shows an error, yet the list
  // must no longer show the customer afterwards.
  cloud.dropNextAnswer('customer/');
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Apagar Cliente')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await expect(till.text('Não foram encontrados registos.')).toBeVisible();
  expect(customers).toHaveLength(known);

  await till.field('Pesquise por Nome, Código, NIF, ...').fill('Miradouro');
  await row(till, /Hotel Miradouro/).click();
  await till.press('Apagar Cliente');
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Apagar Cliente')).toContainText('já tem documentos');
});

test('a price that is put right in the table holds on the grid, in the open sale and on its receipt', async ({
  till,
  cloud,
}) => {
  await till.startWith({ sales: [{ number: 1, lines: { CAFE: 1 } }] });
  await openTable(till, /^Produtos/);
  await till.field('Pesquise por Código, Descrição, ...').fill('CAFE');
  await row(till, /^Café \(CAFE\)/).click();
  await till.press('Linhas de Preços');
  const price = till.dialog.getByRole('textbox', { name: 'PVP Balcão' });
  await price.focus();
  await price.fill('1,10');
  await till.press('Confirmar');
  await expect(till.page.locator('component-list-items')).toContainText('1,10 €');
  await till.goHome();
  await till.press('Ir para Vendas');
  await till.tile(/^Café 1,10/).click();
  // The line that was open before the correction keeps its 0,90 €, and only the new one costs 1,10
  // €: 2,00 € together.
  await expect(till.total).toHaveText('2,00 €');
  await till.press(/^Pagar$/);
  await till.press(/^Dinheiro/);
  await till.press('Fechar Conta');
  await till.expectFinished();
  await till.press('Imprimir');
  await till.press('Duplicado');
  // `[^]*` crosses line ends where the dot can't, so each price must stand on the same line as its
  // Café, the old price first.
  await expect.poll(() => cloud.station().papers().join()).toMatch(/Café.*0,90[^]*Café.*1,10/);
});

test('whoever corrects one price after the other finds the list where he left it', async ({ till, page }) => {
  // A phone's rows are not all of one height.
  await page.setViewportSize({ width: 390, height: 844 });
  await till.startWith({});
  await openTable(till, /^Produtos/);
  const cheese = page.getByRole('listitem').filter({ hasText: 'Queijo da Serra (kg)' });
  // Each try turns one page and looks for only 50 ms, so the loop goes on page by page until the
  // cheese is in view.
  await expect(async () => {
    await till.press('Página Seguinte');
    await expect(cheese).toBeInViewport({ timeout: 50 });
  }).toPass({ intervals: [0] });
  const place = await cheese.boundingBox();
  await cheese.click();
  await till.press('Linhas de Preços');
  const price = till.dialog.getByRole('textbox', { name: 'PVP Balcão' });
  await price.focus();
  await price.fill('25,5');
  await till.press('Confirmar');
  await expect(cheese).toContainText('25,50 €');
  // Position and size must both be equal: the list may neither jump to its top nor shift when the
  // price is saved.
  expect(await cheese.boundingBox()).toEqual(place);
  await expect(till.key('Novo Produto')).toBeInViewport();
});

test('a product is made within a family, and taken out of use once it was sold', async ({ till, cloud }) => {
  const { products } = cloud.world.company('MARE')!.tables;
  const known = products.length;
  await till.startWith({});
  await openTable(till, /^Produtos/);
  await till.press('Novo Produto');
  await till.press(/^Bebidas \(BEB\)/);
  await till.dialog.getByRole('textbox', { name: 'Descrição:' }).fill('Capilé');
  await till.press('Confirmar');
  await expect(till.dialog).toBeHidden();
  // New rows are added at the end, so what follows the first `known` rows is what this test made.
  const [made] = products.slice(known);
  expect(products).toHaveLength(known + 1);
  expect(made?.family).toBe(
    cloud.world.company('MARE')!.tables.families.find(({ code }) => code === 'BEB')!.id,
  );
  await till.field('Pesquise por Código, Descrição, ...').fill('Capilé');
  await row(till, /^Capilé/).click();
  await till.press('Apagar Produto');
  await till.press('Confirmar');
  await expect(till.text('Não foram encontrados registos.')).toBeVisible();
});

test('a sub-family takes products in and lets them go, however they are touched', async ({ till, cloud }) => {
  const { products, sub_families } = cloud.world.company('MARE')!.tables;
  const teas = sub_families.find(({ description }) => description === 'Chás e Infusões')!;
  const milk = products.find(({ code }) => code === 'GALAO')!;
  await till.startWith({});
  await openTable(till, /^Famílias/);
  const entry = till.page.getByRole('listitem').filter({ hasText: teas.description });
  await entry.getByRole('button', { name: '3 Items' }).click();
  await till.field('Pesquise por Palavra').fill('Galão');
  const product = till.dialog.getByRole('button', { name: /^Galão/ });
  // Many press everything twice.
  await product.dblclick();
  // A double click counts as one touch: had both clicks counted, the second would have undone the
  // first and nothing would be filled.
  await expect(till.dialog.locator('.is-filled')).toHaveCount(1);
  expect(milk.sub_family).toBe(teas.id);
  await product.dblclick();
  await expect(till.dialog.locator('.is-filled')).toHaveCount(0);
  expect(milk.sub_family).toBeNull();
  await product.click();
  await expect(till.dialog.locator('.is-filled')).toHaveCount(1);
  await till.dialog.getByRole('button', { name: 'Fechar' }).first().click();
  // 3 items before, and one taken in, out and in again: 4.
  await expect(entry).toContainText('4 Items');
});

test('products move between families, and an empty sub-family can go', async ({ till, cloud }) => {
  const { products, families } = cloud.world.company('MARE')!.tables;
  await till.startWith({});
  // One empty answer, set before the table is opened, spoils the first load; 'Carregar Famílias'
  // then has to load the table properly.
  cloud.refuse('families', 200, [], 1);
  await openTable(till, /^Famílias/);
  await expect(till.alert('Erro ao Carregar Famílias')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await till.press('Carregar Famílias');
  await till.press('Nova Família');
  await field(till, 'Descrição').fill('Cabazes');
  await field(till, 'Código').fill('CAF');
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Criar Nova Família')).toContainText('já está em uso');
  await till.press('Ok, Compreendi!');
  await field(till, 'Código').fill('CAB');
  await till.press('Confirmar');
  await expect(row(till, /^Cabazes \(CAB\)/)).toBeVisible();

  await till.press('Nova Sub-Família');
  await till.dialog.getByRole('button', { name: /^Cabazes/ }).click();
  await field(till, 'Descrição').fill('Natal');
  await field(till, 'Código').fill('NAT');
  await till.press('Confirmar');
  await row(till, /^Natal \(NAT\)/).click();
  await till.press('Apagar Sub-Família');
  await till.press('Confirmar');
  await expect(row(till, /^Natal/)).toBeHidden();

  const hampers = till.page.getByRole('listitem').filter({ hasText: 'Cabazes (CAB)' });
  await hampers.getByRole('button', { name: '0 Items' }).click();
  await till.field('Pesquise por Palavra').fill('Galão');
  await till.dialog.getByRole('button', { name: /^Galão/ }).click();
  await expect(till.dialog.locator('.is-filled')).toHaveCount(1);
  await till.dialog.getByRole('button', { name: 'Fechar' }).first().click();
  const made = families.find(({ code }) => code === 'CAB')!;
  // The family is a field of the product, so taking the Galão into Cabazes takes it out of the
  // family it had.
  expect(products.filter(({ family }) => family === made.id)).toMatchObject([{ code: 'GALAO' }]);
  await expect(hampers).toContainText('1 Item');
  await row(till, /^Cabazes \(CAB\)/).click();
  await till.press('Apagar Família');
  await till.press('Confirmar');
  await expect(till.alert('Erro ao Apagar Família')).toContainText('já existem items associados');
  await till.press('Ok, Compreendi!');
  await row(till, /^Cabazes \(CAB\)/).click();
  await till.press('Editar Família');
  await till.dialog.getByLabel('Não Mostrar em POS - Touch').click();
  await till.press('Confirmar');
  await expect(hampers).toContainText('Não Mostrar em POS');
  // Once hidden from the POS, the family no longer offers its key for items, though the product is
  // still in it.
  await expect(hampers.getByRole('button', { name: /Item/ })).toBeHidden();
});
