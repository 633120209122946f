/*
 * Drives `ActiveSalesmanService` as an operator would: `press` clicks buttons and `type` fills
 * numpads in the real dialogs, and `alert` reads the title of the message on show. `setUp`
 * replaces just the cloud routes and starts each test with fresh records. The service's promises
 * are mostly kept and awaited last, because they settle only once the dialogs are answered. The
 * last group runs on fake timers and watches what happens when nobody touches the terminal.
 */
import type { MockInstance } from 'vitest';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { Cancelled } from '../core/cancelled';
import { HandlersService } from '../core/events/handlers.service';
import { NavService } from '../core/navigation/nav.service';
import { Dialogs } from '../core/overlays/dialogs.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { UserRecordStore } from '../core/session/user-record.store';
import type { SalesmanEntry } from '../core/records/salesman.model';
import { NumpadService } from '../components/numpad/numpad.service';
import { typeKeys } from '../../testing/type-keys';
import { ActiveSalesmanService } from './active-salesman.service';

/**
 * Ana has a PIN to type. Rui has none, so pressing his name is enough to choose him.
 */
const ana = { value: 7, code: '1', text: 'Ana', pin: '12', is_staff: true };
const rui = { value: 8, code: '2', text: 'Rui' };

let sentPins: string[] = [];
let cloudAnswers: () => Promise<unknown>;

/**
 * Call it before changing `cloudAnswers`, which it sets back to an answer that succeeds.
 */
function setUp(salesmen: SalesmanEntry[] = [ana, rui]) {
  sentPins = [];
  cloudAnswers = async () => ({});
  const updateSalesmanPosPin = (_id: number, pin: string) => {
    sentPins.push(pin);
    // Looked up when the call comes, so a test can still replace the answer after `setUp`.
    return cloudAnswers();
  };
  TestBed.configureTestingModule({
    providers: [{ provide: ApiRoutesService, useValue: { updateSalesmanPosPin } }],
  });
  // The salesmen and the demand for a PIN are in the record before the service is first created.
  TestBed.inject(UserRecordStore).merge({ salesmen, config_system__pos_use_salesman_authentication: true });
  return TestBed.inject(ActiveSalesmanService);
}

/** The first dialog fetches its frame, which takes a busy machine its time. */
const BUSY = { timeout: 20_000 };

/** Into the numpad that opens next. */
async function type(...keys: string[]): Promise<void> {
  const numpads = () => [...document.querySelectorAll<HTMLElement>('component-numpad-modal')];
  // An inert numpad does not count: the keys must wait for one that takes input.
  await vi.waitFor(() => expect(numpads().some((numpad) => !numpad.inert)).toBe(true), BUSY);
  typeKeys(...keys);
}
/**
 * Shared by all tests. Being weak, it does not keep buttons alive that have left the page.
 */
const pressed = new WeakSet<Element>();
/** Each key once: a dialog that is on its way out still shows those that were pressed in it. */
const press = (text: string) =>
  vi.waitFor(() => {
    const keys = [...document.querySelectorAll('button')].filter((key) => !pressed.has(key));
    // The last match in the document wins when several dialogs show the same text. While there is
    // none, `add` throws on undefined, and that makes `waitFor` try again.
    const key = keys.findLast(({ textContent }) => textContent.includes(text))!;
    pressed.add(key);
    key.click();
  }, BUSY);
const alert = () => TestBed.inject(LoadersService).alerts.current()?.title;

describe('ActiveSalesmanService', () => {
  // Dialogs stand in the document itself, where the next test would find their buttons and
  // numpads.
  afterEach(() => TestBed.inject(Dialogs).closeEverything());

  it('knows who is active, and tells everybody', () => {
    const service = setUp();
    const told: (number | null)[] = [];
    TestBed.inject(HandlersService).activeSalesmanSubject.subscribe((id) => told.push(id));
    // The id may come as text; it is kept as a number.
    service.setActiveSalesman('7');
    expect([service.activeSalesmanId, service.activeSalesman, service.activeSalesmanIsStaff]).toEqual([
      7,
      'Ana',
      true,
    ]);
    // An id that no salesman has leaves nobody active: 0 inside the service, but null for those
    // who listen.
    service.setActiveSalesman(99);
    expect([service.activeSalesmanId, service.activeSalesman, service.activeSalesmanIsStaff]).toEqual([
      0,
      '',
      false,
    ]);
    expect(told).toEqual([7, null]);
  });

  it('asks again after a wrong PIN, until the salesman has shown who he is', async () => {
    const service = setUp();
    // Not awaited yet: it stays open through the wrong PIN and settles only after the right one.
    const chosen = service.selectActiveSalesmanModal();
    await press('Ana');
    await type('9', 'Enter');
    await vi.waitFor(() => expect(alert()).toBe('PIN Inválido!'), BUSY);
    expect(service.activeSalesmanId).toBe(0);

    // Closing the message brings the list back, with a new button for Ana that `press` has not
    // used.
    TestBed.inject(LoadersService).alerts.answer(true);
    await press('Ana');
    await type('1', '2', 'Enter');
    await chosen;
    expect(service.activeSalesmanId).toBe(7);
  });

  it('blames no PIN when the session is refused in the middle of the question, and asks again in the next one', async () => {
    const service = setUp();
    // `Cancelled` stands for a session that was refused, as opposed to a PIN that was.
    cloudAnswers = () => Promise.reject(new Cancelled());
    const brokenOff = service.selectActiveSalesmanModal();
    await press('Ana');
    // A point in place of the PIN leads to changing it: then come the current PIN, the new one and
    // its confirmation. Each string is spread into single keys, so '12' is typed as '1' and '2'.
    for (const pin of ['.', '12', '77', '77']) await type(...pin, 'Enter');
    // Resolves, although the cloud call was rejected: the caller has nothing to catch.
    await brokenOff;
    expect(alert()).toBeUndefined();

    // The broken question must not block the next one.
    const chosen = service.selectActiveSalesmanModal();
    await press('Rui');
    await chosen;
    expect(service.activeSalesmanId).toBe(8);
  });

  it('says so when there is nobody to choose', async () => {
    await setUp([]).selectActiveSalesmanModal();
    expect(alert()).toBe('Nenhum Vendedor disponível!');
  });

  it('takes the new PIN from the next question on', async () => {
    const service = setUp();
    const changed = service.changeSalesmanPin(ana, ana.pin);
    // Three numpads follow one another: the current PIN, the new one, and the new one again.
    for (const pin of ['12', '77', '77']) await type(...pin, 'Enter');
    expect(await changed).toBe(true);
    expect(sentPins).toEqual(['77']);
    // The record at hand changes as well, so the new PIN holds without fetching the salesmen
    // again. Rui's entry stays as it was.
    expect(TestBed.inject(UserRecordStore).record().salesmen).toEqual([{ ...ana, pin: '77' }, rui]);
  });

  it.each([
    ['a wrong current PIN', ['9']],
    ['an empty new PIN', ['12', '']],
    ['another confirmation', ['12', '77', '78']],
    ['a new PIN that nobody could sign in with', ['12', '.']],
  ])('sends nothing after %s', async (_reason, pins) => {
    // Each row types only as far as the change gets: a wrong current PIN ends it at the first
    // numpad. The empty text presses Enter alone. A lone point is turned down as a new PIN, since
    // at sign-in it asks for a change.
    const changed = setUp().changeSalesmanPin(ana, ana.pin);
    for (const pin of pins) await type(...pin, 'Enter');
    expect(await changed).toBe(false);
    expect(sentPins).toEqual([]);
  });

  it('keeps the old PIN when the cloud service refuses the new one', async () => {
    const service = setUp();
    cloudAnswers = () => Promise.reject({ kind: 'refused', message: 'PIN já utilizado' });
    const changed = service.changeSalesmanPin(ana, ana.pin);
    for (const pin of ['12', '77', '77']) await type(...pin, 'Enter');
    expect([await changed, alert()]).toEqual([false, 'Erro ao Actualizar PIN']);
    // The record is written only after the cloud service has agreed.
    expect(TestBed.inject(UserRecordStore).record().salesmen[0]?.pin).toBe('12');
  });

  describe('at a terminal that nobody touches', () => {
    // Set before `workedAt` creates the service, so that its timers and its clock are the fake
    // ones.
    beforeEach(() => void vi.useFakeTimers());
    afterEach(() => void vi.useRealTimers());

    let isLocked = false;
    let goesHome: MockInstance;
    // Puts Ana at work on the page `url`, with the given seconds until the time-out. The screen
    // saver and the way home are replaced by spies, so locking shows in `isLocked` and no page is
    // really left. The limit has to be in the record before the countdown starts.
    function workedAt(url: string, seconds = 60) {
      const service = setUp();
      TestBed.inject(UserRecordStore).merge({ config_system__pos_unbind_salesman_after_timeout: seconds });
      vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue(url);
      vi.spyOn(service, 'openScreenSaverPos').mockImplementation(async () => void (isLocked = true));
      isLocked = false;
      goesHome = vi.spyOn(TestBed.inject(NavService), 'gotoHome').mockReturnValue();
      service.setActiveSalesman(7);
      service.startTimeoutSalesman();
      return service;
    }
    const stateOf = (service: ActiveSalesmanService) => [service.activeSalesman, isLocked];

    it('locks itself a minute after the last touch', () => {
      const service = workedAt('/pos/home');
      vi.advanceTimersByTime(59_000);
      // Stands for a touch: calling it again starts the minute anew. At 118 seconds in all, only
      // 59 have passed since, so Ana is still active; one second more locks the terminal.
      service.startTimeoutSalesman();
      vi.advanceTimersByTime(59_000);
      expect(stateOf(service)).toEqual(['Ana', false]);
      vi.advanceTimersByTime(1000);
      expect(stateOf(service)).toEqual(['', true]);
    });

    it('locks itself at the first touch after the computer has slept, which stops every timer', () => {
      const service = workedAt('/pos/home');
      // Moves the clock but fires no timer, as after a sleep. The touch must therefore compare
      // times, and 61 seconds are over the limit of 60, instead of simply starting another minute.
      vi.setSystemTime(Date.now() + 61_000);
      service.startTimeoutSalesman();
      expect(stateOf(service)).toEqual(['', true]);
    });

    it('leaves the questions and the screen of whoever has gone, but nothing that has to be read', async () => {
      workedAt('/pos/tills/current_session');
      const loaders = TestBed.inject(LoadersService);
      const amount = TestBed.inject(NumpadService).open({ options: [{ field: 'amount', text: 'Valor' }] });
      // Attached before the time runs out, so that the rejection finds somebody waiting for it.
      const left = expect(amount).rejects.toBeInstanceOf(Cancelled);
      const answer = loaders.confirmActionAlert('Confirma Sair do POS?');
      void loaders.showAlert('Dinheiro por Devolver', '');
      vi.advanceTimersByTime(60_000);
      // The confirmation is answered with no and the numpad is cancelled, while the message about
      // money to give back stays.
      expect([await answer, alert()]).toEqual([false, 'Dinheiro por Devolver']);
      expect(goesHome).toHaveBeenCalled();
      // Fake timers move only when told to, so anything the numpad still waits for could not come
      // while they are on.
      vi.useRealTimers();
      await left;
    });

    it('leaves the sale first', () => {
      const service = workedAt('/pos/sale');
      let isLeft = false;
      TestBed.inject(HandlersService).gotoTablesSubject.subscribe(() => (isLeft = true));
      vi.advanceTimersByTime(60_000);
      // At the time-out the sale is told to go back to the tables and Ana is signed out, but the
      // lock is not there yet; it follows within a second.
      expect([isLeft, ...stateOf(service)]).toEqual([true, '', false]);
      vi.advanceTimersByTime(1000);
      expect(isLocked).toBe(true);
    });

    it('lets the customer pay in peace', () => {
      const service = workedAt('/pos/sale');
      // While the customer is busy, even twice the limit changes nothing.
      TestBed.inject(NavService).isCustomerBusy.set(true);
      vi.advanceTimersByTime(120_000);
      expect(stateOf(service)).toEqual(['Ana', false]);
    });

    it('waits for the end of work that its operator waits for', () => {
      const service = workedAt('/pos/tills/movements');
      const wait = TestBed.inject(LoadersService).presentLoadingMessage('A Inserir Saída', false, true);
      // The minute runs out during the work, yet Ana stays signed in. Once the message is hidden,
      // the terminal locks within another minute.
      vi.advanceTimersByTime(61_000);
      expect(stateOf(service)).toEqual(['Ana', false]);
      wait.hide();
      vi.advanceTimersByTime(60_000);
      expect(stateOf(service)).toEqual(['', true]);
    });

    it('waits for ever where the company wants so', () => {
      // Zero seconds turns the time-out off; it does not mean at once.
      const service = workedAt('/pos/home', 0);
      vi.advanceTimersByTime(3_600_000);
      expect(stateOf(service)).toEqual(['Ana', false]);
    });
  });
});
