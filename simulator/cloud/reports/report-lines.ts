/*
 * Builds the printable lines of reports: functions such as sales, documents and stocks take a
 * title and settings and return a Report, whose lines function runs later, once for each Question.
 * Sales and tax reports draw on factsFor, which filters facts about single document lines, while
 * the others filter the company's stored tables directly. What is found is grouped, ranked and
 * summed as numbers, and turned into text only at the end. An empty list means that nothing was
 * found. Nothing is kept between questions, and sorting works on fresh arrays, so the stored
 * tables keep their order.
 */
import { DateTime } from 'luxon';
import { find, priceOf, type Company } from '../company.ts';
import { CONSUMPTION, isIssued, isOfType, Nature } from '../documents/documents.ts';
import { moneyText, quantityText, round } from '../money.ts';
import type { StoredCustomer, StoredDocument } from '../tables.ts';
import { COST, groupBy, perPayment, salesFacts, sumOf, type Belongs, type SalesFact } from './sales-facts.ts';
import type { TicketLine } from '../documents/tickets.ts';
import { sessionsOn, tillSummary } from '../session/till-summary.ts';

/** Limits, in days, of the age bands that debts fall into. */
export const DEBT_AGES = [30, 60, 90] as const;

/** What a report is asked about. An empty filter takes everything. */
export interface Question {
  company: Company;
  /**
   * Both ends count and are compared as text, so days must be written year first. An empty start
   * lets every day through, but an empty end would shut them all out; an open end needs a high
   * text such as '9999'.
   */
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
  /** All that the form has sent, for what only some reports know. A tick is 'true' or 'false'. */
  choices: Readonly<Partial<Record<string, string>>>;
}

export interface Report {
  title: string;
  /** None when there is nothing to tell. */
  lines: (question: Question) => TicketLine[];
}

const isWithin = ({ from, to }: Question, date: string): boolean => date >= from && date <= to;

/**
 * Compares as text, so a numeric id 7 fits the filter '7'. A missing value counts as '' and
 * therefore fits no filter that is set.
 */
const matches = (filter: string | undefined, value: unknown): boolean =>
  !filter || filter === String(value ?? '');

/** Firms and public bodies have tax numbers of their own kind. All of them are customers. */
function isInGroup({ choices }: Question, customer: StoredCustomer | undefined): boolean {
  // An empty party_group falls through to entity_group. Any group other than 'companies' selects
  // those who are not companies: under 'private', a number starting with 2 gives false === false
  // and is kept, as is a customer without a number.
  const group = choices.party_group || choices.entity_group;
  const isCompany = /^[5A-Z]/.test(customer?.fiscal_number ?? '');
  return (
    (!group || (group === 'companies') === isCompany) &&
    matches(choices.zone, customer?.city) &&
    choices.party_class !== 'supplier'
  );
}

/** What was ordered or estimated is settled by the document that was made from it. */
function isInState({ company, choices }: Question, { id }: StoredDocument): boolean {
  // An explicit state wins over the tick; with neither, documents in both states pass. Any state
  // but 'settled' is taken as pending.
  const state = choices.document_sub_status || (isTicked(choices, 'show_only_pending_products') && 'pending');
  // A function, so that the search through all documents runs only when a state was asked for.
  // Only an issued follower settles a document.
  const isSettled = () => company.tables.documents.some((other) => isIssued(other) && other.origin === id);
  return !state || (state === 'settled') === isSettled();
}

/**
 * Only the exact text 'true' counts, so a choice that was not sent is the same as an unticked one.
 */
const isTicked = (choices: Question['choices'], name: string): boolean => choices[name] === 'true';

/** The largest first, where that was chosen. */
const ranked = <Row>({ choices }: Question, rows: readonly Row[], amount: (row: Row) => number): Row[] =>
  choices.order_by === 'total' ? [...rows].sort((a, b) => amount(b) - amount(a)) : [...rows];

/**
 * Judges a document as a whole. Product and salesman must fit on the same line, and a salesman
 * named on the line goes before the document's own. A document without lines is judged by its own
 * salesman, and drops out as soon as a product is asked for.
 */
function isAskedFor(question: Question, document: StoredDocument): boolean {
  const { location, warehouse, payment_term: term, customer, product, salesman } = question.filters;
  return (
    isWithin(question, document.day) &&
    matches(location, document.location) &&
    matches(warehouse, document.warehouse) &&
    matches(term, document.payment_term) &&
    matches(customer, document.party) &&
    isInGroup(question, find(question.company, 'customers', document.party)) &&
    isInState(question, document) &&
    (document.details.length
      ? document.details.some(
          (line) => matches(product, line.product) && matches(salesman, line.salesman ?? document.salesman),
        )
      : !product && matches(salesman, document.salesman))
  );
}

/**
 * isAskedFor lets a document in as soon as one line fits, so product and salesman are tested again
 * on each line: an invoice for coffee and tea, asked about coffee, passes whole but yields only
 * the coffee. Families are tested only here. Credit notes stay in unless the choice is exactly
 * 'false', so leaving it out includes them.
 */
export function factsFor(question: Question, belongs?: Belongs): SalesFact[] {
  const { company, filters } = question;
  return salesFacts(company, belongs).filter(({ document, line }) => {
    const product = find(company, 'products', line.product);
    return (
      isAskedFor(question, document) &&
      (document.nature !== Nature.credit_note || question.choices.include_credit_notes !== 'false') &&
      matches(filters.product, line.product) &&
      matches(filters.family, product?.family) &&
      matches(filters.sub_family, product?.sub_family) &&
      matches(filters.salesman, line.salesman ?? document.salesman)
    );
  });
}

/**
 * Keeps only the keys of a fact that hold text, since a grouping's value is printed as the name of
 * its group.
 */
type Grouping = keyof { [K in keyof SalesFact as SalesFact[K] extends string ? K : never]: true };
type Measure = 'total' | 'net' | 'tax' | 'quantity';

/**
 * The tax has no label, and sales takes its measure from these keys, so it cannot be asked for the
 * tax alone.
 */
const LABELS: Record<Exclude<Measure, 'tax'>, string> = {
  total: 'TOTAL',
  net: 'TOTAL s/IVA',
  quantity: 'QUANTIDADE',
};

function sumText(company: Company, facts: readonly SalesFact[], measure: Measure): string {
  const value = sumOf(facts, (fact) => fact[measure]);
  return measure === 'quantity' ? quantityText(company, value) : moneyText(company, value);
}

/**
 * Each call uses up the first grouping and hands the rest to the next call. With ['customer',
 * 'product'], each customer becomes a heading, followed by one line for each product, the
 * customer's sum under an empty name and a blank line. Only the last grouping gives plain lines.
 */
function groups(
  question: Question,
  facts: readonly SalesFact[],
  by: readonly Grouping[],
  measure: Measure,
): TicketLine[] {
  const { company } = question;
  const [grouping, ...deeper] = by;
  if (!grouping) return [];
  const found = groupBy(facts, (fact) => fact[grouping]);
  // Ranks by the same measure that is printed, so the order agrees with the amounts shown at each
  // level.
  const worth = ([, members]: (typeof found)[number]) => sumOf(members, (fact) => fact[measure]);
  return ranked(question, found, worth).flatMap(([name, members]): TicketLine[] => {
    const amount = sumText(company, members, measure);
    if (deeper.length)
      return [
        (name || 'Outros').toUpperCase(),
        ...groups(question, members, deeper, measure),
        ['', amount],
        '',
      ];
    // Products measured in money also tell how many were sold, as in '3 x Tea'. Where the measure
    // is the quantity, the amount already says so.
    const isSoldGoods = grouping === 'product' && measure !== 'quantity';
    const quantity = isSoldGoods ? `${sumText(company, members, 'quantity')} x ` : '';
    return [[quantity + (name || 'Outros'), amount]];
  });
}

/** Sales in groups and groups within them, each with its sum. */
export const sales = (
  title: string,
  by: readonly Grouping[],
  measure: keyof typeof LABELS = 'total',
  belongs?: Belongs,
  isCounted: (fact: SalesFact) => boolean = () => true,
): Report => ({
  title,
  lines: (question) => {
    // Counting comes before perPayment, so isCounted sees whole facts and not their shares by
    // payment.
    const found = factsFor(question, belongs).filter(isCounted);
    if (!found.length) return [];
    // The groups and the closing total must use these same facts, or the sums would not add up to
    // the total.
    const facts = by.includes('payment') ? perPayment(found) : found;
    // Sub-families become the deepest level: ['salesman', 'family'] turns into ['salesman',
    // 'family', 'subFamily'], and each family changes from a line into a heading with its own sum.
    const all = isTicked(question.choices, 'include_subfamilies') ? [...by, 'subFamily' as const] : by;
    return [
      ...groups(question, facts, all, measure),
      [LABELS[measure], sumText(question.company, facts, measure)],
    ];
  },
});

/**
 * Each text is filled up to 14 characters from the left, so 'Total' gets nine spaces. Longer texts
 * are not cut and push the following columns to the right. Headings go through here too, to stand
 * above their amounts.
 */
const inColumns = (...texts: string[]): string => texts.map((text) => text.padStart(14)).join('');

/** Of each rate what was taxed, the tax and both together: for each kind of document, and for all. */
export const taxes = (title: string): Report => ({
  title,
  lines: (question) => {
    const facts = factsFor(question);
    if (!facts.length) return [];
    const row = (name: string, some: readonly SalesFact[]): TicketLine => [
      name,
      inColumns(
        ...(['net', 'tax', 'total'] as const).map((measure) => sumText(question.company, some, measure)),
      ),
    ];
    // Used for the facts of one type of document and again for all of them, so the closing block
    // gathers each rate across the types.
    const rates = (some: readonly SalesFact[]) =>
      groupBy(some, (fact) => fact.rate).map(([rate, own]) => row(rate, own));
    return [
      ['', inColumns('Incidência', 'Imposto', 'Total')],
      ...groupBy(facts, (fact) => fact.type).flatMap(([type, own]): TicketLine[] => [
        type.toUpperCase(),
        ...rates(own),
        row('', own),
        '',
      ]),
      'TODOS OS DOCUMENTOS',
      ...rates(facts),
      row('TOTAL', facts),
    ];
  },
});

/** What stands below a document: its lines, or the invoice that a receipt is for. */
function detailsOf({ company, choices }: Question, document: StoredDocument): TicketLine[] {
  // When both choices are ticked, the document's own lines win and its origin is not looked up.
  if (isTicked(choices, 'include_details'))
    return document.details.map(
      (line) => `    ${quantityText(company, line.base_qty)} x ${line.short_description}`,
    );
  const invoice = isTicked(choices, 'show_details') && find(company, 'documents', document.origin);
  return invoice ? [`    Liquida ${invoice.key}`] : [];
}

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
    // With this column, the document's total stands before the amount that the report is about,
    // such as what is still due. The sums below cover only that amount.
    const hasBalance = isTicked(question.choices, 'include_balance_column');
    const text = (value: number) => moneyText(company, value);
    // Ranking happens inside this list, so with grouped customers it orders the documents of each
    // customer and not the customers themselves.
    const list = (some: readonly StoredDocument[]) =>
      ranked(question, some, amount).flatMap((document): TicketLine[] => [
        [
          name(document).slice(0, 60),
          hasBalance ? inColumns(text(document.total), text(amount(document))) : text(amount(document)),
        ],
        ...detailsOf(question, document),
      ]);
    return [
      ...(isTicked(question.choices, 'group_customers')
        ? groupBy(found, ({ party_name }) => party_name).flatMap(([customer, own]): TicketLine[] => [
            customer.toUpperCase(),
            ...list(own),
            ['', text(sumOf(own, amount))],
            '',
          ])
        : list(found)),
      ['TOTAL', text(sumOf(found, amount))],
    ];
  },
});

/**
 * Returns a test to be handed to documents. A document that is not issued fails it, whatever its
 * nature.
 */
export const ofNature =
  (...natures: Nature[]) =>
  (document: StoredDocument): boolean =>
    isIssued(document) && natures.includes(document.nature);

/**
 * Both ends of the code range count; an empty start becomes 0 and an empty end Infinity. The
 * result is a new array, which callers may sort.
 */
function customersOf(question: Question): StoredCustomer[] {
  const { company, filters } = question;
  return company.tables.customers.filter(
    (customer) =>
      matches(filters.customer, customer.id) &&
      customer.code >= Number(filters.code_from || 0) &&
      customer.code <= Number(filters.code_to || Infinity) &&
      isInGroup(question, customer),
  );
}

export const balances = (title: string): Report => ({
  title,
  lines: (question) => {
    const { company } = question;
    // The start date plays no part: a debt from before it is still owed, so all documents up to
    // the end date are summed. Customers whose sum is zero or below are left out, and out of the
    // total too.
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
      ...ranked(question, owed, ({ due }) => due).map(({ name, due }): TicketLine => [
        name,
        moneyText(company, due),
      ]),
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
  // Built once and asked again for each question. Money taken out counts as negative, so 50 put in
  // and 20 taken out give a total of 30.
  const movements = documents(title, ofNature(Nature.till_in, Nature.till_out), (document) =>
    document.nature === Nature.till_out ? -document.total : document.total,
  );
  return {
    title,
    lines: (question) => {
      const { company, from, to, filters } = question;
      const sessions = sessionsOn(company, from, to, filters.location);
      // The sessions decide whether there is a report. A session without movements still gets its
      // summary, and movements without a session in the period are not shown.
      return sessions.length ? [...movements.lines(question), '', ...tillSummary(company, sessions)] : [];
    },
  };
};

/** What is on the shelves, and what it has cost. */
export const stocks = (title: string, isShown: (quantity: number) => boolean): Report => ({
  title,
  lines: (question) => {
    const { company, filters, choices } = question;
    const found = company.tables.products
      .filter(
        ({ id, family, sub_family, do_stock_management }) =>
          do_stock_management &&
          matches(filters.product, id) &&
          matches(filters.family, family) &&
          matches(filters.sub_family, sub_family),
      )
      .map((product) => {
        // Adds up the quantities of all the product's stock entries. The dates of the question
        // play no part.
        const quantity = sumOf(Object.values(product.stock), (quantity) => quantity);
        // An empty, zero or unreadable price line falls back to 1.
        const price = priceOf(product, Number(choices.price_line) || 1);
        // Rounded for each product, so the total is the sum of the costs as printed. A negative
        // quantity gives a negative cost.
        return { product, quantity, cost: round(quantity * price * COST) };
      })
      .filter(({ quantity }) => isShown(quantity));
    if (!found.length) return [];
    type Row = (typeof found)[number];
    const costs = (rows: readonly Row[]) =>
      moneyText(
        company,
        sumOf(rows, ({ cost }) => cost),
      );
    const list = (rows: readonly Row[]) =>
      ranked(question, rows, ({ cost }) => cost).map((row): TicketLine => [
        `${row.product.code}: ${row.product.short_description}`,
        inColumns(quantityText(company, row.quantity), costs([row])),
      ]);
    // Products whose family is not found share the empty name and stand together under a blank
    // heading.
    const familyOf = ({ product }: Row) => find(company, 'families', product.family)?.description ?? '';
    return [
      ...(isTicked(choices, 'show_subtotals')
        ? groupBy(found, familyOf).flatMap(([family, own]): TicketLine[] => [
            family.toUpperCase(),
            ...list(own),
            ['', costs(own)],
            '',
          ])
        : list(found)),
      ['TOTAL', costs(found)],
    ];
  },
});

export const entities = (title: string): Report => ({
  title,
  // Names are sorted by Portuguese rules, so that accented letters stand beside their plain ones;
  // otherwise the stored order is kept.
  lines: (question) =>
    (question.choices.order_by === 'name'
      ? customersOf(question).sort((a, b) => a.customer_name.localeCompare(b.customer_name, 'pt'))
      : customersOf(question)
    ).map((customer) => [`${customer.code}: ${customer.customer_name}`.slice(0, 70), customer.fiscal_number]),
});

/**
 * Serves both to choose the facts of a report and to check a single document before it is deleted.
 */
export const isConsumption: Belongs = (document, company) => isOfType(company, document, CONSUMPTION);

/**
 * Gives the first and last day, both included: 2024 and 2 give '2024-02-01' and '2024-02-29', and
 * 2024 alone gives '2024-01-01' and '2024-12-31'. Months count from 1.
 */
export const yearAndMonth = (year: number, month?: number): [from: string, to: string] => {
  const start = DateTime.fromObject({ year, month: month ?? 1 });
  return [start.toISODate()!, start.endOf(month ? 'month' : 'year').toISODate()!];
};
