/*
 * Describes the form for a device as data: its two tabs, the fields on them, and the fields whose
 * change leads to a question to the cloud service. `hardwareSections` puts the fields common to
 * all kinds around those that `FIELDS` gives for the one in hand. Values come from the record
 * passed in, so sections built from a changed record can show or hide other fields.
 */
import type {
  FormChangeEndpoint,
  FormField,
  FormSection,
  FormTab,
  FormValues,
} from '../../components/forms/form.model';
import { PosDeviceType } from '../../core/enums';
import { isSameId } from '../../core/utils/values.rules';
import { HARDWARE_KINDS, type HardwareType } from './hardware-kinds.rules';

/**
 * `more` can replace the value as well as add to the field.
 */
type MakeField = (type: FormField['type'], id: string, more?: Partial<FormField>) => FormField;

/**
 * The values of the tabs must match the `tab` of the sections below, which is what ties fields to
 * a tab.
 */
export const hardwareTabs = (type: HardwareType): FormTab[] => [
  { value: 'tab-main', text: 'Informação Geral' },
  { value: 'tab-config', text: HARDWARE_KINDS[type].settingsTab },
];

export function hardwareSections(type: HardwareType, record: FormValues): FormSection[] {
  // `...more` comes last so that it wins over the value from the record, as the slideshow and the
  // parity need.
  const field: MakeField = (kind, id, more) => ({ id, type: kind, value: record[id], ...more });
  // `FIELDS` is declared further down, which works because this runs when a form is built, after
  // the module has loaded.
  const { about, settings } = FIELDS[type](field, record);
  return [
    {
      tab: 'tab-main',
      fields: [
        { field: 'pos_device_type', value: record['pos_device_type'] },
        field('text', 'description'),
        field('text', 'port_address', {
          label: isSameId(record['pos_device_type'], PosDeviceType.tpa) ? 'ID do TPA' : 'Endereço',
          help_text: String(record['help_text'] ?? ''),
        }),
        ...about,
      ],
    },
    { tab: 'tab-config', fields: [field('number', 'code', { visible: true }), ...settings] },
  ];
}

/** What a kind has besides name, address and code. */
const FIELDS: Record<
  HardwareType,
  (field: MakeField, record: FormValues) => { about: FormField[]; settings: FormField[] }
> = {
  [PosDeviceType.pos_printer]: (field) => ({
    about: [
      field('checkbox', 'use_cash_drawer'),
      field('checkbox', 'open_cash_drawer_at_end'),
      field('checkbox', 'open_cash_drawer_send_txt'),
      field('checkbox', 'is_local_device', { label: 'Impressora Local' }),
    ],
    settings: [
      field('checkbox', 'print_escpos'),
      field('checkbox', 'use_qrcode_escpos'),
      field('select', 'columns'),
      field('number', 'prn_lines_before_cut'),
      field('number', 'wait_to_print'),
    ],
  }),
  // The slideshow is taken from `slideshow_id` first and from `slideshow` if that is empty or 0.
  // It stays hidden until the display is digital.
  [PosDeviceType.customer_display]: (field, record) => ({
    about: [
      field('checkbox', 'pos_display_use_digital'),
      field('select', 'slideshow', {
        value: record['slideshow_id'] || record['slideshow'],
        hidden: !record['pos_display_use_digital'],
        empty: 'Nenhum',
      }),
    ],
    settings: [
      field('number', 'baud_rate', { default: 9600 }),
      field('checkbox', 'hide_items'),
      field('checkbox', 'hide_items_prices'),
    ],
  }),
  // Its settings tab is still not empty: `hardwareSections` puts the code there for any kind.
  [PosDeviceType.cash_drawer]: () => ({ about: [], settings: [] }),
  // A record with a missing or empty parity shows 'none', while a filled one is kept.
  [PosDeviceType.weight_scale]: (field, record) => ({
    about: [field('select', 'weight_scale_model')],
    settings: [
      field('number', 'baud_rate', { default: 9600 }),
      field('number', 'databits'),
      field('number', 'stopbits'),
      field('text', 'parity', { value: record['parity'] || 'none' }),
    ],
  }),
  [PosDeviceType.tpa]: (field) => ({
    about: [],
    settings: [
      field('checkbox', 'tpa_print_merchant_ticket_on_receipt_printer', {
        label: 'Imprimir Talão do Comerciante',
      }),
    ],
  }),
};

/**
 * Puts the kind of device first among the dependencies: `ofItsKind(url, 'description')` gives
 * `['pos_device_type', 'description']`.
 */
const ofItsKind = (url: string, ...others: string[]): FormChangeEndpoint => ({
  url,
  dependencies: ['pos_device_type', ...others],
});

/** The fields whose change the cloud service is asked about. */
export const HARDWARE_CHANGES: Record<string, FormChangeEndpoint> = {
  pos_device_type: { url: 'hardware-onposdevicetype-changed' },
  use_label: ofItsKind('hardware-onuselabel-changed'),
  use_cash_drawer: ofItsKind('hardware-onusecashdrawer-changed'),
  pos_display_use_digital: ofItsKind('hardware-onposdisplayusedigital-changed'),
  pos_printer: ofItsKind('hardware-onposprinter-changed', 'description'),
  pos_display: ofItsKind('hardware-onposdisplay-changed', 'description'),
  pos_weight_scale: ofItsKind('hardware-onposweightscale-changed', 'description'),
  print_escpos: ofItsKind('hardware-onprintescpos-changed', 'use_qrcode_escpos'),
  use_qrcode_escpos: ofItsKind('hardware-onuseqrcodeescpos-changed'),
  hide_items: { url: 'hardware-onhideitems-changed' },
};
