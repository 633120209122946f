/*
 * Keeps the devices of a company and ties them to the terminal that asks. `entityRoutes` serves
 * the form and the editing, with routes beside it that say which fields to show when a switch is
 * flipped. A device's kind selects the terminal setting that holds its id, and `setting` is the
 * one place where that is decided: binding, releasing and the check for use all go through it. The
 * stub printer stands apart, since it is a second role for a device and not a kind of its own.
 */
import type { Call, Routes } from '../call.ts';
import type { Device } from '../../data/settings.ts';
import { PosDeviceType } from '../../../src/app/core/enums/devices.ts';
import { toPrinterBytes } from '../../../src/app/devices/printing/pc858.rules.ts';
import type { StoredHardware } from '../tables.ts';
import { entityRoutes, rowOf, type Fields, type ServerForm } from '../forms.ts';
import { listPage } from '../lists.ts';

/**
 * The values are those of the enum, which `SETTING_OF` below also uses as keys; a new kind needs
 * an entry in both.
 */
const DEVICE_TYPES = [
  { value: PosDeviceType.pos_printer, text: 'Impressora' },
  { value: PosDeviceType.customer_display, text: 'Display de Cliente' },
  { value: PosDeviceType.cash_drawer, text: 'Gaveta de Dinheiro' },
  { value: PosDeviceType.weight_scale, text: 'Balança' },
  { value: PosDeviceType.tpa, text: 'Terminal de Pagamento' },
];

/** Setting of the terminal that names its device of each kind. */
const SETTING_OF: Partial<Record<PosDeviceType, Device>> = {
  [PosDeviceType.pos_printer]: 'receipt_printer',
  [PosDeviceType.customer_display]: 'customer_display',
  [PosDeviceType.cash_drawer]: 'cash_drawer',
  [PosDeviceType.weight_scale]: 'weight_scale',
  [PosDeviceType.tpa]: 'tpa_payment_system',
};

/**
 * The form has every field for every kind of device; `SWITCHES` only governs which of them are
 * visible.
 */
const FIELDS: Fields<StoredHardware> = {
  pos_device_type: { label: 'Tipo', is: 'number', choices: () => DEVICE_TYPES },
  description: { label: 'Descrição', required: true },
  port_address: { label: 'Endereço' },
  code: { label: 'Código', is: 'number' },
  use_cash_drawer: { label: 'Tem Gaveta de Dinheiro', is: 'flag' },
  open_cash_drawer_at_end: { label: 'Abrir Gaveta no Fim da Impressão', is: 'flag' },
  open_cash_drawer_send_txt: { label: 'Abrir Gaveta por Texto', is: 'flag' },
  is_local_device: { label: 'Impressora Local', is: 'flag' },
  pos_display_use_digital: { label: 'Display Digital', is: 'flag' },
  slideshow: { label: 'Apresentação', choices: () => [{ value: 'promocoes', text: 'Promoções da Semana' }] },
  cash_drawer_model: { label: 'Modelo da Gaveta' },
  weight_scale_model: { label: 'Modelo', choices: () => [{ value: 'generic', text: 'Genérica' }] },
  print_escpos: { label: 'Imprimir em ESC/POS', is: 'flag' },
  use_qrcode_escpos: { label: 'Código QR em ESC/POS', is: 'flag' },
  columns: {
    label: 'Colunas',
    is: 'number',
    // The text is the number itself, as in 42 and "42". New devices start with 48, which has to
    // remain one of these.
    choices: () => [32, 42, 48].map((value) => ({ value, text: String(value) })),
  },
  prn_lines_before_cut: { label: 'Linhas antes do Corte', is: 'number' },
  wait_to_print: { label: 'Espera antes de Imprimir (ms)', is: 'number' },
  baud_rate: { label: 'Velocidade', is: 'number' },
  hide_items: { label: 'Esconder Artigos', is: 'flag' },
  hide_items_prices: { label: 'Esconder Preços', is: 'flag' },
  databits: { label: 'Bits de Dados', is: 'number' },
  stopbits: { label: 'Bits de Paragem', is: 'number' },
  parity: { label: 'Paridade' },
  api_auth_username: { label: 'Utilizador da Máquina de Pagamentos' },
  api_auth_password: { label: 'Palavra-Passe da Máquina de Pagamentos' },
  tpa_print_merchant_ticket_on_receipt_printer: { label: 'Imprimir Talão do Comerciante', is: 'flag' },
};

/** The switches that other fields of the form depend on: those that come and those that go with them. */
const SWITCHES: Record<string, { shows?: string[]; hides?: string[] }> = {
  use_cash_drawer: { shows: ['open_cash_drawer_at_end', 'open_cash_drawer_send_txt'] },
  pos_display_use_digital: { shows: ['slideshow'], hides: ['port_address'] },
  print_escpos: { shows: ['use_qrcode_escpos', 'columns'] },
  hide_items: { hides: ['hide_items_prices'] },
};
/** Fields that the till tells about and that change nothing else. */
const OTHERS = [
  'pos_device_type',
  'use_label',
  'pos_printer',
  'pos_display',
  'pos_weight_scale',
  'use_qrcode_escpos',
];

/**
 * Tells the form what to show after a change and stores nothing. With `hide_items=true` the reply
 * hides `hide_items_prices`; with `use_cash_drawer=true` it shows the two fields about opening the
 * drawer.
 */
function onChange(name: string, { query }: Call): ServerForm {
  // Query values are text, so anything but the exact word `true`, a missing value included, counts
  // as off.
  const isOn = query.get(name) === 'true';
  // The names in `OTHERS` have no entry, so both lists are empty and the reply is an empty form.
  const { shows = [], hides = [] } = SWITCHES[name] ?? {};
  return {
    form: Object.fromEntries([
      ...shows.map((field) => [field, { visible: isOn }]),
      ...hides.map((field) => [field, { visible: !isOn }]),
    ]),
    instance: {},
  };
}

/**
 * A kind without an entry in `SETTING_OF` is treated as a receipt printer.
 */
const setting = (device: StoredHardware): Device => SETTING_OF[device.pos_device_type] ?? 'receipt_printer';

/**
 * Each setting holds one id, so binding a second scale replaces the first. For a scale with id 7
 * this writes `weight_scale: 7` and `use_weight_scale: true`; the two must change together.
 */
function bind({ terminal: { settings }, company, params }: Call): void {
  const device = rowOf(company, 'hardware', params.id);
  Object.assign(settings, { [setting(device)]: device.id, [`use_${setting(device)}`]: true });
}

/**
 * The device is looked up for its kind, which decides the pair of settings to clear.
 */
function release({ terminal: { settings }, company, params }: Call): void {
  const device = rowOf(company, 'hardware', params.id);
  Object.assign(settings, { [setting(device)]: null, [`use_${setting(device)}`]: false });
}

/**
 * The change routes carry the field's name without underscores, while the query keeps them:
 * `use_cash_drawer` is served by `hardware-onusecashdrawer-changed`. That is why each handler gets
 * the full name from the closure and doesn't read it from the path.
 */
export const hardwareRoutes: Routes = {
  'GET hardware': ({ company, query }) =>
    listPage(company.tables.hardware, query, {
      told: ['id', 'description', 'port_address'],
      searched: ['description', 'port_address'],
      filters: { type: (device, type) => device.pos_device_type === Number(type) },
    }),
  ...Object.fromEntries(
    [...Object.keys(SWITCHES), ...OTHERS].map((name) => [
      `GET hardware-on${name.replaceAll('_', '')}-changed`,
      (call: Call) => onChange(name, call),
    ]),
  ),
  ...entityRoutes({
    path: 'hardware',
    rows: ({ company }) => company.tables.hardware,
    fields: FIELDS,
    // The kind may be given in the query and is a receipt printer otherwise. The code follows from
    // the number of devices: with 4 stored, the new one gets 5.
    fresh: ({ company, query }) => ({
      pos_device_type: Number(query.get('pos_device_type') ?? PosDeviceType.pos_printer),
      code: company.tables.hardware.length + 1,
      columns: 48,
      baud_rate: 9600,
      parity: 'none',
    }),
    saved: (_company, { id, description }) => ({ id, description }),
    // `||` binds tighter than `?:`, so the text is given if either search finds the device.
    // Terminals are searched under the setting of its kind and under `stub_printer`, because one
    // printer can serve in both roles.
    usedBy: (company, device) =>
      company.terminals.some(({ settings }) =>
        ([setting(device), 'stub_printer'] as const).some((name) => settings[name] === device.id),
      ) || company.tables.zone_printers.some((printer) => printer.pos_hardware === device.id)
        ? 'O equipamento está em uso num terminal ou numa zona.'
        : undefined,
  }),
  ...Object.fromEntries(
    ['print_test_bluetooth', 'label_print_test_bluetooth'].map((name) => [
      `GET terminal/:id/${name}`,
      () => ({ print_commands: [toPrinterBytes('Teste de Impressão\n\n\n')] }),
    ]),
  ),
  'POST hardware/:id/add_to_terminal': bind,
  'POST hardware/:id/remove_from_terminal': release,
  'POST hardware/:id/set_terminal_stub_printer': ({ terminal, company, params }) => {
    // The id is taken from the row that was found and not from the path, so the setting holds a
    // number like the ids it is compared with.
    Object.assign(terminal.settings, {
      stub_printer: rowOf(company, 'hardware', params.id).id,
      use_stub_printer: true,
    });
  },
  'POST hardware/clear_terminal_stub_printer': ({ terminal }) => {
    // Needs no device id, as there is one stub printer for each terminal.
    Object.assign(terminal.settings, { stub_printer: null, use_stub_printer: false });
  },
};
