/*
 * Checks the reports of a running simulator over HTTP. One server serves the whole file, and each
 * test starts from a reset world, a clock at noon UTC on 15 January 2025 and a fresh token. Sales
 * go in through the same interface from which dashboard, tickets and PDF are then read, so the
 * tests can hold these against each other. The helpers share `simulator` and `token`, so `signIn`
 * has to run before any of them asks for something.
 */
import { Settings } from 'luxon';
import {
  DateRange,
  DocumentNature,
  ReportTicketType,
  SyncActionType,
} from '../../../src/app/core/enums/index.ts';
import type { CustomerRow } from '../../../src/app/core/records/customer.model.ts';
import type { CustomerDebts, DailyResume } from '../../../src/app/core/records/dashboard.model.ts';
import type { ListPage } from '../../../src/app/core/records/list-page.model.ts';
import type { ReportTask } from '../../../src/app/core/records/report.model.ts';
import { startSimulator, type Simulator } from '../../simulator.ts';

let simulator: Simulator;
let token: string;

async function ask<Reply>(path: string, body?: unknown): Promise<Reply> {
  // The body alone decides the method, which is why calls that need a POST but have nothing to say
  // pass an empty object.
  const response = await fetch(`${simulator.url}/v2/${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { authorization: `Token ${token}`, 'content-type': 'application/json' },
    ...(body ? { body: JSON.stringify(body) } : {}),
  });
  const text = await response.text();
  if (!response.ok) throw new Error(text);
  // An empty answer is no valid JSON, so it comes back as the empty text instead of being parsed.
  return (text && JSON.parse(text)) as Reply;
}

/** The company for training has sold nothing yet. */
const signIn = (company = 'FORMACAO'): void => {
  // Later calls of `ask` read this variable when they run, so signing in again switches company
  // for the helpers too.
  token = simulator.control.signIn({ company });
};

beforeAll(async () => {
  // Port 0 lets the system pick a free port, so the address has to be read from `simulator.url`.
  simulator = await startSimulator({ port: 0, agentPort: 0, application: 'none' });
});
afterAll(() => simulator.close());
beforeEach(() => {
  simulator.control.reset('2025-01-15T12:00Z');
  signIn();
});

const COFFEE = { code: 'CAFE', base_qty: 1, line_unit_value: 0.9 };
const CASH = 1;
const CARD = 2;

/**
 * `change` is spread last and replaces whole properties: own `details` take the place of the
 * coffee instead of joining it.
 */
const sell = (change = {}): Promise<unknown> =>
  ask('sale/new/', {
    document_nature: DocumentNature.simplified_invoice,
    details: [COFFEE],
    payments: [{ payment_method: CASH }],
    ...change,
  });

/** The lines of a report ticket, as the screen shows them. */
async function ticket(report: ReportTicketType, change = {}): Promise<string[]> {
  const pieces = await ask<string[]>('report-ticket/?is_html=true', {
    report: String(report),
    date_range: DateRange.today,
    salesman: 0,
    product: 0,
    customer: 0,
    ...change,
  });
  // Only table rows count, which drops the title. The border between two cells has to become a
  // colon before the tags are stripped, or label and amount would run together: `TOTAL` and `0,90
  // €` give `TOTAL: 0,90 €`.
  return pieces
    .filter((piece) => piece.startsWith('<tr'))
    .map((piece) => piece.replace('</td><td', ': <td').replace(/<[^>]*>/g, ''));
}

/** What was sold in a period, as its PDF sums it up. */
async function totalInPdf(period: DateRange): Promise<string | undefined> {
  const { task_id } = await ask<ReportTask>(
    `sales-invoices-extract-report/?document_date_range=${period}`,
    {},
  );
  let task: ReportTask = {};
  // Asks again without a pause until the task has an address or errors; with errors alone there is
  // no file to read, and the result is undefined.
  while (!task.report_url && !task.errors) task = await ask(`report-status/${task_id}/`);
  if (!task.report_url) return undefined;
  const file = await (await fetch(task.report_url)).text();
  // The PDF is searched as plain text, so its total must stand uncompressed in the file. The group
  // takes digits and commas, hence `1,80` without the currency.
  return /TOTAL +([\d,]+)/.exec(file)?.[1];
}

// One zone lies far ahead of UTC and the other far behind it, so a date taken from the machine's
// zone instead of the company's would show up as a wrong day.
describe.each(['Pacific/Auckland', 'America/Los_Angeles'])('a service that runs in %s', (zone) => {
  beforeEach(() => {
    Settings.defaultZone = zone;
  });
  // The default zone belongs to luxon as a whole, so without this the tests further down would run
  // in the last zone set here.
  afterEach(() => {
    Settings.defaultZone = 'system';
  });

  // The times are in UTC, the days are the company's. In January its midnight is 00:00Z, in July
  // it is 23:00Z, so 22:59Z and 23:01Z fall on two days. Where the day changes at 06:00, sales at
  // 23:59 and 00:01 both belong to 31 January, which leaves one day in the list.
  it.each([
    ['in winter', '00:00', '2025-01-14T23:59Z', '2025-01-15T00:01Z', ['2025-01-14', '2025-01-15']],
    ['in summer', '00:00', '2025-07-14T22:59Z', '2025-07-14T23:01Z', ['2025-07-14', '2025-07-15']],
    ['as summer begins', '00:00', '2025-03-30T22:59Z', '2025-03-30T23:01Z', ['2025-03-30', '2025-03-31']],
    ['as summer ends', '00:00', '2025-10-26T23:59Z', '2025-10-27T00:01Z', ['2025-10-26', '2025-10-27']],
    ['in a bar that closes late', '06:00', '2025-01-31T23:59Z', '2025-02-01T00:01Z', ['2025-01-31']],
  ])('puts the sales around midnight on their own days %s', async (_night, changes, before, after, days) => {
    simulator.control.startWith({
      now: before,
      company: 'FORMACAO',
      config: { workday_change_time: changes },
    });
    signIn();
    await sell();
    simulator.control.moveClock(after);
    signIn();
    await sell();

    const { stats, today_str } = await ask<DailyResume>('dashboard/daily-resume/');
    expect(today_str).toBe(days.at(-1));
    // Two coffees on the same working day make 2 * 0.90 = 1.80 and leave yesterday at zero;
    // otherwise each day has one.
    const sold = days.length === 1 ? ['1,80 €', '0,00 €'] : ['0,90 €', '0,90 €'];
    expect([stats.daily_cash_sales_company, stats.yesterday_cash_sales_company]).toEqual(sold);
    const onTicket = (date_range: DateRange) => ticket(ReportTicketType.sales_list, { date_range });
    expect((await onTicket(DateRange.today)).at(-1)).toBe(`TOTAL: ${sold[0]}`);
    // A day without sales has no rows at all on the ticket, not a total of zero, so its last row
    // is undefined.
    expect((await onTicket(DateRange.yesterday)).at(-1)).toBe(
      days.length === 1 ? undefined : 'TOTAL: 0,90 €',
    );
    expect([await totalInPdf(DateRange.today), await totalInPdf(DateRange.yesterday)]).toEqual(
      days.length === 1 ? ['1,80', undefined] : ['0,90', '0,90'],
    );
  });
});

it('puts a dish that was paid half in cash, half by card under both, to the cent', async () => {
  // The lines come to 0.90 + 1.80 + 1.30 = 4.00, and 2.01 + 1.99 pays just that. Neither payment
  // is an exact half, so careless rounding of the shares per line would show as a cent too many or
  // too few.
  await sell({
    details: [COFFEE, { ...COFFEE, base_qty: 2 }, { code: 'PNATA', base_qty: 1, line_unit_value: 1.3 }],
    payments: [
      { payment_method: CASH, amount_received_currency: 2.01 },
      { payment_method: CARD, amount_received_currency: 1.99 },
    ],
  });
  expect(await ticket(ReportTicketType.sales_per_payment_method)).toEqual([
    'Dinheiro: 2,01 €',
    'Multibanco: 1,99 €',
    'TOTAL: 4,00 €',
  ]);
});

it('owes the same on the dashboard, in the list of customers and on the ticket', async () => {
  signIn('MARE');
  // An invoice without payments, so that customer 2 has something to owe.
  await sell({ document_nature: DocumentNature.invoice, party_id: 2, payments: [] });
  const { stats } = await ask<CustomerDebts>('dashboard/top-cust-debtors/');
  const debtors = stats.top_cust_debtors!;
  const { results } = await ask<ListPage<CustomerRow>>('customers/?limit=1000');
  const debts = results.filter(({ current_balance }) => current_balance);
  // The dashboard fills its list with customers who owe nothing, so these go before counting. It
  // stops at ten names, so the count can agree only while no more than ten customers have a debt.
  expect(debtors.filter((debtor) => debtor.cust_debt_raw)).toHaveLength(debts.length);
  for (const { customer_name, cust_debt_raw } of debtors)
    expect(results.find((row) => row.customer_name === customer_name)?.current_balance).toBe(cust_debt_raw);
  expect((await ticket(ReportTicketType.customers_balances)).at(-1)).toBe(`TOTAL: ${stats.total_cust_debt}`);
});

it('tells what was charged extra, fetched, taken back, moved and opened', async () => {
  const action = (guid: string, type: SyncActionType, value6: string) => ({
    guid,
    type,
    value1: '2025-01-15 11:30:00',
    value4: '2;1',
    value5: '',
    value6,
  });
  await sell({ details: [COFFEE, { ...COFFEE, code: 'XOVO', short_description: '+ Ovo' }] });
  await sell({ is_take_away: true, take_away_name: 'Rosa', take_away_hour: '13:00' });
  const records = [
    action('a', SyncActionType.salesman_canceled_item, 'Café cancelado'),
    action('b', SyncActionType.salesman_table_change_item, 'Café transferido'),
    action('c', SyncActionType.salesman_open_cash_drawer, 'Gaveta aberta'),
  ];
  await ask('rest/bulk_data_sync/', { company: 'FORMACAO', records });

  expect(await ticket(ReportTicketType.extras_list)).toEqual(['1 x XOVO: + Ovo: 0,90 €', 'TOTAL: 0,90 €']);
  expect(await ticket(ReportTicketType.take_away_affluence)).toEqual([
    expect.stringMatching(/^13:00 Rosa .*: 0,90 €$/),
    'TOTAL: 0,90 €',
  ]);
  expect(await ticket(ReportTicketType.salesman_cancelled_items)).toEqual(['Café cancelado', 'TOTAL: 1']);
  expect(await ticket(ReportTicketType.salesman_table_transfer)).toEqual(['Café transferido', 'TOTAL: 1']);
  expect(await ticket(ReportTicketType.salesman_open_cash_drawer)).toEqual(['Gaveta aberta', 'TOTAL: 1']);
  // No action is left for salesman 3, and then even the row with the total is missing.
  expect(await ticket(ReportTicketType.salesman_open_cash_drawer, { salesman: 3 })).toEqual([]);
});

it('sums a day up by tills, or by what each ticket of the restaurant brought', async () => {
  await sell();
  await sell({ details: [{ ...COFFEE, base_qty: 2 }] });
  const print = async (query: string) =>
    (await ask<{ printable: string[] }>(`sessions/-1/print/?is_html=true${query}`, {})).printable.join('');
  expect(await print('')).toMatch(/TOTAL EM CAIXA.*2,70 €/);
  // Tickets of 0.90 and 1.80 make 2.70, and 2.70 / 2 gives the average of 1.35.
  expect(await print('&is_rest_resume=true')).toMatch(/Balcão: 2 Tickets.*Média por Ticket.*1,35 €/);
});
