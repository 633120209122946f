import { DocumentNature } from '../../core/enums';
import type { SalePayload } from '../../core/records/sale-payload.model';
import type { PosSale } from '../../core/records/sale.model';
import { isSameId } from '../../core/utils/values.rules';
import type { ProductLookup } from '../../sale/lines/extra-products.rules';
import { withIdentity } from '../../sale/lines/line-identity.rules';
import { getSaleData } from '../../sale/document/payload.rules';
import type { SaleSettings } from '../../sale/sale-settings.model';
import { copySale } from '../../sale/sale.rules';
import type { PrintOptions } from '../../core/records/print-options.model';

/** The customer reads his bill on the waiter's device: nothing may change until he has answered. */
export function hasDigitalTableConsult({ digital_table_consult_id: id }: PosSale): boolean {
  return typeof id === 'string' && id.startsWith('$') ? true : Number(id) > 0;
}

/** The first sale whose bill this terminal's customer is looking at. */
export function getDigitalTableConsultInProgress(
  sales: readonly PosSale[],
  terminalId: number,
): PosSale | null {
  const isOurs = (sale: PosSale) => isSameId(sale.digital_table_consult_by_terminal_id, terminalId);
  return sales.find((sale) => hasDigitalTableConsult(sale) && isOurs(sale)) ?? null;
}

export const NO_DIGITAL_CONSULT = {
  digital_table_consult_id: null,
  digital_table_consult_by_terminal_id: null,
  digital_table_consult_by_terminal_name: null,
  digital_table_consult_status: null,
  digital_table_consult_payment_method: null,
  _digital_table_consult_payment_method: null,
  digital_table_consult_customer_nif: null,
  digital_table_consult_customer_id: null,
  digital_table_consult_customer_fiscal_country: null,
  digital_table_consult_customer_name: null,
} satisfies Partial<PosSale>;

/** The bill to look at: a document of its own, beside the sale that stays open. */
export const billOf = (sale: PosSale, guid: string, settings: SaleSettings): PosSale =>
  copySale({ ...sale, payments: [] }, settings, { guid, nature: DocumentNature.table_consult });

/** As the cloud service is asked for it. */
export function tableConsult(
  bill: PosSale,
  print: PrintOptions,
  settings: SaleSettings,
  products: ProductLookup,
): SalePayload {
  const payload = getSaleData(bill, { finalize: true, print }, settings, products);
  return {
    ...payload,
    document_nature: DocumentNature.table_consult,
    print_copies: 1,
    ...(!payload.table_number && { footer_text: `Nº da Mesa: ${bill.number || '--'}` }),
  };
}

export interface TableConsult {
  /** The document's id or, of one that was made offline, "$" and its key. */
  consult: number | string;
  docKey?: string;
}

/** What the customer has seen is marked: who may delete such a line is another question than for the others. */
export function withTableConsult(sale: PosSale, { consult, docKey = '' }: TableConsult): PosSale {
  return {
    ...sale,
    doc_key: sale.doc_key || docKey,
    table_consults: [...(sale.table_consults ?? []), consult],
    details: sale.details.map((line) => {
      const before = (line.in_table_consults && line.table_consults) || [];
      return withIdentity({ ...line, in_table_consults: true, table_consults: [...before, consult] });
    }),
  };
}
