/*
 * Runs the real `IngenicoService` against a fake HTTP backend and reads the outcome from the
 * returned promise, the alerts and the rendered page. Each test starts an action without awaiting
 * it, takes the request that comes out, answers it or leaves it open, and only then awaits the
 * action, which could not settle earlier.
 */
import { HttpTestingController, provideHttpClientTesting, TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../../core/cancelled';
import { TpaAction, TpaPosState } from '../../core/enums';
import { LoadersService } from '../../core/overlays/loaders.service';
import { IngenicoService } from './ingenico.service';

describe('the card terminal', () => {
  let http: HttpTestingController;
  let loaders: LoadersService;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClientTesting()] });
    http = TestBed.inject(HttpTestingController);
    loaders = TestBed.inject(LoadersService);
  });

  const ask = (action: TpaAction) => {
    const ingenico = TestBed.inject(IngenicoService);
    // A refund is marked `needsPeriod`, so the period is open before anything is asked.
    ingenico.setStatus({ posState: TpaPosState.OPEN });
    return ingenico.ingenicoAction(action, { amount: 5 });
  };
  // `expectOne` throws until the request has gone out, so `waitFor` tries again. A match is taken
  // off the backend's list: a second call needs a second request.
  const agent = (path: string) =>
    vi.waitFor(() => http.expectOne(({ url }) => url.includes(`:4100/ingenico/${path}`)));

  it.each<[string, (refund: TestRequest) => void]>([
    ['the answer about money is lost', (refund) => refund.error(new ProgressEvent('error'))],
    ['the terminal has lost it itself', (refund) => refund.flush({ result: 98 })],
  ])('says that nobody knows when %s', async (_when, answer) => {
    // The rejection gets its handler before the answer is given; otherwise it could surface as
    // unhandled.
    const refund = expect(ask(TpaAction.REFUND)).rejects.toMatchObject({ kind: 'unanswered' });
    answer(await agent('refund'));
    await refund;
    expect(loaders.alerts.current()?.title).toBe('TPA Sem Resposta!');
  });

  it.each([
    ['says how it is', TpaAction.STATUS, 'status'],
    ['opens its period', TpaAction.START_PERIOD, 'tpa_activate'],
  ])('can be left before it %s: somebody may want to pay in cash', async (_what, action, path) => {
    const asked = expect(ask(action)).rejects.toBeInstanceOf(Cancelled);
    // The request stays unanswered, so only the key can end the action.
    await agent(path);
    const key = [...document.querySelectorAll('button')].find(({ textContent }) =>
      textContent.includes('Cancelar Operação'),
    );
    key!.click();
    await asked;
  });

  it('names the transaction that it made last to who asks after it', async () => {
    const asked = ask(TpaAction.INQUIRY_LAST_TRANSACTION);
    // `00001250` is in cents and shows as 12.50; `250314` and `180509` become 2025-03-14 and
    // 18:05:09.
    const data = { A032: 345, A061: '00001250', E181: '250314', E188: '180509' };
    (await agent('last_transaction_result')).flush({ result: 0, data });
    await asked;
    await vi.waitFor(() => expect(document.body.textContent).toContain('12.50 em 2025-03-14 18:05:09'));
  });

  it('is told which of its menus to open', async () => {
    const opened = ask(TpaAction.OPEN_SUPERVISOR_MENU);
    const request = await agent('open_menu');
    // The three menu actions share one path, so only the body tells them apart.
    expect(request.request.body).toMatchObject({ menu: 'supervisor' });
    request.flush({});
    await opened;
  });
});
