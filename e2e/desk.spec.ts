/*
 * These tests use the desk page from both sides: they touch its keys and look for the change in
 * the station's objects, or act on those objects and look for it on the page. For the card
 * payment, desk and till are two pages of one context that take turns.
 */
import { expect, test } from './fixtures.ts';

test('the desk shows what a printer prints, and switches it off', async ({ page, cloud }) => {
  const { devices } = cloud.station();
  const job = { printerName: 'Balcão', printerAddress: 'COM1', printerSettings: {} };
  await page.goto('/desk');
  devices.print({ ...job, data: ['Total  2,90\n'] }, new Date());
  await expect(page.getByText('Total  2,90')).toBeVisible();
  await page.getByRole('button', { name: 'Ligada: desligar', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Desligada: ligar', exact: true })).toBeVisible();
  // The device throws at once instead of returning a promise, so the call is wrapped in a function
  // for `expect` to make.
  expect(() => devices.openDrawer(job)).toThrow('não responde');
});

test('the desk takes display and scale away', async ({ page, cloud }) => {
  const { devices } = cloud.station();
  await page.goto('/desk');
  await page.getByRole('button', { name: 'Display ligado: desligar' }).first().click();
  await page.getByRole('button', { name: 'Balança ligada: desligar' }).first().click();
  // A click can return before the station has heard of it, so both flags are polled.
  await expect.poll(() => [devices.isDisplayOff, devices.isScaleOff]).toEqual([true, true]);
});

test('the desk plays the customer who pays by card', async ({ context, till, cloud }) => {
  cloud.change({
    config: { app_ask_session_till_open_value: false },
    terminal: { tpa_payment_system_asked_start: true },
  });
  const desk = await context.newPage();
  await desk.goto('/desk#pagamentos');
  const key = (name: string) => desk.getByRole('button', { name, exact: true }).first();
  await key('Instalar no Café').click();
  await till.sell('0,90 €', /^Café 0,90/);
  await till.press(/^Pagar$/);
  await till.press(/^Multibanco \(Terminal\)/);
  await till.press('Abrir Período');
  await expect(desk.getByText('Apresente o cartão')).toBeVisible();
  // The sale finishes only after this touch; until then the till waits for the card.
  await key('Cartão aceite').click();
  await till.expectFinished();
  await expect(desk.getByText('Registo: 0,90 €')).toBeVisible();
});

test('the desk holds the number that a till wants to take', async ({ page, cloud }) => {
  const series = {
    document_nature: 303,
    document_id: 1,
    serie_id: 2,
    document_code: 'FR',
    serie_code: 'OFF',
  };
  cloud.station().numbering.add({ guid: 'number', ...series });
  await page.goto('/desk#dados');
  await expect(page.getByText('FR OFF/0')).toBeVisible();
  await page.getByRole('button', { name: 'Livre: bloquear' }).click();
  await expect(page.getByRole('button', { name: 'Em uso: libertar' })).toBeVisible();
  // The lock set on the page holds for other callers too: asking for the same number throws.
  expect(() => cloud.station().numbering.lock('number')).toThrow('config_doc_number_is_locked');
});
