/*
 * Runs the reports against one simulated company and checks their lines without comparing them to
 * fixed texts: no missing value may show, three views of the same sales must reach one total, and
 * a choice must change the outcome. The company is shared by the tests, which works because they
 * only read from it.
 */
import { World } from '../world.ts';
import type { Question } from './report-lines.ts';
import { REPORTS } from './reports.ts';
import { TICKET_REPORTS } from './ticket-reports.ts';

const company = new World('127.0.0.2').company('MARE')!;
/**
 * Wide enough to take every day, with no filters, so each test narrows only what it is about.
 */
const everything: Question = {
  company,
  from: '',
  to: '9999',
  today: '2025-03-03',
  dueUntil: '',
  filters: {},
  choices: {},
};

it.each(Object.entries({ ...REPORTS, ...TICKET_REPORTS }))(
  'report %s names and sums what it lists',
  (_name, report) => {
    const text = report.lines(everything).flat().join('\n');
    expect(text).not.toMatch(/NaN|undefined|null|\[object/);
  },
);

it('sells the same to customers, by products and by salesmen', () => {
  const totals = ['customer-sales-summary', 'product-sales-summary', 'product-sales-per-customer'].map(
    (name) => REPORTS[name]!.lines(everything).at(-1),
  );
  // The last line of each report is its total, with the amount in second place; a set of size one
  // means that all three agree.
  expect(new Set(totals.map((total) => total?.[1])).size).toBe(1);
});

it.each([
  ['customer-sales-summary', { order_by: 'total' }],
  ['customer-sales-summary', { party_group: 'private' }],
  ['salesman-sales-per-family', { include_subfamilies: 'true' }],
  ['estimate-status-by-customer', { include_details: 'true' }],
  ['purchase-orders-status-by-customer', { document_sub_status: 'settled' }],
  ['customers-pending-invoices', { include_balance_column: 'true' }],
  ['emited-receipts-rg', { group_customers: 'true' }],
  ['emited-receipts-rg', { show_details: 'true' }],
  ['avail-stck-prods-avrg-price', { show_subtotals: 'true' }],
  ['entities-by-zone-info', { zone: 'Lisboa' }],
])('report %s follows the choice %j', (name, choices) => {
  const linesFor = (choices: Question['choices']) => REPORTS[name]!.lines({ ...everything, choices });
  expect(linesFor(choices)).not.toEqual(linesFor({}));
});
