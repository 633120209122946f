/*
 * Tests two things of the till: whether it may be closed while sales are pending, and how the
 * notices of the cloud service are shown one by one. Sales are put straight into `localStorage`,
 * the user record is replaced through its store, and HTTP calls are answered by Angular's testing
 * backend. Alerts are read and answered through `LoadersService`, in the operator's place.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Cancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { AuthUser } from '../../core/session/user-record.rules';
import { UserRecordStore } from '../../core/session/user-record.store';
import { aUserRecord } from '../../../testing/a-user-record';
import { MenuPosService } from './menu-pos.service';

describe('closing a till', () => {
  // Starts from a record that forbids closing with pending sales. `change` is spread last, so a
  // test can override these flags. The record is in place before the service is injected.
  const setUp = (change: Partial<AuthUser> = {}) => {
    TestBed.configureTestingModule({ providers: [provideHttpClientTesting()] });
    const strict = {
      config_system__pos_can_close_tills_with_pending_sales: false,
      config_system__pos_can_close_tills_with_pending_sales_ignore_staff: false,
    };
    TestBed.inject(UserRecordStore).replace(aUserRecord({ ...strict, ...change }));
    return TestBed.inject(MenuPosService);
  };
  // Writes under the prefix that Capacitor's Preferences uses in a browser. Company and terminal
  // are part of the key, which is how a sale can belong to another terminal.
  const store = (terminal: number, guid: string, sale: object) =>
    localStorage.setItem(
      `CapacitorStorage.company_code__CAFE__terminal_id_${terminal}__pos_sale__${guid}`,
      JSON.stringify(sale),
    );

  // Sales left by one test would otherwise hold up the till in the next.
  beforeEach(() => localStorage.clear());

  // Each of the four sales has its own reason not to count: no amount and no lines, a partial
  // share, internal consumption, or terminal 2.
  it('is free to go when nobody waits to pay', async () => {
    store(1, 'empty', { total_amount: 0, details: [] });
    store(1, 'share', { total_amount: 5, is_partial: true });
    store(1, 'staff meal', { total_amount: 5, is_internal_consumption: true });
    store(2, 'another terminal', { total_amount: 5 });
    await expect(setUp().canCloseTills()).resolves.toBe(true);
  });

  // The total is 0 here as well, but one line is enough to make the sale pending.
  it('waits for a sale with lines, unless the company or the staff rule says otherwise', async () => {
    store(1, 'coffee', { total_amount: 0, details: [{ code: 'CAFE' }] });
    const menu = setUp();
    const record = TestBed.inject(UserRecordStore);
    await expect(menu.canCloseTills()).resolves.toBe(false);

    // The flag alone changes nothing; the till is free only once the user is staff too.
    record.merge({ config_system__pos_can_close_tills_with_pending_sales_ignore_staff: true });
    await expect(menu.canCloseTills()).resolves.toBe(false);
    record.merge({ is_staff: true });
    await expect(menu.canCloseTills()).resolves.toBe(true);
  });

  it('stops with the reason when the master station can not be asked', async () => {
    const menu = setUp({
      location__pos_use_multi_station: true,
      location__pos_master_station_ip: '10.0.0.9',
    });
    const http = TestBed.inject(HttpTestingController);
    const answer = menu.canCloseTills();
    // Attached before the requests are answered, so that the rejection already has a handler when
    // it comes.
    const refusal = expect(answer).rejects.toBeInstanceOf(Cancelled);

    // The request goes out some asynchronous steps later; `expectOne` throws until then and
    // `waitFor` tries again.
    const agent = (path: string) => vi.waitFor(() => http.expectOne(({ url }) => url.includes(path)));
    // The local agent is asked first and reports an address other than the master's. Only then is
    // the master asked for its sales, and that request fails as a network error.
    (await agent('127.0.0.1:4100/mac_address')).flush({ mac_address: 'A', ip_address: '10.0.0.1' });
    (await agent('10.0.0.9:4100/pos_sales')).error(new ProgressEvent('error'));
    await refusal;
    expect(TestBed.inject(LoadersService).alerts.current()?.text).toContain('Não foi possível ler');
  });
});

describe('the notices of the cloud service', () => {
  // Three kinds of notice: one without a colour, one with a task and its own colour, and one with
  // neither id, description nor colour.
  const notices = [
    { id: 'emit-saft', title: 'SAF-T em falta', description: 'Emita o ficheiro de Fevereiro.' },
    {
      id: 'communicate-pending-invoices',
      title: 'Por comunicar',
      description: '5 documentos',
      color: 'warning',
    },
    { title: 'Sem mais', description: null, color: null },
  ];

  // Noon of the record's session.
  beforeEach(() => vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-03-14T12:00:00Z') }));
  // Only `Date` is faked, so timers keep running for `waitFor`; later tests get the real clock
  // back.
  afterEach(() => vi.useRealTimers());

  it('show once, each after the other, and do what they ask for', async () => {
    TestBed.configureTestingModule({ providers: [provideHttpClientTesting()] });
    TestBed.inject(UserRecordStore).replace(aUserRecord({ has_alerts: true, alerts: notices }));
    const menu = TestBed.inject(MenuPosService);
    const loaders = TestBed.inject(LoadersService);
    const http = TestBed.inject(HttpTestingController);
    const shown = (title: string) => vi.waitFor(() => expect(loaders.alerts.current()?.title).toBe(title));

    // Not awaited yet: it resolves only after the last notice has been answered below.
    const done = menu.showAlerts();
    await shown('SAF-T em falta');
    // Without a colour of its own, a notice gets `danger` on its last key.
    expect(loaders.alerts.current()?.keys.at(-1)).toMatchObject({ text: 'Ok, Compreendi', color: 'danger' });
    loaders.alerts.answer(true);

    await shown('Sem Permissão para Emitir!');
    loaders.alerts.answer(true);

    await shown('Por comunicar');
    loaders.alerts.answer(true);
    const communicate = await vi.waitFor(() => http.expectOne(({ url }) => url.includes('bulk-communicate')));
    communicate.flush({ total_selected: 5, total_communicated: 4 });

    const record = await vi.waitFor(() => http.expectOne(({ url }) => url.endsWith('/v2/info/')));
    // Only 4 of the 5 documents were communicated, so the toast reports failure although the
    // request itself succeeded.
    expect(loaders.toast()?.header).toBe('Comunicação não Concluiu com Sucesso!');
    // The fresh record brings the same notices again, yet the round goes on with the third instead
    // of starting over.
    record.flush({ ...aUserRecord({ has_alerts: true, alerts: notices }) });

    await shown('Sem mais');
    // A null description becomes an empty text, and a null colour falls back to `danger`.
    expect(loaders.alerts.current()).toMatchObject({ text: '', keys: [{}, { color: 'danger' }] });
    loaders.alerts.answer(false);
    await done;

    // The record still carries its notices, but a second call shows none of them.
    await menu.showAlerts();
    expect(loaders.alerts.current()).toBeNull();
  });
});
