import type { DetailOrderMessage, SaleDetail } from '../../core/records/sale.model';

/**
 * What tells a line from every other: lines with the same text are one and the same to the sale and merge.
 * Stored sales, other terminals and kitchen displays compare these texts, so neither the fields nor their order
 * may change. Quantity, descriptions and group are not part of it.
 */
export function lineIdentity(line: SaleDetail): string {
  const fields = [
    line.timestamp || 0,
    (line.code || '0').toUpperCase(),
    line.line_unit_value || 0,
    line.salesman || 0,
    line.line_discount1 || 0,
    line.measure_unit || 0,
    line.lot_number || '0',
    line.size || 0,
    line.color || 0,
    line.serial_number || '0',
    line.order || false,
    line.order_printer_type || '0',
    line.order_number || '0',
    (line.order_messages ?? []).map(messageIdentity).join('__'),
    // Lines of two tables that have joined keep their bills apart.
    line.in_table_consults ? [true, ...(line.table_consults ?? [])].join(':') : false,
  ];
  return `hash-t${fields.join('|')}`;
}

function messageIdentity({ id, option_id }: DetailOrderMessage): string {
  return `${id}:${option_id || 0}`;
}

/** The line with the `hash` of its present fields; the rules call it after every change, nobody else sets a hash. */
export function withIdentity(line: SaleDetail): SaleDetail {
  const hash = lineIdentity(line);
  return hash === line.hash ? line : { ...line, hash };
}
