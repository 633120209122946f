/*
 * Sets up the reports by name, each from a builder in report-lines with its title, groupings or
 * tests. Nothing is read at this point: the company's data is reached only when lines is called
 * with a question. The names also form the addresses of the routes and the file names of the PDFs,
 * so renaming one changes both. Reports that share a builder and settings, such as the two on the
 * tills, differ only in title and in the question they are asked.
 */
import { dueDateOf, isIssued, Nature } from '../documents/documents.ts';
import type { StoredDocument } from '../tables.ts';
import {
  balances,
  documents,
  entities,
  isConsumption,
  ofNature,
  sales,
  stocks,
  taxes,
  tillMovements,
  type Report,
} from './report-lines.ts';
import { isSale, soldFor } from './sales-facts.ts';

/**
 * Says only that a document is an issued invoice. Whether something is still due is tested beside
 * it in each report, as due > 0.
 */
const pending = ofNature(Nature.invoice);
/**
 * Given as the amount of a report, it makes an invoice of 100 with 40 left to pay count as 40 in
 * its line, in the ranking and in the total.
 */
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
  'sales-vat-map': taxes('Mapa de IVA das Vendas'),
  'sales-invoices-extract': documents(
    'Extracto de Vendas',
    (document) => isIssued(document) && isSale(document),
    soldFor,
  ),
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
  'till-movements': tillMovements('Movimentos de Caixa'),
  'daily-till-movements': tillMovements('Movimentos de Caixa do Dia'),
};
