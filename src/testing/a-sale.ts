import { DocumentNature, DocumentStatus, KdsOrderStatus, PaymentMechanism } from '../app/core/enums';
import type { KdsOrder } from '../app/core/records/kds-order.model';
import type { OpenCharge, PosSale, SaleDetail, SalePayment } from '../app/core/records/sale.model';

/** An open sale at the counter, still without lines; a test names only what matters to it. */
export function aSale(change: Partial<PosSale> = {}): PosSale {
  return {
    number: 1,
    guid: 'sale-1',
    id: null,
    document_nature: DocumentNature.simplified_invoice,
    document_status: DocumentStatus.in_preparation,
    party_id: 1,
    party_name: 'Consumidor Final',
    party_fiscal_number: '999999990',
    is_valued: true,
    is_tax_included: true,
    global_discount1: 0,
    details: [],
    payments: [],
    total_amount: 0,
    total_due_amount: 0,
    amount_cash_change: 0,
    auto_print: true,
    finalize: true,
    created: '2025-03-14T10:00:00.000Z',
    is_locked: false,
    ...change,
  };
}

/** The same for a table, whose lines go to the kitchen. */
export function aTableSale(change: Partial<PosSale> = {}): PosSale {
  return aSale({
    number: 12,
    table: 112,
    table_number: 12,
    table_description: '',
    table_zone: 1,
    _table_zone: 'Sala',
    table_number_of_seats: 2,
    ...change,
  });
}

/** A coffee that the kitchen has not heard of yet. */
export function aLine(change: Partial<SaleDetail> = {}): SaleDetail {
  return {
    timestamp: 0,
    code: 'COFFEE',
    base_qty: 1,
    line_unit_value: 0.8,
    short_description: 'Café',
    measure_unit_code: 'UNI',
    conversion_rate: 1,
    order: false,
    order_number: '',
    order_printer_type: 'bar',
    hash: '',
    ...change,
  };
}

export function aPayment(change: Partial<SalePayment> = {}): SalePayment {
  return {
    payment_mechanism: PaymentMechanism.cash,
    payment_method: 1,
    _payment_method: 'Numerário',
    amount_received_currency: 0,
    payment_doc_reference: '',
    payment_doc_date: '',
    ...change,
  };
}

/** The cash machine was told to take money, and nobody knows yet what it did. */
export function anOpenCharge(change: Partial<OpenCharge> = {}): OpenCharge {
  return {
    id: 'charge-1',
    device: 'cash-machine',
    isPayBack: false,
    payment: aPayment(),
    since: '2025-03-14T10:00:00.000Z',
    terminal_id: 1,
    terminal_name: 'Balcão',
    ...change,
  };
}

/** As the kitchen display has the line. */
export function aKdsOrder(line: SaleDetail): KdsOrder {
  const { base_qty, order_number } = line;
  const status = KdsOrderStatus.in_preparation;
  return {
    sale_guid: '',
    number: order_number,
    status,
    created: '',
    elapsed: '00:00',
    printer_type: 'cozinha',
    _printer_type: 'Cozinha',
    prioritize: false,
    details: [{ hash: line.hash, status, quantity: base_qty, _quantity: '', description: 'Sopa' }],
    table_number: 3,
    table_number_of_seats: 2,
  };
}
