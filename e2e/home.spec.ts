import { expect, test } from './fixtures.ts';

test('home says who works at the terminal', async ({ till, cloud }) => {
  cloud.change({ record: { terminal__pos_layout_mode: 'restaurant', is_salesman: true } });
  await till.openSignedIn();
  await expect(till.text('Marta Vilela Sampaio [ Staff ] [ Empregado ]')).toBeVisible();
});
