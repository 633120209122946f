/*
 * Answers the dashboard's requests with figures worked out from sales, documents, customers and
 * tills. The handlers take the company's working day, derive their periods from it, filter the
 * facts or documents for each period and pass named figures to `stats`, which writes them as text
 * and as number. The names are put together from period, place or month and have to match the keys
 * of the record types, since the screen finds a figure by its name. No state is kept here between
 * requests.
 */
import { DateTime } from 'luxon';
import type { Call, Routes } from '../call.ts';
import { DashboardItem } from '../../../src/app/core/enums/dashboard.ts';
import type {
  AnnualInvoicing,
  CustomerDebts,
  DailyResume,
  DebtAge,
  MonthlyInvoicing,
  ProductSales,
  WeeklyResume,
} from '../../../src/app/core/records/dashboard.model.ts';
import { find, type Company } from '../company.ts';
import { dueDateOf, isIssued, Nature } from '../documents/documents.ts';
import { moneyText, quantityText, round } from '../money.ts';
import type { StoredDocument } from '../tables.ts';
import { debtOf } from '../catalogue/customers.ts';
import { stockOf } from '../catalogue/products.ts';
import { DEBT_AGES } from './report-lines.ts';
import { groupBy, salesFacts, sumOf, type SalesFact } from './sales-facts.ts';
import { today } from '../session/till-sessions.ts';
import { moneyInTills, sessionsOn } from '../session/till-summary.ts';

/**
 * The `_raw` keys are shut out, so a handler can name only the text key and leaves the number
 * beside it to `stats`. A misspelt name fails to compile.
 */
type Figure<Stats> = [name: Exclude<keyof Stats, `${string}_raw`> & string, value: number];

/** Figures go out twice: as text, and with `_raw` as number. */
function stats<Stats>(
  company: Company,
  figures: readonly Figure<Stats>[],
  text: (value: number) => string = (value) => moneyText(company, value),
): Stats {
  // The figure `daily_receipts_company` of 2.7 becomes that key with the text and
  // `daily_receipts_company_raw` with 2.7. The cast hides missing figures from the compiler: a key
  // that no handler supplies is simply absent from the answer.
  return Object.fromEntries(
    figures.flatMap(([name, value]) => [
      [name, text(value)],
      [`${name}_raw`, value],
    ]),
  ) as Stats;
}

/**
 * Starts from the company's working day, which after midnight may still be the date before, and
 * not from the machine's clock. Read without a zone it is a local midnight, so steps by days,
 * weeks and months stay on whole dates. The locale gives the month and weekday names their
 * language.
 */
const dayOf = ({ world, company }: Call): DateTime =>
  DateTime.fromISO(today(world, company), { locale: 'pt' });
/**
 * luxon returns null for an invalid date; the empty text then matches no day.
 */
const iso = (date: DateTime): string => date.toISODate() ?? '';
const capitalized = (text: string): string => text.replace(/^./, (letter) => letter.toUpperCase());
const monthLabel = (date: DateTime): string => capitalized(date.toFormat('LLLL'));
/** "segunda-feira" is "Segunda" to everybody who works there. */
const dayLabel = (date: DateTime): string => capitalized(date.toFormat('cccc').replace('-feira', ''));
const totalOf = (facts: readonly SalesFact[]): number => sumOf(facts, (fact) => fact.total);

function dailyResume(call: Call): DailyResume {
  const { company, location } = call;
  const facts = salesFacts(company);
  const days = { daily: iso(dayOf(call)), yesterday: iso(dayOf(call).minus({ days: 1 })) };
  const sessionsOf = (date: string, location?: number) => sessionsOn(company, date, date, location);
  // Called without a location for the company's figure, and with an id for the figure of each
  // location.
  const inTill = (date: string, location?: number): number =>
    moneyInTills(company, sessionsOf(date, location));
  const figures = (['daily', 'yesterday'] as const).flatMap((name): Figure<DailyResume['stats']>[] => {
    const date = days[name];
    const ofDay = facts.filter((fact) => fact.day === date);
    // Receipts come from the documents themselves, not from the sales facts, and count only when
    // issued. They stay a figure of their own and are added to neither kind of sale.
    const receipts = company.tables.documents.filter(
      (document) => isIssued(document) && document.nature === Nature.receipt && document.day === date,
    );
    // `is_paid_on_close` alone parts the day's sales, so the first two figures together are its
    // whole turnover: 0.90 paid at once and 1.80 on credit stand for 2.70 sold.
    return [
      [`${name}_cash_sales_company`, totalOf(ofDay.filter(({ document }) => document.is_paid_on_close))],
      [`${name}_credit_sales_company`, totalOf(ofDay.filter(({ document }) => !document.is_paid_on_close))],
      [`${name}_receipts_company`, sumOf(receipts, (receipt) => receipt.total)],
      [`${name}_till_amount_company`, inTill(date)],
      ...company.locations.map(({ id }): Figure<DailyResume['stats']> => [
        `${name}_till_amount_location_${id}`,
        inTill(date, id),
      ]),
    ];
  });
  return {
    today_str: days.daily,
    yesterday_str: days.yesterday,
    location_id: location.id,
    locations: company.locations.map(({ id, name }) => ({
      value: id,
      text: name,
      is_open_day: sessionsOf(days.daily, id).some(({ isOpen }) => isOpen),
      is_open_yesterday: sessionsOf(days.yesterday, id).some(({ isOpen }) => isOpen),
    })),
    stats: stats(company, figures),
  };
}

function weeklyResume(call: Call): WeeklyResume {
  const { company } = call;
  const facts = salesFacts(company);
  // Weeks start on Monday in luxon: from Wednesday 15 January 2025 this gives the 13th.
  const monday = dayOf(call).startOf('week');
  const days = [1, 2, 3, 4, 5, 6, 7];
  const weeks = ['current_week', 'last_week', 'last_2weeks'] as const;
  // The position in `weeks` says how many weeks to go back, so the order of that list matters.
  // With Monday 13 January 2025, `last_2weeks` at index 2 starts on 30 December 2024.
  const figures = weeks.flatMap((week, weeksAgo): Figure<WeeklyResume['stats']>[] => {
    const name = `${week}_daily_company_sales` as const;
    const perDay = days.map((day) => {
      const date = iso(monday.minus({ weeks: weeksAgo }).plus({ days: day - 1 }));
      return totalOf(facts.filter((fact) => fact.day === date));
    });
    // The week's figure is summed from its seven days, so it cannot differ from what they show.
    return [
      [name, sumOf(perDay, (value) => value)],
      ...days.map((day, index): Figure<WeeklyResume['stats']> => [`${name}_day_${day}`, perDay[index] ?? 0]),
    ];
  });
  return {
    days,
    days_label: Object.fromEntries(days.map((day) => [day, dayLabel(monday.plus({ days: day - 1 }))])),
    stats: stats(company, figures),
  };
}

/** Sales, cost, tax and profit of some lines, all without tax. */
const invoicing = (facts: readonly SalesFact[]) => {
  const net = sumOf(facts, (fact) => fact.net);
  const cost = sumOf(facts, (fact) => fact.cost);
  // Rounded again after the subtraction, since binary fractions leave a tail: 0.3 - 0.1 gives
  // 0.19999999999999998.
  return { net, cost, tax: sumOf(facts, (fact) => fact.tax), profit: round(net - cost) };
};

function monthlyInvoicing(call: Call): MonthlyInvoicing {
  const { company } = call;
  const day = dayOf(call);
  // luxon shortens the day where the month is too short: 31 March goes back to 28 or 29 February,
  // so no month is skipped.
  const lastMonth = day.minus({ months: 1 });
  const facts = salesFacts(company);
  const months = { current_month: day, last_month: lastMonth };
  const figures = (['current_month', 'last_month'] as const).flatMap((name) => {
    const date = months[name];
    // The year is part of the comparison, so January 2025 does not pick up sales of January 2024.
    const ofMonth = facts.filter((fact) => fact.month === date.toFormat('yyyy-MM'));
    // Builds the same four figures for one group of facts: an empty suffix names the company's,
    // `_id_2` those of location 2.
    const own = (
      suffix: '' | `_id_${number}`,
      some: readonly SalesFact[],
    ): Figure<MonthlyInvoicing['stats']>[] => {
      const { net, cost, tax, profit } = invoicing(some);
      return [
        [`${name}_total_amount${suffix}`, net],
        [`${name}_cost_total_amount${suffix}`, cost],
        [`${name}_total_vat_amount${suffix}`, tax],
        [`${name}_profit_amount${suffix}`, profit],
      ];
    };
    return [
      ...own('', ofMonth),
      ...company.locations.flatMap(({ id }) =>
        own(
          `_id_${id}`,
          ofMonth.filter(({ document }) => document.location === id),
        ),
      ),
    ];
  });
  return {
    month_label: monthLabel(day),
    month: day.month,
    last_month: lastMonth.month,
    year: day.year,
    last_year: day.year - 1,
    locations: company.locations.map(({ id, name }) => ({ value: id, text: name })),
    stats: stats(company, figures),
  };
}

function annualInvoicing(call: Call): AnnualInvoicing {
  const { company } = call;
  const day = dayOf(call);
  const facts = salesFacts(company);
  const months = Array.from({ length: 12 }, (_, index) => index + 1);
  // `period` is the beginning of a month's text: `2025` takes the whole year, `2025-03` just
  // March. The net comes back apart from the other figures because its name is formed differently,
  // `invoicing_total` for a year and `invoicing_3` for a month.
  const own = (year: '' | 'last_year_', suffix: '' | `_${number}`, period: string) => {
    const { net, tax, profit } = invoicing(facts.filter(({ month }) => month.startsWith(period)));
    const figures: Figure<AnnualInvoicing['stats']>[] = [
      [`invoicing_${year}total_vat_amount${suffix}`, tax],
      [`invoicing_${year}total_profit_amount${suffix}`, profit],
    ];
    return { net, figures };
  };
  const ofYear = (name: '' | 'last_year_', year: number): Figure<AnnualInvoicing['stats']>[] => {
    const all = own(name, '', String(year));
    return [
      [`invoicing_${name}total`, all.net],
      ...all.figures,
      ...months.flatMap((month): Figure<AnnualInvoicing['stats']>[] => {
        // The padding is needed for the comparison by beginning: `2025-1` would match October to
        // December and miss January, which is `2025-01`.
        const { net, figures } = own(name, `_${month}`, `${year}-${String(month).padStart(2, '0')}`);
        return [[`invoicing_${name}${month}`, net], ...figures];
      }),
    ];
  };
  // The month labels join the figures only after `stats` has run, because they are plain text and
  // have no number to go with them.
  return {
    year: day.year,
    last_year: day.year - 1,
    month: day.month,
    last_month: day.minus({ months: 1 }).month,
    months_ids: months,
    stats: {
      ...stats<AnnualInvoicing['stats']>(company, [
        ...ofYear('', day.year),
        ...ofYear('last_year_', day.year - 1),
      ]),
      ...Object.fromEntries(
        months.map((month) => [`${month}_label`, monthLabel(day.set({ day: 1, month }))]),
      ),
    },
  };
}

function topDebtors(call: Call): CustomerDebts {
  const { company } = call;
  const day = dayOf(call);
  // Cancelled or settled documents must not count as debt: a document has to be issued and still
  // have something due.
  const owed = company.tables.documents.filter((document) => isIssued(document) && document.due > 0);
  const due = (documents: readonly StoredDocument[]): number => sumOf(documents, (document) => document.due);
  /** Positive once the day of payment has passed. */
  const age = (document: StoredDocument): number =>
    day.diff(DateTime.fromISO(dueDateOf(company, document)), 'days').days;
  // Limits in days. They have to rise from band to band and meet without a gap, or a debt would be
  // counted twice or not at all.
  const bands: [name: DebtAge, from: number, to: number][] = [
    ['to_value1', 0, DEBT_AGES[0]],
    ['from_value1_to_value2', DEBT_AGES[0], DEBT_AGES[1]],
    ['from_value2_to_value3', DEBT_AGES[1], DEBT_AGES[2]],
    ['from_value3', DEBT_AGES[2], Infinity],
  ];
  // A document due on the 10th has the age 5 on the 15th and belongs to the debts; one due on the
  // 20th has -5 and is still to receive. The borders mirror each other: a debt on a limit falls in
  // the lower band, an amount to receive in the upper one. What is due today has age 0 and counts
  // as to receive, so nothing appears on both sides.
  const figures = bands.flatMap(([name, from, to]): Figure<CustomerDebts['stats']>[] => [
    [`balance_debt_${name}`, due(owed.filter((document) => age(document) > from && age(document) <= to))],
    [
      `balance_to_receive_${name}`,
      due(owed.filter((document) => -age(document) >= from && -age(document) < to)),
    ],
  ]);
  // `map` makes a new array, so sorting leaves the customers table in its own order. Customers
  // without debt are not removed and fill up the ten places when few owe anything.
  const debtors = company.tables.customers
    .map((customer) => ({
      customer_name: customer.customer_name,
      cust_debt_raw: debtOf(company, customer),
    }))
    .sort((a, b) => b.cust_debt_raw - a.cust_debt_raw)
    .slice(0, 10);
  return {
    month_label: monthLabel(day),
    working_balance_value1: DEBT_AGES[0],
    working_balance_value2: DEBT_AGES[1],
    working_balance_value3: DEBT_AGES[2],
    stats: {
      ...stats<CustomerDebts['stats']>(company, [['total_cust_debt', due(owed)], ...figures]),
      top_cust_debtors: debtors.map((debtor) => ({
        ...debtor,
        cust_debt: moneyText(company, debtor.cust_debt_raw),
      })),
    },
  };
}

function topProducts(call: Call): ProductSales {
  const { company } = call;
  const day = dayOf(call);
  const facts = salesFacts(company);
  const ofMonth = (date: DateTime) => facts.filter(({ month }) => month === date.toFormat('yyyy-MM'));
  const quantityOf = (some: readonly SalesFact[]): number => sumOf(some, (fact) => fact.quantity);
  // The average is weighted by quantity: 2 pieces for 1.80 and 1 for 1.20 give 3.00 / 3 = 1.00.
  // Without any quantity it divides by 1, which avoids NaN for an empty month.
  const price = (some: readonly SalesFact[]): number => round(totalOf(some) / (quantityOf(some) || 1));
  const pieces = (value: number): string => quantityText(company, value);
  const [current, last] = [ofMonth(day), ofMonth(day.minus({ months: 1 }))];
  // Ranks the groups of the current month by quantity and not by turnover, so many cheap pieces
  // stand above a few dear ones.
  const best = (name: (fact: SalesFact) => string, count: number): [string, SalesFact[]][] =>
    groupBy(current, name)
      .sort(([, a], [, b]) => quantityOf(b) - quantityOf(a))
      .slice(0, count);
  // Two calls of `stats`, because quantities need `pieces` as their text while prices keep the
  // default of money.
  return {
    month_label: monthLabel(day),
    stats: {
      ...stats<ProductSales['stats']>(
        company,
        [
          ['monthly_products_sold', quantityOf(current)],
          ['last_month_products_sold', quantityOf(last)],
        ],
        pieces,
      ),
      ...stats<Partial<ProductSales['stats']>>(company, [
        ['monthly_products_average_price', price(current)],
        ['last_month_products_average_price', price(last)],
      ]),
      top_selling_products: best(({ line }) => String(line.product), 10).map(([id, sold]) => {
        // The key of the group is the product's id as text. The row has to exist for each product
        // sold, since its fields are read without a check.
        const product = find(company, 'products', id)!;
        return {
          code: product.code,
          description: product.description,
          product_average_price: moneyText(company, price(sold)),
          monthly_top_5_products: pieces(quantityOf(sold)),
          physical_qty: pieces(stockOf(product)),
        };
      }),
      top_selling_families: best(({ family }) => family, 5).map(([description, sold]) => ({
        description,
        monthly_top_5_families: pieces(quantityOf(sold)),
      })),
    },
  };
}

/**
 * The monthly and the annual figures share one address and differ by `mode`; a missing or unknown
 * mode gives the monthly ones.
 */
export const dashboardRoutes: Routes = {
  'GET dashboard/daily-resume': dailyResume,
  'GET dashboard/weekly-resume': weeklyResume,
  'GET dashboard/monthly-invoicing': (call) =>
    call.query.get('mode') === DashboardItem.annual_invoicing
      ? annualInvoicing(call)
      : monthlyInvoicing(call),
  'GET dashboard/top-selling-products': topProducts,
  'GET dashboard/top-cust-debtors': topDebtors,
};
