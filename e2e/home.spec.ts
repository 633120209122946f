/*
 * Journeys that begin at the home screen: who is signed in, which devices answer, what goes on
 * after leaving, and how the sale screen is changed. Most of them first set the simulator through
 * the cloud fixture, then change its state under the running till and watch what the till makes of
 * it.
 */
import { countBeeps } from './beeps.ts';
import { expect, test } from './fixtures.ts';

test('home says who works at the terminal', async ({ till, cloud }) => {
  cloud.change({ record: { terminal__pos_layout_mode: 'restaurant', is_salesman: true } });
  await till.openSignedIn();
  await expect(till.text('Marta Vilela Sampaio [ Staff ] [ Empregado ]')).toBeVisible();
});

test('whoever leaves the till leaves nothing running: no request, no lock and no beep', async ({
  page,
  till,
  cloud,
}) => {
  // Turns on what could go on by itself after leaving: the beep, the waiter's time limit and the
  // tickets. With these off, the silence at the end would prove nothing.
  cloud.change({
    config: {
      pos_confirmation_beep: true,
      pos_use_salesman_authentication: true,
      pos_unbind_salesman_after_timeout: 60,
      use_tickets: true,
    },
  });
  const beeps = await countBeeps(page);
  // Installed before the page opens, so that the till's timers run by this clock and two hours can
  // pass in a moment.
  await page.clock.install();
  await till.openSignedIn();
  await till.press(/Tiago Freitas/);
  await till.expectHome();
  await expect.poll(() => cloud.agentCalls('tickets/logs').length).toBe(1);
  await till.press('Sair Da Aplicação');
  await till.press(/^Sair da Aplicação$/);
  await till.press('Confirmar');
  await till.expectSignInForm();
  await expect.poll(() => cloud.agentCalls('quit').length).toBe(1);
  // Gives what was begun on leaving the time to end, so that it falls before the counts and not
  // after them.
  await page.clock.runFor(5000);

  const before = [cloud.requests().length, cloud.agentCalls().length, await beeps()];
  // Shows that the counter does hear the till; otherwise equal counts could both be zero.
  expect(before[2]).toBeGreaterThan(0);
  await page.getByLabel('E-mail').click();
  // The clicks before and after are the touches of somebody at the sign-in form: one that still
  // beeped would raise the third count, and a lock still running would ask for the waiter.
  await page.clock.runFor('02:00:00');
  await page.getByLabel('Palavra-Passe').click();
  expect([cloud.requests().length, cloud.agentCalls().length, await beeps()]).toEqual(before);
  await expect(till.text('Seleccione Vendedor:')).toBeHidden();
});

test('the header says which device is off, why, and when it is back', async ({ till, cloud }) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  cloud.setMood('off');
  await till.openSignedIn();
  await till.press('Impressora de Talões: OFF');
  await expect(till.alert('Erro ao Testar Impressora de Talões.')).toBeVisible();
  await till.press('Ok, Compreendi!');

  // The agent has started after the till.
  cloud.setMood('awake');
  await till.press('Impressora de Talões: OFF');
  await expect(till.text('Ligação a Impressora de Talões: ON')).toBeVisible();
  await expect(till.key('Impressora de Talões: ON')).toBeVisible();

  // This time the agent answers and its printers are off. Nobody presses the header's key: it has
  // to show the change after a visit to another screen.
  for (const { name } of cloud.station().devices.printers.values()) cloud.switchPrinter(name, false);
  await till.press(/^Caixa$/);
  await till.goHome();
  await expect(till.key('Impressora de Talões: OFF')).toBeVisible();
});

test('the header tests the cash machine, and says what it lacks', async ({ till, cloud }) => {
  cloud.equip('cash-machine');
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn();
  await till.press('Gaveta ALICE: ON');
  await expect(till.text('Ligação a Gaveta ALICE: ON')).toBeVisible();
  cloud.setCashMachine('off');
  await till.text('Fechar').click();
  // Open after the colon, as the header may say either state by now.
  await till.press(/^Gaveta ALICE: /);
  await expect(till.alert('Erro ao Testar Ligação à Gaveta')).toBeVisible();
});

test('without its master station a terminal sells nothing, and goes on when that is back', async ({
  colleague,
  cloud,
}) => {
  cloud.setMood('off');
  await colleague.openSignedIn({ company: 'FAROIS', till: 'R2' });
  await colleague.goToTables();
  await expect(colleague.alert('Erro de Ligação ao Posto Principal!')).toBeVisible();
  await colleague.press('Ok, Compreendi!');
  await colleague.expectHome('Restaurante Dois Faróis, Lda');

  cloud.setMood('awake');
  await colleague.press('Ir para Mesas');
  // This alert is about the till's opening and no longer about the connection, so the terminal has
  // got past its master station.
  await expect(colleague.alert('Não Efectuou Abertura de Caixa!')).toBeVisible();
});

test('a restaurant changes between its two sale screens, and back', async ({ page, till, cloud }) => {
  cloud.change({ company: 'FAROIS', config: { app_ask_session_till_open_value: false } });
  await till.openSignedIn({ company: 'FAROIS', till: 'R1' });
  const change = async (offered: string, name: string) => {
    await till.press(/^Tiago Freitas/);
    await till.press(offered);
    await expect(till.alert(`Confirma Alteração para ${name}?`)).toBeVisible();
    // Waiting begins before the press, or a quick reload could be over before anybody listens for
    // it.
    const reloaded = page.waitForEvent('load');
    await till.press('Confirmar');
    await reloaded;
  };
  await change('Ecrã Layout Horizontal Disponível', 'Ecrã Horizontal');
  await change('Voltar para Ecrã Layout Tradicional', 'Ecrã Tradicional');
  await till.press(/^Tiago Freitas/);
  await expect(till.key('Ecrã Layout Horizontal Disponível')).toBeVisible();
});
