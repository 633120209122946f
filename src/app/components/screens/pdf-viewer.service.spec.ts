/*
 * Runs `downloadReport` against a scripted cloud service, and looks at three things: how the
 * promise ended, how often a dialog was opened and which alert stood there. `order` does the whole
 * run for each test; the tests differ in the replies, the request body and what happens while the
 * report is being made. Time is faked, so that the waits between the questions, and a till locked
 * for a minute, pass at once.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { environment } from '../../core/environment';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { ReportTask } from '../../core/records/report.model';
import { UserRecordStore } from '../../core/session/user-record.store';
import { PdfViewerService } from './pdf-viewer.service';

describe('a report', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  // Built on the configured base, because the service opens nothing from another origin.
  const report_url = `${environment.BASE_URL}/media/report.pdf`;
  const begun = { task_id: '7', status: 'pending' };
  const done = { status: 'completed', report_url };

  // Gives "ended" where the promise resolves, "told" where it rejects with `Cancelled`, and any
  // other error as it is, so that an unexpected one shows up in the comparison.
  async function order(replies: ReportTask[], body = {}, meanwhile = () => {}) {
    // One mock answers both the order and the questions about its status, so the replies are used
    // up in the sequence in which the service asks: the first goes to `postReport`, the rest to
    // `getReportStatus`.
    const next = vi.fn(async () => replies.shift()!);
    TestBed.configureTestingModule({
      providers: [{ provide: ApiRoutesService, useValue: { postReport: next, getReportStatus: next } }],
    });
    // The dialog counts as closed from the start; otherwise `downloadReport` would wait for an
    // operator.
    const open = vi
      .spyOn(TestBed.inject(Dialogs), 'open')
      .mockReturnValue({ closed: Promise.resolve() } as never);
    // Must come before the call, which remembers at its start who is asking.
    TestBed.inject(UserRecordStore).activeSalesman.set({ value: 7, text: 'Rui' });
    const ended = TestBed.inject(PdfViewerService)
      .downloadReport('sales-vat-map-report', {}, body)
      .then(
        () => 'ended',
        (error: unknown) => (error instanceof Cancelled ? 'told' : error),
      );
    // The report has been ordered by now but its outcome is not yet handled, so a spy set here is
    // in place when the service asks whether the till is unlocked.
    meanwhile();
    await vi.runAllTimersAsync();
    const { alerts } = TestBed.inject(LoadersService);
    // Read before it is answered, and answered before `ended` is awaited: the promise may be
    // waiting for that answer.
    const alert = alerts.current();
    alerts.answer(true);
    return { ended: await ended, opened: open.mock.calls.length, alert: alert?.text ?? '' };
  }

  // In the first row, "running" and "retry" do not count as over, so the questions go on until the
  // fourth reply. The last row has neither status nor task, and its address is enough.
  it.each<[string, ReportTask[]]>([
    ['opens once it is made', [begun, { status: 'running' }, { status: 'retry' }, done]],
    ['opens at once where it is ready', [done]],
    ['opens at once where its address alone comes back', [{ report_url }]],
  ])('%s', async (_rule, replies) => {
    expect(await order(replies)).toEqual({ ended: 'ended', opened: 1, alert: '' });
  });

  it.each<[string, ReportTask[], string]>([
    [
      'with errors, though it says that it is completed',
      [begun, { ...done, errors: 'Sem dados' }],
      'Sem dados',
    ],
    ['refused at once', [{ errors: { document_date__lte: ['Data Inválida'] } }], 'Data Inválida'],
    ['that failed without a reason', [begun, { status: 'failed' }], 'Erro ao Imprimir Relatório'],
    ['that was never begun', [{ status: 'pending' }], 'iniciado'],
    ['without a file', [{ status: 'completed' }], 'endereço válido'],
    ['on another host', [{ ...done, report_url: 'https://evil.test/a.pdf' }], 'endereço válido'],
  ])('%s opens nothing, and says why', async (_what, replies, reason) => {
    const { ended, opened, alert } = await order(replies);
    expect({ ended, opened }).toEqual({ ended: 'told', opened: 0 });
    expect(alert).toContain(reason);
  });

  // The service reads the address of the page when it begins and again when the report is ready.
  // The two differ here, so it asks first; `order` answers yes and the report opens.
  it('comes over no other page without being asked for once more', async () => {
    vi.spyOn(Router.prototype, 'url', 'get')
      .mockReturnValueOnce('/pos/reports/sales')
      .mockReturnValue('/pos/sale');
    expect(await order([done])).toEqual({ ended: 'ended', opened: 1, alert: 'Deseja vê-lo agora?' });
  });

  const failed = { status: 'failed', errors: 'Sem dados' };
  // The number is the operator at work after unlocking: 7 is who asked, 8 a colleague.
  it.each<[string, number, ReportTask, object]>([
    ['waits at a locked till for who has asked for it', 7, done, { opened: 1, alert: '' }],
    ['is not shown to a colleague who takes the till over', 8, done, { opened: 0, alert: '' }],
    ['that failed says so to who has asked for it', 7, failed, { opened: 0, alert: 'Sem dados' }],
    ['that failed says nothing to a colleague', 8, failed, { opened: 0, alert: '' }],
  ])('%s', async (_rule, next, end, seen) => {
    // The name changes in both cases, so that the value alone tells the operators apart.
    const work = (value: number) =>
      TestBed.inject(UserRecordStore).activeSalesman.set({ value, text: 'Ana' });
    // The operator changes before the wait ends, so the check that follows it sees the new one.
    const unlock = (resolve: () => void) => {
      work(next);
      resolve();
    };
    const result = await order([begun, end], {}, () =>
      vi
        .spyOn(TestBed.inject(Dialogs), 'unlocked')
        .mockImplementation(() => new Promise((resolve) => setTimeout(unlock, 60_000, resolve))),
    );
    expect(result).toMatchObject(seen);
  });

  // Completed without an address, which would be a failure if the body did not ask for mail.
  it('that only goes out by mail needs no file', async () => {
    const { ended, opened } = await order([begun, { status: 'completed' }], { send_email: true });
    expect({ ended, opened }).toEqual({ ended: 'ended', opened: 0 });
  });
});
