/*
 * Takes the till through its A4 reports: choosing a period or customer, generating, then saving,
 * mailing or opening the file. Every test enters through `openReports`, which signs in and opens
 * the form of one report. The ordinary runs use the simulator's own replies, while two tests
 * replace the answer to `report-status` to show a report that stays unfinished and one with a
 * foreign address. Such replies, and the kind of device, have to be set before the step that
 * depends on them.
 */
import { readFile } from 'node:fs/promises';
import type { Control } from '../simulator/control.ts';
import { expect, test } from './fixtures.ts';
import type { Till } from './till.ts';

async function openReports(till: Till, cloud: Control, entry = 'Mapa de IVA das Vendas'): Promise<void> {
  // Comes before signing in, so that the till starts with this setting already off.
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn();
  await till.press(/^Funções/);
  await till.press('Relatórios em A4');
  await till.press(entry);
}

test('the accountant gets the taxes of last month, on screen, as a file and by mail', async ({
  page,
  till,
  cloud,
}) => {
  await openReports(till, cloud);
  const end = page.getByLabel('Data Final');
  const today = (await end.textContent())!;
  await till.choose('Período', 'Mês Passado');
  // Waits until the form has changed, else the next line could read the old date as the last day.
  await expect(end).not.toHaveText(today);
  const lastDay = (await end.textContent())!;
  await end.click();
  const calendar = page.locator('component-date-picker');
  // The 15th ends no month, so this surely differs from the preset's date. The word boundaries
  // keep longer numbers that contain 15 from matching.
  await calendar.getByRole('button', { name: /\b15\b/ }).click();
  await calendar.getByRole('button', { name: 'Confirmar' }).click();
  await expect(page.getByLabel('Período')).toHaveAccessibleName(/Intervalo Personalizado/);
  // Choosing the preset again must undo the day picked by hand.
  await till.choose('Período', 'Mês Passado');
  await expect(end).toHaveText(lastDay);
  await till.press('Gerar Relatório');

  const file = page.locator('iframe[title="REPORT"]');
  await expect(file).toBeVisible();
  // Whoever has the address reads the file: nobody may guess it.
  expect(await file.getAttribute('src')).toMatch(/\/[\da-f-]{36}\/sales-vat-map\.pdf$/);
  // Listens before the click, so that a quick download is not missed.
  const started = page.waitForEvent('download');
  await page.getByRole('link', { name: 'Guardar' }).click();
  const download = await started;
  expect(download.suggestedFilename()).toBe('sales-vat-map.pdf');
  // `latin1` turns each byte into one character, so binary parts do no harm, and `[^]*` also runs
  // across line breaks.
  expect(await readFile(await download.path(), 'latin1')).toMatch(/^%PDF-[^]*Mapa de IVA das Vendas/);

  await till.press('Enviar por E-mail');
  const address = till.dialog.getByLabel('Endereço de E-mail');
  await address.fill('contas');
  // Without `exact`, longer names such as "Enviar por E-mail" would match as well.
  await till.dialog.getByRole('button', { name: 'Enviar', exact: true }).click();
  await expect(till.alert('Erro ao Imprimir Relatório')).toContainText('endereço de e-mail válido');
  await till.press('Ok, Compreendi!');
  await address.fill('contas@saldo.test; ana@mar.test');
  await till.dialog.getByRole('button', { name: 'Enviar', exact: true }).click();
  await expect(till.text('Relatório enviado com sucesso!')).toBeVisible();
  // One mail for each address, split at the semicolon and without the space. The refused attempt
  // has sent nothing.
  expect(cloud.outbox().map(({ to }) => to)).toEqual(['contas@saldo.test', 'ana@mar.test']);

  await till.dialog.getByRole('button', { name: 'Fechar' }).click();
  await expect(till.key('Gerar Relatório')).toBeVisible();
});

test('one customer is chosen before his report, and the form then speaks of him', async ({
  page,
  till,
  cloud,
}) => {
  await openReports(till, cloud, 'Resumo de Vendas por Cliente');
  await till.press('Seleccionar Cliente');
  await till.field('Pesquise por Nome, Código, ...').fill('Miradouro');
  await till.press(/Hotel Miradouro/);
  await expect(till.dialog.getByText('Hotel Miradouro')).toBeVisible();
  await till.press('Gerar Relatório');
  await expect(page.locator('iframe[title="REPORT"]')).toBeVisible();
});

test('a report that never ends holds nobody up', async ({ till, cloud }) => {
  await openReports(till, cloud);
  // No count is given here, and the reply goes on: the poll below needs more than one request,
  // which shows that the till keeps asking.
  cloud.refuse('report-status', 200, { status: 'running' });
  await till.press('Gerar Relatório');
  await expect.poll(() => cloud.requests('report-status').length).toBeGreaterThan(1);
  await till.press('Cancelar');
  await till.goHome();
  await till.expectHome();
});

test('what is no report of the cloud service is not opened', async ({ till, cloud }) => {
  await openReports(till, cloud);
  // The status is that of a finished report, so the address is all that gives the till a reason to
  // refuse.
  const foreign = { status: 'completed', report_url: 'https://evil.test/report.pdf' };
  cloud.refuse('report-status', 200, foreign);
  await till.press('Gerar Relatório');
  await expect(till.alert('Erro ao Imprimir Relatório')).toContainText('endereço válido');
});

test('on a tablet the file opens in a tab of its own', async ({ till, cloud, page }) => {
  // The device is set before `openReports` signs in.
  await till.playDevice('tablet');
  await openReports(till, cloud);
  await till.press('Gerar Relatório');
  const file = page.getByRole('link', { name: 'Abrir Documento' });
  await expect(file).toHaveAttribute('target', '_blank');
  // Fetches the file directly, so its type can be checked without opening the tab.
  const reply = await page.request.get((await file.getAttribute('href'))!);
  expect(reply.headers()['content-type']).toBe('application/pdf');
});
