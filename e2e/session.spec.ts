/*
 * Follows the session of an operator from sign-in to its end: refused passwords, remembered
 * e-mails, the choice of company and terminal, expired sessions, wrong clocks and a cloud service
 * that fails or stays silent. Most tests first arrange the cloud service, the browser's clock or
 * the device's storage, then act through `till` and check the page, and some also count the
 * requests that were sent. The order matters, because what is arranged too late misses the start
 * of the till. The last tests check how pages and missing files are served, and that the till
 * starts with odd records.
 */
import { expect, test } from './fixtures.ts';

const DENIED = 'A sua Sessão de Caixa foi Fechada ou Expirou!';

test('an operator signs in, and is still signed in after a restart', async ({ page, till }) => {
  await page.goto('/');
  await till.press('Iniciar Nova Sessão');
  await till.expectSignInForm();
  await till.signIn();
  await till.expectHome();
  await expect(till.text('Café e Mercearia - Balcão, Caixa 1')).toBeVisible();
  await expect(page).toHaveTitle(/^Café Maré Alta, Lda \| POS - Touch/);

  // The wait begins before the press, so that a quick load can't be missed. Without it
  // `expectHome` could be content with the page that is about to go.
  const restarted = page.waitForEvent('load');
  await till.press('Reiniciar POS');
  await restarted;
  await till.expectHome();
});

test('a refused password says why and keeps what was typed', async ({ page, till, cloud }) => {
  await page.goto('/login');
  await till.signIn('demo@tessaro.test', 'errada');
  await expect(till.alert('Erro ao Entrar na Conta')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await expect(page.getByLabel('E-mail')).toHaveValue('demo@tessaro.test');
  await expect(page.getByLabel('Palavra-Passe')).toHaveValue('errada');
  // One refused sign-in is one request: the till doesn't try again by itself.
  expect(cloud.requests('login')).toHaveLength(1);
});

test('an impatient second press signs in once', async ({ page, till, cloud }) => {
  // The delay keeps the first request open while the second click arrives. With an instant answer
  // the form could be gone by then, and the test would prove nothing.
  cloud.delay('login', 300);
  await page.goto('/login');
  await page.getByLabel('E-mail').fill('demo@tessaro.test');
  await page.getByLabel('Palavra-Passe').fill('demo');
  await till.key('Iniciar Sessão').dblclick();
  await till.expectHome();
  expect(cloud.requests('login')).toHaveLength(1);
});

test('each computer is led to the terminal that is bound to it', async ({ till, colleague, cloud }) => {
  const { terminals } = cloud.world.company('FAROIS')!;
  for (const [position, { settings }] of terminals.slice(0, 2).entries()) {
    // The first terminal gets the address of station 0, the second that of station 1. It is
    // written in capitals, so the match may not depend on the case in which a station reports it.
    Object.assign(settings, { terminal_mac_address: cloud.station(position).mac.toUpperCase() });
  }
  // `as const` keeps each entry a pair of a till and a text. Without it both places would have the
  // type of either, and `terminal.open` would not compile.
  for (const [terminal, caption] of [
    [till, 'Recepção, Caixa da Recepção'],
    [colleague, 'Esplanada, Caixa da Esplanada'],
  ] as const) {
    await terminal.open('/login');
    await terminal.signIn();
    await expect(terminal.text(caption)).toBeVisible();
  }
});

test('neither signing in nor another company waits for a device agent that never answers', async ({
  page,
  till,
}) => {
  // The handler neither answers nor aborts, so requests to the agent stay open for good. That is
  // harder on the till than a refused connection, which fails at once.
  await page.route('http://127.0.0.1:4100/**', () => undefined);
  await page.goto('/login');
  await till.signIn();
  await till.expectHome();
  await till.press(/Mudar de Empresa/);
  // Home has a key that begins like this one, and stands for a moment longer.
  await expect(till.key(/^Mudar de Empresa$/)).toBeEnabled();
});

test('a double tap opens a dialog or a question once, and leaves it open', async ({ page, till }) => {
  // Runs before the page's own scripts on every load, so the login page finds an e-mail in its
  // history and offers the keys for it.
  await page.addInitScript(() =>
    localStorage.setItem('CapacitorStorage.history_usernames', '["ana@loja.pt"]'),
  );
  await page.goto('/login');
  // Each press is held for 60 ms, which gives the first one time to open the dialog before the
  // second lands. 'Fechar' is then pressed once: a second dialog would still be there, and one
  // closed by the tap would have no such key.
  await till.key('Histórico de E-mails').dblclick({ delay: 60 });
  await till.press('Fechar');
  await expect(till.key('Fechar')).toBeHidden();

  // The same for a question: a single 'Não' has to be enough to get rid of it.
  await till.key('Limpar Histórico').dblclick({ delay: 60 });
  await till.press('Não');
  await expect(till.alert('Confirma Limpar Histórico?')).toBeHidden();
});

test('the device remembers e-mails, and a password only when asked', async ({ page, till }) => {
  await page.goto('/login');
  await page.getByLabel('Guardar Credenciais').check();
  await till.signIn();
  await till.expectHome();
  // Loading the page anew empties the form, so what stands in it afterwards comes from the device.
  await page.goto('/login');
  const password = page.getByLabel('Palavra-Passe');
  await expect(password).toHaveValue('demo');
  // Whoever comes next may use it, and not read it.
  await password.press('End');
  // Adding to the remembered password must not make it readable, since "demox" would still give it
  // away.
  await password.pressSequentially('x');
  await expect(till.key('Mostrar')).toBeHidden();
  await password.press('ControlOrMeta+a');
  // Typing over the whole selection leaves nothing of the remembered password, so the field may be
  // shown again.
  await password.press('m');
  await expect(till.key('Mostrar')).toBeVisible();
  // Undo brings the remembered text back, and the key has to vanish with it. A till that only
  // noted "was overwritten once" would fail here.
  await password.press('ControlOrMeta+z');
  await expect(password).toHaveValue('demox');
  await expect(till.key('Mostrar')).toBeHidden();

  await page.getByLabel('Guardar Credenciais').uncheck();
  await till.signIn('caixa@tessaro.test');
  await till.expectHome();
  await page.goto('/login');
  await expect(page.getByLabel('E-mail')).toHaveValue('caixa@tessaro.test');
  // The e-mail is remembered without being asked for. The password is not, and the one kept
  // earlier may not turn up beside the new e-mail either.
  await expect(page.getByLabel('Palavra-Passe')).toHaveValue('');

  await till.press('Histórico de E-mails');
  await page.getByRole('radio', { name: 'demo@tessaro.test' }).click();
  await till.press('Fechar');
  await expect(page.getByLabel('E-mail')).toHaveValue('demo@tessaro.test');

  // Clearing also empties the e-mail field, not just the list behind the key.
  await till.press('Limpar Histórico');
  await till.press('Sim, Apagar');
  await expect(till.key('Histórico de E-mails')).toBeHidden();
  await expect(page.getByLabel('E-mail')).toHaveValue('');
});

test('another company takes over, on the chosen terminal and then on the one used there last', async ({
  till,
}) => {
  await till.openSignedIn();
  await till.expectHome();
  await till.press(/Mudar de Empresa/);
  await till.choose('Empresa', 'Restaurante Dois Faróis, Lda');
  await till.choose('Terminal', /^Esplanada:/);
  await till.press('Mudar de Empresa');
  await till.expectHome('Restaurante Dois Faróis, Lda');
  await till.press(/Tiago Freitas/);

  await till.press(/Mudar de Empresa Restaurante/);
  // Going to the other company and back makes the form choose a terminal afresh. It has to come up
  // with Esplanada, the one confirmed above, though nobody chooses it this time.
  await till.choose('Empresa', 'Café Maré Alta, Lda');
  await till.choose('Empresa', 'Restaurante Dois Faróis, Lda');
  await expect(till.key(/^Terminal, Esplanada:/)).toBeVisible();
});

test('the training company says that it is one', async ({ till }) => {
  await till.openSignedIn();
  await till.press(/Mudar de Empresa/);
  await till.press('Ir para Modo de Formação');
  await till.expectHome('Empresa de Demonstração');

  // The page before, which may not be gone yet, has a key of that name, too.
  await till.press(/Mudar de Empresa Empresa de Demonstração/);
  // The training company leaves no terminal to choose. The key has to come back to life as soon as
  // another company is picked.
  await expect(till.key(/^Terminal/)).toBeDisabled();
  await till.choose('Empresa', 'Café Maré Alta, Lda');
  await expect(till.key(/^Terminal/)).toBeEnabled();
  await till.press('Mudar de Empresa');
  await till.expectHome();
});

test('companies that can not be loaded can be asked for again', async ({ till, cloud }) => {
  await till.openSignedIn();
  await till.expectHome();
  // Refused once, so that the second request gets through. It is set after the home page is up, so
  // that nothing at the start can use up the refusal.
  cloud.refuse('companies', 500, undefined, 1);
  await till.press(/Mudar de Empresa/);
  await expect(till.alert('Erro ao Carregar Empresas')).toBeVisible();
  await till.press('Ok, Compreendi!');
  await expect(till.key('Mudar de Empresa')).toBeDisabled();
  await till.press('Carregar Empresas');
  await expect(till.key('Mudar de Empresa')).toBeEnabled();
});

test('who has no access to the till is told so, and may choose another company or leave it', async ({
  page,
  till,
}) => {
  await page.goto('/login');
  await till.signIn('escritorio@tessaro.test');
  await expect(till.alert('Sem Permissões de Acesso!')).toContainText(
    'Não tem permissões para entrar em Modo POS.',
  );
  await till.press('Ok, Compreendi');
  // The refusal leads to the choice of company and not out of the session. Signing in as somebody
  // else takes a further press.
  await expect(page).toHaveURL(/\/select-company$/);
  await till.press('Iniciar Nova Sessão');
  await till.expectSignInForm();
});

test('leaving the till ends the session on this device only', async ({ page, till, cloud }) => {
  await till.openSignedIn();
  await till.press('Sair Da Aplicação');
  // The home page's key differs by a capital letter only, and may still stand beside this one.
  await till.press(/^Sair da Aplicação$/);
  await expect(till.alert('Confirma Sair do POS?')).toBeVisible();
  await till.press('Confirmar');
  await till.expectSignInForm();
  // The cloud service isn't told, so sessions elsewhere are left alone. That this device has
  // forgotten its own shows when a page of the till is opened directly and refused.
  expect(cloud.requests('logout')).toHaveLength(0);
  await page.goto('/pos/home');
  await expect(till.text(DENIED)).toBeVisible();
});

test('a session of yesterday is refused, and nobody gets past the refusal', async ({ page, till, cloud }) => {
  cloud.startWith({ now: '2025-03-30T10:00:00+01:00' });
  await page.clock.install({ time: new Date('2025-03-30T10:00:00+01:00') });
  await till.openSignedIn();
  await till.expectHome();
  // Both clocks move by the same 24 hours. If only one did, the till could complain about a wrong
  // clock instead of an old session.
  cloud.moveClock('2025-03-31T10:00:00+01:00');
  await page.clock.fastForward('24:00:00');
  await page.reload();
  await expect(till.text(DENIED)).toBeVisible();
  // A new try can't make an old session valid, so none is offered. After ten more seconds the page
  // must have left the addresses of the till.
  await expect(till.key('Tentar Novamente')).toBeHidden();
  await page.clock.fastForward(10_000);
  await expect(page).not.toHaveURL(/\/pos/);
  await till.press('Iniciar Nova Sessão');
  await till.expectSignInForm();
});

test('a clock that is wrong is named, and the way on is open once it is right', async ({
  page,
  till,
  cloud,
}) => {
  cloud.startWith({ now: '2025-03-30T10:00:00+01:00' });
  // The browser is two days ahead of the cloud service before the till starts.
  await page.clock.install({ time: new Date('2025-04-01T10:00:00+01:00') });
  await till.openSignedIn();
  // The last digit of the minute is left open, because the clock runs on during the start: 10:00
  // to 10:09 all fit.
  await expect(till.text('O Relógio deste Posto não está Certo!')).toContainText('01/04/2025, 10:0');
  // Holds the date still but lets timers run, so the page goes on working while its clock is
  // right.
  await page.clock.setFixedTime(new Date('2025-03-30T10:00:00+01:00'));
  await till.press('Tentar Novamente');
  await till.expectHome();
});

test('a clock that jumps a day while somebody sells is named, and his sale is paid once it is right', async ({
  page,
  till,
  cloud,
}) => {
  cloud.startWith({ now: '2025-03-30T10:00:00+01:00' });
  await page.clock.install({ time: new Date('2025-03-30T10:00:00+01:00') });
  await till.startWith({ sales: [{ number: 1, lines: { CAFE: 1 } }] });
  await till.press('Ir para Vendas');
  await expect(till.total).toHaveText('0,90 €');
  await page.clock.setFixedTime(new Date('2025-04-01T10:00:00+01:00'));
  await till.press(/^Pagar$/);
  // The wrong clock has to be named here. Taking the session for an expired one would send the
  // operator to the sign-in in the middle of a sale.
  await expect(till.text('O Relógio deste Posto não está Certo!')).toBeVisible();
  await page.clock.setFixedTime(new Date('2025-03-30T10:05:00+01:00'));
  await till.press('Tentar Novamente');
  await till.press('Ir para Vendas');
  // Needs the coffee to be still in the sale after the interruption, as nothing is added again.
  await till.payInCash();
});

test('a token that the cloud service no longer knows leads to the sign-in', async ({ till, cloud }) => {
  await till.openSignedIn();
  await till.expectHome();
  // No limit is given. The refusal starts after the home page is up, so the till learns of the
  // lost token only when it asks for the companies.
  cloud.refuse('companies', 401);
  await till.press(/Mudar de Empresa/);
  await expect(till.text(DENIED)).toBeVisible();
  await till.press('Iniciar Nova Sessão');
  await till.expectSignInForm();
});

test('a sale whose payment was refused with the session is paid once in the next one', async ({
  page,
  till,
  cloud,
}) => {
  cloud.change({ config: { app_ask_session_till_open_value: false } });
  // The first attempt to send the sale fails as unauthorised, and the next one is let through.
  cloud.refuse('sale/new', 401, undefined, 1);
  await till.openSignedIn();
  await till.press('Ir para Vendas');
  await page.locator('[data-id=CAFE]').click();
  await till.press('Pagar');
  await till.press('Dinheiro');
  await till.press('Fechar Conta');
  await till.press('Iniciar Nova Sessão');

  await till.signIn();
  await till.press('Ir para Vendas');
  // It was sent, and is closed as it was paid.
  await till.press('Pagar');
  await expect(till.text('Venda Finalizada com Sucesso!')).toBeVisible();
  // Two attempts, of which one was accepted. After the new sign-in 'Pagar' alone finishes the
  // sale: the way of paying isn't asked for a second time.
  expect(cloud.requests('sale/new').map(({ status }) => status)).toEqual([401, 200]);
});

test.describe('without an answer at the start', () => {
  test('a dead connection is named, and trying again works', async ({ till, cloud }) => {
    // Has to be arranged before the till opens, as the request it concerns belongs to the start.
    cloud.dropNextAnswer('info', 'before');
    await till.openSignedIn();
    await expect(till.text('Erro de Ligação ao Tessaro!').first()).toBeVisible();
    await till.press('Tentar Novamente');
    await till.expectHome();
  });

  test('a failure of the cloud service is not blamed on the network', async ({ till, cloud }) => {
    cloud.refuse('info', 500, undefined, 1);
    await till.openSignedIn();
    // The full stop after the name tells this message from the one for a dead connection, which
    // has an exclamation mark there.
    await expect(till.text(/^Erro de Ligação ao Tessaro\. Caso o erro persista/)).toBeVisible();
    await till.press('Tentar Novamente');
    await till.expectHome();
  });
});

test('whatever looks whether the till is up finds its pages, and no page where a file is missing', async ({
  request,
}) => {
  const status = async (address: string) => (await request.get(address)).status();
  // The dot in the query must not make the second address look like a file. A missing script has
  // to give 404, since a page in its place would be read as a script.
  expect(await Promise.all(['/login', '/pos/home?x=1.2', '/main-00000000.js'].map(status))).toEqual([
    200, 200, 404,
  ]);
});

/**
 * Each entry is a change to the cloud service, named by the words that end the title of its test.
 * The first sets fields to null, the second removes them, and the third holds values of the wrong
 * kind, among them a setting whose JSON breaks off.
 */
const oddRecords = {
  'null in place of everything optional': {
    record: {
      terminal__pos_font_size: null,
      alerts: null,
      salesmen: null,
      permissions: null,
      families: null,
      full_name: null,
    },
  },
  'missing keys': {
    withoutRecordKeys: ['location', 'terminal', 'till', 'full_name', 'salesmen', 'payment_methods'],
  },
  'foreign keys, a broken device setting, an unknown skin and language': {
    record: {
      novelty: { deep: [1] },
      terminal__receipt_printer_settings: '{"print_escpos": tr',
      terminal__pos_layout_skin_color: 77,
      terminal__pos_language: 'xx',
      terminal__pos_layout_mode: 'hologram',
    },
  },
};
for (const [what, scene] of Object.entries(oddRecords)) {
  test(`the till starts with ${what}`, async ({ page, till, cloud }) => {
    cloud.change(scene);
    await till.openSignedIn();
    await till.expectHome();
    // Reaching the home page isn't enough: an empty field may not be printed as a word, nor a text
    // show up as its raw name.
    await expect(page.locator('body')).not.toContainText(/undefined|null|NaN|COMMON\.|INTRO\./);
  });
}
