/*
 * Copies the transport fields of a sale into a new object, and drops them all when the sale is no
 * transport document.
 */
import type { SaleTransport } from '../records/sale.model';

type TransportKey = Exclude<keyof SaleTransport, 'is_transport_document'>;

const TRANSPORT_KEYS: readonly TransportKey[] = [
  'load_date',
  'load_shipment',
  'ship_from_warehouse',
  'ship_from_country',
  'ship_from_street1',
  'ship_from_street2',
  'ship_from_zip_code',
  'ship_from_zip_locale',
  'ship_from_city',
  'vehicle_plate',
  'unload_date',
  'unload_shipment',
  'ship_to_country',
  'ship_to_street1',
  'ship_to_street2',
  'ship_to_zip_code',
  'ship_to_zip_locale',
  'ship_to_city',
];

/** What a new document says about its goods' journey. Keys that are asked for are null when empty. */
export function getTransportData(sale: SaleTransport, keys?: readonly TransportKey[]): SaleTransport {
  // Only a literal `true` passes; undefined or null also ends here.
  if (sale.is_transport_document !== true) return { is_transport_document: false };
  // For a sale with only `load_date`, asking for `ship_to_city` yields null; without `keys` that
  // field is left out.
  const entries = keys
    ? keys.map((key) => [key, sale[key] || null])
    : TRANSPORT_KEYS.filter((key) => key in sale).map((key) => [key, sale[key]]);
  return { is_transport_document: true, ...Object.fromEntries(entries) };
}
