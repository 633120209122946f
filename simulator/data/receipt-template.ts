/*
 * Describes the printed receipt as an ordered list of rows, some with a condition naming the
 * variable they depend on. Cells hold fixed text or a variable name padded with spaces to the room
 * its value gets.
 */
import type { ReceiptRow } from '../../src/app/core/records/offline.model.ts';

/**
 * Cells of an ordinary row add up to this, as in 14 + 34 for the tax number. The big TOTAL row
 * uses half: 5 + 19 = 24.
 */
const COLUMNS = 48;
/**
 * The trailing spaces carry the width, so trimming a cell would narrow it. padEnd never shortens,
 * so a name longer than its width would widen the row.
 */
const value = (name: string, width = COLUMNS) => name.padEnd(width);
/**
 * One object shared by all four rules; changing it in place changes them all.
 */
const line: ReceiptRow = { text: ['-'.repeat(COLUMNS)] };

/** The receipt that tills print by themselves. A cell is as wide as its text. */
export const receiptTemplate: ReceiptRow[] = [
  { text: [value('c$company_name')] },
  { text: [value('c$company_address')] },
  { text: [' '] },
  { text: [value('c$s._document_nature')] },
  { text: [value('c$s.doc_key')] },
  { text: [value('$print_copy', 24), value('r$doc_date_time', 24)] },
  { text: [value('$label_num_sales')] },
  line,
  { text: ['Contribuinte: ', value('$party_nif', 34)], condition: '$show_party_nif' },
  { text: ['Nome: ', value('$s.party_name', 42)], condition: '$show_party_name' },
  { text: [value('$party_address')], condition: '$show_party_address' },
  { text: [value('$party_zip')], condition: '$show_party_zip' },
  line,
  { text: [value('d?$q', 6), value('d?$des', 27), value('d?$t', 5), value('d?$to', 10)] },
  line,
  { text: ['TOTAL', value('r$s.total_amount', 19)], big: true },
  { text: ['Descontos', value('r$s.total_discount_amount', 39)], condition: '$has_discounts' },
  { text: [value('p?$method', 34), value('p?$received', 14)], condition: '$s.ask_payment_onclose' },
  { text: ['Taxa          Base           IVA           Total'], condition: '$show_taxes' },
  {
    text: [value('t?$tax', 8), value('t?$net', 12), value('t?$rate', 14), value('t?$total', 14)],
    condition: '$show_taxes',
  },
  { text: ['IVA incluído à taxa em vigor'], condition: '$show_tax_included_mention' },
  { text: [value('$table_consult')], condition: '$show_table_consults' },
  { text: ['*** ANULADO ***'], condition: '$is_annulled' },
  { text: ['Este documento não serve de factura'], condition: '$not_sales_invoice' },
  line,
  { text: [value('c$at_cud')] },
  { text: ['$qr_code'] },
  { text: [value('$document_hash', 64)] },
  { text: [value('$operator_till')] },
];
