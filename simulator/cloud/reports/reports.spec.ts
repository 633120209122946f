import { World } from '../world.ts';
import type { Question } from './report-lines.ts';
import { REPORTS } from './reports.ts';
import { TICKET_REPORTS } from './ticket-reports.ts';

const company = new World('127.0.0.2').company('MARE')!;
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
  expect(new Set(totals.map((total) => total?.[1])).size).toBe(1);
});
