import type { DetailOrderMessage, SaleDetail } from '../../core/records/sale.model';

interface Field {
  of(line: SaleDetail): unknown;
  /** Its value may be another after the line was sent to the kitchen; the dish is still the same. */
  mayChange?: true;
}

/** Stored sales, other terminals and kitchen displays compare these texts: neither the fields nor their order may change. */
const FIELDS: readonly Field[] = [
  { of: ({ timestamp }) => timestamp || 0 },
  { of: ({ code }) => (code || '0').toUpperCase() },
  { of: ({ line_unit_value }) => line_unit_value || 0, mayChange: true },
  { of: ({ salesman }) => salesman || 0, mayChange: true },
  { of: ({ line_discount1 }) => line_discount1 || 0, mayChange: true },
  { of: ({ measure_unit }) => measure_unit || 0 },
  { of: ({ lot_number }) => lot_number || '0' },
  { of: ({ size }) => size || 0 },
  { of: ({ color }) => color || 0 },
  { of: ({ serial_number }) => serial_number || '0' },
  { of: ({ order }) => order || false, mayChange: true },
  { of: ({ order_printer_type }) => order_printer_type || '0' },
  { of: ({ order_number }) => order_number || '0' },
  { of: ({ order_messages }) => (order_messages ?? []).map(messageIdentity).join('__') },
  { of: ({ in_table_consults }) => in_table_consults || false, mayChange: true },
];

/**
 * What tells a line from every other: lines with the same text are one and the same to the sale and merge. Quantity,
 * descriptions and group are not part of it.
 */
export function lineIdentity(line: SaleDetail): string {
  return `hash-t${FIELDS.map(({ of }) => of(line)).join('|')}`;
}

function messageIdentity({ id, option_id }: DetailOrderMessage): string {
  return `${id}:${option_id || 0}`;
}

/** What such a text says of the dish that the kitchen prepares. */
export function dishIdentity(hash: string): string {
  const texts = hash.split('|');
  // A product's code may hold the sign that parts them.
  const more = texts.length - FIELDS.length;
  return texts.filter((_, index) => !FIELDS[index - more]?.mayChange).join('|');
}

/** The line with the `hash` of its present fields; the rules call it after every change, nobody else sets a hash. */
export function withIdentity(line: SaleDetail): SaleDetail {
  const hash = lineIdentity(line);
  return hash === line.hash ? line : { ...line, hash };
}
