/*
 * Turns stored settings into the flat keys of the user record that a till receives. There is one
 * function each for terminal, location and configuration, and all of them build on `withPrefix`
 * and then add what has to be looked up in the company's tables. References are stored as ids but
 * handed out as a name and an id. Nothing is written back: each call works on new objects, so the
 * result is a snapshot of the settings at that moment.
 */
import type { AuthUser } from '../../../src/app/core/session/user-record.rules.ts';
import type {
  ConfigSettings,
  Device,
  LocationSettings,
  Reference,
  TerminalSettings,
} from '../../data/settings.ts';
import { find, type Company } from '../company.ts';
import type { StoredHardware, TableName } from '../tables.ts';

/** What the user record gives as a name and, with `_id`, as the id. */
const REFERENCES: Record<Reference, TableName> = {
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
/**
 * These also give out their address and settings; a device needs its entry here as well as in
 * `REFERENCES`.
 */
const DEVICES: Device[] = [
  'receipt_printer',
  'stub_printer',
  'alice_printer',
  'customer_display',
  'cash_drawer',
  'weight_scale',
  'tpa_payment_system',
];

/** Each kind of record has its name under another key. */
export interface Named {
  id?: number;
  description?: string;
  salesman_name?: string;
  customer_name?: string;
  country_name?: string;
  is_disabled?: boolean;
}
/**
 * The first key that is present wins, so a salesman without `description` gives his
 * `salesman_name`. An empty text counts as present and ends the search; no row gives an empty
 * name.
 */
export const nameOf = (row: Named | undefined): string =>
  row?.description ?? row?.salesman_name ?? row?.customer_name ?? row?.country_name ?? '';

/**
 * Gives undefined for a setting that is no reference, which the settings form relies on to tell
 * the two apart.
 */
export const referenceOf = (setting: string): TableName | undefined =>
  (REFERENCES as Record<string, TableName>)[setting];

/**
 * `withPrefix('location__', { a: 1 })` gives `{ location__a: 1 }`.
 */
const withPrefix = (prefix: string, settings: object): Partial<AuthUser> =>
  Object.fromEntries(Object.entries(settings).map(([name, value]) => [prefix + name, value]));

/**
 * Takes out the fields that identify the device and packs all the others as JSON. A new field of
 * `StoredHardware` therefore reaches the till by itself.
 */
function deviceSettings(device: StoredHardware | undefined): string {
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

export function terminalSettings(company: Company, settings: TerminalSettings): Partial<AuthUser> {
  // A copy, because the loops replace ids by names and the stored settings must keep the ids.
  const shown: Record<string, unknown> = { ...settings };
  for (const [name, table] of Object.entries(REFERENCES)) {
    const id = settings[name as Reference];
    // Reads the id from `settings` and not from `shown`. A warehouse with id 3 becomes its name
    // under `warehouse` and 3 under `warehouse_id`; without one they are empty and 0.
    shown[name] = nameOf(find(company, table, id));
    shown[`${name}_id`] = id ?? 0;
  }
  for (const device of DEVICES) {
    const hardware = find(company, 'hardware', settings[device]);
    shown[`${device}_address`] = hardware?.port_address ?? '';
    shown[`${device}_settings`] = deviceSettings(hardware);
  }
  // Only the printers tell whether they are attached locally; with no device the answer is false.
  for (const printer of ['receipt_printer', 'stub_printer'] as const) {
    const hardware = find(company, 'hardware', settings[printer]);
    shown[`${printer}_is_local_device`] = hardware?.is_local_device ?? false;
  }
  const layout = find(company, 'layouts', settings.pos_document_layout);
  // The order counts: an address typed into the terminal's settings has to come after `shown`,
  // where the loop has put the address of the linked device. If it is empty, nothing is spread and
  // the device's address stands.
  return {
    ...withPrefix('terminal__', shown),
    ...(settings.alice_printer_address && {
      terminal__alice_printer_address: settings.alice_printer_address,
    }),
    terminal__pos_document_layout_print_type_id: layout?.print_type ?? 0,
    terminal__pos_document_layout_print_type: layout?.print_type_name ?? '',
    terminal__pos_document__document_nature:
      find(company, 'document_types', settings.pos_document)?.nature ?? 0,
    terminal__pos_order_printer_types_codes: settings.pos_order_printer_types.map(
      (id) => find(company, 'order_sections', id)?.code ?? '',
    ),
    terminal__customer_display_is_digital:
      find(company, 'hardware', settings.customer_display)?.pos_display_use_digital ?? false,
  };
}

/**
 * The settings go out as they are, with the id of the offline series still in place; only its name
 * is added.
 */
export function locationSettings(company: Company, settings: LocationSettings): Partial<AuthUser> {
  const serie = find(company, 'series', settings.pos_multi_station_offline_serie);
  return {
    ...withPrefix('location__', settings),
    location__pos_multi_station_offline_serie_name: serie?.description ?? '',
  };
}

export function configSettings({ config, tables }: Company): Partial<AuthUser> {
  // Taken out of the rest so that it goes out only as `pos_auto_payment_method_id`, with 0 for
  // none.
  const { pos_auto_payment_method, ...settings }: ConfigSettings = config;
  // The first row of the table is the final customer, whatever its id.
  const finalCustomer = tables.customers[0];
  // The first tax that carries an exemption supplies all the `vat_exempt` keys. Without such a tax
  // they fall back to 0 or empty texts.
  const exempt = tables.taxes.find((tax) => tax.exemption);
  return {
    ...withPrefix('config_system__', settings),
    config_system__pos_auto_payment_method_id: pos_auto_payment_method ?? 0,
    config_system__final_customer_id: finalCustomer?.id ?? 0,
    config_system__final_customer__fiscal_number: finalCustomer?.fiscal_number ?? '',
    config_system__vat_exempt_vat_tax: exempt?.id ?? 0,
    config_system__vat_exempt_vat_tax__tax_code: exempt?.tax_code ?? 0,
    config_system__vat_exempt_tax_exemption: exempt?.exemption?.id ?? 0,
    config_system__vat_exempt_tax_exemption__code: exempt?.exemption?.code ?? '',
    config_system__vat_exempt_tax_exemption__description: exempt?.exemption?.description ?? '',
    config_system__vat_exempt_tax_exemption__reason: exempt?.exemption?.reason ?? '',
  };
}
