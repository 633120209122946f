import type { DocumentHeader, DocumentLine } from '../../core/records/document.model';
import type { LibraryProduct } from '../../core/records/product.model';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { joinDisplayOrders } from '../../sale/kitchen/display-orders.rules';
import { asSent } from '../../sale/kitchen/kitchen-lines.rules';
import type { ProductLookup } from '../../sale/lines/extra-products.rules';
import { withIdentity } from '../../sale/lines/line-identity.rules';
import type { SaleSettings } from '../../sale/sale-settings.model';

/** What a document sold, as an open sale again, for somebody to put it right. */
export function duplicatedSale(
  empty: PosSale,
  header: DocumentHeader,
  lines: readonly DocumentLine[],
  products: Pick<ProductLookup, 'getProductLibrary'>,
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
    details: lines.map((line) => openLine(line, header.salesman_id, products.getProductLibrary(line.code))),
  };
}

/**
 * The kitchen still prepares what was sold: `closed` is the sale as it was sent. Its lines say of which order they are, and
 * its dishes come along, so that what is taken back now goes from the displays, too.
 */
export function withDishesOf(closed: PosSale, sale: PosSale, settings: SaleSettings): PosSale {
  const sold = closed.sent?.details.map((line) =>
    asSent({ ...line, in_table_consults: false, table_consults: undefined }, line.order_number),
  );
  return {
    ...sale,
    details: sold ?? sale.details,
    orders_kds: joinDisplayOrders(sale, closed.orders_kds ?? [], settings),
  };
}

/** The kitchen has been told of it: nothing is printed there again, until units are added or taken back. */
function openLine(
  line: DocumentLine,
  salesman: number | null | undefined,
  product: LibraryProduct | null,
): SaleDetail {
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
    order_printer_type: product?.order_printer_type ?? '',
    order_group_id: product?.order_group_id ?? 0,
    order_group_description: product?.order_group_description ?? '',
    order_group_print_sequence_order: product?.order_group_print_sequence_order ?? 0,
    order_description: product?.order_description ?? '',
    hash: '',
  });
}
