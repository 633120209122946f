import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { aUserRecord } from '../../../testing/a-user-record';
import { ApiRoutesService } from '../api-routes/api-routes.service';
import { UserInfoSection } from '../enums';
import { environment } from '../environment';
import { authHeadersInterceptor } from '../http/auth-headers.interceptor';
import { httpErrorsInterceptor } from '../http/http-errors.interceptor';
import { NavService } from '../navigation/nav.service';
import { LoadersService } from '../overlays/loaders.service';
import { AuthService } from './auth.service';
import { posAuthGuard } from './pos-auth.guard';
import { AuthUser } from './user-record.rules';

const INFO = `${environment.BASE_URL}/v2/info/`;

function aSession(change: Partial<AuthUser> = {}): AuthUser {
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
  let http: HttpTestingController;
  let gotoLogin: ReturnType<typeof vi.spyOn>;

  /** Requests leave only after the stored token was read. */
  const request = (url: string) => vi.waitFor(() => http.expectOne((sent) => sent.url.startsWith(url)));

  beforeEach(async () => {
    localStorage.clear();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([authHeadersInterceptor, httpErrorsInterceptor])),
        provideHttpClientTesting(),
        provideTranslateService(),
      ],
    });
    gotoLogin = vi.spyOn(TestBed.inject(NavService), 'gotoLogin').mockReturnValue();
    auth = TestBed.inject(AuthService);
    http = TestBed.inject(HttpTestingController);
    await auth.enterSession(aSession());
  });

  it('loads the record with the token of the sign-in', async () => {
    const loaded = auth.loadUser(true);
    const info = await request(INFO);
    expect(info.request.headers.get('Authorization')).toBe('Token token-of-maria');
    info.flush(aSession({ company_name: 'Café Novo' }));
    expect(await loaded).toBe(true);
    expect(auth.companyName).toBe('Café Novo');
  });

  it('drops a record that arrives after the sign-out', async () => {
    const loaded = auth.loadUser(true);
    const info = await request(INFO);
    await auth.onLogout();
    info.flush(aSession());
    expect(await loaded).toBe(false);
    expect(auth.companyCode).toBe('');
    expect(gotoLogin).toHaveBeenCalledOnce();
  });

  it('drops a section of the former company', async () => {
    const loaded = auth.loadUser(true, UserInfoSection.settings);
    const info = await request(INFO);
    await auth.enterSession(aSession({ company_code: 'BAR', company_name: 'Bar Azul' }));
    info.flush({ company_name: 'Café Central' });
    expect(await loaded).toBe(false);
    expect(auth.companyName).toBe('Bar Azul');
  });

  it('tells its services when the record turns out to be of another company', async () => {
    const ended = vi.fn();
    auth.sessionEnded.subscribe(ended);
    const loaded = auth.loadUser(true);
    (await request(INFO)).flush(aSession({ company_code: 'BAR' }));
    await loaded;
    expect(ended).toHaveBeenCalledOnce();
  });

  it.each([401, 403])(
    'shows one screen for a refusal with %i, and its caller goes on without a word',
    async (status) => {
      const screen = vi.spyOn(TestBed.inject(LoadersService), 'showErrorNetworkModal').mockResolvedValue();
      const loaded = auth.loadUser(true);
      (await request(INFO)).flush(null, { status, statusText: 'no' });
      expect(await loaded).toBe(false);
      expect(screen.mock.calls).toEqual([['denied', status === 401]]);
    },
  );

  it('is not ended by a refusal that was meant for the former one', async () => {
    const screen = vi.spyOn(TestBed.inject(LoadersService), 'showErrorNetworkModal').mockResolvedValue();
    void auth.loadUser(true);
    const info = await request(INFO);
    await auth.enterSession(aSession({ company_code: 'BAR' }));
    info.flush(null, { status: 401, statusText: 'no' });
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(screen).not.toHaveBeenCalled();
  });

  it.each([
    ['a till that is closed', { app_session_id: 0 }],
    ['a session of another day', { app_session__session_date: '2020-01-01' }],
  ])('is refused with %s', async (_title, change) => {
    const screen = vi.spyOn(TestBed.inject(LoadersService), 'showErrorNetworkModal').mockResolvedValue();
    const loaded = auth.loadUser(true);
    (await request(INFO)).flush(aSession(change as Partial<AuthUser>));
    expect(await loaded).toBe(false);
    expect(screen).toHaveBeenCalledWith('denied', true);
  });

  it('tells a refused password from a refused session', async () => {
    const screen = vi.spyOn(TestBed.inject(LoadersService), 'showErrorNetworkModal');
    const signedIn = TestBed.inject(ApiRoutesService).signIn({ username: 'maria', password: 'x' });
    const login = await request(`${environment.BASE_URL}/v2/login/`);
    expect(login.request.headers.has('Authorization')).toBe(false);
    login.flush({ errors: 'Palavra-passe errada.' }, { status: 401, statusText: 'no' });
    await expect(signedIn).rejects.toMatchObject({ kind: 'refused', message: 'Palavra-passe errada.' });
    expect(screen).not.toHaveBeenCalled();
  });

  it.each<[string, Partial<AuthUser>, boolean, boolean]>([
    ['lets a complete session sell', {}, false, true],
    ['refuses one without a till', { till_id: 0 }, false, false],
    ['refuses every one while the screen says that it is over', {}, true, false],
  ])('%s', async (_title, change, isSessionDenied, mayEnter) => {
    const loaders = TestBed.inject(LoadersService);
    vi.spyOn(loaders, 'showErrorNetworkModal').mockResolvedValue();
    vi.spyOn(loaders, 'isSessionDenied', 'get').mockReturnValue(isSessionDenied);
    await auth.enterSession(aSession(change));
    const entered = TestBed.runInInjectionContext(() => posAuthGuard({} as never, {} as never));
    TestBed.tick();
    expect(await entered).toBe(mayEnter);
  });
});
