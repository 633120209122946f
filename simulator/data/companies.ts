/*
 * Builds the companies that the simulated service starts with. demoCompanies hands three seeds to
 * createCompany, which lays each seed's own values over common defaults, fills the tables and
 * numbers locations, terminals and tills by position. Customers, salesmen, products and floor plan
 * start out equal in every company. The fixed tables are shared module objects, so the finished
 * company is cloned; otherwise a change such as the cash machine address that Control writes into
 * the hardware rows would reach the other companies and outlive a reset.
 */
import { FiscalStatusType } from '../../src/app/core/enums/documents.ts';
import { PosBillingSystem, PosLayoutMode } from '../../src/app/core/enums/session.ts';
import { TableType } from '../../src/app/core/enums/tables.ts';
import type { Company } from '../cloud/company.ts';
import type { RowOf, StoredCustomer, StoredSalesman, StoredZone, Tables } from '../cloud/tables.ts';
import { catalogue, idBy } from './catalogue.ts';
import { CUSTOMERS, SALESMEN } from './people.ts';
import {
  CONFIG,
  LOCATION,
  TERMINAL,
  type CompanySettings,
  type ConfigSettings,
  type LocationSettings,
  type TerminalSettings,
} from './settings.ts';
import * as fixed from './tables.ts';
import { withCheckDigit } from '../cloud/catalogue/tax-number.ts';

/**
 * Id and code are both the position in the list, and the first seed alone becomes the end
 * consumer, so the order of the seeds matters. One locale fills both the postal locality and the
 * city, and a seed without a country counts as Portuguese for tax and address alike.
 */
const customers = (): StoredCustomer[] =>
  CUSTOMERS.map((seed, index) => ({
    id: index + 1,
    code: index + 1,
    customer_name: seed.name,
    commercial_name: seed.commercialName ?? '',
    fiscal_number: seed.fiscalNumber,
    fiscal_country: idBy(fixed.COUNTRIES, seed.country ?? 'PT'),
    fiscal_status_type: index === 0 ? FiscalStatusType.end_consumer : FiscalStatusType.unknown,
    street1: seed.street ?? '',
    street2: '',
    zip_code: seed.zip ?? '',
    zip_locale: seed.locale ?? '',
    city: seed.locale ?? '',
    country: idBy(fixed.COUNTRIES, seed.country ?? 'PT'),
    price_line: seed.priceLine ?? null,
    contact1: '',
    job_title1: '',
    email1: seed.email ?? '',
    mobile1: '',
    phone1: '',
    fax1: '',
  }));

/**
 * The group is looked up by its code; an unknown one becomes 0, since the list holds numbers and
 * not null. Everybody may work at locations 1 and 2, the ids that createCompany gives to a
 * company's first two locations.
 */
const salesmen = (): StoredSalesman[] =>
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
    pos_permission_groups: [idBy(fixed.PERMISSION_GROUPS, seed.group) ?? 0],
    pos_allowed_locations_access: [1, 2],
    is_disabled: false,
  }));

/** Two zones of the café: an inner room drawn as a floor plan, and the terrace. */
function restaurant(): Pick<Tables, 'zones' | 'tables' | 'zone_printers'> {
  // The particulars are spread last and so win over the defaults. Both zones belong to location 1,
  // and the one with id 1 is the default zone.
  const zone = (id: number, description: string, more: Partial<StoredZone>): StoredZone => ({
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
  // Runs parallel to the seat counts in the function below: the same index picks shape and seats,
  // so both lists have to change together.
  const shapes = [TableType.SQUARE_2, TableType.SQUARE_4, TableType.ROUND_4, TableType.RECTANGULAR_6];
  // The table number doubles as the id, so numbers must not repeat between zones. Tables stand in
  // rows of four, 310 apart across and 220 down: index 5 falls in the second column of the second
  // row, at 370 by 280. The index starts at 0 in each zone, so each plan fills from its top left
  // corner.
  const table = (pos_zone: number, table_number: number, index: number): RowOf<'tables'> => ({
    id: table_number,
    pos_zone,
    table_number,
    description: '',
    number_of_seats: [2, 4, 4, 6][index % 4]!,
    table_type: shapes[index % 4]!,
    is_table: true,
    orientation: 'T',
    position_x: 60 + (index % 4) * 310,
    position_y: 60 + Math.floor(index / 4) * 220,
    salesman_id: null,
  });
  // Table numbers stay inside their zone's range: 1 to 12 within 1 to 20, and 21 to 28 within 21
  // to 40. Each zone gets one printer row for every order section; the kitchen's goes to hardware
  // 2, the rest to 1. Row ids step by 4 from zone to zone, so they stay unique only while section
  // ids lie between 1 and 4.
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
      ...Array.from({ length: 12 }, (_, index) => table(1, index + 1, index)),
      ...Array.from({ length: 8 }, (_, index) => table(2, index + 21, index)),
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

/**
 * What sets one company apart; settings left out keep their defaults. Only the company carries an
 * id here, because locations, terminals and tills are numbered by their order, and moving an entry
 * changes the ids behind it.
 */
interface CompanySeed {
  id: number;
  code: string;
  isDemo?: boolean;
  identity: Partial<CompanySettings>;
  config?: Partial<ConfigSettings>;
  locations: {
    name: string;
    settings?: Partial<LocationSettings>;
    /**
     * Each entry makes two records, a till and the terminal it stands on. The settings go to the
     * terminal.
     */
    tills: {
      code: string;
      terminal: string;
      description: string;
      settings?: Partial<TerminalSettings>;
    }[];
  }[];
}

/**
 * The year only names the two document series: 2025 gives 2025A for normal work and 2025OFF for
 * offline work. World takes it from its own clock, so a reset to a moment in another year yields
 * other series codes.
 */
export function createCompany(seed: CompanySeed, year: number): Company {
  // Locations, terminals and tills start empty and are filled by the loops below, which count on
  // that for their ids.
  const company: Company = {
    id: seed.id,
    code: seed.code,
    isDemo: seed.isDemo ?? false,
    timeZone: 'Europe/Lisbon',
    identity: {
      company_name: '',
      commercial_name: '',
      fiscal_number: '',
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
      saft_files: [],
      ticket_logs: [],
      ticket_cards: [],
      ticket_doors: [],
      ticket_configs: fixed.TICKET_CONFIGS,
      ticket_users: fixed.TICKET_USERS,
      customers: customers(),
      salesmen: salesmen(),
      salesmen_actions: [],
      ...catalogue(),
      ...restaurant(),
    },
  };
  for (const location of seed.locations) {
    const locationId = company.locations.length + 1;
    // Overrides replace whole top-level settings, as the spread is shallow. Offline work starts
    // out forbidden and without a database path; Control.sellOffline later switches it on.
    company.locations.push({
      id: locationId,
      name: location.name,
      settings: { ...LOCATION, ...location.settings },
      offline: {
        db_path: '',
        db_created: '',
        canUseOffline: false,
        canSync: true,
        hasKey: true,
        busyAnswers: 0,
        documents: [],
        repeated: [],
      },
    });
    for (const till of location.tills) {
      // Counted over the whole company, not per location: the café's kiosk till is the first of
      // its location but gets id 3. Terminal and till share the id, and World.seatAt follows it
      // from till to terminal and on to the location, so all three must be stored consistently.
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

/**
 * MARE is the company that Control changes when none is named. FAROIS is the only one to receive
 * the master station's address; its hardware address equals, apart from letter case, the one
 * Control builds for the first station. FORMACAO is marked as a demo, and World therefore writes
 * no history for it. Ids and codes must differ between companies, since World.company returns the
 * first match for a code.
 */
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
              settings: { pos_layout_mode: PosLayoutMode.restaurant, pos_default_sale: 0 },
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
              settings: { pos_layout_mode: PosLayoutMode.checkout, warehouse: 2 },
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
      config: {
        pos_billing_system: PosBillingSystem.tables,
        pos_use_tips: true,
        pos_save_salesman_actions: true,
      },
      locations: [
        {
          name: 'Sala e Esplanada',
          settings: {
            pos_use_multi_station: true,
            pos_master_station_ip: masterStation,
            pos_master_station_mac: '02:00:00:00:0A:01',
          },
          tills: [
            {
              code: 'R1',
              terminal: 'Recepção',
              description: 'Caixa da Recepção',
              settings: { pos_layout_mode: PosLayoutMode.restaurant, pos_default_sale: 0 },
            },
            {
              code: 'R2',
              terminal: 'Esplanada',
              description: 'Caixa da Esplanada',
              settings: { pos_layout_mode: PosLayoutMode.restaurant, pos_default_sale: 0 },
            },
            {
              code: 'R3',
              terminal: 'Cozinha',
              description: 'Monitor da Cozinha',
              settings: { pos_layout_mode: PosLayoutMode.restaurant, pos_use_layout_kds: true },
            },
            {
              code: 'R4',
              terminal: 'Tablet',
              description: 'Caixa do Tablet',
              settings: {
                pos_layout_mode: PosLayoutMode.restaurant,
                pos_default_sale: 0,
                pos_use_layout_orders: true,
                pos_layout_orders_allow_payments: true,
              },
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
