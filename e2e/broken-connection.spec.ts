/*
 * Each test takes the connection away at a chosen moment, or hands the page an event or a reply
 * out of the ordinary, and then checks what the till says and how it gets going again. Routes
 * abort, replace or pass on requests. Where a route reads a variable, it does so anew for each
 * request, so a plain assignment breaks or mends the network between two steps. A route has to
 * stand before the step whose requests it is to catch.
 */
import { expect, test } from './fixtures.ts';

test('a page that the browser has kept since an earlier sign-in is left at once', async ({
  page,
  till,
  cloud,
}) => {
  await till.openSignedIn();
  await expect(till.text('Operador: Marta')).toBeVisible();
  const token = cloud.signIn({ email: 'caixa@tessaro.test' });
  await page.evaluate((token) => {
    localStorage.setItem('CapacitorStorage.access-token', token);
    // A page that comes back from the browser's back/forward cache gets no new load, only this
    // event with `persisted` set. Nothing has navigated here, so it is sent by hand, after the
    // other account's token is in storage.
    dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  }, token);
  await expect(till.text('Operador: Rui')).toBeVisible();
});

test('the lock closes on a connection that broke as soon as home stood, and no notice lies above it', async ({
  page,
  till,
  cloud,
}) => {
  cloud.change({
    config: { pos_use_salesman_authentication: true },
    record: { has_alerts: true, alerts: [{ id: 'note', title: 'Stock por Contar' }] },
  });
  // Timers that the page sets before the clock is installed would not follow `fastForward`, so
  // this comes before the till opens.
  await page.clock.install();
  let isBroken = false;
  await page.route('**/*.js', (route) => (isBroken ? route.abort() : route.continue()));
  await till.openSignedIn();
  await till.expectHome();
  isBroken = true;
  await till.press(/João Matos/);
  await page.clock.fastForward(1000);
  await expect(till.alert('Stock por Contar')).toBeHidden();
  isBroken = false;
  await page.keyboard.type('2222', { delay: 50 });
  await page.keyboard.press('Enter');
  // On a quick machine the notices had not come yet: the till says so, and starts anew.
  await page.addLocatorHandler(till.alert('Falta uma Parte do POS!'), async () => {
    await till.press('Tentar Novamente');
    await till.identify(/João Matos/, '2222');
  });
  await expect(till.alert('Stock por Contar')).toBeVisible();
});

test('a reply that is no list of companies is an error, not a dead screen', async ({ page, till }) => {
  await till.openSignedIn();
  await till.expectHome();
  // The reply succeeds with status 200 and is valid JSON, but an object where a list belongs, so
  // only a look at its shape can tell.
  await page.route('**/v2/companies/**', (route) => route.fulfill({ json: { results: [] } }));
  await till.press(/Mudar de Empresa/);
  await expect(till.alert('Erro ao Carregar Empresas')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await page.unroute('**/v2/companies/**');
  await till.press('Carregar Empresas');
  await expect(till.key('Mudar de Empresa')).toBeEnabled();
});

test('what nobody has opened yet opens without a network too', async ({ page, till, context }) => {
  await till.openSignedIn();
  await till.expectHome();
  // Waits for a pause in the loading: 700 ms after the last resource ended, and never before 2200
  // ms. If the last one ends at 2400, the wait is over after 3100; one that ends later moves it
  // on, because the entries are read again at each look.
  await page.waitForFunction(() => {
    const ends = performance.getEntriesByType('resource').map((entry) => entry.startTime + entry.duration);
    return performance.now() > Math.max(1500, ...ends) + 700;
  });
  await context.setOffline(true);
  await till.press('Sair Da Aplicação');
  await expect(till.text('Confirma Sair do POS?')).toBeVisible();
});

test('a key whose part of the till can not be fetched says so, and works once the connection is back', async ({
  page,
  till,
}) => {
  let state: 'fine' | 'broken' | 'replaced' = 'fine';
  await page.route(/\.js|\/api\/status/, (route) => {
    if (state === 'broken') return route.abort();
    const isMissing = state === 'replaced' && route.request().url().includes('chunk');
    return isMissing ? route.fulfill({ status: 404 }) : route.continue();
  });
  // Whoever is asked for has all files of the first screen.
  const onceStarted = (next: typeof state) =>
    page.route('**/v2/info/**', (route) => ((state = next), route.continue()), { times: 1 });
  const alert = till.alert('Falta uma Parte do POS!');

  await onceStarted('broken');
  await till.openSignedIn();
  await till.press(/^Caixa$/);
  await expect(alert).toBeVisible();
  await till.press('Tentar Novamente');
  await expect(alert).toBeVisible();
  state = 'fine';
  await till.press('Tentar Novamente');
  await expect(alert).toBeHidden();
  await till.press(/^Caixa$/);
  await expect(till.text('Abertura de Caixa:')).toBeVisible();

  // Somebody installs a new version, which has no such file, in the moment after the next start.
  await onceStarted('replaced');
  await till.open();
  await till.press(/^Caixa$/);
  // Listening begins before the touch, or the load could be over before anybody waits for it. That
  // it comes at all shows that the whole page starts anew, not just the one file.
  const started = page.waitForEvent('load');
  await till.press('Tentar Novamente');
  await started;
});

test('a till whose connection breaks after its first file says so, and starts when the connection is back', async ({
  page,
  till,
}) => {
  let isBroken = true;
  await page.route(/\/v2\/|\/api\/status|chunk-/, (route) => (isBroken ? route.abort() : route.continue()));
  await till.openSignedIn();
  await expect(till.text('Por favor verifique a ligação de internet e tente novamente.')).toBeVisible();
  isBroken = false;
  await till.press('Tentar Novamente');
  await till.expectHome();
});
