import type { Company, Row, TableName } from '../cloud/company.ts';
import { FAMILIES, MESSAGES, PRODUCTS, type ProductSeed } from './products.ts';
import { CUSTOMERS, SALESMEN } from './people.ts';
import { CONFIG, LOCATION, TERMINAL, type Settings } from './settings.ts';
import * as fixed from './tables.ts';
import { withCheckDigit } from '../cloud/tax-number.ts';

function withBarcodeDigit(twelve: string): string {
  const sum = [...twelve].reduce((total, digit, index) => total + Number(digit) * (index % 2 ? 3 : 1), 0);
  return twelve + ((10 - (sum % 10)) % 10);
}

const idBy = (rows: readonly Row[], key: string, value: unknown): number | null =>
  rows.find((row) => row[key] === value)?.id ?? null;

function catalogue(): Pick<
  Record<TableName, Row[]>,
  'families' | 'sub_families' | 'products' | 'order_messages' | 'message_links'
> {
  const families: Row[] = FAMILIES.map((seed, index) => ({
    id: index + 1,
    code: seed.code,
    description: seed.description,
    background: seed.colour,
    is_disable_touch: false,
    pos_sequence_number: index + 1,
    order_group: idBy(fixed.ORDER_GROUPS, 'code', seed.group),
    print_order: true,
    order_printer_type: idBy(fixed.ORDER_SECTIONS, 'code', seed.section),
    product_type: 131,
    measure_unit: 1,
    vat_tax: idBy(fixed.TAXES, 'code', seed.vat),
    vat2_tax: null,
    buy_tax: 1,
    profit_margin: 0,
    max_discount: 100,
    do_stock_management: false,
    can_have_negative_stock: true,
  }));
  const sub_families: Row[] = FAMILIES.flatMap((seed, index) =>
    seed.subFamilies.map((description) => ({ description, family: index + 1 })),
  ).map((row, index) => ({
    id: index + 1,
    code: `S${index + 1}`,
    ...row,
    background: '',
    is_disable_touch: false,
    pos_sequence_number: index + 1,
    order_group: null,
    print_order: '',
    order_printer_type: null,
    vat_tax: null,
    vat2_tax: null,
    buy_tax: null,
  }));

  const productId = (code: string): number => PRODUCTS.findIndex((seed) => seed.code === code) + 1;
  const products = PRODUCTS.map((seed, index) => productRow(seed, index, families, sub_families, productId));

  const order_messages: Row[] = MESSAGES.map((seed, index) => ({
    id: index + 1,
    code: seed.code,
    description: seed.description,
    has_options: Boolean(seed.options),
    is_freehand: false,
    is_mandatory: seed.mandatory ?? false,
    open_popup: seed.popup ?? false,
    product: seed.product ? productId(seed.product) : null,
    use_message_price: false,
    unit_price_tax_inc: 0,
    options: (seed.options ?? []).map((option, position) => {
      const [description, code] = typeof option === 'string' ? [option] : option;
      return {
        id: (index + 1) * 100 + position,
        description,
        product: code ? productId(code) : null,
        use_message_option_price: false,
        unit_price_tax_inc: 0,
      };
    }),
  }));
  const message_links: Row[] = PRODUCTS.flatMap((seed) =>
    (seed.messages ?? []).map((code, position) => ({ product: productId(seed.code), code, position })),
  ).map(({ product, code, position }, index) => {
    const message = order_messages.find((row) => row.code === code)!;
    return {
      id: index + 1,
      owner: 'product',
      owner_id: product,
      order_message: message.id,
      sequence_number: position + 1,
      is_mandatory: message.is_mandatory,
      open_popup: message.open_popup,
    };
  });
  return { families, sub_families, products, order_messages, message_links };
}

function productRow(
  seed: ProductSeed,
  index: number,
  families: Row[],
  subFamilies: Row[],
  productId: (code: string) => number,
): Row {
  const family = families.find((row) => row.code === seed.family)!;
  return {
    id: index + 1,
    code: seed.code,
    description: seed.name,
    short_description: seed.name,
    long_description: '',
    button_description: '',
    order_description: '',
    measure_unit: seed.weighed ? 2 : 1,
    family: family.id,
    sub_family:
      subFamilies.find((row) => row.family === family.id && row.description === seed.subFamily)?.id ?? null,
    product_type: seed.menu ? 147 : 131,
    product_category: null,
    pos_sequence_number: index + 1,
    vat_tax: seed.vat ? idBy(fixed.TAXES, 'code', seed.vat) : family.vat_tax,
    vat2_tax: null,
    prices: fixed.PRICE_LINES.map((line) => Math.round(seed.price * line.factor * 20) / 20),
    button_background_color: 1,
    is_disable_touch: seed.hidden ?? false,
    is_obsolete: seed.obsolete ?? false,
    is_disabled: false,
    label_print_price: true,
    obs: '',
    bar_code: seed.barcode ? withBarcodeDigit(seed.barcode) : '',
    bar_code_type: seed.barcode ? 162 : 151,
    read_weight_from_scale: seed.weighed ?? false,
    has_lots: Boolean(seed.lots),
    lots: (seed.lots ?? []).map((value) => ({ value, stock: (seed.stock ?? 0) / seed.lots!.length })),
    lot_count: '',
    date_expiration_type: null,
    order_group: null,
    print_order: '',
    order_printer_type: family.order_printer_type,
    do_stock_management: seed.stock !== undefined,
    can_have_negative_stock: !seed.lots,
    stock: { 1: seed.stock ?? 0, 2: Math.floor((seed.stock ?? 0) / 4) },
    pos_image_path: '',
    photo_image_path: `/media/pictures/${seed.picture}.svg`,
    menu_levels: (seed.menu ?? []).map((level, position) => ({
      id: position + 1,
      description: level.description,
      sequence_number: position + 1,
      is_optional: level.optional ?? false,
      items: level.items.map(([code, extra], place) => ({
        id: (position + 1) * 100 + place,
        product: productId(code),
        add_to_price: extra,
      })),
    })),
  };
}

const customers = (): Row[] =>
  CUSTOMERS.map((seed, index) => ({
    id: index + 1,
    code: index + 1,
    customer_name: seed.name,
    commercial_name: seed.commercialName ?? '',
    fiscal_number: seed.fiscalNumber,
    fiscal_country: idBy(fixed.COUNTRIES, 'code', seed.country ?? 'PT'),
    fiscal_status_type: index === 0 ? 1592 : 1591,
    street1: seed.street ?? '',
    street2: '',
    zip_code: seed.zip ?? '',
    zip_locale: seed.locale ?? '',
    city: seed.locale ?? '',
    country: idBy(fixed.COUNTRIES, 'code', seed.country ?? 'PT'),
    price_line: seed.priceLine ?? null,
    current_balance: seed.balance ?? 0,
    contact1: '',
    job_title1: '',
    email1: seed.email ?? '',
    mobile1: '',
    phone1: '',
    fax1: '',
  }));

const salesmen = (): Row[] =>
  SALESMEN.map((seed, index) => ({
    id: index + 1,
    code: seed.code,
    salesman_name: seed.name,
    fiscal_number: '',
    fiscal_country: 1,
    job_title: '',
    company_phone1: '',
    company_mobile: '',
    private_mobile: '',
    company_email1: '',
    private_email1: '',
    is_staff: seed.staff ?? false,
    pos_pin: seed.pin,
    pos_permission_groups: [idBy(fixed.PERMISSION_GROUPS, 'code', seed.group)],
    pos_allowed_locations_access: [1, 2],
    is_disabled: false,
  }));

/** Two zones of the café: an inner room drawn as a floor plan, and the terrace. */
function restaurant(): Pick<Record<TableName, Row[]>, 'zones' | 'tables' | 'zone_printers'> {
  const zone = (id: number, description: string, more: Settings): Row => ({
    id,
    location: 1,
    description,
    is_default_zone: id === 1,
    ask_customer_count: false,
    force_layout_cards: false,
    is_delivery: false,
    is_internal_consumption: false,
    is_pre_payment: false,
    pre_payment_print_orders_separately: false,
    price_line: null,
    fallback_to_base_price_line: true,
    vat_tax_type: null,
    background_pattern: '',
    view_width: 1366,
    view_height: 768,
    keep_proportions: true,
    ...more,
  });
  const shapes = ['table_square_2', 'table_square_4', 'table_round_4', 'table_rect_6'];
  const table = (pos_zone: number, table_number: number, place: number): Row => ({
    id: table_number,
    pos_zone,
    table_number,
    description: '',
    number_of_seats: [2, 4, 4, 6][place % 4]!,
    table_type: shapes[place % 4]!,
    is_table: true,
    orientation: 'T',
    position_x: 60 + (place % 4) * 310,
    position_y: 60 + Math.floor(place / 4) * 220,
    salesman_id: null,
  });
  return {
    zones: [
      zone(1, 'Sala', {
        table_number_range_min: 1,
        table_number_range_max: 20,
        background_pattern: 'texture_2',
      }),
      zone(2, 'Esplanada', { table_number_range_min: 21, table_number_range_max: 40, price_line: 2 }),
    ],
    tables: [
      ...Array.from({ length: 12 }, (_, place) => table(1, place + 1, place)),
      ...Array.from({ length: 8 }, (_, place) => table(2, place + 21, place)),
    ],
    zone_printers: [1, 2].flatMap((pos_zone) =>
      fixed.ORDER_SECTIONS.map((section) => ({
        id: (pos_zone - 1) * 4 + section.id,
        pos_zone,
        order_printer_type: section.id,
        pos_hardware: section.code === 'cozinha' ? 2 : 1,
        use_kds: false,
        open_cash_drawer_after_order: false,
        open_cash_drawer_after_order_times: 1,
        active: true,
      })),
    ),
  };
}

interface CompanySeed {
  id: number;
  code: string;
  isDemo?: boolean;
  identity: Settings;
  config?: Settings;
  locations: {
    name: string;
    settings?: Settings;
    tills: { code: string; terminal: string; description: string; settings?: Settings }[];
  }[];
}

function createCompany(seed: CompanySeed, year: number): Company {
  const company: Company = {
    id: seed.id,
    code: seed.code,
    isDemo: seed.isDemo ?? false,
    timeZone: 'Europe/Lisbon',
    identity: {
      commercial_name: '',
      conservatory: 'Lisboa',
      social_capital: '5.000,00 €',
      at_certificate_number_pt: '0000',
      registration_number: '',
      registration_date: '2016-03-01',
      street1: '',
      street2: '',
      zip_code: '',
      zip_locale: '',
      city: '',
      ...seed.identity,
    },
    config: { ...CONFIG, ...seed.config },
    locations: [],
    terminals: [],
    tills: [],
    sessions: [],
    tables: {
      countries: fixed.COUNTRIES,
      taxes: fixed.TAXES,
      measure_units: fixed.MEASURE_UNITS,
      price_lines: fixed.PRICE_LINES,
      warehouses: fixed.WAREHOUSES,
      document_types: fixed.DOCUMENT_TYPES,
      layouts: fixed.LAYOUTS,
      payment_methods: fixed.PAYMENT_METHODS,
      payment_terms: fixed.PAYMENT_TERMS,
      order_sections: fixed.ORDER_SECTIONS,
      order_groups: fixed.ORDER_GROUPS,
      permission_groups: fixed.PERMISSION_GROUPS,
      hardware: fixed.HARDWARE,
      series: [
        { id: 1, code: `${year}A`, description: `Série ${year}`, is_offline: false },
        { id: 2, code: `${year}OFF`, description: `Série Offline ${year}`, is_offline: true },
      ],
      documents: [],
      customers: customers(),
      salesmen: salesmen(),
      ...catalogue(),
      ...restaurant(),
    },
  };
  for (const location of seed.locations) {
    const locationId = company.locations.length + 1;
    company.locations.push({
      id: locationId,
      name: location.name,
      settings: { ...LOCATION, ...location.settings },
    });
    for (const till of location.tills) {
      const id = company.tills.length + 1;
      company.terminals.push({
        id,
        name: till.terminal,
        locationId,
        settings: { ...TERMINAL, ...till.settings },
        defaultWorkingCapital: 0,
      });
      company.tills.push({ id, code: till.code, description: till.description, terminalId: id });
    }
  }
  // Every company changes its own copy, also of the tables that all start with.
  return structuredClone(company);
}

export const demoCompanies = (year: number, masterStation: string): Company[] => [
  createCompany(
    {
      id: 1,
      code: 'MARE',
      identity: {
        company_name: 'Café Maré Alta, Lda',
        commercial_name: 'Café Maré Alta',
        fiscal_number: withCheckDigit('51410099'),
        registration_number: withCheckDigit('51410099'),
        street1: 'Rua das Gaivotas 25',
        zip_code: '1200-202',
        zip_locale: 'Lisboa',
        city: 'Lisboa',
      },
      locations: [
        {
          name: 'Café e Mercearia',
          tills: [
            { code: 'CX1', terminal: 'Balcão', description: 'Caixa 1' },
            {
              code: 'CX2',
              terminal: 'Sala',
              description: 'Caixa 2',
              settings: { pos_layout_mode: 'restaurant', pos_default_sale: 0 },
            },
          ],
        },
        {
          name: 'Quiosque do Jardim',
          tills: [
            {
              code: 'CX3',
              terminal: 'Quiosque',
              description: 'Caixa 3',
              settings: { pos_layout_mode: 'checkout', warehouse: 2 },
            },
          ],
        },
      ],
    },
    year,
  ),
  createCompany(
    {
      id: 2,
      code: 'FAROIS',
      identity: {
        company_name: 'Restaurante Dois Faróis, Lda',
        commercial_name: 'Dois Faróis',
        fiscal_number: withCheckDigit('51577088'),
        street1: 'Avenida da Marginal 310',
        zip_code: '2750-427',
        zip_locale: 'Cascais',
        city: 'Cascais',
      },
      config: { pos_billing_system: 'tables', pos_use_tips: true, pos_save_salesman_actions: true },
      locations: [
        {
          name: 'Sala e Esplanada',
          settings: {
            pos_use_multi_station: true,
            pos_master_station_ip: masterStation,
            pos_master_station_mac: '02:00:00:00:00:01',
          },
          tills: [
            {
              code: 'R1',
              terminal: 'Recepção',
              description: 'Caixa da Recepção',
              settings: { pos_layout_mode: 'restaurant', pos_default_sale: 0 },
            },
            {
              code: 'R2',
              terminal: 'Esplanada',
              description: 'Caixa da Esplanada',
              settings: { pos_layout_mode: 'restaurant', pos_default_sale: 0 },
            },
          ],
        },
      ],
    },
    year,
  ),
  createCompany(
    {
      id: 3,
      code: 'FORMACAO',
      isDemo: true,
      identity: {
        company_name: 'Empresa de Formação',
        fiscal_number: withCheckDigit('50000001'),
        street1: 'Rua da Escola 1',
        zip_code: '1000-001',
        zip_locale: 'Lisboa',
        city: 'Lisboa',
      },
      locations: [
        {
          name: 'Sala de Formação',
          tills: [{ code: 'F1', terminal: 'Formação', description: 'Caixa de Treino' }],
        },
      ],
    },
    year,
  ),
];
