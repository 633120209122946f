/*
 * Drives the report service on a till beside the simulator, from the reports on offer to the body
 * that is posted and the message that follows. The helper make is the path that most tests share:
 * it stubs the pickers, the form and the viewer's download, runs open, then fills a FormState from
 * the captured options and calls confirm as the form would. The tests of rights and of salesmen do
 * without it and look at which reports are offered, the former also at which forms are refused.
 */
import { signal } from '@angular/core';
import { FormState } from '../../components/forms/form-state';
import { FormsService } from '../../components/forms/forms.service';
import { MenusService } from '../../components/menus/menus.service';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { PdfViewerService } from '../../components/screens/pdf-viewer.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { ReportsGroup, ReportType } from '../../core/enums';
import { LoadersService } from '../../core/overlays/loaders.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { CustomersService } from '../../master-data/customers/customers.service';
import { ProductsService } from '../../master-data/products/products.service';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { headingsOf } from './reports.rules';
import { ReportsService } from './reports.service';

const tills = tillsBesideSimulator();

/**
 * Flattens the headings of each group into one list. They are worked out from the till's own menu
 * context, so whatever is merged into the user record has to be merged before this is called.
 */
const offered = (till: Till) =>
  Object.values(ReportsGroup)
    .flatMap((tab) => headingsOf(tab, till.get(MenusService).context))
    .flatMap(({ reports }) => reports);

/** Opens the form for one customer or product and sends it as it stands, but for `change`. */
async function make(till: Till, type: ReportType, { pick = 'one', change = {} } = {}) {
  // Looked up among the offered reports, so a type that this till does not offer makes open fail.
  const report = offered(till).find((candidate) => candidate.type === type)!;
  // With 'all', a picker that asks this question first never reaches the customer or product
  // modal.
  vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockResolvedValue(pick);
  const customer = { id: 2, code: 20, customer_name: 'Hotel' };
  vi.spyOn(till.get(CustomersService), 'showSelectCustomerModal').mockResolvedValue(customer);
  vi.spyOn(till.get(ProductsService), 'openProductsModal').mockResolvedValue({ item: 1 } as never);
  // The rejection ends open as if the operator had left the form, while the spy still keeps the
  // options with which it was opened.
  const open = vi.spyOn(till.get(FormsService), 'open').mockRejectedValue(new Cancelled());
  const ask = vi.spyOn(till.get(ApiRoutesService), 'postReport');
  // On a till that has made a report before, this is the same spy again. The reset forgets its
  // calls, so a report without a file leaves the url undefined and not that of the one before.
  const show = vi.spyOn(till.get(PdfViewerService), 'download').mockReset().mockResolvedValue();
  await till.get(ReportsService).open(report);

  const { fields, sends, confirm } = open.mock.lastCall![0];
  // Stands in for the form on the screen: edit types the changes, and getSentData then gathers the
  // values in the way that sends asks for.
  const state = new FormState(signal(fields), {}, signal({} as never));
  for (const [name, value] of Object.entries(change)) state.edit(name, value);
  const loaders = till.get(LoadersService);
  // A toast left by an earlier report would end the wait below at once.
  loaders.toast.set(null);
  expect(await confirm!(state.getSentData(sends!))).toBe(false);
  // The report is still being made when confirm has returned, so its outcome is awaited as either
  // a toast or an alert.
  await vi.waitFor(() => expect(loaders.toast() ?? till.alert).toBeTruthy());
  // An alert goes before a toast in what is told, so a refused report is known by the text of its
  // alert.
  const refusal = loaders.alerts.current()?.text;
  till.answer();
  return {
    sent: ask.mock.lastCall![2]!,
    hidden: fields.flatMap((section) => section.fields.filter(({ hidden }) => hidden).map(({ id }) => id)),
    url: show.mock.lastCall?.[0],
    told: refusal ?? loaders.toast()?.header,
  };
}

it('has every report made that it offers, from fields that the cloud service knows', async () => {
  const till = await tills.counter();
  // The 21 reports are counted with internal consumption switched on, as are the numbers in the
  // test of rights below.
  till.get(UserRecordStore).merge({ config_system__use_internal_consumption: true });
  const reports = offered(till);
  expect(reports).toHaveLength(21);
  for (const { type, title } of reports) {
    const { hidden, url, told } = await make(till, type);
    // Five characters are enough to know a PDF by its signature. Without a url there is no file,
    // and the notice that no records were found is expected instead.
    const file = url && (await (await fetch(url)).text()).slice(0, 5);
    // The title stands on both sides so that a failure names the report it is about.
    expect([title, told, file]).toEqual(
      file
        ? [title, 'Relatório gerado com sucesso!', '%PDF-']
        : [title, 'Não foram encontrados registos.', undefined],
    );
    // The group of the one customer who was chosen says nothing more.
    expect([title, ...hidden.filter((id) => id !== 'party_group')]).toEqual([title]);
  }
});

/**
 * Two addresses in one text. The body must carry them unsplit, and a list of the same two must be
 * joined to this very text.
 */
const BOTH = 'ana@mar.test, rui@mar.test';
const TWO = { send_email: true, email_address: BOTH };
// Each row holds a name, a report, what make is given and what the body must hold. An expected
// undefined says that the key must not be sent with a value.
it.each<[string, ReportType, object, object]>([
  [
    'lists of one as texts',
    ReportType.customers_monthly_summary,
    {},
    { 'party_id[]': '2', 'year[]': expect.stringMatching(/^\d{4}$/), party_id: undefined, year: undefined },
  ],
  ['one customer as his number', ReportType.customer_sales_summary, {}, { party_id: 2 }],
  [
    'all customers as nobody',
    ReportType.customers_pending_invoices,
    { pick: 'all' },
    { 'party_id[]': undefined },
  ],
  [
    'the code of a customer as first and last',
    ReportType.customers_balance_summary,
    {},
    { code__gte: '20', code__lte: '20' },
  ],
  [
    'everybody who is to get the mail as it was typed',
    ReportType.sales_vat_map,
    { change: TWO },
    { 'email_address[]': BOTH, email_bcc: undefined, 'email_bcc[]': undefined },
  ],
  [
    'both addresses that a customer has',
    ReportType.sales_vat_map,
    { change: { ...TWO, email_address: BOTH.split(', ') } },
    { 'email_address[]': BOTH },
  ],
])('sends %s', async (_what, type, given, expected) => {
  const { sent } = await make(await tills.counter(), type, given);
  // A key expected as undefined has to exist for toMatchObject, so all expected keys are first
  // laid out as undefined and then overwritten by what was sent. In the first row a party_id sent
  // beside party_id[] would fail.
  expect({
    ...Object.fromEntries(Object.keys(expected).map((key) => [key, undefined])),
    ...sent,
  }).toMatchObject(expected);
});

it('mails a report to all, and says so', async () => {
  const { told } = await make(await tills.counter(), ReportType.sales_vat_map, { change: TWO });
  expect(told).toBe('Relatório gerado e enviado com sucesso!');
  // One report gives two mails, one for each address and in the order in which they were typed.
  expect(tills.control.outbox().map(({ to }) => to)).toEqual(['ana@mar.test', 'rui@mar.test']);
});

it('mails just the report that is being read', async () => {
  const till = await tills.counter();
  const { sent } = await make(till, ReportType.sales_vat_map);
  // Runs the callback that the viewer was given. The mail form is opened before anything is
  // awaited, so the last call of the spy is already that form.
  vi.mocked(till.get(PdfViewerService).download).mock.lastCall![2]!();
  const { confirm } = vi.mocked(till.get(FormsService).open).mock.lastCall![0];
  await confirm!({ email_address: 'ana@mar.test' });
  // The mail repeats the body of the report on the screen, with the same period and filters, and
  // differs in just these two keys.
  expect(vi.mocked(till.get(ApiRoutesService).postReport).mock.lastCall![2]).toEqual({
    ...sent,
    send_email: true,
    'email_address[]': 'ana@mar.test',
  });
});

it('tells of a period that ends before it begins', async () => {
  // The start lies a month after the end. The message takes the place of a file, so no url is
  // expected.
  const change = { document_date__gte: '2030-02-01', document_date__lte: '2030-01-01' };
  const { url, told } = await make(await tills.counter(), ReportType.sales_vat_map, { change });
  expect([url, told]).toEqual([undefined, 'A Data Final é anterior à Data Inicial.']);
});

const INVOICING = ReportType.sales_vat_map;
// Without the right of its row a till keeps the given number of the 21 reports. The rights take
// away 8, 5, 2, 3 and 3, which add up to 21 again, so a new report changes the total and the
// number in each row whose right it does not need.
it.each([
  ['sales_invoicing_report_logs', 13, INVOICING],
  ['sales_checking_accounts_report_logs', 16, ReportType.customers_balance_summary],
  ['tables_entities_report_logs', 19, ReportType.entities_info],
  ['sales_management_report_logs', 18, ReportType.salesman_sales_per_month],
  ['stocks_movements_report_logs', 18, ReportType.stock_exit_product_list],
])('neither offers nor makes reports without the right "%s"', async (right, left, missing) => {
  tills.control.startWith({ withoutRights: [right] });
  const till = await tills.counter();
  till.get(UserRecordStore).merge({ config_system__use_internal_consumption: true });
  expect(offered(till)).toHaveLength(left);
  // Leaving a report out of the menu is not enough: asking for its form directly must fail too,
  // with the missing right in the message.
  await expect(till.get(ApiRoutesService).getReport(missing)).rejects.toMatchObject({
    message: expect.stringContaining(right),
  });
});

it('keeps the company’s taxes and turnover from salesmen', async () => {
  const till = await tills.counter();
  till.get(UserRecordStore).merge({ is_salesman: true });
  const types = offered(till).map(({ type }) => type);
  // Shows that the list is not just empty, for an empty one would pass the checks that follow.
  expect(types).toContain(ReportType.product_sales_summary);
  for (const type of [
    INVOICING,
    ReportType.monthly_invoicing_totals,
    ReportType.customer_pending_invoices_advice,
  ])
    expect(types).not.toContain(type);
});
