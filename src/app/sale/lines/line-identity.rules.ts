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
    line.in_table_consults || false,
  ];
  return `hash-t${fields.join('|')}`;
}

function messageIdentity({ id, option_id }: DetailOrderMessage): string {
  return `${id}:${option_id || 0}`;
}

/**
 * The part of such a text that stays while the kitchen prepares the line: its price, salesman, discount and bill may
 * change after it was sent.
 */
export function dishIdentity(hash: string): string {
  const fields = hash.split('|');
  // Counted from the end: a product's code may hold the sign that parts them.
  return [...fields.slice(0, -13), ...fields.slice(-10, -5), ...fields.slice(-4, -1)].join('|');
}

/** The line with the `hash` of its present fields; the rules call it after every change, nobody else sets a hash. */
export function withIdentity(line: SaleDetail): SaleDetail {
  const hash = lineIdentity(line);
  return hash === line.hash ? line : { ...line, hash };
}
