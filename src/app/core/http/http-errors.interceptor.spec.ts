/*
 * Sends requests through both interceptors against Angular's testing backend and checks what the
 * caller gets and what the operator sees. Each test starts a request, claims it with `sent`,
 * answers or fails it by hand, and then looks at the rejection, the spied refusal screen or the
 * alerts. A lost reply needs one step more: the interceptor asks the status address first, and the
 * caller's rejection waits for that answer. The last group runs on fake timers, where time moves
 * only through `pass`.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { aUserRecord } from '../../../testing/a-user-record';
import { CloudRequests } from '../api-routes/cloud-requests';
import { Cancelled } from '../cancelled';
import { environment } from '../environment';
import { LoadersService } from '../overlays/loaders.service';
import { UserRecordStore } from '../session/user-record.store';
import { authHeadersInterceptor } from './auth-headers.interceptor';
import { httpErrorsInterceptor } from './http-errors.interceptor';
import type { Manner } from './manner';

describe('a request to the cloud service', () => {
  let cloud: CloudRequests;
  let http: HttpTestingController;
  let loaders: LoadersService;
  let screen: ReturnType<typeof vi.spyOn>;

  // `expectOne` throws unless exactly one open request matches, and it takes the match off the
  // open list, so the same path can be claimed again later.
  const sent = (path: string) =>
    http.expectOne((request) => request.url.startsWith(`${environment.BASE_URL}${path}`));
  // The status request goes out some promise steps after the failure, so this tries again until
  // `expectOne` no longer throws.
  const probe = () => vi.waitFor(() => sent('/api/status/'));
  // The interceptor sets its timer before it rejects, so a timer set after the rejection fires
  // behind it, and the alert is there by then.
  const nextTurn = () => new Promise((resolve) => setTimeout(resolve));
  // Answers each alert to reach the next one, which leaves none behind: a second call returns only
  // what has come since.
  const alerts = () => {
    const titles: string[] = [];
    for (let alert = loaders.alerts.current(); alert; alert = loaders.alerts.current()) {
      titles.push(alert.title);
      loaders.alerts.answer(true);
    }
    return titles;
  };

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([authHeadersInterceptor, httpErrorsInterceptor])),
        provideHttpClientTesting(),
      ],
    });
    cloud = TestBed.inject(CloudRequests);
    http = TestBed.inject(HttpTestingController);
    loaders = TestBed.inject(LoadersService);
    screen = vi.spyOn(loaders, 'showErrorNetworkModal').mockResolvedValue();
  });

  it('says which salesman is at work, where they identify themselves', () => {
    const store = TestBed.inject(UserRecordStore);
    const salesmen = [{ value: 7, text: 'Ana' }];
    store.replace(aUserRecord({ salesmen, config_system__pos_use_salesman_authentication: true }));
    // Sends a new request each time, since the parameter is settled when a request goes out, not
    // when the salesman changes.
    const named = () => {
      void cloud.get('salesmen');
      const asked = sent('/v2/salesmen/');
      asked.flush([]);
      return asked.request.params.get('ACTIVE_SALESMAN');
    };
    expect(named()).toBeNull();
    store.activeSalesman.set(salesmen[0]!);
    expect(named()).toBe('7');
  });

  it.each([401, 403])(
    'shows one screen for a refusal with %i, and its caller has nothing to say',
    async (status) => {
      const reply = cloud.get('salesmen');
      sent('/v2/salesmen/').flush(null, { status, statusText: 'no' });
      await expect(reply).rejects.toBeInstanceOf(Cancelled);
      // Comparing the whole list of calls also proves that there was just one: 401 gives
      // `['denied', true]`, 403 gives `['denied', false]`.
      expect(screen.mock.calls).toEqual([['denied', status === 401]]);
    },
  );

  // The login address counts as 'sign-in', not 'cloud', so its 401 passes by the refusal screen
  // and becomes a failure with the service's own text.
  it('tells a refused password from a refused session', async () => {
    const signedIn = cloud.postTo(cloud.plainUrl('login'), { username: 'maria', password: 'x' });
    const login = sent('/v2/login/');
    expect(login.request.headers.has('Authorization')).toBe(false);
    login.flush({ errors: 'Palavra-passe errada.' }, { status: 401, statusText: 'no' });
    await expect(signedIn).rejects.toMatchObject({ kind: 'refused', message: 'Palavra-passe errada.' });
    expect(screen).not.toHaveBeenCalled();
  });

  it.each([
    ['the network is there', true, 'Erro de Ligação ao Tessaro!', 'Erro de Ligação ao Tessaro!'],
    [
      'the network is gone',
      false,
      'Por favor verifique a ligação de internet e tente novamente.',
      'Sem Ligação à Internet!',
    ],
  ])('says what is wrong without an answer, once: %s', async (_what, isThere, message, title) => {
    // With `show` the caller reports the failure in his own catch, which runs before the
    // interceptor's timer; that one then finds an error on show and adds none.
    const fail = async (show: boolean) => {
      const reply = cloud.get('salesmen').catch((failure: unknown) => {
        if (show) loaders.handleLoadingMessageError('Carregar Vendedores', failure);
        return failure;
      });
      // A ProgressEvent gives status 0, the case in which the interceptor asks for the status
      // address before it rejects.
      sent('/v2/salesmen/').error(new ProgressEvent('error'));
      const status = await probe();
      if (isThere) status.flush('');
      else status.error(new ProgressEvent('error'));
      expect(await reply).toMatchObject({ kind: 'unanswered', message });
      await nextTurn();
    };
    await fail(false);
    expect(alerts()).toEqual([title]);
    await fail(true);
    expect(alerts()).toEqual(['Erro ao Carregar Vendedores']);
  });

  it('only rejects when it is quiet', async () => {
    const refused = cloud.get('salesmen', {}, { quiet: true });
    sent('/v2/salesmen/').flush(null, { status: 401, statusText: 'no' });
    await expect(refused).rejects.toBeInstanceOf(Cancelled);

    const dropped = cloud.get('salesmen', {}, { quiet: true });
    sent('/v2/salesmen/').error(new ProgressEvent('error'));
    (await probe()).flush('');
    await expect(dropped).rejects.toMatchObject({ kind: 'unanswered' });
    // Without this wait the check would come before the interceptor's timer and pass even if an
    // alert followed.
    await nextTurn();
    expect(alerts()).toEqual([]);
    expect(screen).not.toHaveBeenCalled();
  });

  describe('that keeps its caller waiting', () => {
    beforeEach(() => void vi.useFakeTimers());
    afterEach(() => void vi.useRealTimers());

    // The same mock takes success and failure, so no call means that the caller is still waiting.
    const ask = (manner?: Manner) => {
      const settled = vi.fn();
      cloud.get('salesmen', {}, manner).then(settled, settled);
      return { settled, request: sent('/v2/salesmen/') };
    };
    // The async variant lets promises run between the timers; the status request and the rejection
    // both depend on that.
    const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

    // Silence from 0 brings the status request at 2000, claimed at 2500. The progress at 9500
    // starts both clocks anew: the next status request comes at 11 500, and the limit moves from
    // 10 000 to 19 500. So at 19 000 the caller still waits, and at 20 000 he has his failure.
    it('gets all its time while the cloud service is there, and more while its reply is coming in', async () => {
      const { settled, request } = ask({ within: 10_000 });
      await pass(2500);
      sent('/api/status/').flush('');
      await pass(7000);
      // Type 3 is Angular's download progress event.
      request.event({ type: 3, loaded: 10 } as never);
      await pass(2500);
      sent('/api/status/').flush('');
      await pass(7000);
      expect(settled).not.toHaveBeenCalled();
      await pass(1000);
      expect(settled).toHaveBeenCalledWith(expect.objectContaining({ kind: 'unanswered' }));
      expect(request.cancelled).toBe(true);
    });

    it('is given up when the cloud service does not even say that it is there', async () => {
      const { settled, request } = ask();
      await pass(2500);
      // Claimed but left without an answer. The caller has to be told by 7500, long before the 30
      // 000 that a GET gets without a limit of its own.
      sent('/api/status/');
      await pass(5000);
      expect(settled).toHaveBeenCalledWith(expect.objectContaining({ kind: 'unanswered' }));
      expect(request.cancelled).toBe(true);
    });
  });
});
