/*
 * Drives the page of a ticket report through its visible keys, with requests answered by the test
 * and the call to the printer replaced. `setUp` opens report '1004' on 14 March 2025 and gives
 * back a function that waits for the next ticket request. Keys, requests and alerts appear some
 * time after the step that causes them, so the cases wait for them instead of looking once.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { aUserRecord } from '../../../testing/a-user-record';
import { FormsService } from '../../components/forms/forms.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { CompleteFiguresService } from '../../offline/complete-figures.service';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { ReportsTicketsPosDetailsPage } from './reports-tickets-pos-details.page';

/**
 * The beginning of a key's name is enough to find it. The click comes after the wait, so a search
 * that has to be repeated never clicks twice.
 */
const touch = async (text: string) => {
  const key = await vi.waitFor(() => {
    const keys = [...document.querySelectorAll('button')];
    // The key of a row covers its texts, and has none itself.
    const nameOf = (key: Element) => (key.textContent || key.parentElement!.textContent)!.trim();
    // Takes the last match in the document: where a text stands on the page and again in something
    // added after it, the later one is touched.
    const found = keys.findLast((key) => nameOf(key).startsWith(text));
    expect(found, text).toBeDefined();
    return found!;
  });
  key.click();
};

describe('a report on the receipt printer', () => {
  const setUp = () => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClientTesting(),
        { provide: ActivatedRoute, useValue: { snapshot: { params: { tab: '1004' } } } },
      ],
    });
    // Comes before the page is created, because the first parameters take their dates from
    // today's. The request below carries the same '2025-03-14'.
    TestBed.inject(UserRecordStore).replace(aUserRecord({ today_str: '2025-03-14' }));
    TestBed.createComponent(ReportsTicketsPosDetailsPage);
    const http = TestBed.inject(HttpTestingController);
    // `expectOne` throws while no matching request is waiting, and also when there are several, so
    // this repeats until there is exactly one.
    return () => vi.waitFor(() => http.expectOne(({ url }) => url.includes('report-ticket')));
  };

  it('says so when there is nothing to report, on screen as on paper', async () => {
    const sent = setUp();
    const send = vi.spyOn(TestBed.inject(CompleteFiguresService), 'sendFirst');
    const print = vi.spyOn(TestBed.inject(SalePrintsService), 'onSendPrintSale').mockResolvedValue();
    await touch('Imprimir em Talão');
    const onPaper = await sent();
    expect(send, 'what was sold offline goes first').toHaveBeenCalledWith({ alsoActions: true });
    expect(onPaper.request.urlWithParams).toContain('is_html=false');
    expect(onPaper.request.body).toMatchObject({
      report: '1004',
      date_range: '__today__',
      initial_date: '2025-03-14',
      salesman: 0,
      _product: '',
    });
    // Having nothing to report comes in two shapes: an empty array here, and further down an
    // object whose `print_commands` are empty. Both must end in the alert, with nothing sent to
    // the printer.
    onPaper.flush([]);
    const { alerts } = TestBed.inject(LoadersService);
    const nothingFound = () =>
      vi.waitFor(() => expect(alerts.current()?.text).toBe('Não foram encontrados registos.'));
    await nothingFound();
    // Answered so that the next check cannot succeed on the alert of the first try.
    alerts.answer(true);
    await touch('Imprimir em Talão');
    (await sent()).flush({ print_commands: [] });
    await nothingFound();
    alerts.answer(true);
    expect(print).not.toHaveBeenCalled();

    // On screen the same words are expected inside the preview.
    await touch('Pre-Visualizar');
    (await sent()).flush([]);
    await vi.waitFor(() =>
      expect(document.querySelector('component-printable-preview')?.textContent).toContain(
        'Não foram encontrados registos.',
      ),
    );
  });

  it('prints without opening the drawer, where money lies', async () => {
    const sent = setUp();
    const print = vi.spyOn(TestBed.inject(SalePrintsService), 'onSendPrintSale').mockResolvedValue();
    await touch('Imprimir em Talão');
    const reply = { print_commands: ['Vendas: 3'] };
    // The reply must reach the printer as it came, without being rebuilt on the way.
    (await sent()).flush(reply);
    await vi.waitFor(() =>
      expect(print).toHaveBeenCalledExactlyOnceWith('receipt_printer', reply, { noCashDrawer: true }),
    );
  });

  it('takes no period that ends before it begins', async () => {
    setUp();
    const error = vi.spyOn(TestBed.inject(LoadersService), 'handleLoadingMessageError').mockReturnValue();
    const taken: unknown[] = [];
    // Takes the place of the form and tries `confirm` with two dates before it returns one. The
    // period ends on 14 March, so a start on the 15th is refused, while the 14th makes a period of
    // a single day and is taken.
    vi.spyOn(TestBed.inject(FormsService), 'open').mockImplementation(async ({ confirm }) => {
      for (const initial_date of ['2025-03-15', '2025-03-14']) taken.push(confirm?.({ initial_date }));
      return { initial_date: '2025-03-14' };
    });
    await touch('Intervalo de Datas');
    await touch('Intervalo Personalizado');
    await touch('Data Inicial');
    await vi.waitFor(() => expect(taken).toEqual([false, true]));
    // One error for two tries: the date that is taken must not raise any.
    expect(error).toHaveBeenCalledExactlyOnceWith('Data Inválida!', expect.anything(), { rawTitle: true });
  });
});
