import type { DocumentHeader, DocumentLine } from '../../core/records/document.model';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { withIdentity } from '../../sale/lines/line-identity.rules';

/** What a document sold, as an open sale again, for somebody to put it right. */
export function duplicatedSale(
  empty: PosSale,
  header: DocumentHeader,
  lines: readonly DocumentLine[],
): PosSale {
  return {
    ...empty,
    document_name: header.document_name,
    document_nature: header.document_nature,
    global_discount1: header.global_discount1 ?? 0,
    is_tax_included: header.is_tax_included ?? empty.is_tax_included,
    is_transport_document: header.is_transport_document,
    party_id: header.party_id ?? empty.party_id,
    party_name: header.party_name ?? empty.party_name,
    party_fiscal_number: header.party_fiscal_number ?? empty.party_fiscal_number,
    price_line: header.price_line_id ?? empty.price_line,
    _price_line: header.price_line ?? empty._price_line,
    salesman: header.salesman_id ?? undefined,
    _salesman: header.salesman,
    warehouse: header.warehouse_id ?? undefined,
    _warehouse: header.warehouse,
    table_number_of_seats: header.table_number_of_seats ?? empty.table_number_of_seats,
    details: lines.map((line) => openLine(line, header.salesman_id)),
  };
}

/** The kitchen has cooked it: nothing is printed there again. */
function openLine(line: DocumentLine, salesman: number | null | undefined): SaleDetail {
  return withIdentity({
    timestamp: 0,
    code: line.code,
    base_qty: line.base_qty,
    line_unit_value: line.line_unit_value,
    line_discount1: line.line_discount1,
    measure_unit: line.measure_unit_id ?? 0,
    measure_unit_code: line.measure_unit__code ?? 'UNI',
    short_description: line.short_description,
    long_description: line.long_description ?? '',
    ...(salesman && { salesman }),
    ...(line.has_lots && { has_lots: true, lot_number: line.lot_number }),
    order: true,
    order_number: '',
    order_messages: [],
    hash: '',
  });
}
