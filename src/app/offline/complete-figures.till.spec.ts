/*
 * Checks that sales made offline reach the cloud service before figures are asked of it, and that
 * a station which can't send them says that some are missing. The table goes through the screens
 * that ask for figures, with their dialogues stubbed, and reads the order from the simulator's
 * requests. The second group watches the toast instead, first on a station that sends nothing and
 * then on one whose agent is away.
 */
import { FormsService } from '../components/forms/forms.service';
import { ListsService } from '../components/lists/lists.service';
import { PdfViewerService } from '../components/screens/pdf-viewer.service';
import { ReportOutputService } from '../components/screens/report-output.service';
import { Cancelled, dropCancelled } from '../core/cancelled';
import { ConsultDocsType, DocumentNature, ReportsGroup, SyncingStatus } from '../core/enums';
import { MenusService } from '../components/menus/menus.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { Settings } from '../core/session/settings';
import { ConsultDocsService } from '../documents/consult-docs.service';
import { SaftsPosService } from '../documents/tax-files/safts-pos.service';
import { headingsOf } from '../reports/catalogue/reports.rules';
import { ReportsService } from '../reports/catalogue/reports.service';
import { ShortcutsService } from '../reports/dashboard/shortcuts.service';
import { delay } from '../core/utils';
import { TillsPosService } from '../till/tills-pos.service';
import { aLine, aPayment, aSale } from '../../testing/a-sale';
import { preparedSync } from '../../../simulator/tills/start-sync.ts';
import { type Till, tillsBesideSimulator } from '../../../simulator/tills/till.ts';
import { CompleteFiguresService } from './complete-figures.service';
import { SaleOfflineService } from './sale-offline.service';
import { SyncState } from './sync-state';

const tills = tillsBesideSimulator();

beforeEach(() => tills.control.sellOffline());

/**
 * Makes one paid document of 0.8 without the cloud service; until a sync sends it, `waiting`
 * counts it.
 */
const sell = (till: Till) =>
  till.get(SaleOfflineService).generateOfflineSale(
    aSale({
      document_nature: DocumentNature.invoice_receipt,
      details: [aLine({ code: 'CAFE', line_unit_value: 0.8 })],
      payments: [aPayment({ amount_received_currency: 0.8 })],
    }),
  );
/**
 * Read from the agent's own records, not from what a till believes.
 */
const waiting = () => tills.control.station().offlineSales.records.filter(({ synced }) => !synced).length;

/** Confirms the form that opens, as it stands. */
const confirmForm = (till: Till) =>
  vi.spyOn(till.get(FormsService), 'open').mockImplementation(async ({ confirm }) => {
    await confirm!({});
    // Ends the form as if it had been closed, so the caller doesn't go on with a result; the test
    // drops this rejection.
    throw new Cancelled();
  });

// Each row has a name, a part of the path that the figures are asked from, and the way a user gets
// there.
it.each<[string, string, (till: Till) => unknown]>([
  [
    'the summary of a day',
    'sessions/',
    (till) => till.get(TillsPosService).printLocation(till.get(Settings).locationId, '2025-03-31'),
  ],
  [
    'the summary of a day on paper',
    'sessions/',
    (till) => till.get(TillsPosService).printLocationTicket(till.get(Settings).locationId, '2025-03-31'),
  ],
  [
    'the summary of a till',
    'session/',
    (till) => till.get(TillsPosService).printSession(till.get(Settings).appSessionId),
  ],
  [
    'the taxes on sales',
    'sales-vat-map-report',
    (till) => {
      // Has to be in place before the report is opened, since the form is confirmed as soon as it
      // opens.
      confirmForm(till);
      const { context } = till.get(MenusService);
      const reports = headingsOf(ReportsGroup.sales, context).flatMap((heading) => heading.reports);
      return till.get(ReportsService).open(reports.find(({ title }) => title.startsWith('Mapa de IVA'))!);
    },
  ],
  [
    'a report behind a key of the dashboard',
    'sales-vat-map-report',
    (till) => till.get(ShortcutsService).run({ endpoint: 'sales-vat-map-report', params: {} } as never),
  ],
  [
    'the file for the tax authority',
    'emit-saft',
    (till) => {
      vi.spyOn(till.get(FormsService), 'openServerForm').mockImplementation(async ({ post }) => {
        // Calls the form's own `post` at once, as if the year had been filled in and confirmed.
        await post({ file_year: 2025 });
      });
      return till.get(SaftsPosService).openEmitSaftModal();
    },
  ],
])('%s: what was sold offline goes first', async (_what, path, ask) => {
  const till = await tills.reception();
  // The sync is started before the sale, so that there is something to send it when the figures
  // are asked for.
  await preparedSync(till, tills.control).start();
  await sell(till);
  // Answers the choice of output; the preview and the download are stubbed too, so nothing waits
  // for a user.
  vi.spyOn(till.get(ReportOutputService), 'askReportOutput').mockResolvedValue('html');
  vi.spyOn(till.get(ReportOutputService), 'openReportPreview').mockResolvedValue();
  vi.spyOn(till.get(PdfViewerService), 'download').mockResolvedValue();
  // Not awaited, and its failure is dropped: some of these ways end in `Cancelled`, and only the
  // requests count.
  void Promise.resolve(ask(till)).catch(() => undefined);
  const posts = () => tills.control.requests().filter(({ method }) => method === 'POST');
  // The request for the figures has to be the latest POST; sending the sale comes first and may
  // take a while.
  await vi.waitFor(() => expect(posts().at(-1)!.path).toContain(path), 10_000);
  // No sale is left waiting, and the POST right before the figures is the one that sent it. This
  // shows the order, not only that both were made.
  expect([waiting(), posts().at(-2)!.path]).toEqual([0, expect.stringContaining('bulk_sale_sync')]);
});

describe('a station that sends nothing', () => {
  // Undefined while no toast is shown.
  const told = (till: Till) => till.get(LoadersService).toast()?.header;

  it('shows what there is, and says that sales are missing, also where goods are taken back', async () => {
    const terrace = await tills.terrace();
    const figures = terrace.get(CompleteFiguresService);
    await figures.sendFirst();
    // `sendFirst` doesn't wait for its own message, so a toast could still come after it. That
    // none comes can only be seen by giving it time.
    await delay(500);
    expect(told(terrace)).toBeUndefined();

    await sell(terrace);
    // Nor does the till of somebody else lack anything.
    await figures.sendFirst({ session: 'another' });
    await delay(500);
    expect(told(terrace)).toBeUndefined();

    // The figures are handed over although a sale is missing; the message comes beside them and
    // doesn't hold them up.
    await expect(figures.ask(async () => 12)).resolves.toBe(12);
    await vi.waitFor(() => expect(told(terrace)).toBe('Faltam Vendas Offline!'));

    // Without this the last wait would be met by the toast that is still there.
    terrace.get(LoadersService).toast.set(null);
    // Closes the list as soon as it opens, as the test is only about the message.
    vi.spyOn(terrace.get(ListsService), 'pick').mockRejectedValue(new Cancelled());
    await terrace.get(ConsultDocsService).gotoConsultDocs(ConsultDocsType.sales).catch(dropCancelled);
    await vi.waitFor(() => expect(told(terrace)).toBe('Faltam Vendas Offline!'));
  });

  it('says so at once, in its header too, while the master station’s agent is not there', async () => {
    // Sold while the agent still answers, so that a sale is waiting there when it goes away.
    await sell(await tills.terrace());
    tills.control.setMood('off');
    const till = await tills.reception();
    // Not awaited, as the agent is off and the test goes on by watching the status.
    void preparedSync(till, tills.control).start();
    const { status } = till.get(SyncState);
    await vi.waitFor(() => expect(status()).toBe(SyncingStatus.has_warnings), 3000);
    await till.get(CompleteFiguresService).sendFirst();
    // Only 'may be missing': with the agent away, the station can't look up whether there are any.
    await vi.waitFor(() => expect(told(till)).toBe('Podem Faltar Vendas Offline!'));

    tills.control.setMood('awake');
    // Nobody asks for figures again here: once the agent is back, the running sync sends the sale
    // by itself and the warning goes.
    await vi.waitFor(() => expect([waiting(), status()]).toEqual([0, SyncingStatus.running]), 12_000);
  });
});
