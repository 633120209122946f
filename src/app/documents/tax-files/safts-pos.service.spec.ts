/*
 * Tests how a tax file is ordered, polled for and reported, with fake timers and a fake HTTP
 * backend. The form is replaced by a stub that hands over its `post`, so each test submits values
 * by calling `order` and then plays the cloud service through `answer`.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FormsService } from '../../components/forms/forms.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { SaftsPosService } from './safts-pos.service';

describe('a tax file', () => {
  let http: HttpTestingController;
  let order: (values: Record<string, unknown>) => Promise<unknown>;
  let ordered: Promise<true>;

  beforeEach(() => {
    // The waits between questions run on this clock, so a quarter of an hour passes at once.
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideHttpClientTesting()] });
    http = TestBed.inject(HttpTestingController);
    // The stub's promise never settles, so `ordered` can only resolve through the callback that
    // `post` calls once the task has begun.
    vi.spyOn(TestBed.inject(FormsService), 'openServerForm').mockImplementation((form) => {
      order = form.post;
      return new Promise(() => undefined);
    });
    ordered = TestBed.inject(SaftsPosService).openEmitSaftModal();
  });
  afterEach(() => vi.useRealTimers());

  const answer = async (path: string, reply: object) => {
    // Advancing by zero lets pending promises run, so the request is out before it is looked for;
    // the second advance lets the code take in the reply.
    await vi.advanceTimersByTimeAsync(0);
    http.expectOne(({ url }) => url.includes(path)).flush(reply);
    await vi.advanceTimersByTimeAsync(0);
  };

  it('is asked for every two seconds until it is ready', async () => {
    const ready = order({ file_year: 2025 });
    await answer('/emit-saft/', { task_id: 't1' });
    // Already resolved here, though the file has yet to be made.
    await expect(ordered).resolves.toBe(true);
    await answer('/check-saft/t1/?&file_year=2025', { saft_status: 'running' });
    // 1,999 ms bring no question and one more makes the full 2,000 ms.
    await vi.advanceTimersByTimeAsync(1_999);
    http.expectNone(() => true);
    await vi.advanceTimersByTimeAsync(1);
    await answer('/check-saft/t1/', { saft_status: 'completed' });
    await ready;
    expect(TestBed.inject(LoadersService).toast()?.header).toBe('SAF-T(PT) gerado com sucesso!');
  });

  it.each([
    [{ saft_status: 'failed', saft_error_message: 'Falta o NIF da empresa' }, 'Falta o NIF da empresa'],
    [{ saft_status: 'lost' }, ''],
  ])('that could not be made leaves the form open: %j', async (reply, reason) => {
    // Attached before the replies are played, so the rejection finds a handler when it comes. The
    // "lost" reply carries no message, hence the empty reason.
    const refusal = expect(order({})).rejects.toBe(reason);
    await answer('/emit-saft/', { task_id: 't1' });
    await answer('/check-saft/t1/', reply);
    await refusal;
  });

  it('that takes too long gives the till back, and says where the file will be', async () => {
    const given = order({});
    await answer('/emit-saft/', { task_id: 't1' });
    // 15 rounds of 30 questions make 450, the service's limit; at 2 seconds each that is 900
    // seconds.
    for (let minute = 0; minute < 15; minute++)
      for (let question = 0; question < 30; question++) {
        await answer('/check-saft/t1/', { saft_status: 'running' });
        await vi.advanceTimersByTimeAsync(2_000);
      }
    await given;
    expect(TestBed.inject(LoadersService).alerts.current()?.text).toContain('Lista de SAF-T(PT)');
  });

  it.each([
    { email_address: 'ana@mar.test' },
    { email_address: 'ana.mar', confirm_email_address: true },
    { confirm_email_address: true },
  ])('goes to no address that was not confirmed, or is none: %j', async (values) => {
    // The cases fail in turn on the missing confirmation, the malformed address and the empty
    // address list; both refusal texts contain "e-mail".
    await expect(order({ send_saft_by_email: true, ...values })).rejects.toMatch(/e-mail/);
    http.expectNone(() => true);
  });

  it('goes to several people of one field', async () => {
    const email_address = 'ana@mar.test; contas@mar.test';
    const ready = order({ send_saft_by_email: true, confirm_email_address: true, email_address });
    await answer('/emit-saft/', { task_id: 't1' });
    await answer('/check-saft/t1/', { saft_status: 'completed' });
    await ready;
  });
});
