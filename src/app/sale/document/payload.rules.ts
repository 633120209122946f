/*
 * Builds one payload literal by spreading small partial objects into it. Lines, total, payments
 * and the laundry part are read from a copy whose details were reset, while the party, table and
 * take-away parts read the sale as it was given. A helper with nothing to add returns an empty
 * object, so its keys are absent rather than blank. The order of the spreads sets the order of the
 * keys, and a later spread overrides an earlier value.
 */
import { getTransportData } from '../../core/api-routes/transport-data.rules';
import { DocumentNature } from '../../core/enums';
import type { PrintOptions } from '../../core/records/print-options.model';
import type { SalePayload, SalePayloadDetail } from '../../core/records/sale-payload.model';
import type { PosSale, SaleDetail, SalePayment } from '../../core/records/sale.model';
import { isSameId } from '../../core/utils/values.rules';
import { askPaymentOnClose, canShowRequiredDeliveryDate } from './document-nature.rules';
import type { ProductLookup } from '../lines/extra-products.rules';
import type { SaleSettings } from '../sale-settings.model';
import { copySale, resetSaleDetails } from '../sale.rules';

interface PayloadOptions {
  /**
   * Payments and `auto_print` go out only when this is true; with false, `print` is ignored even
   * if it is given.
   */
  finalize: boolean;
  /** The cloud service prints along, with these options. */
  print?: PrintOptions | null;
}

/** What the cloud service needs to make a document of a sale, in the order in which it reads the keys. */
export function getSaleData(
  sale: PosSale,
  { finalize, print }: PayloadOptions,
  settings: SaleSettings,
  products: ProductLookup,
): SalePayload {
  const document = resetSaleDetails(copySale(sale, settings), settings, products);
  // A reservation goes out without values whatever its own flag says. This one result drops the
  // unit values, the total and the payment data together, so they cannot disagree.
  const isValued = Boolean(sale.is_valued && !sale.is_reservation);
  return {
    guid: sale.guid,
    is_offline_document: false,
    is_offline: false,
    finalize,
    document_nature: sale.document_nature,
    is_valued: isValued,
    is_tax_included: sale.is_tax_included,
    price_line: sale.price_line,
    salesman: sale.salesman,
    warehouse: sale.warehouse,
    global_discount1: String(document.global_discount1 ?? 0),
    header_text: sale.header_text,
    footer_text: sale.footer_text,
    obs: sale.obs,
    ...kindOfSale(sale, settings),
    ...(isValued && { total_amount: document.total_amount }),
    ...party(sale, settings),
    details: document.details.map((line) => reducedLine(line, isValued)),
    ...(finalize && isValued && paymentData(document)),
    ...(sale.our_reference && { our_reference: sale.our_reference }),
    ...getTransportData(sale),
    ...laundry(document, settings),
    ...(canShowRequiredDeliveryDate(document) &&
      document.required_delivery_date && {
        required_delivery_date: `${document.required_delivery_date} 23:59`,
      }),
    ...(sale.table_consults?.length && { table_consults: sale.table_consults }),
    ...table(sale),
    ...takeAway(sale),
    ...(finalize && print && { auto_print: true, ...print }),
  };
}

/**
 * Must be spread after the plain `document_nature`, which an internal document replaces here. The
 * replaced key keeps its first place in the order.
 */
function kindOfSale(sale: PosSale, settings: SaleSettings): Partial<SalePayload> {
  const internal = (document: number | null) => ({
    document_nature: DocumentNature.internal_document,
    document: document ?? undefined,
  });
  // Tested before internal consumption, so a sale with both flags goes out with the reservation's
  // id.
  if (sale.is_reservation) return internal(settings.reservationId);
  if (sale.is_internal_consumption) return internal(settings.internalConsumptionId);
  return sale.is_take_away && sale.vat_tax_type ? { vat_tax_type: sale.vat_tax_type } : {};
}

/** A customer is known by his id; of the final consumer the service needs what was typed for him. */
function party(sale: PosSale, { finalCustomerId }: SaleSettings): Partial<SalePayload> {
  const { party_id, party_fiscal_number, party_name } = sale;
  // A sale without a party counts as one of the final consumer. With a `finalCustomerId` of 1,
  // party 1 sends its id and the fiscal number, and party 7 sends its id alone; a reservation for
  // party 1 sends the fiscal number and the name, but no id.
  const isFinal = !party_id || isSameId(party_id, finalCustomerId);
  return {
    ...(party_id && !(isFinal && sale.is_reservation) && { party_id }),
    ...(isFinal && { party_fiscal_number }),
    ...(sale.is_reservation && { party_name }),
  };
}

/**
 * Optional keys are tested for truth, so a discount of 0 or an empty text is left out. A
 * conversion rate goes only along with a measure unit, and the single serial number is wrapped in
 * a list.
 */
function reducedLine(line: SaleDetail, isValued: boolean): SalePayloadDetail {
  return {
    code: line.code,
    base_qty: line.base_qty,
    ...(isValued && { line_unit_value: line.line_unit_value }),
    ...(line.measure_unit && {
      measure_unit: line.measure_unit,
      ...(line.conversion_rate && { conversion_rate: line.conversion_rate }),
    }),
    ...(line.salesman && { salesman: line.salesman }),
    ...(line.line_discount1 && { line_discount1: line.line_discount1 }),
    ...(line.short_description && { short_description: line.short_description }),
    ...(line.long_description && { long_description: line.long_description }),
    ...(line.is_laundry && { is_laundry: true, hanger_description: line.hanger_description }),
    ...(line.has_lots && { has_lots: true, lot_number: line.lot_number }),
    ...(line.use_serial_number && { use_serial_number: true, serial_numbers: [line.serial_number ?? ''] }),
    ...(line.use_sizes_colors && { use_sizes_color: true, size: line.size, color: line.color }),
    ...(line.is_menu && { menu_items: line.menu_items ?? [] }),
  };
}

function paymentData(document: PosSale): Partial<SalePayload> {
  if (!askPaymentOnClose(document)) {
    return document.payment_term ? { payment_term: document.payment_term } : {};
  }
  // Copies each payment, because the deletions and the tip below would otherwise change the
  // payments of the document itself.
  const payments: SalePayment[] = document.payments.map((payment) => ({ ...payment }));
  const [only, ...others] = payments;
  // A single payment of exactly the total needs no received amount: 12.50 received for 12.50 drops
  // both keys, while 20 for 12.50 keeps them. With two or more payments nothing is dropped.
  if (only && !others.length && only.amount_received_currency === document.total_amount) {
    delete only.amount_received_currency;
    delete only._amount_received_currency;
  }
  // The tip is put on one payment only, so that it is not counted once for each.
  const last = payments.at(-1);
  if (last && document.amount_tip) last.amount_tip = document.amount_tip;
  return { payments };
}

function laundry(document: PosSale, settings: SaleSettings): Partial<SalePayload> {
  if (!document.is_laundry) return {};
  // One hanger for the whole document is sent only when hangers are neither asked for in the
  // details nor numbered automatically; laundry lines carry their own description in any case.
  const hasOneHanger = !settings.askLaundryHangerInDetails && !settings.useAutomaticHangerNumeration;
  return {
    is_laundry: true,
    is_laundry_document: true,
    ...(hasOneHanger && { hanger_description: document.hanger_description }),
  };
}

function table(sale: PosSale): Partial<SalePayload> {
  if (!sale.table) return {};
  return {
    table_id: sale.table,
    table_description: sale.table_description ?? '',
    table_zone: sale.table_zone,
    table_number: sale.table_number,
    table_number_of_seats: sale.table_number_of_seats,
    table_time: sale.table_time,
  };
}

/**
 * Once the flag is set, every text key is sent, with an empty string for what was not filled in.
 */
function takeAway(sale: PosSale): Partial<SalePayload> {
  if (!sale.is_take_away) return {};
  return {
    is_take_away: true,
    take_away_name: sale.take_away_name ?? '',
    take_away_call_date: sale.take_away_call_date ?? '',
    take_away_call_hour: sale.take_away_call_hour ?? '',
    take_away_date: sale.take_away_date ?? '',
    take_away_hour: sale.take_away_hour ?? '',
    take_away_contact: sale.take_away_contact ?? '',
    take_away_address: sale.take_away_address ?? '',
  };
}
