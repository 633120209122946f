import { ReportTicketType } from '../../../src/app/core/enums/reports.ts';
import { priceOf } from '../company.ts';
import { INVOICES, Nature, Status } from '../documents/documents.ts';
import { moneyText } from '../money.ts';
import type { StoredDocument } from '../tables.ts';
import { balances, documents, ofNature, sales, type Report } from './report-lines.ts';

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
