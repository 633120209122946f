/*
 * Runs one session's notices from start to end against a fake HTTP backend and the real alert
 * queue. The test plays the user: it waits for a title, answers, and checks what follows. The
 * steps must keep this order, because `showAlerts` stays pending until the open notice is
 * answered.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { LoadersService } from '../../core/overlays/loaders.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { aUserRecord } from '../../../testing/a-user-record';
import { StartUpAlertsService } from './start-up-alerts.service';

describe('the notices of the cloud service', () => {
  // The three cases are an action without the right for it, an action that calls the cloud
  // service, and a notice with no id, text or colour, which falls back to defaults.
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
  // Puts the real clock back, since the faked Date would otherwise outlive the test.
  afterEach(() => vi.useRealTimers());

  it('show once, each after the other, and do what they ask for', async () => {
    TestBed.configureTestingModule({ providers: [provideHttpClientTesting()] });
    TestBed.inject(UserRecordStore).replace(aUserRecord({ has_alerts: true, alerts: notices }));
    const alerts = TestBed.inject(StartUpAlertsService);
    const loaders = TestBed.inject(LoadersService);
    const http = TestBed.inject(HttpTestingController);
    // Between two notices `current()` can be null; the comparison then fails and `waitFor` tries
    // again.
    const shown = (title: string) => vi.waitFor(() => expect(loaders.alerts.current()?.title).toBe(title));

    const done = alerts.showAlerts();
    await shown('SAF-T em falta');
    // This notice has no colour, hence 'danger', and no `confirm`, hence the default text.
    expect(loaders.alerts.current()?.keys.at(-1)).toMatchObject({ text: 'Ok, Compreendi', color: 'danger' });
    loaders.alerts.answer(true);

    // The record grants no right to add a SAF-T, so confirming leads to this error, which comes
    // before the next notice.
    await shown('Sem Permissão para Emitir!');
    loaders.alerts.answer(true);

    await shown('Por comunicar');
    loaders.alerts.answer(true);
    // `expectOne` throws until the request exists, which keeps `waitFor` polling.
    const communicate = await vi.waitFor(() => http.expectOne(({ url }) => url.includes('bulk-communicate')));
    communicate.flush({ total_selected: 5, total_communicated: 4 });

    // Even with 4 of 5 documents communicated, the user record is fetched again.
    const record = await vi.waitFor(() => http.expectOne(({ url }) => url.endsWith('/v2/info/')));
    expect(loaders.toast()?.header).toBe('Comunicação não Concluiu com Sucesso!');
    record.flush({ ...aUserRecord({ has_alerts: true, alerts: notices }) });

    await shown('Sem mais');
    // A null description becomes empty text and a null colour becomes 'danger'.
    expect(loaders.alerts.current()).toMatchObject({ text: '', keys: [{}, { color: 'danger' }] });
    loaders.alerts.answer(false);
    await done;

    // The second call returns at once, although the reloaded record still carries the same
    // notices.
    await alerts.showAlerts();
    expect(loaders.alerts.current()).toBeNull();
  });
});
