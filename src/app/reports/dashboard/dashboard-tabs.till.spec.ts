/*
 * Tries the dashboard's tabs on tills beside a simulator: sources are asked through the till's
 * services, segments are drawn from the replies, and the shortcuts in them are gathered, compared
 * or run. Rights are withheld through `tills.control` before the till that is to lack them is
 * made. What was sold is worked out from the simulator's own tables, so that those figures are not
 * checked against themselves.
 */
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till';
import type { MenuContext } from '../../components/menus/menu.rules';
import { MenusService } from '../../components/menus/menus.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { DateRange, DocumentNature } from '../../core/enums';
import { RendersService } from '../../core/formats/renders.service';
import { TillClosingService } from '../../till/till-closing.service';
import { DASHBOARD_TABS } from './dashboard-tabs';
import type { FiguresSection } from './figures.rules';
import { locationDay, type Shortcut, vatReports } from './shortcuts.rules';
import { ShortcutsService } from './shortcuts.service';

const tills = tillsBesideSimulator();

/** What may be asked for from these sections, and from the dialogs that they lead to. */
const shortcutsOf = (sections: readonly FiguresSection[], context: MenuContext): Shortcut[] =>
  sections
    .flatMap(({ shortcuts, metrics }) => [shortcuts, ...metrics.map((metric) => metric.shortcuts)])
    .flatMap((shortcuts) => (shortcuts?.when(context) ? shortcuts.entries : []))
    .filter(({ when }) => !when || when(context))
    .flatMap((entry) => ('show' in entry ? shortcutsOf(entry.show.sections, context) : [entry]));

/**
 * Draws the segments of these tabs one after the other. It asks again even where two segments
 * share a source, and passes over each segment's `when`, so a segment that the page would hide is
 * drawn too.
 */
async function segmentsOf(till: Till, tabs = DASHBOARD_TABS) {
  const drawn: { value: string; sections: FiguresSection[] }[] = [];
  for (const { value, source, draw } of tabs.flatMap(({ segments }) => segments)) {
    // The draw functions take different types of reply, and only `never` fits the parameter of
    // them all.
    const reply = (await source.ask(till.get(ApiRoutesService))) as never;
    const read = (text: string) => till.get(RendersService).getFloat(text);
    drawn.push({ value, sections: draw(reply, till.get(MenusService).context, read) });
  }
  return drawn;
}
/**
 * Holds only what this till's rights and settings allow. An entry that opens a dialog is replaced
 * by the entries found inside it.
 */
const offeredBy = async (till: Till) =>
  (await segmentsOf(till)).flatMap(({ sections }) => shortcutsOf(sections, till.get(MenusService).context));

// Runs once for each tab: first its segments are drawn, then the reports found in them are ordered
// and followed to their end.
it.each(DASHBOARD_TABS)(
  '$title shows figures everywhere, and reports that the cloud service makes',
  async (tab) => {
    const till = await tills.counter();
    const [api, renders] = [till.get(ApiRoutesService), till.get(RendersService)];
    const { context } = till.get(MenusService);
    expect(tab.when(context)).toBe(true);

    // Keyed by the whole shortcut as JSON, so a report that several segments offer with the same
    // parameters is made once.
    const reports = new Map<string, Shortcut>();
    for (const { source, when, draw } of tab.segments) {
      const reply = (await source.ask(api)) as never;
      // A segment without a condition counts as shown. One with a condition gets the reply just
      // received, as Por Loja needs to see more than one location in it.
      expect(when?.(context, reply) ?? true).toBe(true);
      const sections = draw(reply, context, (text) => renders.getFloat(text));
      const figures = sections.flatMap(({ metrics }) => metrics.flatMap((metric) => metric.figures));
      expect(figures).not.toHaveLength(0);
      // Finds texts without a single digit, such as the blank one that `reader` gives for a name
      // missing from the reply.
      expect(figures.filter(({ text }) => !/\d/.test(text))).toEqual([]);
      for (const shortcut of shortcutsOf(sections, context)) reports.set(JSON.stringify(shortcut), shortcut);
    }
    for (const shortcut of reports.values()) {
      // Entries without an endpoint, such as those that print or close a day, are not run here.
      if (!('endpoint' in shortcut)) continue;
      const { task_id } = await api.postReport(shortcut.endpoint, shortcut.params);
      // `waitFor` calls again as long as its callback throws, so the failing expectation on
      // 'running' is what keeps the polling going. What comes out is the task's errors if it has
      // any, otherwise its final status.
      const end = await vi.waitFor(async () => {
        const task = await api.getReportStatus(task_id!);
        expect(task.status).not.toBe('running');
        return task.errors ?? task.status;
      });
      // There may be nothing to report, which the operator reads.
      expect(['completed', 'Não foram encontrados registos.'], shortcut.text).toContain(end);
    }
  },
);

// Each row withholds one right and lists the tabs that remain. As the conditions build on each
// other, the three rows leave none, one and three of the five tabs.
it.each([
  ['_DASHBOARD_MAIN', []],
  ['_DASHBOARD_SALES', ['Resumo Diário']],
  ['_SALES_INVOICING', ['Resumo Diário', 'Estatísticas de Clientes', 'Estatísticas de Produtos']],
])('offers without %s what the cloud service answers, and nothing else', async (right, titles) => {
  tills.control.change({ withoutRights: [right] });
  const till = await tills.counter();
  const { context } = till.get(MenusService);
  // Asks for the first segment of each tab. A refusal becomes false instead of ending the test,
  // and `Promise.all` keeps the order, so `answered[index]` below belongs to the tab at that
  // index.
  const answered = await Promise.all(
    DASHBOARD_TABS.map(({ segments }) =>
      segments[0]!.source.ask(till.get(ApiRoutesService)).then(
        () => true,
        () => false,
      ),
    ),
  );
  // The tabs on offer and the tabs answered are held against the same list, so a condition here
  // that differs from the cloud service's own shows up.
  expect(DASHBOARD_TABS.filter(({ when }) => when(context)).map(({ title }) => title)).toEqual(titles);
  expect(DASHBOARD_TABS.filter((_tab, index) => answered[index]).map(({ title }) => title)).toEqual(titles);
});

// Each row pairs a right with one act that depends on it: the endpoint of a report or, for
// `close`, the key of the entry that closes a day.
it.each([
  ['sales_invoicing_report_logs', 'sales-vat-map-report'],
  ['sales_invoicing_report_logs', 'monthly-invoicing-totals-report'],
  ['sales_management_report_logs', 'salesman-sales-per-month-report'],
  ['sales_checking_accounts_report_logs', 'customers-pending-invoices-report'],
  ['stocks_movements_report_logs', 'stock-exit-product-list-report'],
  ['pos_close_day', 'close'],
])('takes %s to be offered "%s"', async (right, act) => {
  // Makes a new till at each call, so the second call sees the changed rights. An entry without an
  // endpoint is named by its last key: with the keys `id`, `text` and `close` it gives 'close', so
  // that key has to come last.
  const acts = async () =>
    (await offeredBy(await tills.counter())).map((entry) =>
      'endpoint' in entry ? entry.endpoint : Object.keys(entry).at(-1),
    );
  // Shows first that the act is offered at all; otherwise its absence below would prove nothing
  // about the right.
  expect(await acts()).toContain(act);
  tills.control.change({ withoutRights: [right] });
  expect(await acts()).not.toContain(act);
});

it('has who finds his way to reports without the right choose nothing', async () => {
  tills.control.change({ withoutRights: ['sales_invoicing_report_logs'] });
  const till = await tills.counter();
  // The shortcuts are handed over directly and not by way of a drawn section, so it is `choose`
  // itself that has to refuse.
  await expect(till.get(ShortcutsService).choose(vatReports)).rejects.toBeInstanceOf(Cancelled);
});

/**
 * The space after 7, 15 and 30 ends the number, so that 'Últimos 7 ' does not match a longer
 * number beginning with 7.
 */
const PERIODS: readonly [words: RegExp, range: DateRange][] = [
  [/Hoje/, DateRange.today],
  [/Ontem/, DateRange.yesterday],
  [/Últimos 7 /, DateRange.last_7_days],
  [/Últimos 15 /, DateRange.last_15_days],
  [/Últimos 30 /, DateRange.last_30_days],
  [/Mês Corrente/, DateRange.current_month],
  [/Mês Anterior/, DateRange.last_month],
  [/Trimestre Corrente/, DateRange.current_quarter],
  [/Trimestre Anterior/, DateRange.last_quarter],
  [/Ano Corrente/, DateRange.current_year],
  [/Ano Anterior/, DateRange.last_year],
];

it('asks for the period that each text names', async () => {
  const till = await tills.counter();
  const { today_str, yesterday_str } = await till.get(ApiRoutesService).getDailyResume();
  const days: Partial<Record<DateRange, string>> = {
    [DateRange.today]: today_str,
    [DateRange.yesterday]: yesterday_str,
  };
  for (const entry of await offeredBy(till)) {
    // Undefined where the text names no period. That fails below only if the entry carries a day
    // or a range all the same.
    const named = PERIODS.find(([words]) => words.test(entry.text))?.[1];
    const day = 'print' in entry ? entry.print.date : 'close' in entry ? entry.close.date : undefined;
    // Reports carry their period under one of two names. An entry without an endpoint or
    // parameters gets an empty object, and so has no range to check.
    const params = ('endpoint' in entry && entry.params) || {};
    const range = params['document_date_range'] ?? params['movement_range'];
    // The text stands on both sides so that a failure tells which entry it was.
    if (day) expect([entry.text, day]).toEqual([entry.text, days[named!]]);
    if (range) expect([entry.text, range]).toEqual([entry.text, named]);
  }
});

it('shows of each day what was sold on it, in cash and on credit', async () => {
  const till = await tills.counter();
  // The first tab is enough: both segments read below belong to it.
  const segments = await segmentsOf(till, DASHBOARD_TABS.slice(0, 1));
  // Gives the numbers behind a row and not its texts, the current one first.
  const row = (segment: string, title: string) =>
    segments
      .find(({ value }) => value === segment)!
      .sections.flatMap(({ metrics }) => metrics)
      .find((metric) => metric.title === title)!
      .figures.map(({ value }) => value);
  const { sessions, tables } = tills.control.world.company('MARE')!;
  // Counts back from the simulator's last session and not from the machine's clock. A day has
  // 86,400,000 milliseconds, and the first ten characters of the ISO text are the date.
  const daysAgo = (days: number) =>
    new Date(Date.parse(sessions.at(-1)!.date) - days * 86_400_000).toISOString().slice(0, 10);
  const sold = (days: number, ...natures: DocumentNature[]) => {
    const found = tables.documents.filter(
      ({ day, nature }) => day === daysAgo(days) && natures.includes(nature),
    );
    // Adds up in hundredths and rounds at the end, to be rid of binary fractions: 0.1 and 0.2
    // become 10 + 20 = 30 and then 0.3, where plain addition gives 0.30000000000000004.
    return Math.round(found.reduce((sum, { total }) => sum + total * 100, 0)) / 100;
  };
  const paid = [DocumentNature.simplified_invoice, DocumentNature.invoice_receipt];
  const credit = DocumentNature.invoice;
  expect(row('totals', 'Vendas a Pronto')).toEqual([sold(0, ...paid), sold(1, ...paid)]);
  expect(row('totals', 'Vendas a Crédito')).toEqual([sold(0, credit), sold(1, credit)]);
  // Sunday comes first because `getUTCDay` gives 0 for it. A date without a time is read as UTC,
  // so the UTC weekday is right in any time zone.
  const weekday = ['Domingo', 'Segunda', 'Terça', 'Quarta', 'Quinta', 'Sexta', 'Sábado'];
  // The row of a weekday holds that day of this week and of the two weeks before, with cash and
  // credit together.
  expect(row('weekly_sales', weekday[new Date(daysAgo(0)).getUTCDay()]!)).toEqual(
    [0, 7, 14].map((days) => sold(days, credit, ...paid)),
  );
});

it('closes no day here while sales are open, however the cloud service writes its date', async () => {
  const till = await tills.counter();
  // Stands for open sales, without any having to be made at the till.
  vi.spyOn(till.get(TillClosingService), 'canCloseTills').mockResolvedValue(false);
  const resume = await till.get(ApiRoutesService).getDailyResume();
  // The reply is the simulator's except for `today_str`, which is put in a form with slashes and
  // the day first.
  const { entries } = locationDay({ ...resume, today_str: '28/12/2026' }, resume.location_id);
  // Not awaited, as `run` may not end before its alert is answered, and the alert is what is
  // looked for below. The catch takes up a later rejection.
  void till
    .get(ShortcutsService)
    .run(entries.find(({ id }) => id === 'close-today')!)
    .catch(dropCancelled);
  await vi.waitFor(() => expect(till.alert).toBe('Existem Vendas Abertas!'));
});
