import type { Settings } from '../../data/settings.ts';
import { find, type Company, type Row, type TableName } from '../company.ts';

/** Settings that point at another record. The user record gives them as a name and, with `_id`, as the id. */
const REFERENCES: Record<string, TableName> = {
  document: 'document_types',
  document_serie: 'series',
  pos_document: 'document_types',
  pos_document_serie: 'series',
  pos_document_layout: 'layouts',
  salesman: 'salesmen',
  warehouse: 'warehouses',
  price_line: 'price_lines',
  receipt_printer: 'hardware',
  stub_printer: 'hardware',
  alice_printer: 'hardware',
  customer_display: 'hardware',
  cash_drawer: 'hardware',
  weight_scale: 'hardware',
  tpa_payment_system: 'hardware',
};
const DEVICES = [
  'receipt_printer',
  'stub_printer',
  'alice_printer',
  'customer_display',
  'cash_drawer',
  'weight_scale',
  'tpa_payment_system',
];

export const nameOf = (row: Row | undefined): string =>
  row?.description ?? row?.salesman_name ?? row?.customer_name ?? row?.country_name ?? '';

export const referenceOf = (setting: string): TableName | undefined => REFERENCES[setting];

const withPrefix = (prefix: string, settings: Settings): Settings =>
  Object.fromEntries(Object.entries(settings).map(([name, value]) => [prefix + name, value]));

function deviceSettings(device: Row | undefined): string {
  if (!device) return '';
  const {
    id: _id,
    description: _description,
    port_address: _address,
    pos_device_type: _type,
    ...settings
  } = device;
  return JSON.stringify(settings);
}

export function terminalSettings(company: Company, settings: Settings): Settings {
  const shown: Settings = {};
  for (const [name, value] of Object.entries(settings)) {
    const table = REFERENCES[name];
    if (!table) shown[name] = value;
    else {
      shown[name] = nameOf(find(company, table, value));
      shown[`${name}_id`] = value ?? 0;
    }
  }
  for (const device of DEVICES) {
    const hardware = find(company, 'hardware', settings[device]);
    shown[`${device}_address`] = settings[`${device}_address`] || hardware?.port_address || '';
    shown[`${device}_settings`] = deviceSettings(hardware);
    if (device.endsWith('_printer')) shown[`${device}_is_local_device`] = hardware?.is_local_device ?? false;
  }
  const layout = find(company, 'layouts', settings.pos_document_layout);
  shown.pos_document_layout_print_type_id = layout?.print_type ?? 0;
  shown.pos_document_layout_print_type = layout?.print_type_name ?? '';
  shown.pos_document__document_nature = find(company, 'document_types', settings.pos_document)?.nature ?? 0;
  shown.pos_order_printer_types_codes = settings.pos_order_printer_types.map(
    (id: number) => find(company, 'order_sections', id)?.code,
  );
  shown.customer_display_is_digital =
    find(company, 'hardware', settings.customer_display)?.pos_display_use_digital ?? false;
  return withPrefix('terminal__', shown);
}

export function locationSettings(company: Company, settings: Settings): Settings {
  const serie = find(company, 'series', settings.pos_multi_station_offline_serie);
  return withPrefix('location__', {
    ...settings,
    pos_multi_station_offline_serie_name: serie?.description ?? '',
  });
}

export function configSettings(company: Company): Settings {
  const { pos_auto_payment_method, ...settings } = company.config;
  const finalCustomer = company.tables.customers[0];
  const exempt = company.tables.taxes.find((tax) => tax.exemption);
  return withPrefix('config_system__', {
    ...settings,
    pos_auto_payment_method_id: pos_auto_payment_method,
    final_customer_id: finalCustomer?.id ?? 0,
    final_customer__fiscal_number: finalCustomer?.fiscal_number ?? '',
    vat_exempt_vat_tax: exempt?.id ?? 0,
    vat_exempt_vat_tax__tax_code: exempt?.tax_code ?? 0,
    vat_exempt_tax_exemption: exempt?.exemption.id ?? 0,
    vat_exempt_tax_exemption__code: exempt?.exemption.code ?? '',
    vat_exempt_tax_exemption__description: exempt?.exemption.description ?? '',
    vat_exempt_tax_exemption__reason: exempt?.exemption.reason ?? '',
  });
}
