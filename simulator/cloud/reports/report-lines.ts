import { DateTime } from 'luxon';
import { find, type Company } from '../company.ts';
import { CONSUMPTION, isIssued, isOfType, Nature } from '../documents/documents.ts';
import { moneyText, numberText } from '../money.ts';
import type { StoredCustomer, StoredDocument } from '../tables.ts';
import { groupBy, perPayment, salesFacts, sumOf, type Belongs, type SalesFact } from './sales-facts.ts';
import type { TicketLine } from '../documents/tickets.ts';
import { sessionsOn, tillSummary } from '../session/till-summary.ts';

/** Limits, in days, of the age bands that debts fall into. */
export const DEBT_AGES = [30, 60, 90] as const;

/** What a report is asked about. An empty filter takes everything. */
export interface Question {
  company: Company;
  from: string;
  to: string;
  today: string;
  /** Last day on which an invoice may fall due to be counted. */
  dueUntil: string;
  filters: Partial<
    Record<
      | 'location'
      | 'warehouse'
      | 'payment_term'
      | 'customer'
      | 'product'
      | 'family'
      | 'sub_family'
      | 'salesman'
      | 'code_from'
      | 'code_to',
      string
    >
  >;
}

export interface Report {
  title: string;
  /** None when there is nothing to tell. */
  lines: (question: Question) => TicketLine[];
}

const isWithin = ({ from, to }: Question, date: string): boolean => date >= from && date <= to;

const matches = (filter: string | undefined, value: unknown): boolean =>
  !filter || filter === String(value ?? '');

function isAskedFor(question: Question, document: StoredDocument): boolean {
  const { location, warehouse, payment_term: term, customer, product, salesman } = question.filters;
  return (
    isWithin(question, document.day) &&
    matches(location, document.location) &&
    matches(warehouse, document.warehouse) &&
    matches(term, document.payment_term) &&
    matches(customer, document.party) &&
    (document.details.length
      ? document.details.some(
          (line) => matches(product, line.product) && matches(salesman, line.salesman ?? document.salesman),
        )
      : !product && matches(salesman, document.salesman))
  );
}

export function factsFor(question: Question, belongs?: Belongs): SalesFact[] {
  const { company, filters } = question;
  return salesFacts(company, belongs).filter(({ document, line }) => {
    const product = find(company, 'products', line.product);
    return (
      isAskedFor(question, document) &&
      matches(filters.product, line.product) &&
      matches(filters.family, product?.family) &&
      matches(filters.sub_family, product?.sub_family) &&
      matches(filters.salesman, line.salesman ?? document.salesman)
    );
  });
}

type Grouping = keyof { [K in keyof SalesFact as SalesFact[K] extends string ? K : never]: true };
type Measure = 'total' | 'net' | 'quantity';

const LABELS: Record<Measure, string> = { total: 'TOTAL', net: 'TOTAL s/IVA', quantity: 'QUANTIDADE' };

function sumText(company: Company, facts: readonly SalesFact[], measure: Measure): string {
  const value = sumOf(facts, (fact) => fact[measure]);
  return measure === 'quantity' ? numberText(company, value, 3) : moneyText(company, value);
}

function groups(
  company: Company,
  facts: readonly SalesFact[],
  by: readonly Grouping[],
  measure: Measure,
): TicketLine[] {
  const [grouping, ...deeper] = by;
  if (!grouping) return [];
  return groupBy(facts, (fact) => fact[grouping]).flatMap(([name, members]): TicketLine[] => {
    const amount = sumText(company, members, measure);
    if (deeper.length)
      return [
        (name || 'Outros').toUpperCase(),
        ...groups(company, members, deeper, measure),
        ['', amount],
        '',
      ];
    const isSoldGoods = grouping === 'product' && measure !== 'quantity';
    const quantity = isSoldGoods ? `${sumText(company, members, 'quantity')} x ` : '';
    return [[quantity + (name || 'Outros'), amount]];
  });
}

/** Sales in groups and groups within them, each with its sum. */
export const sales = (
  title: string,
  by: readonly Grouping[],
  measure: Measure = 'total',
  belongs?: Belongs,
  isCounted: (fact: SalesFact) => boolean = () => true,
): Report => ({
  title,
  lines: (question) => {
    const found = factsFor(question, belongs).filter(isCounted);
    if (!found.length) return [];
    const facts = by.includes('payment') ? perPayment(found) : found;
    return [
      ...groups(question.company, facts, by, measure),
      [LABELS[measure], sumText(question.company, facts, measure)],
    ];
  },
});

/** One line a document. */
export const documents = (
  title: string,
  belongs: (document: StoredDocument, question: Question) => boolean,
  amount: (document: StoredDocument) => number = (document) => document.total,
  name: (document: StoredDocument) => string = ({ date, key, party_name, description }) =>
    `${date} ${key} ${party_name || description}`,
): Report => ({
  title,
  lines: (question) => {
    const { company } = question;
    const found = company.tables.documents.filter(
      (document) => isAskedFor(question, document) && belongs(document, question),
    );
    if (!found.length) return [];
    return [
      ...found.map((document): TicketLine => [
        name(document).slice(0, 70),
        moneyText(company, amount(document)),
      ]),
      ['TOTAL', moneyText(company, sumOf(found, amount))],
    ];
  },
});

export const ofNature =
  (...natures: Nature[]) =>
  (document: StoredDocument): boolean =>
    isIssued(document) && natures.includes(document.nature);

const customersOf = ({ company, filters }: Question): StoredCustomer[] =>
  company.tables.customers.filter(
    ({ id, code }) =>
      matches(filters.customer, id) &&
      code >= Number(filters.code_from || 0) &&
      code <= Number(filters.code_to || Infinity),
  );

export const balances = (title: string): Report => ({
  title,
  lines: (question) => {
    const { company } = question;
    const owed = customersOf(question)
      .map((customer) => ({
        name: `${customer.code}: ${customer.customer_name}`,
        due: sumOf(
          company.tables.documents.filter(({ party, day }) => party === customer.id && day <= question.to),
          (document) => document.due,
        ),
      }))
      .filter(({ due }) => due > 0);
    if (!owed.length) return [];
    return [
      ...owed.map(({ name, due }): TicketLine => [name, moneyText(company, due)]),
      [
        'TOTAL',
        moneyText(
          company,
          sumOf(owed, ({ due }) => due),
        ),
      ],
    ];
  },
});

/** What was put into the tills and taken out, and what should be in them. */
export const tillMovements = (title: string): Report => {
  const movements = documents(title, ofNature(Nature.till_in, Nature.till_out), (document) =>
    document.nature === Nature.till_out ? -document.total : document.total,
  );
  return {
    title,
    lines: (question) => {
      const { company, from, to, filters } = question;
      const sessions = sessionsOn(company, from, to, filters.location);
      return sessions.length ? [...movements.lines(question), '', ...tillSummary(company, sessions)] : [];
    },
  };
};

export const stocks = (title: string, isShown: (quantity: number) => boolean): Report => ({
  title,
  lines: ({ company, filters }) =>
    company.tables.products
      .filter(
        ({ id, family, sub_family, do_stock_management }) =>
          do_stock_management &&
          matches(filters.product, id) &&
          matches(filters.family, family) &&
          matches(filters.sub_family, sub_family),
      )
      .map((product) => ({
        product,
        quantity: sumOf(Object.values(product.stock), (quantity) => quantity),
      }))
      .filter(({ quantity }) => isShown(quantity))
      .map(({ product, quantity }) => [
        `${product.code}: ${product.short_description}`,
        numberText(company, quantity, 3),
      ]),
});

export const entities = (title: string): Report => ({
  title,
  lines: (question) =>
    customersOf(question).map((customer) => [
      `${customer.code}: ${customer.customer_name}`.slice(0, 70),
      customer.fiscal_number,
    ]),
});

export const isConsumption: Belongs = (document, company) => isOfType(company, document, CONSUMPTION);

export const yearAndMonth = (year: number, month?: number): [from: string, to: string] => {
  const start = DateTime.fromObject({ year, month: month ?? 1 });
  return [start.toISODate()!, start.endOf(month ? 'month' : 'year').toISODate()!];
};
