/*
 * Tries the session against a fake HTTP backend, with the real interceptors in between. Only the
 * way to the sign-in and the error dialog are replaced, so results are read from `Settings`,
 * `gotoLogin` and `refusals`. Each test starts inside an entered session. An answer comes only
 * when the test flushes it, which lets a sign-in or sign-out happen while a request is still on
 * its way.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { aUserRecord } from '../../../testing/a-user-record';
import { ApiRoutesService } from '../api-routes/api-routes.service';
import { UserInfoSection } from '../enums';
import { environment } from '../environment';
import { authHeadersInterceptor } from '../http/auth-headers.interceptor';
import { httpErrorsInterceptor } from '../http/http-errors.interceptor';
import { NavService } from '../navigation/nav.service';
import type { SalePayload } from '../records/sale-payload.model';
import { LoadersService } from '../overlays/loaders.service';
import { AuthService } from './auth.service';
import { posAuthGuard } from './pos-auth.guard';
import { Settings } from './settings';
import { AuthUser } from './user-record.rules';

const CLOUD = `${environment.BASE_URL}/v2`;

/**
 * A record that may sell: its session is of today, and the working day changes at midnight UTC.
 * `change` is spread last, so a test can override any of it.
 */
function aSession(change: Partial<AuthUser> = {}): AuthUser {
  // The first ten characters of the ISO text are the date in UTC, the same zone as in the record.
  // A local date could be a day off around midnight.
  const today = new Date().toISOString().slice(0, 10);
  return aUserRecord({
    app_session__session_date: today,
    config_system__workday_change_time: '00:00',
    company_time_zone: 'UTC',
    ...change,
  });
}

describe('the session', () => {
  let auth: AuthService;
  let settings: Settings;
  let http: HttpTestingController;
  let gotoLogin: ReturnType<typeof vi.spyOn>;
  // The argument lists of the error dialog, one for each call: `[['denied', true]]` means that it
  // was shown once.
  let refusals: unknown[][];

  /** Some requests leave only after a dialog has closed or the stored token was read. */
  const request = (path: string) =>
    vi.waitFor(() => http.expectOne((sent) => sent.url.startsWith(`${CLOUD}/${path}`)));
  const refused = { status: 401, statusText: 'no' };
  // Enters without any HTTP request, so that a test finds only those that it has caused itself.
  const enter = (change: Partial<AuthUser> = {}) => auth.enterSession(async () => aSession(change));

  beforeEach(async () => {
    // Storage outlives a single test, and a token left there could be restored in the next one.
    localStorage.clear();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([authHeadersInterceptor, httpErrorsInterceptor])),
        provideHttpClientTesting(),
      ],
    });
    gotoLogin = vi.spyOn(TestBed.inject(NavService), 'gotoLogin').mockReturnValue();
    refusals = vi.spyOn(TestBed.inject(LoadersService), 'showErrorNetworkModal').mockResolvedValue()
      .mock.calls;
    auth = TestBed.inject(AuthService);
    settings = TestBed.inject(Settings);
    http = TestBed.inject(HttpTestingController);
    await enter();
  });

  it('loads the record with the token of the sign-in, whoever has signed in on another tab since', async () => {
    // Writes to storage directly, as another tab would, while this session keeps its own token in
    // memory.
    localStorage.setItem('CapacitorStorage.access-token', 'token-of-rui');
    const loaded = auth.loadUser(true);
    const info = await request('info/');
    expect(info.request.headers.get('Authorization')).toBe('Token token-of-maria');
    info.flush(aSession({ company_name: 'Café Novo' }));
    expect(await loaded).toBe(true);
    expect(settings.companyName).toBe('Café Novo');
  });

  it('waits for the record that was asked for ahead, but never for that of another session', async () => {
    await auth.askAhead();
    const ahead = await request('info/');
    // Sends nothing: it takes the promise that `askAhead` has left, so answering the first request
    // is enough.
    const loaded = auth.loadUser(true);
    ahead.flush(aSession({ company_name: 'Café Novo' }));
    expect(await loaded).toBe(true);
    expect(settings.companyName).toBe('Café Novo');

    await auth.askAhead();
    // Taken from the list of open requests but never answered. The new session must not wait for
    // it and sends a request of its own, the only one that the next `request` can find.
    await request('info/');
    await enter({ company_code: 'BAR' });
    const own = auth.loadUser(true);
    (await request('info/')).flush(aSession({ company_code: 'BAR', company_name: 'Bar Azul' }));
    expect(await own).toBe(true);
    expect(settings.companyName).toBe('Bar Azul');
  });

  it('drops a record that arrives after the sign-out', async () => {
    const loaded = auth.loadUser(true);
    const info = await request('info/');
    // The sign-out has to come before the answer; the single call of `gotoLogin` is its own, and
    // the dropped record adds none.
    await auth.onLogout();
    info.flush(aSession());
    expect(await loaded).toBe(false);
    expect(settings.companyCode).toBe('');
    expect(gotoLogin).toHaveBeenCalledOnce();
  });

  it('drops a section of the former company', async () => {
    const loaded = auth.loadUser(true, UserInfoSection.settings);
    const info = await request('info/');
    await enter({ company_code: 'BAR', company_name: 'Bar Azul' });
    // Merged into the new session, this would show the former company's name under the code of the
    // new one.
    info.flush({ company_name: 'Café Central' });
    expect(await loaded).toBe(false);
    expect(settings.companyName).toBe('Bar Azul');
  });

  it('is not ended by a refusal of the token that it has replaced, from the moment it was asked for', async () => {
    const loaded = auth.loadUser(true);
    const info = await request('info/');
    // `enterSession` leaves the old session before it sends its request, so the 401 below already
    // belongs to a session that is over.
    const entered = auth.enterSession(() => TestBed.inject(ApiRoutesService).changeToDemo());
    const change = await request('change_to_demo/');
    info.flush(null, refused);
    expect(await loaded).toBe(false);
    change.flush(aSession({ company_code: 'DEMO' }));
    await entered;
    expect(settings.companyCode).toBe('DEMO');
    expect(refusals).toEqual([]);
  });

  it('finds open what the former one has closed, also where an answer never came', async () => {
    const cloud = TestBed.inject(ApiRoutesService);
    let isPaying = false;
    // Behaves like a screen that locks itself while it pays: the lock opens only when the promise
    // settles, so a request that hung for good would keep it shut.
    const pay = async () => {
      isPaying = true;
      try {
        await cloud.newSale({} as SalePayload);
      } finally {
        isPaying = false;
      }
    };
    const refusedPayment = pay();
    (await request('sale/new/')).flush(null, refused);
    await expect(refusedPayment).rejects.toThrow();
    expect([isPaying, refusals]).toEqual([false, [['denied', true]]]);

    const silentPayment = pay();
    await request('sale/new/');
    expect(isPaying).toBe(true);
    // No answer has come for the second payment; entering another session is what must reject it.
    await enter({ company_code: 'BAR' });
    await expect(silentPayment).rejects.toThrow();
    expect(isPaying).toBe(false);
  });

  it('tells the cloud service when it ends, and ends here whatever comes back', async () => {
    const done = auth.logout();
    // Joins the sign-out under way. A second request to `logout/` would make `expectOne` fail.
    const impatient = auth.logout();
    (await request('logout/')).error(new ProgressEvent('error'));
    (await vi.waitFor(() => http.expectOne(({ url }) => url.endsWith('/api/status/')))).flush('');
    await Promise.all([done, impatient]);
    expect(settings.companyCode).toBe('');
    expect(gotoLogin).toHaveBeenCalledOnce();
  });

  it('outlives the sign-out that the operator before had asked for', async () => {
    const late = auth.logout();
    const logout = await request('logout/');
    // The next operator is in before the old sign-out fails. Its error then counts as cancelled,
    // and `signOut` stops before it would end the new session.
    await enter({ id: 2, full_name: 'Rui Costa' });
    logout.error(new ProgressEvent('error'));
    await late;
    expect(settings.fullName).toBe('Rui Costa');
    expect(gotoLogin).not.toHaveBeenCalled();
  });

  // None of these replies carries a token, so no session can begin with them.
  it.each([null, [], 'Bem-vindo', {}])('does not begin with %o in place of the record', async (reply) => {
    await expect(auth.enterSession(async () => reply as never)).rejects.toMatchObject({ kind: 'unanswered' });
  });

  // Each case sits in an array of its own because `it.each` spreads the inner arrays into
  // arguments: `[[]]` arrives as `[]`.
  it.each([[[]], [null]])('goes on when %j comes in place of its record', async (reply) => {
    const loaded = auth.loadUser(true);
    (await request('info/')).flush(reply);
    expect(await loaded).toBe(false);
    expect(settings.companyCode).toBe('CAFE');
    expect(refusals).toHaveLength(1);
  });

  it('leads to the sign-in where its record names no till', async () => {
    const loaded = auth.loadUser(true);
    // Takes `till_id` out and keeps the rest, so the reply is still a proper record and only the
    // check for a till fails.
    const { till_id: _left, ...record } = aSession();
    (await request('info/')).flush(record);
    expect(await loaded).toBe(false);
    // `maySell` doesn't wait for the sign-out that it starts, so `loadUser` may resolve before
    // `gotoLogin` is called.
    await vi.waitFor(() => expect(gotoLogin).toHaveBeenCalledOnce());
    expect(refusals).toEqual([]);
  });

  // Only an explicit false ends the waiting. An empty reply changes nothing, and a failed request
  // leaves the value true, without a dialog.
  it.each([
    ['was given', { app_ask_session_till_open_value: false }, false],
    ['is still missing', {}, true],
    ['may be missing, as nobody can say', null, true],
  ])('knows whether its opening value %s', async (_title, reply, isMissing) => {
    await enter({
      app_ask_session_till_open_value: true,
      config_system__app_ask_session_till_open_value: true,
    });
    const asked = auth.isOpeningValueMissing();
    const info = await request('info/');
    if (reply) info.flush(reply);
    else info.flush(null, { status: 400, statusText: 'no' });
    expect(await asked).toBe(isMissing);
    expect(refusals).toEqual([]);
  });

  it.each([
    ['a till that is closed', { app_session_id: 0 }],
    ['a session of another day', { app_session__session_date: '2020-01-01' }],
  ])('is refused with %s', async (_title, change) => {
    const loaded = auth.loadUser(true);
    (await request('info/')).flush(aSession(change as Partial<AuthUser>));
    expect(await loaded).toBe(false);
    expect(refusals).toEqual([['denied', true]]);
  });

  // The columns after the title are the change to the record, whether the session is shown as
  // denied, and whether the guard lets it in. The last case has a complete record, so the denial
  // alone decides.
  it.each<[string, Partial<AuthUser>, boolean, boolean]>([
    ['lets a complete session sell', {}, false, true],
    ['refuses one without a company', { company_code: '' }, false, false],
    ['refuses one without a terminal', { terminal_id: 0 }, false, false],
    ['refuses one without a till', { till_id: 0 }, false, false],
    ['refuses every one while the screen says that it is over', {}, true, false],
  ])('%s', async (_title, change, isSessionDenied, mayEnter) => {
    vi.spyOn(TestBed.inject(LoadersService), 'isSessionDenied', 'get').mockReturnValue(isSessionDenied);
    await enter(change);
    // Called outside the router, the guard has to be given an injection context.
    const entered = TestBed.runInInjectionContext(() => posAuthGuard({} as never, {} as never));
    expect(await entered).toBe(mayEnter);
  });
});
