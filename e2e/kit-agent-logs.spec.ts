/*
 * Two journeys from the menus page of the kit: one reads the agent's log day by day, the other
 * sends it by e-mail, first in vain and then with success.
 */
import { expect, test } from './kit.ts';

test('the log of a busy day can be read, and leads back to the other days', async ({
  till,
  cloud,
  openKit,
}) => {
  // In summer time, the shop's day begins an hour before that of Greenwich.
  const now = '2025-03-31T00:30:00+01:00';
  cloud.startWith({ now });
  // Page and simulator get the same moment, which in UTC is still 23:30 on 30 March; 'Hoje' has to
  // be the 31st all the same.
  await till.setClock(now);
  cloud.fillLog('20250330', 50_000);
  cloud.fillLog('20250331', 1);
  await openKit('menus');
  await till.press('Ver Lista Detalhada');
  await till.press(/^Domingo, 30\/03/);
  await expect(till.text('Saiu da Mesa #1')).toBeVisible();
  await till.key('Fechar').last().click();
  await till.press(/^Segunda-feira, 31\/03.*Hoje/);
  await expect(till.text('Entrou na Mesa #1')).toHaveCount(1);
});

test('support gets the log once the agent is back, and the address is typed only once', async ({
  page,
  till,
  cloud,
  openKit,
}) => {
  await openKit('menus');
  cloud.setMood('off');
  await till.press('Enviar Logs por E-mail');
  await page.getByRole('textbox').fill('loja@mare.test');
  await till.press('Confirmar');
  await expect(till.text('Erro ao Enviar E-Mail')).toBeVisible();
  await till.press('Ok, Compreendi!');
  cloud.setMood('awake');
  // Nothing is typed again: the address must have outlived the error.
  await till.press('Confirmar');
  await expect(page.getByRole('textbox')).toBeHidden();
  const [mail] = cloud.outbox();
  expect([mail?.to, mail?.subject]).toEqual(['loja@mare.test', 'Envio de Logs POS - Café Maré Alta, Lda']);
  expect(mail?.attachment?.name).toMatch(/^logs_MARE_until_\d{8}_\d{6}\.zip$/);
  // ZIP files begin with these two letters.
  expect(mail?.attachment?.content.subarray(0, 2).toString()).toBe('PK');
});
