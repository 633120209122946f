import { DateTime } from 'luxon';
import { ReportTicketType } from '../../../src/app/core/enums/reports.ts';
import { find, priceOf, type Company } from '../company.ts';
import {
  CONSUMPTION,
  dueDateOf,
  INVOICES,
  isIssued,
  isOfType,
  Nature,
  Status,
} from '../documents/documents.ts';
import { moneyText, numberText } from '../money.ts';
import type { StoredCustomer, StoredDocument } from '../tables.ts';
import { groupBy, salesFacts, sumOf, type Belongs, type SalesFact } from './sales-facts.ts';
import type { TicketLine } from '../documents/tickets.ts';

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
      'location' | 'customer' | 'product' | 'family' | 'sub_family' | 'salesman' | 'code_from' | 'code_to',
      string
    >
  >;
}

export interface Report {
  title: string;
  lines: (question: Question) => TicketLine[];
}

const isWithin = ({ from, to }: Question, date: string): boolean => date >= from && date <= to;

const matches = (filter: string | undefined, value: unknown): boolean =>
  !filter || filter === String(value ?? '');

function isAskedFor(question: Question, document: StoredDocument): boolean {
  const { location, customer } = question.filters;
  return (
    isWithin(question, document.day) &&
    matches(location, document.location) &&
    matches(customer, document.party)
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
const sales = (
  title: string,
  by: readonly Grouping[],
  measure: Measure = 'total',
  belongs?: Belongs,
  isCounted: (fact: SalesFact) => boolean = () => true,
): Report => ({
  title,
  lines: (question) => {
    const facts = factsFor(question, belongs).filter(isCounted);
    return [
      ...groups(question.company, facts, by, measure),
      [LABELS[measure], sumText(question.company, facts, measure)],
    ];
  },
});

/** One line a document. */
const documents = (
  title: string,
  belongs: (document: StoredDocument, question: Question) => boolean,
  amount: (document: StoredDocument) => number = (document) => document.total,
): Report => ({
  title,
  lines: (question) => {
    const { company } = question;
    const found = company.tables.documents.filter(
      (document) => isAskedFor(question, document) && belongs(document, question),
    );
    return [
      ...found.map((document): TicketLine => [
        `${document.date} ${document.key} ${document.party_name || document.description}`.slice(0, 70),
        moneyText(company, amount(document)),
      ]),
      ['TOTAL', moneyText(company, sumOf(found, amount))],
    ];
  },
});

const ofNature =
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

const balances = (title: string): Report => ({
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

const stocks = (title: string, isShown: (quantity: number) => boolean): Report => ({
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

const entities = (title: string): Report => ({
  title,
  lines: (question) =>
    customersOf(question).map((customer) => [
      `${customer.code}: ${customer.customer_name}`.slice(0, 70),
      customer.fiscal_number,
    ]),
});

export const isConsumption: Belongs = (document, company) => isOfType(company, document, CONSUMPTION);
const pending = ofNature(Nature.invoice);
const owed = (document: StoredDocument): number => document.due;

/** The reports on paper, by the name in their address. */
export const REPORTS: Record<string, Report> = {
  'monthly-invoicing-totals': sales('Facturação Mensal', ['month', 'type'], 'net'),
  'product-sales-per-customer': sales('Vendas por Cliente', ['customer', 'product']),
  'discriminated-sales-by-customer': sales('Vendas Discriminadas por Cliente', [
    'customer',
    'day',
    'product',
  ]),
  'customer-sales-summary': sales('Resumo de Vendas por Cliente', ['customer']),
  'product-sales-summary': sales('Resumo de Vendas por Produto', ['product']),
  'estimate-status-by-customer': documents('Orçamentos por Cliente', ofNature(Nature.estimate)),
  'purchase-orders-status-by-customer': documents('Encomendas por Cliente', ofNature(Nature.purchase_order)),
  'sales-vat-map': sales('Mapa de IVA das Vendas', ['type', 'rate'], 'net'),
  'sales-invoices-extract': documents('Extracto de Vendas', ofNature(...INVOICES)),
  'customers-balance-summary': balances('Resumo de Saldos de Clientes'),
  'customers-pending-invoices': documents(
    'Documentos Pendentes de Clientes',
    (document, { company, dueUntil }) =>
      pending(document) && document.due > 0 && (!dueUntil || dueDateOf(company, document) <= dueUntil),
    owed,
  ),
  'customers-monthly-summary': documents(
    'Resumo de Pendentes de Clientes',
    (document) => pending(document) && document.due > 0,
    owed,
  ),
  'customer-pending-invoices-advice': documents(
    'Aviso de Vencimento',
    (document, { company, today }) =>
      pending(document) && document.due > 0 && dueDateOf(company, document) <= today,
    owed,
  ),
  'emited-receipts-rg': documents('Recibos Emitidos', ofNature(Nature.receipt)),
  'salesman-sales-per-month': sales('Vendas Mensais por Vendedor', ['salesman', 'month'], 'net'),
  'salesman-sales-per-family': sales('Vendas por Vendedor e Família', ['salesman', 'family'], 'net'),
  'salesman-internal-consumption': sales(
    'Consumos Internos',
    ['salesman', 'product'],
    'total',
    isConsumption,
  ),
  'stock-exit-product-list': sales('Saídas de Produtos', ['family', 'product'], 'quantity'),
  'avail-stck-prods-avrg-price': stocks('Produtos em Stock', (quantity) => quantity > 0),
  'negative-stck-prods-avrg-price': stocks('Produtos com Stock Negativo', (quantity) => quantity < 0),
  'entities-info': entities('Relatório de Entidades'),
  'entities-by-zone-info': entities('Relatório de Entidades por Zona'),
  'till-movements': documents('Movimentos de Caixa', ofNature(Nature.till_in, Nature.till_out)),
  'daily-till-movements': documents('Movimentos de Caixa do Dia', ofNature(Nature.till_in, Nature.till_out)),
};

const table = (document: StoredDocument): boolean => (document.table?.table_number ?? 0) > 0;

/** The reports for the receipt printer, by their codes. */
export const TICKET_REPORTS: Partial<Record<ReportTicketType, Report>> = {
  [ReportTicketType.sales_per_salesman]: sales('Vendas por Vendedor', ['salesman']),
  [ReportTicketType.sales_annulled]: documents(
    'Documentos Anulados',
    ({ status }) => status === Status.annulled,
  ),
  [ReportTicketType.sales_per_item]: sales('Vendas por Artigo', ['product']),
  [ReportTicketType.sales_list]: documents('Listagem de Vendas', ofNature(...INVOICES)),
  [ReportTicketType.sales_per_payment_method]: sales('Vendas por Método de Pagamento', ['payment']),
  [ReportTicketType.items_list]: {
    title: 'Listagem de Artigos',
    lines: ({ company }) =>
      company.tables.products.map((product) => [
        `${product.code}: ${product.short_description}`,
        moneyText(company, priceOf(product, 1)),
      ]),
  },
  [ReportTicketType.salesmen_items_list]: sales('Artigos por Vendedor', ['salesman', 'product']),
  [ReportTicketType.sales_per_families]: sales('Vendas por Família', ['family', 'subFamily']),
  [ReportTicketType.items_per_terminal]: sales('Artigos por Terminal', ['terminal', 'product']),
  [ReportTicketType.customers_balances]: balances('Resumo de Contas-Correntes'),
  [ReportTicketType.sales_per_nif]: sales('Vendas por NIF', ['taxNumber']),
  [ReportTicketType.emitted_credit_notes]: documents(
    'Notas de Crédito Emitidas',
    ofNature(Nature.credit_note),
  ),
  [ReportTicketType.emitted_receipts]: documents('Recibos Emitidos', ofNature(Nature.receipt)),
  [ReportTicketType.table_consults]: documents('Consultas de Mesa', ofNature(Nature.table_consult)),
  [ReportTicketType.sales_discounts]: sales(
    'Vendas com Desconto',
    ['product'],
    'total',
    undefined,
    ({ document, line }) => line.line_discount1 > 0 || document.global_discount1 > 0,
  ),
  [ReportTicketType.payment_methods_per_zone]: sales('Métodos de Pagamento por Zona', ['zone', 'payment']),
  [ReportTicketType.sales_per_table_list]: documents(
    'Documentos por Mesa',
    (document) => ofNature(...INVOICES)(document) && table(document),
  ),
  [ReportTicketType.sales_per_item_zone]: sales('Artigos por Zona', ['zone', 'product']),
};

export const yearAndMonth = (year: number, month?: number): [from: string, to: string] => {
  const start = DateTime.fromObject({ year, month: month ?? 1 });
  return [start.toISODate()!, start.endOf(month ? 'month' : 'year').toISODate()!];
};
