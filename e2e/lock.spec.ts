/*
 * Tries to get past the lock of a till, or to carry something over from one salesman to the next.
 * The tests turn on PINs, or let go of the salesman after a sale or after 30 seconds, then
 * identify somebody and bring the lock back by key, timer or clock. What must not happen is
 * checked after something visible has shown that the screen is ready, since a missing text proves
 * nothing before that. Where timers matter, the page's clock is installed before the till opens.
 */
import type { Route } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { scan } from './scanner.ts';

test('only the PIN of a salesman unlocks the till, and a new one holds at once', async ({
  page,
  till,
  cloud,
}) => {
  cloud.change({ config: { pos_use_salesman_authentication: true } });
  await till.openSignedIn();
  await till.expectHome();
  await till.press(/João Matos/);

  await page.keyboard.press('.');
  // The questions come one after another in the same place, so the loop waits for each by its
  // text; digits typed too early would land in the one before.
  for (const [question, pin] of [
    ['PIN Actual', '2222'],
    ['PIN Novo', '7301'],
    ['Confirme PIN Novo', '7301'],
  ]) {
    await expect(till.text(`João Matos -> ${question}:`)).toBeVisible();
    await page.keyboard.type(pin!, { delay: 50 });
    await page.keyboard.press('Enter');
  }
  // The new PIN has to be accepted by the cloud before it is tried. Until a request is there, the
  // status is undefined and the poll goes on.
  await expect.poll(() => cloud.requests('salesman/').at(-1)?.status).toBe(200);

  await expect(till.text(/->/)).toBeHidden();
  // Touches between what is typed must not take the Enter key for themselves.
  await page.keyboard.type('99');
  // The label counts what was typed: 99 makes 2 digits.
  await till.press(/^PIN com 2 dígitos/);
  await page.keyboard.type('2222', { delay: 50 });
  await page.keyboard.press('Enter');
  await expect(till.alert('PIN Inválido!')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await expect(till.alert('PIN Inválido!')).toBeHidden();
  await page.keyboard.type('7301', { delay: 50 });
  await page.keyboard.press('Enter');
  await expect(till.text('Código de Acesso:')).toBeHidden();
  await till.expectHome();
});

test('nobody sees home before the lock lies over it', async ({ page, till, cloud }) => {
  cloud.change({ config: { pos_use_salesman_authentication: true } });
  // Runs in the page before its own scripts, so the watch is on from the start.
  await page.addInitScript(() => {
    const look = () => {
      const home = document.querySelector('app-intro-pos');
      const isBare = home?.checkVisibility({ visibilityProperty: true, opacityProperty: true });
      // The mark is set and never taken away, so a single bare frame is enough to fail, even one
      // too short for a check from outside.
      if (isBare && !document.querySelector('ion-modal.show-modal'))
        document.documentElement.dataset['saw'] = 'home';
      requestAnimationFrame(look);
    };
    look();
  });
  await till.openSignedIn();
  await till.expectHome();
  // The lock must have come before the mark is read; until then its absence says nothing.
  await expect(till.text('Seleccione Vendedor:')).toBeVisible();
  await expect(page.locator('html')).not.toHaveAttribute('data-saw');
});

test('a till that nobody can unlock offers to sign out', async ({ till, cloud }) => {
  cloud.change({ config: { pos_use_salesman_authentication: true }, record: { salesmen: [] } });
  await till.openSignedIn();
  await till.expectHome();
  await expect(till.text('Nenhum Vendedor disponível!')).toBeVisible();
  await till.press('Terminar Sessão');
  await till.expectSignInForm();
});

test('a refusal lies above the lock and is left with the keyboard too', async ({ page, till, cloud }) => {
  cloud.change({ config: { pos_use_salesman_authentication: true }, record: { salesmen: [] } });
  await till.openSignedIn();
  await till.expectHome();
  cloud.refuse('logout', 401);
  await till.press('Terminar Sessão');
  await expect(till.text('A sua Sessão de Caixa foi Fechada ou Expirou!')).toBeVisible();
  // The focus has to reach the key of the message, not one of the lock beneath it.
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await till.expectSignInForm();
});

test('nothing gets past the lock: no notice, key, scan, address, way back or second window', async ({
  page,
  till,
  cloud,
}) => {
  // Triples the time limit for this long walk.
  test.slow();
  cloud.change({
    config: { pos_use_salesman_authentication: true, app_ask_session_till_open_value: false },
    record: { has_alerts: true, alerts: [{ id: 'news', title: 'Novidades', description: 'Leia isto' }] },
  });
  // Looks in the test's own page unless another window is given, as for the second one at the end.
  const locked = (window = page) => window.getByText('Seleccione Vendedor:');
  // Gives the browser a page before the till, which the step back has to reach.
  await page.goto('/desk');
  await till.openSignedIn();
  await expect(locked()).toBeVisible();
  await till.press(/Tiago Freitas/);
  await expect(till.alert('Novidades')).toBeVisible();
  await till.press('Ok, Compreendi');
  await till.press(/^Caixa$/);
  await expect(page).toHaveURL(/tills/);
  // From here the key leads home; pressed again at home, it brings the lock.
  await page.locator('component-pos-sidebar button').click();
  await till.expectHome();
  await page.locator('component-pos-sidebar button').click();
  await expect(locked()).toBeVisible();

  // No screen before this one is left to go back to, only the page before the till.
  await page.goBack();
  await expect(page).toHaveURL(/desk$/);
  await page.goForward();
  await expect(locked()).toBeVisible();
  await page.goto('/pos/tills/current_session');
  await till.expectHome();
  await expect(locked()).toBeVisible();

  await scan(page, '5600010000011');
  for (let turn = 0; turn < 6; turn++) {
    await page.keyboard.press('Tab');
    // Asked after each Tab, so that a focus that slips out on the way and comes back is noticed
    // too.
    await expect.poll(() => page.evaluate(focusStaysInLock)).toBe(true);
  }
  await page.keyboard.press('Escape');
  await expect(locked()).toBeVisible();
  await expect(till.alert('Novidades')).toBeHidden();
  // Checked late, when the scan has had time to do harm: no product may have been asked for.
  expect(cloud.requests('product/info')).toEqual([]);

  // A page of the same context shares its cookies and storage, so it is signed in, and still has
  // to start locked.
  const second = await page.context().newPage();
  await second.goto('/pos/sale');
  await expect(locked(second)).toBeVisible();
});

test('after a sale that lets go of its salesman the next one says first who he is', async ({
  till,
  cloud,
}) => {
  cloud.change({
    company: 'FAROIS',
    config: { app_ask_session_till_open_value: false, pos_unbind_salesman_after_sale: true },
  });
  await till.openSignedIn({ company: 'FAROIS' });
  await till.identify(/Ana Ribeiro/, '1111');
  await till.press('Ir para Mesas');
  await till.key(/^12/).first().click();
  await till.press(/^Café(?! Duplo)/);
  await till.payInCash();
  await expect(till.text('Seleccione Empregado:')).toBeVisible();
});

test('a question of whoever has gone can not be answered above the lock', async ({ page, till, cloud }) => {
  // The opening value is not switched off here as in other tests: its question has to be open when
  // the lock comes.
  cloud.change({ config: { pos_use_salesman_authentication: true, pos_unbind_salesman_after_timeout: 30 } });
  await page.clock.install();
  await till.openSignedIn();
  await till.identify(/João Matos/, '2222');
  await till.press('Ir para Vendas');
  await expect(till.key('Abrir Caixa')).toBeVisible();
  // One second more than the 30 after which the salesman is let go.
  await page.clock.runFor(31_000);
  await expect(till.text('Seleccione Vendedor:')).toBeVisible();
  // This one has only one way on. It leads to the till, but opens nothing there.
  await till.press('Abrir Caixa');
  await expect(page).toHaveURL(/tills/);
  await page.clock.runFor(1000);
  await till.identify(/Ana Ribeiro/, '1111');
  // The key to open the till is still offered, so the touch above the lock has opened nothing.
  await expect(till.key('Abertura de Caixa')).toBeVisible();
});

test('whoever takes over starts on a screen of his own, with his own rights', async ({
  page,
  till,
  cloud,
}) => {
  cloud.change({
    config: {
      pos_use_salesman_authentication: true,
      pos_unbind_salesman_after_timeout: 30,
      app_ask_session_till_open_value: false,
    },
  });
  await page.clock.install();
  await till.openSignedIn({ email: 'caixa@tessaro.test' });
  await till.identify(/Ana Ribeiro/, '1111');
  await till.press(/^Caixa$/);
  await till.press('Consulta de Dia');
  await till.press('Fechar Dia');
  // This dialog is left open on purpose: it belongs to Ana Ribeiro and must be gone for the next
  // one.
  await expect(till.key('Fechar e Imprimir Dia')).toBeVisible();
  await page.clock.runFor(31_000);
  await till.press(/Tiago Freitas/);

  await till.expectHome();
  await expect(till.key(/Fechar (e Imprimir )?Dia/)).toBeHidden();
  await till.press(/^Caixa$/);
  // Waits for the screen to be filled before a key is found missing from it.
  await expect(till.text('Caixa Aberta')).toBeVisible();
  await expect(till.key('Consulta de Dia')).toBeHidden();
});

test('a question that comes too late asks neither at the lock nor the next salesman, who reads what is missing', async ({
  page,
  till,
  cloud,
}) => {
  cloud.change({
    config: {
      app_ask_session_till_open_value: false,
      pos_use_salesman_authentication: true,
    },
  });
  await till.openSignedIn();
  await till.identify(/João Matos/, '2222');
  await till.press('Ir para Vendas');
  await expect(till.key('Pagar')).toBeVisible();
  // The handler only hands over the route, so the request stays unanswered until the test fulfils
  // it. It must be in place before the scan.
  const asked = new Promise<Route>((hold) => page.route(/product\/info/, hold));
  await scan(page, '5600010009999');
  const question = await asked;
  // Locks while the answer is still on its way.
  await page.locator('component-pos-sidebar button').click();
  await expect(till.text('Seleccione Vendedor:')).toBeVisible();
  // Without a price, the till asks for one.
  await question.fulfill({ json: { code: 'SABAO', short_description: 'Sabão', unit_price_tax_inc_raw: 0 } });
  await expect(till.alert('Produto por Lançar!')).toContainText('Sabão');
  await till.press('Ok, Compreendi!');
  await till.identify(/Ana Ribeiro/, '1111');
  await expect(till.key('Pagar')).toBeVisible();
  await expect(till.text('Preço Unitário')).toBeHidden();
  // The late product was neither sold nor asked about; the message at the lock was all that came
  // of it.
  await expect(till.lines).toHaveCount(0);
});

test('whoever wakes a till that slept sells nothing as the one before, and is not at his table', async ({
  page,
  till,
  cloud,
}) => {
  const company = 'FAROIS';
  cloud.change({
    company,
    config: { pos_unbind_salesman_after_timeout: 30, app_ask_session_till_open_value: false },
    withoutRights: ['pos_allow_access_others_tables'],
  });
  await page.clock.install();
  await till.openSignedIn({ company });
  await till.identify(/Ana Ribeiro/, '1111');
  await till.press('Ir para Mesas');
  await till.press(/^12/);
  await till.press(/^Café(?! Duplo)/);
  await expect(till.total).toHaveText('0,90 €');
  // No timer runs while a computer sleeps.
  await page.clock.setSystemTime(Date.now() + 2 * 3600_000);
  // The first touch after two hours, far beyond the 30 seconds: it has to bring the lock instead
  // of selling.
  await till.press(/^Galão/);
  await till.press(/Tiago Freitas/);
  // Still 0,90 €, the coffee alone; a Galão sold on waking would have changed the amount.
  await till.press(/^12.*0,90 €/);
  await expect(till.alert('Esta Mesa pertence ao "Ana Ribeiro"')).toBeVisible();
});

/** Runs in the page. Beyond its last key, nothing has the focus. */
function focusStaysInLock(): boolean {
  const focused = document.activeElement;
  // `contains` also counts the modal itself. Something focused behind the lock gives false.
  return focused === document.body || document.querySelector('ion-modal.screensaver-pos')!.contains(focused);
}
