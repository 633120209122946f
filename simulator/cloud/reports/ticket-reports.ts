/*
 * Maps each report code to a title and a function that turns a question (company, period, filters)
 * into rows of text. The entries are built once when the module loads, but rows are read from the
 * tables only when `lines` is called, so they show the data of that moment. Sales, document and
 * balance reports come from the shared builders and differ by their groupings and conditions; the
 * salesmen's actions and the product list read their tables here. A code without an entry stays
 * undefined, and callers have to handle that.
 */
import { DateTime } from 'luxon';
import { ReportTicketType } from '../../../src/app/core/enums/reports.ts';
import { SyncActionType } from '../../../src/app/core/enums/synchronisation.ts';
import { businessDate } from '../business-date.ts';
import { priceOf } from '../company.ts';
import { INVOICES, isIssued, Nature, Status } from '../documents/documents.ts';
import { moneyText } from '../money.ts';
import type { StoredDocument, StoredLine } from '../tables.ts';
import { balances, documents, ofNature, sales, type Report } from './report-lines.ts';
import { isSale, soldFor } from './sales-facts.ts';

/**
 * A document without a table, or with table number 0, does not count as served at one.
 */
const table = (document: StoredDocument): boolean => (document.table?.table_number ?? 0) > 0;

/** Tills name what was charged with a kitchen message like this. */
const isExtra = ({ short_description }: StoredLine): boolean => short_description.startsWith('+ ');

/** What salesmen did beside selling, as the master stations wrote it down. */
const actions = (title: string, type: SyncActionType): Report => ({
  title,
  // Both ends of the period count, and a filter that is empty or absent lets everything through.
  lines: ({ company, from, to, filters }) => {
    const found = company.tables.salesmen_actions.filter((action) => {
      // The zone tells luxon how to read a time without an offset; left out, it would be taken in
      // the zone of the machine that runs this.
      const at = DateTime.fromSQL(action.value1, { zone: company.timeZone }).toJSDate();
      // The period is compared with the business day, worked out with the company's change of day,
      // and not with the calendar date of the action.
      const day = businessDate(at, company.timeZone, company.config.workday_change_time);
      // The value is a list parted by semicolons, of which the first entry is compared as text:
      // from "7;x" the filter has to equal "7".
      const [salesman] = action.value4.split(';');
      const [product] = action.value5.split(';');
      return (
        action.type === type &&
        day >= from &&
        day <= to &&
        (!filters.salesman || filters.salesman === salesman) &&
        (!filters.product || filters.product === product)
      );
    });
    // The last row counts the actions, so three of them make four rows. Without any there is no
    // total row either, as an empty list is how the ticket route knows that there is nothing to
    // print.
    return found.length ? [...found.map(({ value6 }) => value6), ['TOTAL', String(found.length)]] : [];
  },
});

/** The reports for the receipt printer, by their codes. */
export const TICKET_REPORTS: Partial<Record<ReportTicketType, Report>> = {
  [ReportTicketType.sales_per_salesman]: sales('Vendas por Vendedor', ['salesman']),
  [ReportTicketType.sales_annulled]: documents(
    'Documentos Anulados',
    ({ status }) => status === Status.annulled,
  ),
  [ReportTicketType.sales_per_item]: sales('Vendas por Artigo', ['product']),
  [ReportTicketType.sales_list]: documents(
    'Listagem de Vendas',
    (document) => isIssued(document) && isSale(document),
    soldFor,
  ),
  [ReportTicketType.sales_per_payment_method]: sales('Vendas por Método de Pagamento', ['payment']),
  [ReportTicketType.items_list]: {
    title: 'Listagem de Artigos',
    // Reads the product table instead of the sales, so the period plays no part and products that
    // were never sold are listed too. The filter arrives as text, hence the id is turned into text
    // for the comparison.
    lines: ({ company, filters }) =>
      company.tables.products
        .filter(({ id }) => !filters.product || filters.product === String(id))
        .map((product) => [
          `${product.code}: ${product.short_description}`,
          moneyText(company, priceOf(product, 1)),
        ]),
  },
  [ReportTicketType.extras_list]: sales('Listagem de Extras', ['product'], 'total', undefined, ({ line }) =>
    isExtra(line),
  ),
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
  [ReportTicketType.salesman_cancelled_items]: actions(
    'Artigos Cancelados por Empregado',
    SyncActionType.salesman_canceled_item,
  ),
  [ReportTicketType.salesman_table_transfer]: actions(
    'Transferência de Artigos',
    SyncActionType.salesman_table_change_item,
  ),
  [ReportTicketType.take_away_affluence]: documents(
    'Pedidos Take Away',
    (document) => ofNature(...INVOICES)(document) && document.take_away !== '',
    undefined,
    ({ key, take_away }) => `${take_away} ${key}`,
  ),
  [ReportTicketType.salesman_open_cash_drawer]: actions(
    'Aberturas de Gaveta',
    SyncActionType.salesman_open_cash_drawer,
  ),
};
