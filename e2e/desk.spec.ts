import { expect, test } from './fixtures.ts';

test('the desk shows what a printer prints, and switches it off', async ({ page, cloud }) => {
  const { devices } = cloud.station();
  const job = { printerName: 'Balcão', printerAddress: 'COM1', printerSettings: {} };
  await page.goto('/desk');
  devices.print({ ...job, data: ['Total  2,90\n'] }, new Date());
  await expect(page.getByText('Total  2,90')).toBeVisible();
  await page.getByRole('button', { name: 'Ligada: desligar' }).click();
  await expect(page.getByRole('button', { name: 'Desligada: ligar' })).toBeVisible();
  expect(() => devices.openDrawer(job)).toThrow('não responde');
});
