/*
 * Takes the month's tax file through its whole life by way of the functions dialog: made,
 * downloaded, mailed and cancelled. Further tests cover a month without documents and the link to
 * the law. What the screen says is checked against the downloaded file, the requests and the
 * simulated outbox.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from './fixtures.ts';
import type { Till } from './till.ts';

/**
 * Opens the dialog afresh each time, so it can be called again after an entry has led elsewhere.
 */
const choose = async (till: Till, entry: string) => {
  await till.press('Funções');
  // Home has a key of that name too.
  await till.dialog.getByRole('button', { name: 'SAF-T(PT)' }).click();
  await till.press(entry);
};

test('the manager has the month’s tax file made, fetches it, mails it and cancels it', async ({
  till,
  page,
  cloud,
}) => {
  await till.openSignedIn({}, '/pos/home');
  await choose(till, 'Emitir SAF-T(PT)');
  await till.press(/^Emitir$/);
  await expect(till.text('SAF-T(PT) gerado com sucesso!')).toBeVisible();

  await choose(till, 'Lista de SAF-T(PT)');
  const file = till.key(/^Facturação: /);
  await file.click();
  // The wait begins before the press and is awaited after it; begun later, it could miss a
  // download that starts at once.
  const started = page.waitForEvent('download');
  await till.press('Descarregar SAF-T');
  const download = await started;
  expect(download.suggestedFilename()).toMatch(/^SAFT-\d{4}-\d\d\.xml$/);
  expect(await readFile(await download.path(), 'utf8')).toContain('<AuditFileVersion>1.04_01<');

  await file.click();
  await till.press('Enviar por E-mail');
  const send = till.key(/^Enviar$/);
  // The address has no @ and the box is not ticked. The box is complained about first, the address
  // once it is ticked.
  await till.dialog.getByLabel('Endereço de E-mail').fill('contabilista.test');
  await send.click();
  await expect(till.alert('Erro ao Enviar SAF-T(PT)')).toContainText('confirme o campo');
  await till.press('Ok, Compreendi!');
  await till.dialog.getByText('Confirmo E-mails para envio').click();
  await send.click();
  await expect(till.alert('Erro ao Enviar SAF-T(PT)')).toContainText('endereço de e-mail válido');
  await till.press('Ok, Compreendi!');
  // Both mistakes were caught on the till, without a request.
  expect(cloud.requests('email-saft')).toHaveLength(0);
  await till.dialog.getByLabel('Endereço de E-mail').fill('contas@contabilista.test');
  await send.click();
  await expect(till.text('SAF-T(PT) enviado com sucesso!')).toBeVisible();
  expect(cloud.outbox()).toMatchObject([{ to: expect.stringContaining('contas@contabilista.test') }]);

  await file.click();
  await till.press('Cancelar SAF-T');
  await till.dialog.getByLabel('Motivo de Cancelamento').fill('Faltava uma factura');
  await till.press('Cancelar SAF-T(PT)');
  await expect(till.dialog.getByText('Faltava uma factura')).toBeVisible();
  await expect(till.dialog.getByText('Cancelado')).toBeVisible();
  // A cancelled file leaves the list, where the same locator found it before.
  await expect(file).toBeHidden();
});

test('a month without documents has no tax file, and another one can be chosen', async ({ till, cloud }) => {
  await till.openSignedIn({}, '/pos/home');
  await choose(till, 'Emitir SAF-T(PT)');
  // Last year by the simulated clock, which need not agree with that of the machine.
  const year = String(cloud.world.now().getFullYear() - 1);
  await till.choose('Ano', year);
  await till.press(/^Mês/);
  await till.press('Março');
  await till.press(/^Emitir$/);
  await expect(till.alert('Erro ao Emitir SAF-T(PT)')).toContainText(
    `Não existem documentos em Março de ${year}`,
  );
  await till.press('Ok, Compreendi!');
  // After the refusal the form is ready for another month.
  await expect(till.key(/^Emitir$/)).toBeEnabled();
});

test('somebody who wonders what the tax file is finds the law', async ({ till }) => {
  await till.openSignedIn({}, '/pos/home');
  await choose(till, 'Sabia Que...');
  // The law opens in a window of its own, and the till stays where it is.
  await expect(till.alert('Sabia que...').getByRole('link')).toHaveAttribute('target', '_blank');
  await till.press('Ok, Compreendi!');
});
