/*
 * Builds the record that tells the till who is signed in, where, with which rights and settings,
 * and what it can sell. Small section functions each turn the world and the seat into one part,
 * and userRecord merges either all of them or those asked for. Sections merged later overwrite
 * equal keys of earlier ones. The world's recordChanges then set or remove fields, and as the last
 * step empty texts and lists become null.
 */
import { ServiceStatus } from '../../../src/app/core/enums/documents.ts';
import type { RestZone } from '../../../src/app/core/records/restaurant.model.ts';
import type { AuthUser } from '../../../src/app/core/session/user-record.rules.ts';
import { find, type Company } from '../company.ts';
import { RANGE_CHOICES, rangeHelpers } from '../date-ranges.ts';
import { CONSUMPTION, RESERVATION, toCommunicate } from '../documents/documents.ts';
import { familyRecords, isForSale, libraryProduct } from '../catalogue/library.ts';
import { offlineInfo } from '../offline/series.ts';
import { rightsOfSalesman, rightsOfUser } from '../rights.ts';
import { configSettings, locationSettings, terminalSettings } from '../settings/settings.ts';
import { today } from './till-sessions.ts';
import type { StoredSalesman, StoredZone } from '../tables.ts';
import type { Seat, World } from '../world.ts';

/**
 * Partial lets a section return its own fields alone while the compiler still checks their types.
 */
type Section = (world: World, seat: Seat) => Partial<AuthUser>;

const customers: Section = (_world, { company }) => ({
  customers: company.tables.customers.map((customer) => {
    // The row refers to its price line and country by id; the names they stand for are copied in
    // beside them. An unknown price line gives a null id, whereas an unknown country gives an
    // empty code.
    const priceLine = find(company, 'price_lines', customer.price_line);
    return {
      ...customer,
      country__code: find(company, 'countries', customer.country)?.code ?? '',
      price_line__id: priceLine?.id ?? null,
      price_line__description: priceLine?.description ?? '',
    };
  }),
  last_customer_id: company.tables.customers.at(-1)?.id ?? 0,
});

/**
 * Both the list and the permissions are built from this, so they cover the same people and a
 * disabled salesman appears in neither.
 */
const activeSalesmen = (company: Company): StoredSalesman[] =>
  company.tables.salesmen.filter((salesman) => !salesman.is_disabled);

/**
 * permissions_per_salesman is keyed by the id that the list gives as value. Object keys are text,
 * so salesman 3 is found under '3'.
 */
const salesman: Section = (world, { company }) => ({
  is_salesman: false,
  default_salesman_id: 0,
  default_salesman: '',
  salesmen: activeSalesmen(company).map((row) => ({
    value: row.id,
    text: row.salesman_name,
    salesman_name: row.salesman_name,
    code: row.code,
    pin: row.pos_pin,
    is_staff: row.is_staff,
  })),
  permissions_per_salesman: Object.fromEntries(
    activeSalesmen(company).map((row) => [row.id, rightsOfSalesman(world, company, row)]),
  ),
});

const session: Section = (world, seat) => {
  // Undefined once the till is closed. The session's own fields then fall back to 0, empty text or
  // false, while those of the till and the user come from the seat and stay filled.
  const open = world.openSession(seat);
  return {
    today_str: today(world, seat.company),
    // A closed till has no session until the next sign-in: the till sends its operator there.
    app_session_id: open?.id ?? 0,
    app_session: open ? `${seat.till.description}, Data: ${open.date}` : '',
    app_session__session_id: open?.id ?? 0,
    app_session__description: open ? `${seat.till.description}, Data: ${open.date}` : '',
    app_session__till_description: seat.till.description,
    app_session__session_date: open?.date ?? '',
    app_session__working_capital: open?.workingCapital ?? 0,
    app_session__user_id: seat.user.id,
    app_session__username: seat.user.email,
    app_session__full_name: seat.user.fullName,
    app_ask_session_till_open_value: open?.asksOpenValue ?? false,
  };
};

/**
 * The identity is spread last, so a key that it shares with the fields above takes its value from
 * there.
 */
const company: Section = (_world, { company }) => ({
  company_code: company.code,
  company_time_zone: company.timeZone,
  is_demo: company.isDemo,
  is_official_demo_company: false,
  ...company.identity,
});

/**
 * The settings follow the names and ids, so a setting with the same key would replace them. The
 * location section is built in the same order.
 */
const terminal: Section = (_world, { company, terminal, till }) => ({
  terminal: terminal.name,
  terminal_id: terminal.id,
  till: till.description,
  till_id: till.id,
  ...terminalSettings(company, terminal.settings),
});

const location: Section = (_world, { company, location }) => ({
  location: location.name,
  location_id: location.id,
  location_is_active: true,
  location_use_pos_a4_print_layout: false,
  location_use_pos_a5_print_layout: false,
  location_use_pos_gift_ticket: true,
  ...locationSettings(company, location.settings),
});

/**
 * Zones are limited to the seat's location, whereas the order sections are those of the whole
 * company.
 */
const rest: Section = (_world, { company, location }) => ({
  rest_zones: company.tables.zones
    .filter((zone) => zone.location === location.id)
    .map((zone) => zoneRecord(company, zone)),
  rest_order_printer_types: company.tables.order_sections,
});

/**
 * Joins a zone with its tables and active printers. The printers become an object keyed by section
 * code, so if two active printers of a zone serve the same section, the later one remains.
 */
export const zoneRecord = (company: Company, zone: StoredZone): RestZone => ({
  ...zone,
  price_line_id: zone.price_line,
  tables: company.tables.tables.filter((table) => table.pos_zone === zone.id),
  printers: Object.fromEntries(
    company.tables.zone_printers
      .filter((printer) => printer.pos_zone === zone.id && printer.active)
      .map((printer) => {
        // A printer must refer to an existing order section, because the section's code is its
        // key. The hardware may be absent: the printer is then still listed, with an empty address
        // and settings.
        const section = find(company, 'order_sections', printer.order_printer_type)!;
        const hardware = find(company, 'hardware', printer.pos_hardware);
        return [
          section.code,
          {
            ...printer,
            order_printer_type: section.code,
            order_printer_type_description: section.description,
            number_of_copies: section.number_of_copies,
            use_large_font: section.use_large_font,
            use_mirror_order_print: section.use_mirror_order_print,
            mirror_print_type: find(company, 'order_sections', section.mirror_print_type)?.code ?? '',
            mirror_print_original: section.mirror_print_original,
            description: hardware?.description ?? '',
            port_address: hardware?.port_address ?? '',
            port_settings: hardware ? { columns: hardware.columns, print_escpos: hardware.print_escpos } : {},
            is_local_device: hardware?.is_local_device ?? false,
          },
        ];
      }),
  ),
});

/** Each section of the record, by the name under which the till asks for it alone. */
const SECTIONS: Record<string, Section> = {
  // Holds the user's identity only. The token text itself is added by userRecord, as sections do
  // not receive it.
  token: (_world, { user }) => ({
    id: user.id,
    username: user.email,
    first_name: user.firstName,
    full_name: user.fullName,
    valid_email: user.email,
    is_active: true,
    is_ready: true,
    is_staff: user.isStaff,
    companies: user.companies,
    version: '4.4.0',
    version_app: '4.4.0',
  }),
  company,
  // These are the rights of the signed-in user; those of the salesmen come with their own section.
  permissions: (world, { user }) => ({ permissions: rightsOfUser(world, user) }),
  salesman,
  customers,
  // Repeats a field of the company section, so that it can also be asked for alone.
  demo: (_world, { company }) => ({ is_demo: company.isDemo }),
  session,
  app_session: session,
  location,
  config: (_world, { company }) => configSettings(company),
  features: () => ({
    has_feature_pos: true,
    has_feature_auto_sale: false,
    has_feature_pre_sale: false,
    has_feature_accounts: true,
  }),
  terminal,
  access: (_world, { user }) => {
    // Each kind of access is denied to one value of rights: the till to 'no-pos' and the back
    // office to 'counter'. Any other value has both.
    const allowed = user.rights !== 'no-pos';
    return {
      has_access_pos: allowed,
      has_access_pos_touch: allowed,
      has_access_pos_list: allowed,
      has_access_backoffice: user.rights !== 'counter',
    };
  },
  families: (_world, { company }) => ({
    families: familyRecords(company),
    has_subfamilies: company.tables.sub_families.length > 0,
  }),
  // The default id is fixed while the default text comes from the first row, so the two agree as
  // long as the price line with id 1 stands first in the table.
  price_lines: (_world, { company }) => ({
    price_lines: company.tables.price_lines.map(({ id, description }) => ({
      id,
      description,
      value: id,
      text: description,
    })),
    default_price_line_id: 1,
    default_price_line: company.tables.price_lines[0]?.description ?? '',
  }),
  print: (_world, { company, terminal }) => {
    // If the terminal's layout is not found, the fallbacks describe a ticket layout. The print
    // mode tests for exactly false for the same reason: a missing layout goes to the receipt
    // printer, not the browser.
    const layout = find(company, 'layouts', terminal.settings.pos_document_layout);
    return {
      pos_print_data: {
        layout: layout?.id ?? 1,
        layout_print_type: layout?.print_type ?? 1,
        is_layout_ticket: layout?.is_ticket ?? true,
        layout_ticket_default: 1,
        layout_print_type_ticket_default: 1,
        layout_a4_default: 2,
        layout_print_type_a4_default: 2,
        print_mode: layout?.is_ticket === false ? 'browser' : 'receipt_printer',
        print_copies: terminal.settings.pos_terminal_print_copies,
        print_action_type: 1,
        print_action_type_email: 2,
        print_copy_type_1_document: 1,
        print_copy_type_2_document: 2,
        email_message_receipt: 'Segue em anexo o seu recibo. Obrigado pela preferência.',
        email_message_document: 'Segue em anexo o seu documento. Obrigado pela preferência.',
      },
    };
  },
  // Requires full rights, so both 'counter' and 'no-pos' users get false here.
  saft: (_world, { user }) => ({ can_emit_saft: user.rights === 'all' }),
  // The products follow the catalogue, but the top sales are a fixed list of codes that does not
  // change with what is sold.
  library: (_world, { company }) => ({
    terminal__mobile_products_library: company.tables.products
      .filter((product) => isForSale(company, product))
      .map((product) => libraryProduct(company, product)),
    terminal__mobile_product_top_sales: [
      'CAFE',
      'PNATA',
      'GALAO',
      'MLEITE',
      'AGUA33',
      'TMISTA',
      'IMPER',
      'SOPA',
    ],
  }),
  rest,
  tickets: (_world, { company: { tables } }) => ({
    tickets_info: {
      users: tables.ticket_users,
      cards: tables.ticket_cards,
      doors: tables.ticket_doors,
      configs: tables.ticket_configs,
    },
  }),
};

/** What has no section of its own and only comes with the whole record. */
const remainder: Section = (world, seat) => {
  const { company, terminal } = seat;
  const date = today(world, company);
  const warehouse = find(company, 'warehouses', terminal.settings.warehouse);
  // The first customer in the table serves as the default party, so the table must not be empty
  // and the order of its rows matters.
  const finalCustomer = company.tables.customers[0]!;
  // Gives undefined if the company lacks the document type, and withoutEmpty passes that through
  // unchanged.
  const typeId = (code: string): number | undefined =>
    company.tables.document_types.find((type) => type.code === code)?.id;
  // The flag and the alert both rest on this one count, so they agree: with 0 the flag is false
  // and the empty alert list ends up as null.
  const pending = toCommunicate(company).length;
  return {
    default_warehouse_id: warehouse?.id ?? 0,
    default_warehouse: warehouse?.description ?? '',
    default_party_id: finalCustomer.id,
    default_party_name: finalCustomer.customer_name,
    default_party_fiscal_number: finalCustomer.fiscal_number,
    payment_methods: company.tables.payment_methods,
    payment_terms: company.tables.payment_terms,
    countries: company.tables.countries,
    has_alerts: pending > 0,
    alerts: pending
      ? [
          {
            id: 'communicate-pending-invoices',
            color: 'warning',
            title: 'Documentos por Comunicar',
            description: `A Autoridade Tributária ainda não conhece ${pending} documento(s).`,
            confirm: 'Comunicar Agora',
          },
        ]
      : [],
    show_pos_options: true,
    offline_info: offlineInfo(seat),
    tickets_printer_info: {},
    constants: {
      ALICE_PAYMENT_METHOD_FINTECH_CODE: 'alice',
      TPA_SIBS_PAYMENT_METHOD_FINTECH_CODE: 'tpa_sibs',
      TPA_INGENICO_PAYMENT_METHOD_FINTECH_CODE: 'tpa_ingenico',
      config_document__internal_consumption_id: typeId(CONSUMPTION),
      config_document__internal_consumption_code: CONSUMPTION,
      config_document__reservation_id: typeId(RESERVATION),
      config_document__reservation_code: RESERVATION,
      service_status_choices: [
        ['', 'Todos'],
        [ServiceStatus.received, 'Recebido'],
        [ServiceStatus.in_progress, 'Em Curso'],
        [ServiceStatus.ready, 'Pronto'],
        [ServiceStatus.delivered, 'Entregue'],
      ],
      sub_status_choices: [
        ['', 'Todos'],
        [1, 'Pendente'],
        [2, 'Entregue'],
        [3, 'Cancelada'],
      ],
      range_dates_choices: RANGE_CHOICES,
      range_dates_helper: rangeHelpers(date),
    },
  };
};

/** After a change of settings the till reloads this section alone, so it holds all that the settings screens can change. */
const SETTINGS = ['company', 'location', 'config', 'features', 'terminal', 'print', 'salesman', 'tickets'];

/**
 * The value of only decides the extent: 'settings' takes the list above, a section's name takes
 * that section, and empty text takes all sections and the remainder. An unknown name raises no
 * error and adds no section.
 */
export function userRecord(world: World, seat: Seat, token: string, only = ''): Partial<AuthUser> {
  const names = only === 'settings' ? SETTINGS : only ? [only] : Object.keys(SECTIONS);
  const record: Partial<AuthUser> = {};
  // Merges in the order of the names. The session and app_session names share one function, so in
  // a full record the second merely repeats the first.
  for (const name of names) Object.assign(record, SECTIONS[name]?.(world, seat));
  if (!only) Object.assign(record, remainder(world, seat));
  // Other partial replies do not get the token from here.
  if (!only || only === 'token') record.token = token;
  // Comes after the sections so that these values win, and it applies to partial records too,
  // whichever section was asked for. Removal follows, so a key that is both set and removed is
  // gone.
  Object.assign(record, world.recordChanges.set);
  for (const key of world.recordChanges.remove) delete record[key as keyof AuthUser];
  // Must come last, so that empty values from recordChanges turn into null as well.
  return withoutEmpty(record) as Partial<AuthUser>;
}

/** Where there is no text, or nothing in a list, the service says null. */
function withoutEmpty(value: unknown): unknown {
  // Only empty text and empty lists become null; 0 and false are kept, as they carry meaning.
  if (value === '' || (Array.isArray(value) && !value.length)) return null;
  if (Array.isArray(value)) return value.map(withoutEmpty);
  if (!value || typeof value !== 'object') return value;
  // Builds new objects, so the company's stored rows held in the record stay unchanged. An object
  // without keys remains an empty object, as with tickets_printer_info.
  return Object.fromEntries(Object.entries(value).map(([key, held]) => [key, withoutEmpty(held)]));
}
