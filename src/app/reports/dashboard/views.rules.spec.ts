/*
 * Checks which sections, figures and shortcuts the rules of the dashboard build from the service's
 * records, calling them directly, without a page or a server. The records hold just what a case
 * needs and are cast to their full types, so a rule that starts to read another field finds
 * undefined here. `entriesOf` and `paramsOf` look into the resulting shortcuts by what may be
 * chosen and by the text shown.
 */
import type { MenuContext } from '../../components/menus/menu.rules';
import type {
  AnnualInvoicing,
  CustomerDebts,
  DailyResume,
  MonthlyInvoicing,
  ProductSales,
} from '../../core/records/dashboard.model';
import { dayTills } from './daily-resume.rules';
import { monthProfits, monthTotals, yearProfits } from './invoicing.rules';
import type { Shortcuts } from './shortcuts.rules';
import { customerDebts, productStatistics } from './statistics.rules';

/**
 * The proxy answers whatever right is asked for with a function that gives true, so rights need no
 * listing. Settings are a plain object: one that is not named here is undefined and counts as off.
 */
const MANAGER = {
  rights: new Proxy({}, { get: () => () => true }),
  settings: { isStaff: true, hasFeatureAccounts: true },
} as unknown as MenuContext;

/**
 * Applies the `when` of the entries but not that of the list itself.
 */
const entriesOf = (shortcuts?: Shortcuts) =>
  shortcuts!.entries.filter(({ when }) => !when || when(MANAGER)).map(({ id }) => id);
/**
 * Finds the entry by the text an operator reads. One without an endpoint comes back whole, which
 * is why the ticket below is matched under `print`.
 */
const paramsOf = (shortcuts: Shortcuts | undefined, text: string) => {
  const shortcut = shortcuts!.entries.find((entry) => entry.text === text)!;
  return 'endpoint' in shortcut ? shortcut.params : shortcut;
};

describe('the tills of a day', () => {
  // Closed today but still open yesterday, so a single closing entry is due. 'Norte' is open on
  // both days and gets two.
  const shop = { value: 4, text: 'Baixa', is_open_day: false, is_open_yesterday: true };
  const resume = (...locations: DailyResume['locations']) =>
    ({
      today_str: '2025-03-15',
      yesterday_str: '2025-03-14',
      location_id: 4,
      locations,
      stats: {},
    }) as DailyResume;

  // Two locations give three rows, the last for all together. Its id -1 matches no location, so it
  // has no closing entry although tills are open.
  it('can be closed where they are open, and never all together', () => {
    const { metrics } = dayTills(resume(shop, { ...shop, value: 5, text: 'Norte', is_open_day: true }))[0]!;
    const reports = ['today', 'yesterday', 'today-ticket', 'yesterday-ticket'];
    expect(metrics.map(({ title, shortcuts }) => [title, ...entriesOf(shortcuts)])).toEqual([
      ['Baixa', ...reports, 'close-yesterday'],
      ['Norte', ...reports, 'close-today', 'close-yesterday'],
      ['Totais do Dia', ...reports],
    ]);
    // With two locations the report of a row asks for that row's own id.
    expect(paramsOf(metrics[0]!.shortcuts, 'Relatório de Hoje')).toMatchObject({ location: 4 });
    expect(paramsOf(metrics[2]!.shortcuts, 'Imprimir Ontem em Talão')).toMatchObject({
      print: { location: -1, date: '2025-03-14' },
    });
  });

  // One location leaves just the row of totals, and its report asks for 'all' instead of 4.
  it('stand for the whole company where it has one location', () => {
    const { metrics } = dayTills(resume(shop))[0]!;
    expect(metrics.map(({ title }) => title)).toEqual(['Totais do Dia']);
    expect(paramsOf(metrics[0]!.shortcuts, 'Relatório de Hoje')).toMatchObject({ location: 'all' });
  });
});

// One cent on either side of zero shows that there is no tolerance: 0 alone counts as balanced.
it.each([
  [0.01, 'Saldo Positivo', 'success'],
  [0, 'Saldo a 0', 'dark'],
  [-0.01, 'Saldo Negativo', 'danger'],
])('calls a profit of %d "%s"', (profit, title, color) => {
  const invoicing = { stats: { current_month_profit_amount_raw: profit } } as MonthlyInvoicing;
  expect(monthProfits(invoicing)[0]!.metrics).toEqual([expect.objectContaining({ title, color })]);
});

// In January 2025 the month before must be 12/2024, not 12/2025, although `last_month` is 12
// there. The same month a year ago is 1/2024, and in May the two are 4/2025 and 5/2024.
it.each([
  ['in January', 1, 12, { year: 2024, month: 12 }, { year: 2024, month: 1 }],
  ['in May', 5, 4, { year: 2025, month: 4 }, { year: 2024, month: 5 }],
])('asks for the right months %s', (_when, month, last_month, before, aYearAgo) => {
  const now = { month, last_month, year: 2025, last_year: 2024, months_ids: [], stats: {} };
  const { shortcuts } = yearProfits(now as unknown as AnnualInvoicing)[0]!;
  expect(paramsOf(shortcuts, 'Lucros do Mês Anterior')).toEqual(before);
  expect(paramsOf(shortcuts, 'Lucros do Ano Anterior - Mês Homólogo')).toEqual(aYearAgo);
});

// The first entry is enough to tell the lists apart. Costs lead nowhere, hence the undefined.
it('leads from each figure of the month to its own reports', () => {
  const { metrics } = monthTotals({ locations: [], stats: {} } as unknown as MonthlyInvoicing)[0]!;
  expect(metrics.map(({ title, shortcuts }) => [title, shortcuts?.entries[0]!.text])).toEqual([
    ['Vendas Mês', 'Vendas de Hoje'],
    ['Custos Mês', undefined],
    ['Valor do IVA', 'Mapa IVA de Hoje'],
  ]);
});

// Of 0, 12.5, -3 and 1, the second and the fourth are above zero. They stay #2 and #4 because
// places are counted before the rows are filtered.
it('lists only who owes something, each with his place among all', () => {
  const debtors = [0, 12.5, -3, 1].map((cust_debt_raw, index) => ({
    customer_name: `Cliente ${index}`,
    cust_debt: String(cust_debt_raw),
    cust_debt_raw,
  }));
  const debts = {
    working_balance_value2: 45,
    stats: { top_cust_debtors: debtors },
  } as unknown as CustomerDebts;
  // Nothing may follow the third section, since `top_customers` is missing from these debts.
  const [, , top, ...others] = customerDebts(debts);
  expect(others).toEqual([]);
  expect(top!.metrics.map(({ title }) => title)).toEqual(['#2. Cliente 1', '#4. Cliente 3']);
  // The cloud service knows the limit by its name.
  expect(paramsOf(customerDebts(debts)[0]!.shortcuts, 'Pendentes com Limite: Em 45 Dias')).toEqual({
    due_date_helper: 'working_balance_value2',
  });
});

// No stock at all is marked like a negative one; the third row must be read as 1200 to go
// unmarked.
it.each([
  ['-1,50', 'danger'],
  ['0,00', 'danger'],
  ['1.200,00', undefined],
])('shows a stock of %s as %s', (physical_qty, color) => {
  const product = {
    code: 'A',
    description: 'B',
    product_average_price: '',
    monthly_top_5_products: '3',
    physical_qty,
  };
  const sales = {
    stats: { top_selling_products: [product], top_selling_families: [] },
  } as unknown as ProductSales;
  // Drops the dot and turns the comma into a point: '1.200,00' becomes 1200 and '-1,50' becomes
  // -1.5. `replace` with a text changes the first match alone, which is enough for these numbers.
  const read = (text: string) => Number(text.replace('.', '').replace(',', '.'));
  expect(productStatistics(sales, read)[1]!.metrics[0]!.figures[2]).toMatchObject({
    text: physical_qty,
    ...(color && { color }),
  });
  // The match above says nothing about a colour that should be absent, so the field is compared on
  // its own, with undefined for 1200.
  expect(productStatistics(sales, read)[1]!.metrics[0]!.figures[2]!.color).toBe(color);
});
