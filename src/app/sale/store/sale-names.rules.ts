import { DocumentNature } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';

/** Sales of this kind are called "Mesa" where tables are billed. */
export interface Billing {
  readonly isPosBillingSystemTables: boolean;
}

export const saleWord = ({ isPosBillingSystemTables }: Billing) =>
  isPosBillingSystemTables ? 'Mesa' : 'Venda';
export const sellerWord = ({ isPosBillingSystemTables }: Billing) =>
  isPosBillingSystemTables ? 'Empregado' : 'Vendedor';

type Named = Pick<
  PosSale,
  'number' | 'table_number' | 'table_description' | 'is_take_away' | 'is_internal_consumption'
>;

/** "Mesa #Esplanada 4": a sale in messages and titles. */
export function getSaleBillingName(sale: Named | null | undefined, billing: Billing): string {
  if (!sale) return `${saleWord(billing)} ?`;
  const word = sale.is_internal_consumption ? 'Consumo' : sale.is_take_away ? 'Take-Away' : saleWord(billing);
  const table = billing.isPosBillingSystemTables && (sale.table_description || sale.table_number);
  return `${word} #${table || sale.number}`;
}

/** The lines of a sale in a message, each in a row of its own. */
export const listOf = (lines: readonly SaleDetail[]): string =>
  lines.map((line) => html`<br />- ${line._base_qty ?? line.base_qty} × ${line.short_description}`).join('');

const TITLES: Partial<Record<DocumentNature, string>> = {
  [DocumentNature.invoice]: 'Venda',
  [DocumentNature.simplified_invoice]: 'Venda',
  [DocumentNature.invoice_receipt]: 'Venda',
  [DocumentNature.purchase_order]: 'Encomenda',
  [DocumentNature.work_sheet]: 'Folha de Obra',
  [DocumentNature.transport_guide]: 'Guia de Transporte',
};

/** What is being finished. */
export function getSaleTitle(sale: PosSale): string {
  const title = TITLES[sale.document_nature];
  if (title) return title;
  if (sale.is_reservation) return 'Reserva';
  return sale.is_internal_consumption ? 'Consumo Interno' : 'Venda';
}
