/*
 * Tests when a till or a day may be closed and what follows the close. The first group puts sales
 * into local storage and asks canCloseTills(); the second lets closeSession() and closeLocation()
 * run against a faked cloud, answering their requests and questions by hand. In both, setUp() has
 * to run before a service is injected, since it prepares the TestBed and signs somebody in. A
 * close is usually started without awaiting it, because it can't end until the test has answered.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../core/cancelled';
import { LoadersService } from '../core/overlays/loaders.service';
import type { PosSale } from '../core/records/sale.model';
import { AuthService } from '../core/session/auth.service';
import type { AuthUser } from '../core/session/user-record.rules';
import { UserRecordStore } from '../core/session/user-record.store';
import { UnsentDocumentsService } from '../offline/unsent-documents.service';
import { aLine, aSale } from '../../testing/a-sale';
import { aUserRecord } from '../../testing/a-user-record';
import { sentTo, signInBesideCloud } from '../../testing/beside-cloud';
import { rightsTo } from '../../testing/rights-to';
import { touchKeys } from '../../testing/touch-keys';
import { TillClosingService } from './till-closing.service';

describe('closing a till', () => {
  const setUp = (change: Partial<AuthUser> = {}) => {
    TestBed.configureTestingModule({ providers: [provideHttpClientTesting()] });
    // Both exceptions are off unless a test turns them on, so an open sale blocks the close by
    // default.
    const strict = {
      config_system__pos_can_close_tills_with_pending_sales: false,
      config_system__pos_can_close_tills_with_pending_sales_ignore_staff: false,
    };
    TestBed.inject(UserRecordStore).replace(aUserRecord({ ...strict, ...change }));
    return TestBed.inject(TillClosingService);
  };
  // Writes a sale under the key by which the till finds it: the prefix of Capacitor's web storage,
  // the company, the terminal and the guid. If the layout of that key changes, this text has to
  // follow, or the sales go unseen and a test that expects a free till passes for the wrong
  // reason.
  const store = (terminal: number, guid: string, sale: Partial<PosSale>) =>
    localStorage.setItem(
      `CapacitorStorage.company_code__CAFE__terminal_id_${terminal}__pos_sale__${guid}`,
      JSON.stringify(aSale({ guid, ...sale })),
    );

  // Local storage outlives the TestBed, so sales of one test would otherwise block the next.
  beforeEach(() => localStorage.clear());

  it('is free to go when nobody waits to pay', async () => {
    // Four sales that must not hold up the close, each for its own reason: nothing in it, only a
    // share, internal consumption, and a sale that lies at terminal 2.
    store(1, 'empty', { total_amount: 0, details: [] });
    store(1, 'share', { total_amount: 5, is_partial: true });
    store(1, 'staff meal', { total_amount: 5, is_internal_consumption: true });
    store(2, 'another terminal', { total_amount: 5 });
    await expect(setUp().canCloseTills()).resolves.toBe(true);
  });

  it('waits for a sale with lines, unless the company or the staff rule says otherwise', async () => {
    store(1, 'coffee', { details: [aLine()] });
    const till = setUp();
    const record = TestBed.inject(UserRecordStore);
    await expect(till.canCloseTills()).resolves.toBe(false);

    // The staff rule needs both halves. With the setting on and is_staff still false the till
    // stays blocked; only the next merge, which makes the operator staff, frees it.
    record.merge({ config_system__pos_can_close_tills_with_pending_sales_ignore_staff: true });
    await expect(till.canCloseTills()).resolves.toBe(false);
    record.merge({ is_staff: true });
    await expect(till.canCloseTills()).resolves.toBe(true);
  });

  it('stops with the reason when the master station can not be asked', async () => {
    const till = setUp({
      location__pos_use_multi_station: true,
      location__pos_master_station_ip: '10.0.0.9',
    });
    const http = TestBed.inject(HttpTestingController);
    const answer = till.canCloseTills();
    // The expectation is attached before the requests are answered, so the rejection finds a
    // handler at once and isn't reported as unhandled.
    const refusal = expect(answer).rejects.toBeInstanceOf(Cancelled);

    // Requests go out some time after the call, and expectOne throws while there is none, so it is
    // tried again until the request is there.
    const agent = (path: string) => vi.waitFor(() => http.expectOne(({ url }) => url.includes(path)));
    (await agent('127.0.0.1:4100/mac_address')).flush({ mac_address: 'A', ip_address: '10.0.0.1' });
    // An error event stands for a connection that failed, as opposed to an answer with an error
    // status.
    (await agent('10.0.0.9:4100/pos_sales')).error(new ProgressEvent('error'));
    await refusal;
    expect(TestBed.inject(LoadersService).alerts.current()?.text).toContain('Não foi possível ler');
  });
});

describe('the close of a till or day', () => {
  let http: HttpTestingController;
  let loaders: LoadersService;
  // Also fills `http` and `loaders`, which are undefined until a test has called this. The
  // operator starts with the right to close a till and no other.
  const setUp = () => {
    http = signInBesideCloud('pos_close_session:view');
    loaders = TestBed.inject(LoadersService);
    return TestBed.inject(TillClosingService);
  };

  // Till 1 is the operator's own and till 2 another one; the last number is how often he is signed
  // out.
  it.each([
    ['leaves the operator where he is after the close of another till', 2, 0],
    ['signs him out after that of his own', 1, 1],
  ])('%s', async (_what, id, times) => {
    const tills = setUp();
    // Replaced so that the test counts the sign-out without carrying it out.
    const logout = vi.spyOn(TestBed.inject(AuthService), 'onLogout').mockResolvedValue();
    const closing = tills.closeSession(id);
    // Without the right to see totals there is one way to close, and no question.
    (await sentTo(`session/${id}/close`)).flush({});
    await expect(closing).resolves.toBe('close-till');
    expect(logout).toHaveBeenCalledTimes(times);
  });

  // The method names are spelled out as types because spyOn accepts only names of methods that the
  // service has.
  it.each<
    [
      string,
      'settleBeforeTillCloses' | 'settleBeforeDayCloses',
      (tills: TillClosingService) => Promise<unknown>,
    ]
  >([
    ['till', 'settleBeforeTillCloses', (tills) => tills.closeSession(2)],
    ['day', 'settleBeforeDayCloses', (tills) => tills.closeLocation(1, '2025-03-13')],
  ])('closes no %s while its documents keep the operator from it', async (_what, settle, close) => {
    const tills = setUp();
    TestBed.inject(UserRecordStore).merge({
      permissions: rightsTo('pos_close_session:view', 'pos_close_day:view'),
    });
    const refuse = vi
      .spyOn(TestBed.inject(UnsentDocumentsService), settle)
      .mockRejectedValue(new Cancelled());
    // Both outcomes are turned into a text straight away, so a refusal is handled even while the
    // test still waits for the spy.
    const closing = close(tills).then(
      () => 'closed',
      () => 'refused',
    );
    await vi.waitFor(() => expect(refuse).toHaveBeenCalled());
    expect(await closing).toBe('refused');
    // A refusal alone would not prove enough: the cloud must not have been asked to close either.
    http.expectNone(({ url }) => url.includes('close'));
  });

  it('closes the day of another location by its name, whatever waits here, and goes on', async () => {
    const tills = setUp();
    TestBed.inject(UserRecordStore).merge({
      permissions: rightsTo('pos_close_day:view', 'pos_view_day_totals:view'),
    });
    const logout = vi.spyOn(TestBed.inject(AuthService), 'onLogout').mockResolvedValue();
    // Settling would refuse here, so the close can succeed only if the documents of this till
    // don't count for a location that isn't its own.
    vi.spyOn(TestBed.inject(UnsentDocumentsService), 'settleBeforeDayCloses').mockRejectedValue(
      new Cancelled(),
    );
    const closing = tills.closeLocation(9, '2025-03-14', { name: 'Quiosque <Norte>', isOwn: false });
    // The name holds angle brackets and must arrive escaped in the text of the question, which is
    // shown as markup.
    await vi.waitFor(() =>
      expect(loaders.alerts.current()).toMatchObject({
        text: expect.stringContaining('Quiosque &lt;Norte&gt;'),
        keys: [{ text: 'Cancelar' }, { text: 'Fechar Dia' }, { text: 'Fechar e Imprimir Dia' }],
      }),
    );
    // The value given as the answer is also what the close resolves with.
    loaders.alerts.answer('close-location');
    (await sentTo('sessions/9/close')).flush({});
    await expect(closing).resolves.toBe('close-location');
    expect(logout).not.toHaveBeenCalled();
  });

  it('closes no day for who has no right to', async () => {
    const tills = setUp();
    // setUp() gives the right to close a till, which is not enough for a day.
    const closing = expect(tills.closeLocation(9, '2025-03-14')).rejects.toBeInstanceOf(Cancelled);
    await vi.waitFor(() => expect(loaders.alerts.current()?.title).toBe('Não Pode Fechar o Dia!'));
    // The message is answered before the close is awaited, so a refusal that waits for the
    // operator to read it can finish.
    loaders.alerts.answer(true);
    await closing;
    http.expectNone(({ url }) => url.includes('close'));
  });

  it('says where the paper can be had when the printer gives none', async () => {
    const tills = setUp();
    TestBed.inject(UserRecordStore).merge({
      permissions: rightsTo('pos_close_session:view', 'pos_view_session_totals:view'),
    });
    const closing = tills.closeSession(2);
    // With the right to see totals there is more than one way to close, so a question comes first
    // and this key picks the one with paper.
    await touchKeys('Fechar e Imprimir Caixa');
    // The reply brings something to print; without it there would be no paper to miss.
    (await sentTo('session/2/close')).flush({ print_commands: ['Fecho'] });
    // No printer is set up here.
    await closing;
    expect(loaders.alerts.current()?.text).toContain('Histórico de Caixas');
  });

  it('ends as cancelled once the operator has read why a till was not closed', async () => {
    const tills = setUp();
    // Replaced by a stub, so the test can see that the refusal was reported, and under which
    // title, without opening the message.
    const error = vi.spyOn(loaders, 'handleLoadingMessageError').mockReturnValue();
    const closing = expect(tills.closeSession(2)).rejects.toBeInstanceOf(Cancelled);
    const refusal = { errors: { non_field_errors: ['Esta caixa já está fechada.'] } };
    // A status of 400 makes this an answer of the cloud that says no, not a lost connection.
    (await sentTo('session/2/close')).flush(refusal, { status: 400, statusText: 'Bad Request' });
    await closing;
    expect(error).toHaveBeenCalledWith('Fechar Caixa', expect.anything());
  });
});
