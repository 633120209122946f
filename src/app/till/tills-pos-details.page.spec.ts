/*
 * Runs the details page against a fake HTTP backend and checks when it asks for figures, what it
 * shows, and when it asks for the opening value. `setUp` enters the page without waiting for it,
 * so that a test can hold back a reply, change the user's record or leave the page in between. A
 * test therefore answers the request first and awaits `entered` afterwards; the other way round it
 * would wait for a reply that nobody gives.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { aTillSession } from '../../testing/a-till-session';
import { aUserRecord } from '../../testing/a-user-record';
import { rightsTo } from '../../testing/rights-to';
import { LoadersService } from '../core/overlays/loaders.service';
import { AuthService } from '../core/session/auth.service';
import { UserRecordStore } from '../core/session/user-record.store';
import { CompleteFiguresService } from '../offline/complete-figures.service';
import { TillsPosDetailsPage } from './tills-pos-details.page';
import { TillsPosService } from './tills-pos.service';

describe('the tab of a till session', () => {
  const setUp = (tab: string, record = {}) => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClientTesting(),
        { provide: ActivatedRoute, useValue: { snapshot: { params: { tab } } } },
      ],
    });
    // The record has to be in the store before the page is created and entered, as rights and the
    // pending opening value come from it.
    TestBed.inject(UserRecordStore).replace(aUserRecord(record));
    const page = TestBed.createComponent(TillsPosDetailsPage);
    // No router outlet runs here, so the Ionic hook is called by hand.
    const entered = page.componentInstance.ionViewWillEnter();
    const http = TestBed.inject(HttpTestingController);
    // The request goes out some turns later, so `expectOne` is tried until it finds it. A match is
    // used up by that, and the next call waits for a new request.
    const request = () => vi.waitFor(() => http.expectOne(({ url }) => url.includes('session/')));
    const text = async () => {
      await page.whenStable();
      return (page.nativeElement as HTMLElement).textContent;
    };
    return { page, entered, request, text };
  };
  const pending = {
    config_system__app_ask_session_till_open_value: true,
    app_ask_session_till_open_value: true,
  };

  // A reply that succeeds with an empty list counts as a failure too: there is no session in it to
  // show.
  it.each([
    ['did not come', '', { status: 500, statusText: 'Error' }],
    ['are none', [], {}],
  ])('can be tried again when its figures %s', async (_what, body, status) => {
    const { page, entered, request, text } = setUp('session-7');
    // Replaced as well as watched, so no alert opens over the page.
    const alert = vi.spyOn(TestBed.inject(LoadersService), 'handleLoadingMessageError').mockReturnValue();
    (await request()).flush(body, status);
    await entered;
    expect(alert).toHaveBeenCalled();
    expect(await text()).toContain('Consulta de Caixa');

    // The key to refresh must still be there after the failure, and it must send a second request.
    page.nativeElement.querySelector('[aria-label="Actualizar"]').click();
    (await request()).flush(aTillSession());
    await vi.waitFor(async () => expect(await text()).toContain('Caixa Aberta'));
  });

  it.each(['session-7', 'daily-2025-03-13'])(
    'asks for the figures of "%s" when the sales that were made offline have gone',
    async (tab) => {
      // Becomes the `resolve` of the promise below, so the test decides when the offline sales
      // have gone.
      let send = () => {};
      vi.spyOn(CompleteFiguresService.prototype, 'sendFirst').mockReturnValue(
        new Promise((resolve) => (send = resolve)),
      );
      const { entered } = setUp(tab);
      const http = TestBed.inject(HttpTestingController);
      // Gives a request that doesn't wait the time to go out; without this turn `expectNone` would
      // pass before the page had done anything.
      await new Promise((resolve) => setTimeout(resolve));
      http.expectNone(({ url }) => url.includes('session'));
      send();
      (await vi.waitFor(() => http.expectOne(({ url }) => url.includes('session')))).flush(aTillSession());
      await entered;
    },
  );

  it('shows figures and keys to those alone who may use them, whoever takes over', async () => {
    const rights = ['pos_close_session:view', 'pos_view_session_totals:view'];
    const { entered, request, text } = setUp('session-7', { permissions: rightsTo(...rights) });
    (await request()).flush(aTillSession());
    await entered;
    expect(await text()).toMatch(/Fechar Caixa.*Valor em Caixa/);

    // Takes the rights away in the store alone: the page isn't entered again and gets no new
    // figures, yet has to drop keys and amounts.
    TestBed.inject(UserRecordStore).merge({ permissions: {} });
    expect(await text()).not.toMatch(/Fechar Caixa|Valor em Caixa/);
  });

  // The mock below compares by identity, so the table must pass this very object and not a copy
  // with the same content.
  const opened = { app_ask_session_till_open_value: false };
  it.each([
    ['asks for the opening value that the open till waits for', 'current_session', {}, 1],
    ['asks nothing that another window has answered', 'current_session', opened, 0],
    ['asks nothing in another session', 'session-7', {}, 0],
  ])('%s', async (_what, tab, meanwhile, times) => {
    const { entered, request } = setUp(tab, pending);
    // The record changes while the question is under way, as if another window had answered it.
    vi.spyOn(TestBed.inject(AuthService), 'isOpeningValueMissing').mockImplementation(async () => {
      TestBed.inject(UserRecordStore).merge(meanwhile);
      return meanwhile !== opened;
    });
    // This promise never settles, which keeps the modal open; so `entered` is awaited only in the
    // rows where nothing opens.
    const open = vi
      .spyOn(TestBed.inject(TillsPosService), 'openSetWorkingCapitalModal')
      .mockReturnValue(new Promise(() => {}));
    (await request()).flush(aTillSession());
    // When the value was given elsewhere, the page asks for the figures a second time, and that
    // request needs its reply too.
    if (times) await vi.waitFor(() => expect(open).toHaveBeenCalled());
    else if (meanwhile === opened) (await request()).flush(aTillSession());
    if (!times) await entered;
    expect(open).toHaveBeenCalledTimes(times);
  });

  it('opens nothing over the screen that the operator has gone on to', async () => {
    const { page, entered, request } = setUp('current_session', pending);
    const open = vi.spyOn(TestBed.inject(TillsPosService), 'openSetWorkingCapitalModal');
    // The order matters: the request is caught first, the page is left, and only then does the
    // reply come in.
    const late = await request();
    page.nativeElement.dispatchEvent(new Event('ionViewWillLeave'));
    late.flush(aTillSession());
    await entered;
    expect(open).not.toHaveBeenCalled();
  });
});
