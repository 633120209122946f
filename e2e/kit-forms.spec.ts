import { expect, test } from './kit.ts';

test('a customer is saved with what the cloud service knows of the tax number', async ({
  page,
  till,
  cloud,
  openKit,
}) => {
  const field = (name: string) => page.getByRole('textbox', { name });
  await openKit('forms');
  await till.press('Novo Cliente');
  await field('Contribuinte').fill('512345678');
  await field('Contribuinte').press('Tab');
  await expect(field('Nome')).toHaveValue('Oficina Mãos de Ferro, Unipessoal Lda');
  await till.press('Confirmar');
  await expect(till.key('Confirmar')).toBeHidden();
  expect(cloud.world.company('MARE')!.tables.customers.at(-1)).toMatchObject({ fiscal_number: '512345678' });
});
