/*
 * Leaves a till open for hours and checks what it knows when somebody comes back. The simulated
 * cloud and the page have clocks of their own, which start at the same moment and are moved
 * together. A test changes something in the cloud or lets a day go by, jumps ahead with
 * `sleepUntil`, and then lets timers run with `soon` until the page has caught up.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import type { Control } from '../simulator/control.ts';

/** The computer sleeps until then: no timer runs meanwhile. */
async function sleepUntil(moment: string, page: Page, cloud: Control): Promise<void> {
  cloud.moveClock(moment);
  // Changes the time that the page reads but fires no timer, unlike `runFor`, so the page wakes to
  // a sudden jump.
  await page.clock.setSystemTime(new Date(moment));
}

/** Moves the clock on until it is so. */
const soon = (page: Page, check: () => Promise<void>) =>
  expect(async () => {
    // A turn fires the timers of 5 seconds. The checks passed in wait just 500 ms, so that a miss
    // soon leads to the next turn.
    await page.clock.runFor(5000);
    await check();
  }).toPass();

test('whoever was dismissed, or has another PIN, does not get back into a till that was left on', async ({
  page,
  till,
  cloud,
}) => {
  cloud.startWith({ now: '2025-03-14T18:00:00Z', config: { pos_use_salesman_authentication: true } });
  await page.clock.install({ time: new Date('2025-03-14T18:00:00Z') });
  await till.openSignedIn();
  await till.identify(/Ana Ribeiro/, '1111');
  const { salesmen } = cloud.world.company('MARE')!.tables;
  // Written straight into the cloud's tables while the till is open, so the till has to learn of
  // both changes by itself.
  salesmen.find(({ code }) => code === '1')!.is_disabled = true;
  salesmen.find(({ code }) => code === '2')!.pos_pin = '7301';

  await sleepUntil('2025-03-15T00:30:00Z', page, cloud);
  await soon(page, async () => {
    await expect(till.text('Seleccione Vendedor:')).toBeVisible({ timeout: 500 });
    await expect(till.key(/Ana Ribeiro/)).toBeHidden({ timeout: 500 });
  });
  await till.press(/João Matos/);
  await page.keyboard.type('2222', { delay: 50 });
  await page.keyboard.press('Enter');
  await expect(till.alert('PIN Inválido!')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await page.keyboard.type('7301', { delay: 50 });
  await page.keyboard.press('Enter');
  await expect(till.text('Código de Acesso:')).toBeHidden();
  await till.expectHome();
});

test('reports on the receipt printer know the new day, also on a page that was open all night', async ({
  page,
  till,
  cloud,
}) => {
  cloud.startWith({ now: '2025-03-31T20:00:00+01:00' });
  await page.clock.install({ time: new Date('2025-03-31T20:00:00+01:00') });
  await till.openSignedIn();
  await till.openFunction('Relatórios em Talão');
  await expect(till.text('31/03/2025').first()).toBeVisible();

  await sleepUntil('2025-04-01T09:00:00+01:00', page, cloud);
  // Both ends of the range have to move to the new day.
  await soon(page, () => expect(till.text('01/04/2025')).toHaveCount(2, { timeout: 500 }));
  await till.press(/^Intervalo de Datas/);
  // Counted from 1 April, last month is 1 to 31 March. A till still at 31 March would offer
  // February.
  await till.press('Mês Passado');
  await expect(till.text('01/03/2025')).toBeVisible();
  await expect(till.text('31/03/2025')).toBeVisible();
});

test('a notice that the cloud service has by now waits until nobody sells', async ({ page, till, cloud }) => {
  const START = '2025-03-14T10:00:00Z';
  cloud.startWith({ now: START, config: { app_ask_session_till_open_value: false } });
  await page.clock.install({ time: new Date(START) });
  await till.sell('0,90 €', /^Café(?! Duplo)/);
  const notice = { id: 'news', title: 'Novidades', description: 'Leia isto' };
  cloud.change({ record: { has_alerts: true, alerts: [notice], company_name: 'Café Novo' } });

  await sleepUntil('2025-03-14T13:00:00Z', page, cloud);
  // The new name in the title shows that the changed record has arrived. Without this wait, the
  // missing notice below would prove nothing.
  await soon(page, () => expect(page).toHaveTitle(/^Café Novo/, { timeout: 500 }));
  // Gives the notice a second in which it could wrongly appear.
  await page.clock.runFor(1000);
  await expect(till.alert('Novidades')).toBeHidden();
  await till.goHome();
  await soon(page, () => expect(till.alert('Novidades')).toBeVisible({ timeout: 500 }));
});
