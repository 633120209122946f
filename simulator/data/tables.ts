/*
 * Supplies the fixed rows of the reference tables, typed by the table they belong to. Small
 * builders fill in repeated fields, and `numbered` then gives each row its position, counted from
 * 1, as its id. Other data refers to these ids by number, among it the terminal defaults and
 * `pos_payment_methods` in `settings.ts`, so new rows belong at the end: inserting or reordering
 * shifts every id after that point. The row is spread after the generated id, which means that a
 * row bringing its own id would keep it and could collide with another.
 */
import {
  DocumentNature,
  PaymentMechanism,
  PosDeviceType,
  SaftDocCategory,
  TaxCode,
} from '../../src/app/core/enums/index.ts';
import type { PaymentMethod } from '../../src/app/core/records/payment.model.ts';
import type { OrderSection, Tables } from '../cloud/tables.ts';

/** The tables that rarely change: countries, taxes, documents, payments, kitchen. */

const numbered = <Row extends object>(rows: Row[]): (Row & { id: number })[] =>
  rows.map((row, index) => ({ id: index + 1, ...row }));

/**
 * Ids follow the order of the list, so Portugal has id 1. The two-letter code is the steadier key
 * for lookups, as it survives a change of order.
 */
export const COUNTRIES: Tables['countries'] = numbered([
  { code: 'PT', country_name: 'Portugal' },
  { code: 'ES', country_name: 'Espanha' },
  { code: 'FR', country_name: 'França' },
  { code: 'DE', country_name: 'Alemanha' },
  { code: 'GB', country_name: 'Reino Unido' },
  { code: 'BR', country_name: 'Brasil' },
  { code: 'AO', country_name: 'Angola' },
  { code: 'CV', country_name: 'Cabo Verde' },
  { code: 'LU', country_name: 'Luxemburgo' },
  { code: 'CH', country_name: 'Suíça' },
]);

/**
 * Rates are percentages, not fractions: 23 means 23 %, so a net price of 10.00 becomes 12.30. Only
 * the exempt row carries an exemption with its legal reason. The id 7 inside it belongs to the
 * exemption itself and is not generated here; the tax row has id 4.
 */
export const TAXES: Tables['taxes'] = numbered([
  { code: 'NOR', description: 'Taxa Normal (23%)', rate: 23, tax_code: TaxCode.normal },
  { code: 'INT', description: 'Taxa Intermédia (13%)', rate: 13, tax_code: TaxCode.intermediary },
  { code: 'RED', description: 'Taxa Reduzida (6%)', rate: 6, tax_code: TaxCode.reduced },
  {
    code: 'ISE',
    description: 'Isento',
    rate: 0,
    tax_code: TaxCode.exempt,
    exemption: { id: 7, code: 'M07', description: 'Isento artigo 9.º do CIVA', reason: 'Artigo 9.º do CIVA' },
  },
]);

export const MEASURE_UNITS: Tables['measure_units'] = numbered([
  { code: 'UNI', description: 'Unidade' },
  { code: 'KG', description: 'Quilograma' },
  { code: 'LT', description: 'Litro' },
]);

/**
 * Factors are relative to the counter price, which has 1. Used as a multiplier, a price of 10.00
 * becomes 11.00 on the terrace line and 8.50 for resale.
 */
export const PRICE_LINES: Tables['price_lines'] = numbered([
  { description: 'PVP Balcão', factor: 1 },
  { description: 'PVP Esplanada', factor: 1.1 },
  { description: 'Revenda', factor: 0.85 },
]);

/**
 * The first row is the warehouse that the terminal defaults refer to with id 1.
 */
export const WAREHOUSES: Tables['warehouses'] = numbered([
  { description: 'Armazém Principal' },
  { description: 'Quiosque' },
]);

/**
 * Nature and SAF-T category are passed separately because neither follows from the other: DI and
 * RV share the nature `internal_document`, yet one is filed as internal and the other as a working
 * document.
 */
const type = (code: string, description: string, nature: DocumentNature, saft: SaftDocCategory) => ({
  code,
  description,
  nature,
  saft,
});

/**
 * The code is what tells rows apart; the nature is not unique. Looking for the first
 * `internal_document` finds DI and never reaches RV or CI, and `transport_guide` likewise finds GT
 * before GG. Use the code wherever the exact type matters.
 */
export const DOCUMENT_TYPES: Tables['document_types'] = numbered([
  type('FT', 'Factura', DocumentNature.invoice, SaftDocCategory.sales_invoice),
  type('FS', 'Factura Simplificada', DocumentNature.simplified_invoice, SaftDocCategory.sales_invoice),
  type('FR', 'Factura-Recibo', DocumentNature.invoice_receipt, SaftDocCategory.sales_invoice),
  type('NC', 'Nota de Crédito', DocumentNature.credit_note, SaftDocCategory.sales_invoice),
  type('RG', 'Recibo', DocumentNature.receipt, SaftDocCategory.payments),
  type('CM', 'Consulta de Mesa', DocumentNature.table_consult, SaftDocCategory.working_documents),
  type('NE', 'Encomenda', DocumentNature.purchase_order, SaftDocCategory.working_documents),
  type('OR', 'Orçamento', DocumentNature.estimate, SaftDocCategory.working_documents),
  type('FO', 'Folha de Obra', DocumentNature.work_sheet, SaftDocCategory.working_documents),
  type('GT', 'Guia de Transporte', DocumentNature.transport_guide, SaftDocCategory.movement_of_goods),
  type('GR', 'Guia de Remessa', DocumentNature.shipping_guide, SaftDocCategory.movement_of_goods),
  type('DI', 'Documento Interno', DocumentNature.internal_document, SaftDocCategory.internal),
  type('EC', 'Entrada de Caixa', DocumentNature.till_in, SaftDocCategory.internal),
  type('SC', 'Saída de Caixa', DocumentNature.till_out, SaftDocCategory.internal),
  type('RV', 'Reserva', DocumentNature.internal_document, SaftDocCategory.working_documents),
  type('CI', 'Consumo Interno', DocumentNature.internal_document, SaftDocCategory.internal),
  type('AF', 'Auto-Factura', DocumentNature.v_invoice, SaftDocCategory.internal),
  type('NT', 'Nota de Entrega', DocumentNature.other_documents, SaftDocCategory.working_documents),
  type('GG', 'Guia Global', DocumentNature.transport_guide, SaftDocCategory.movement_of_goods),
]);

/**
 * `is_ticket` separates roll paper from page layouts. The terminal defaults use id 1, the 80 mm
 * ticket.
 */
export const LAYOUTS: Tables['layouts'] = numbered([
  { description: 'Talão', is_ticket: true, print_type: 1, print_type_name: 'Talão 80 mm' },
  { description: 'A4 Simples', is_ticket: false, print_type: 2, print_type_name: 'A4' },
]);

/**
 * `more` is spread last, so it overrides the defaults and a call names only what differs. The
 * cheque, for example, sets both mandatory flags to true and still gets false for cash change.
 * Codes are passed by hand while ids come from the position; the two agree for all 14 rows, and
 * keeping it so lets the ids in the settings be read as codes.
 */
const method = (
  code: number,
  description: string,
  payment_mechanism: PaymentMechanism,
  more: Partial<PaymentMethod> = {},
): Omit<PaymentMethod, 'id'> => ({
  code,
  description,
  payment_mechanism,
  fintech_code: '',
  is_customer_mandatory: false,
  is_check_mandatory: false,
  can_use_cash_change: false,
  image: '',
  ...more,
});

/**
 * Tills offer those that `pos_payment_methods` names, in `settings.ts`. Codes 8, 9 and 10 belong to the customer's account
 * and are never offered.
 */
export const PAYMENT_METHODS: Tables['payment_methods'] = numbered([
  method(1, 'Dinheiro', PaymentMechanism.cash, { can_use_cash_change: true }),
  method(2, 'Multibanco', PaymentMechanism.multibanco),
  method(3, 'Cartão de Crédito', PaymentMechanism.credit_card),
  method(4, 'MB Way', PaymentMechanism.electronic_money),
  method(5, 'Cartão Refeição', PaymentMechanism.ticket_restaurant),
  method(6, 'Transferência Bancária', PaymentMechanism.wire_transfer, { is_customer_mandatory: true }),
  method(7, 'Cheque', PaymentMechanism.check, { is_check_mandatory: true, is_customer_mandatory: true }),
  method(8, 'Conta-Corrente', PaymentMechanism.account_adjust),
  method(9, 'Adiantamento', PaymentMechanism.account_adjust),
  method(10, 'Acerto de Conta', PaymentMechanism.account_adjust),
  method(11, 'Vale de Oferta', PaymentMechanism.offer_card),
  method(12, 'Dinheiro (ALICE)', PaymentMechanism.cash, { fintech_code: 'alice', can_use_cash_change: true }),
  method(13, 'Multibanco (SIBS)', PaymentMechanism.multibanco, { fintech_code: 'tpa_sibs' }),
  method(14, 'Multibanco (Terminal)', PaymentMechanism.multibanco, { fintech_code: 'tpa_ingenico' }),
]);

/**
 * The days are the time allowed for payment, counted in whole days; 0 makes a document due at
 * once.
 */
export const PAYMENT_TERMS: Tables['payment_terms'] = numbered([
  { description: 'Pronto Pagamento', days_to_pay: 0 },
  { description: '30 Dias', days_to_pay: 30 },
  { description: '60 Dias', days_to_pay: 60 },
]);

/**
 * Large type is derived from the code and not passed in, so only 'cozinha' gets it. Renaming that
 * code without changing the comparison would switch the kitchen to normal type with no error.
 */
const section = (code: string, description: string): Omit<OrderSection, 'id'> => ({
  code,
  description,
  use_in_products: true,
  number_of_copies: 1,
  use_large_font: code === 'cozinha',
  use_mirror_order_print: false,
  mirror_print_type: null,
  mirror_print_original: false,
});

/**
 * The override for 'accounts' has to follow the spread, since `section` sets `use_in_products` to
 * true. These rows are also the choices for `pos_order_printer_types` and the kitchen screen's
 * section setting.
 */
export const ORDER_SECTIONS: Tables['order_sections'] = numbered([
  section('bar', 'Bar'),
  section('cozinha', 'Cozinha'),
  section('copa', 'Copa e Pastelaria'),
  { ...section('accounts', 'Contas'), use_in_products: false },
]);

/**
 * `print_sequence_order` equals the id here, but it is a field of its own: change it to alter the
 * printing order and leave the rows in place. Drinks are the only group marked as belonging to the
 * system.
 */
export const ORDER_GROUPS: Tables['order_groups'] = numbered([
  { code: 'ENT', description: 'Entradas', print_sequence_order: 1, is_system: false },
  { code: 'PRA', description: 'Pratos', print_sequence_order: 2, is_system: false },
  { code: 'SOB', description: 'Sobremesas', print_sequence_order: 3, is_system: false },
  { code: 'BEB', description: 'Bebidas', print_sequence_order: 4, is_system: true },
]);

/**
 * Rows hold only a code and a name. The rights themselves are kept in `rights.ts` under different
 * keys, so the two cannot be joined by code.
 */
export const PERMISSION_GROUPS: Tables['permission_groups'] = numbered([
  { code: 'chefia', description: 'Chefia' },
  { code: 'empregado', description: 'Empregados de Mesa e Balcão' },
  { code: 'estagiario', description: 'Estagiários' },
]);

/** What the cash machine asks of everybody who speaks to it. */
export const CASH_MACHINE_LOGIN = { api_auth_username: 'caixa', api_auth_password: 'troco-certo' };

/**
 * Which fields a row has depends on its device type: serial speed appears on the display and the
 * scale, and paper columns on the printers. `port_address` is text of several kinds, a serial
 * port, a network address or a terminal number; as a number, the last would lose its leading
 * zeros. The type alone does not identify a device, as there are two printers and two drawers, and
 * the cash machine differs from the plain drawer by its `cash_drawer_model`. It takes its login
 * from the shared constant, so the row and other users of that constant cannot drift apart.
 */
export const HARDWARE: Tables['hardware'] = numbered([
  {
    pos_device_type: PosDeviceType.pos_printer,
    code: 1,
    description: 'Impressora do Balcão',
    port_address: 'COM1',
    columns: 48,
    print_escpos: true,
    use_cash_drawer: true,
  },
  {
    pos_device_type: PosDeviceType.pos_printer,
    code: 2,
    description: 'Impressora da Cozinha',
    port_address: '192.168.1.61',
    columns: 42,
    print_escpos: true,
  },
  {
    pos_device_type: PosDeviceType.customer_display,
    code: 3,
    description: 'Visor de Cliente',
    port_address: 'COM2',
    baud_rate: 9600,
  },
  {
    pos_device_type: PosDeviceType.weight_scale,
    code: 4,
    description: 'Balança da Charcutaria',
    port_address: 'COM3',
    baud_rate: 9600,
    databits: 8,
    stopbits: 1,
    parity: 'none',
    weight_scale_model: 'generic',
  },
  {
    pos_device_type: PosDeviceType.cash_drawer,
    code: 5,
    description: 'Gaveta do Balcão',
    port_address: 'COM4',
  },
  {
    pos_device_type: PosDeviceType.tpa,
    code: 6,
    description: 'Terminal de Pagamento',
    port_address: '00012345',
  },
  {
    pos_device_type: PosDeviceType.cash_drawer,
    code: 7,
    description: 'Máquina de Pagamentos',
    cash_drawer_model: 'alice',
    ...CASH_MACHINE_LOGIN,
  },
]);

/** Access control with turnstiles: its settings and the users of its own program. */
export const TICKET_CONFIGS: Tables['ticket_configs'] = numbered([
  { key: 'use_antipassback', name: 'Controlar Passagens Repetidas', type: 'flag', value: true },
  { key: 'open_doors', name: 'Abrir Torniquetes', type: 'permission', value: 'staff' },
  { key: 'welcome_text', name: 'Mensagem de Boas-Vindas', type: 'text', value: 'Bem-vindo!' },
]);

/**
 * Pins are text and have to be compared as text. One user has both staff and administrator rights
 * and the other has neither, so both outcomes of a check on those flags can be tried; neither user
 * is disabled.
 */
export const TICKET_USERS: Tables['ticket_users'] = numbered([
  { pin: '9001', name: 'Marta Vilela Sampaio', is_staff: true, is_admin: true, is_disabled: false },
  { pin: '9002', name: 'Rui Carvalhal', is_staff: false, is_admin: false, is_disabled: false },
]);
