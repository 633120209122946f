/*
 * Gathers a document, the settings and the paper into one flat record, from which the rows of a
 * template take their values and conditions. A few facts about the document are worked out first,
 * and the texts and the `show_` and `is_` flags are derived from them. Amounts and quantities go
 * through the functions that `Receipt` brings, so their format is the caller's choice. Under `s`
 * stands the whole document, with a text such as `_total_amount` added for each numeric total; a
 * text that the document already has under that key wins, because the document is spread last.
 */
import { DocumentNature, DocumentStatus, SaftDocCategory } from '../../core/enums';
import type { OfflineDocument } from '../../core/records/offline-document.model';
import type { OfflineLayout } from '../../core/records/offline.model';
import type { SettingsValues } from '../../core/session/settings-table.rules';
import { isSameId } from '../../core/utils/values.rules';
import { escPosPrintQrCode } from '../../devices/printing/esc-pos.rules';
import { certificateText } from '../documents/fiscal-codes.rules';

/** The company's and the terminal's part in a receipt. */
type ReceiptSettings = Pick<
  SettingsValues,
  | 'atCertificateNumberPt'
  | 'city'
  | 'companyName'
  | 'currencySymbol'
  | 'finalCustomerId'
  | 'finalFiscalNumber'
  | 'isDemo'
  | 'isPosBillingSystemTables'
  | 'posMenusPrintItems'
  | 'posMenusPrintItemsTotals'
  | 'posUseTips'
  | 'street1'
  | 'street2'
  | 'terminalPosLayoutModeIsRestaurant'
  | 'useLongDescription'
>;

export interface Paper {
  /**
   * Characters in a line of normal size; the widths of cells in the sections are worked out from
   * it.
   */
  columns: number;
  /** The printer takes ESC/POS; others are sent the QR code in a command of its own. */
  isEscPos: boolean;
  /** A phone or tablet prints, which draws QR codes in its own way. */
  qrCode?: Parameters<typeof escPosPrintQrCode>[1];
}

export interface Receipt {
  document: OfflineDocument;
  settings: ReceiptSettings;
  paper: Paper;
  layout: OfflineLayout;
  layoutId: number | undefined;
  /** "12,30" */
  amount: (value: number | undefined) => string;
  /** A quantity or a percentage, with as many decimals as it has: "0,355" */
  number: (value: number | undefined) => string;
}

/** A template shows the text of an amount; some stand in the document as numbers only. */
const withAmounts = (document: OfflineDocument, amount: Receipt['amount']) => ({
  ...Object.fromEntries(
    Object.entries(document).flatMap(([key, value]) =>
      typeof value === 'number' && /^(total|amount)_/.test(key) ? [[`_${key}`, amount(value)]] : [],
    ),
  ),
  ...document,
});

/** All that a template can name. The cloud service writes the templates, so these names are its own. */
export function receiptData(
  { document: s, settings, paper, layout, layoutId, amount, number }: Receipt,
  copyLabel: string,
): Record<string, unknown> {
  // A customer without a fiscal number counts as the final consumer, and so does the one set as
  // final customer, even when the document carries a number for them.
  const isFinal = !s.party_fiscal_number || isSameId(s.party_id, settings.finalCustomerId);
  // For a sales invoice `ask_payment_onclose` decides between `ask_payment_onreceipt` and
  // `show_payments`: one holds when the other doesn't. Other documents show payments whatever that
  // field says.
  const isSalesInvoice = s.saft_doc_category === SaftDocCategory.sales_invoice;
  const isAnnulled = s.document_status === DocumentStatus.annulled;
  const isTableConsult = s.document_nature === DocumentNature.table_consult;
  const isSimplified = s.document_nature === DocumentNature.simplified_invoice;
  // The description of the table goes before its number, and the document's own number stands in
  // when both are empty or zero.
  const table = `Mesa ${s.table_description || s.table_number || s.number} / ${s._salesman ?? ''}`;
  // Without consults the text for them stays empty; with several, `table_consult` names the last
  // of the list.
  const consults = s.table_consults ?? [];

  // Kept as an object of its own because `show_party_info` looks through its values, so a flag
  // added here counts there too. A table consult shows neither the number nor the name, and a
  // simplified invoice shows nothing but the number.
  const party = {
    show_party_nif: !isTableConsult && (isFinal || Boolean(s.party_fiscal_number)),
    show_party_name: !isSimplified && !isTableConsult && Boolean(s.party_name),
    show_party_commercial_name: !isSimplified && Boolean(s.party_commercial_name),
    show_party_address: !isSimplified && Boolean(s.party_street1 || s.party_street2),
    show_party_city: !isSimplified && Boolean(s.party_city),
    show_party_zip:
      !isSimplified &&
      !isFinal &&
      Boolean(s.party_zip_code || s.party_zip_locale || Number(s.party_country) > 0),
  };
  // Later keys win over earlier ones, so a field of `paper` gives way to a key of the same name
  // below it. The time is cut to its first five characters: "14:05:30" is printed as "14:05".
  return {
    ...paper,
    layout,
    layout_id: layoutId,
    print_escpos: paper.isEscPos,
    s: withAmounts(s, amount),
    d: s.details,
    t: s.taxes,
    p: s.payments,

    company_name: settings.companyName,
    company_address: settings.street1 && joined(settings.street1, settings.street2, settings.city),
    operator_till: `Operador: ${s.terminal_name}, ${s.till_description}`,
    label_num_sales: settings.isPosBillingSystemTables ? table : s._salesman,
    party_nif: isFinal ? finalNumber(s.party_fiscal_number, settings) : s.party_fiscal_number,
    party_address: joined(s.party_street1, s.party_street2),
    party_zip: joined(s.party_zip_code, s.party_zip_locale),
    print_copy: copyLabel,
    print_total_quantity: `${number(s.lines_total_quantity)} Items`,
    doc_date_time: `${s.document_date} ${s.document_time.slice(0, 5)}`,
    delivery_date_info: `Os artigos/serviços indicados foram efectuados/colocados à disposição do adquirente na data de ${s.delivery_date}`,
    table_consult: consults.length ? `Consultas: ${String(consults.at(-1)).replace('$', '')}` : '',
    document_hash: certificateText(s, settings),
    at_cud: paper.isEscPos ? `ATCUD: ${s.at_cud}` : '',
    qr_code: paper.isEscPos && s.qr_code_str ? escPosPrintQrCode(s.qr_code_str, paper.qrCode) : '',

    ask_payment_onreceipt: isSalesInvoice && !s.ask_payment_onclose,
    show_payments: !isSalesInvoice || s.ask_payment_onclose,
    is_annulled: isAnnulled,
    is_demo_or_annulled_or_not_invoice: settings.isDemo || isAnnulled || !isSalesInvoice,
    is_invoice: s.document_nature === DocumentNature.invoice,
    is_table_consult: isTableConsult,
    not_sales_invoice: !isSalesInvoice,
    is_sales_invoice: isSalesInvoice,
    ...party,
    show_party_info: Object.values(party).some(Boolean) || Boolean(s.obs),
    show_header_text: Boolean(s.header_text),
    show_footer_text: Boolean(s.footer_text),
    show_is_service: s.num_rows_with_services > 0,
    show_delivery_date_info: s.delivery_date !== s.document_date,
    has_discounts: s.total_discount_amount > 0,
    has_line_discounts: s.total_line_discount > 0,
    has_global_discounts: s.total_global_discount > 0,
    show_document_obs: Boolean(s.obs),
    show_document_nature: s._document_nature !== s.document_name,
    show_tax_included_mention: isSalesInvoice,
    show_taxes: !isTableConsult,
    show_table_consults: isSalesInvoice && consults.length > 0,
    show_footer_text_separator: Boolean(s.footer_text) || (isSalesInvoice && consults.length > 0),
  };
}

/**
 * Empty and missing parts are dropped before joining, so a street without a second line leaves no
 * space at its end, and no parts at all give an empty text.
 */
const joined = (...parts: (string | undefined)[]) => parts.filter(Boolean).join(' ');

/**
 * Reached when the customer counts as final. No number, or the number set for final consumers, is
 * printed as words; a different number, which a document can have together with the final
 * customer's id, is printed with "PT" before it.
 */
const finalNumber = (number: string, { finalFiscalNumber }: ReceiptSettings) =>
  number && number !== finalFiscalNumber ? `PT${number}` : 'Consumidor Final';
