import type { Row } from '../cloud/company.ts';

/** The tables that rarely change: countries, taxes, documents, payments, kitchen. */

const numbered = (rows: Record<string, any>[]): Row[] =>
  rows.map((row, index) => ({ id: index + 1, ...row }));

export const COUNTRIES = numbered([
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

export const TAXES = numbered([
  { code: 'NOR', description: 'Taxa Normal (23%)', rate: 23, tax_code: 31 },
  { code: 'INT', description: 'Taxa Intermédia (13%)', rate: 13, tax_code: 32 },
  { code: 'RED', description: 'Taxa Reduzida (6%)', rate: 6, tax_code: 33 },
  {
    code: 'ISE',
    description: 'Isento',
    rate: 0,
    tax_code: 34,
    exemption: { id: 7, code: 'M07', description: 'Isento artigo 9.º do CIVA', reason: 'Artigo 9.º do CIVA' },
  },
]);

export const MEASURE_UNITS = numbered([
  { code: 'UNI', description: 'Unidade' },
  { code: 'KG', description: 'Quilograma' },
  { code: 'LT', description: 'Litro' },
]);

export const PRICE_LINES = numbered([
  { description: 'PVP Balcão', factor: 1 },
  { description: 'PVP Esplanada', factor: 1.1 },
  { description: 'Revenda', factor: 0.85 },
]);

export const WAREHOUSES = numbered([{ description: 'Armazém Principal' }, { description: 'Quiosque' }]);

export const DOCUMENT_TYPES = numbered([
  { code: 'FT', description: 'Factura', nature: 301, saft: 282 },
  { code: 'FS', description: 'Factura Simplificada', nature: 302, saft: 282 },
  { code: 'FR', description: 'Factura-Recibo', nature: 303, saft: 282 },
  { code: 'NC', description: 'Nota de Crédito', nature: 305, saft: 282 },
  { code: 'RG', description: 'Recibo', nature: 341, saft: 285 },
  { code: 'CM', description: 'Consulta de Mesa', nature: 334, saft: 284 },
  { code: 'NE', description: 'Encomenda', nature: 351, saft: 284 },
  { code: 'OR', description: 'Orçamento', nature: 353, saft: 284 },
  { code: 'FO', description: 'Folha de Obra', nature: 354, saft: 284 },
  { code: 'GT', description: 'Guia de Transporte', nature: 322, saft: 283 },
  { code: 'GR', description: 'Guia de Remessa', nature: 321, saft: 283 },
  { code: 'DI', description: 'Documento Interno', nature: 371, saft: 281 },
  { code: 'EC', description: 'Entrada de Caixa', nature: 702, saft: 281 },
  { code: 'SC', description: 'Saída de Caixa', nature: 703, saft: 281 },
  { code: 'RV', description: 'Reserva', nature: 371, saft: 284 },
  { code: 'CI', description: 'Consumo Interno', nature: 371, saft: 281 },
]);

export const LAYOUTS = numbered([
  { description: 'Talão', is_ticket: true, print_type: 1, print_type_name: 'Talão 80 mm' },
  { description: 'A4 Simples', is_ticket: false, print_type: 2, print_type_name: 'A4' },
]);

/** Codes 8, 9 and 10 belong to the customer's account and are never offered at a till. */
export const PAYMENT_METHODS = numbered(
  [
    [1, 'Dinheiro', 61, { can_use_cash_change: true }],
    [2, 'Multibanco', 62],
    [3, 'Cartão de Crédito', 64],
    [4, 'MB Way', 72],
    [5, 'Cartão Refeição', 70],
    [6, 'Transferência Bancária', 66, { is_customer_mandatory: true }],
    [7, 'Cheque', 63, { is_check_mandatory: true, is_customer_mandatory: true }],
    [8, 'Conta-Corrente', 69],
    [9, 'Adiantamento', 69],
    [10, 'Acerto de Conta', 69],
    [11, 'Vale de Oferta', 71],
    [12, 'Dinheiro (ALICE)', 61, { fintech_code: 'alice', can_use_cash_change: true }],
    [13, 'Multibanco (SIBS)', 62, { fintech_code: 'tpa_sibs' }],
    [14, 'Multibanco (Terminal)', 62, { fintech_code: 'tpa_ingenico' }],
  ].map(([code, description, payment_mechanism, more]) => ({
    code,
    description,
    payment_mechanism,
    fintech_code: '',
    is_customer_mandatory: false,
    is_check_mandatory: false,
    can_use_cash_change: false,
    image: '',
    ...(more as object),
  })),
);

export const PAYMENT_TERMS = numbered([
  { description: 'Pronto Pagamento', days_to_pay: 0 },
  { description: '30 Dias', days_to_pay: 30 },
  { description: '60 Dias', days_to_pay: 60 },
]);

const section = (code: string, description: string) => ({
  code,
  description,
  use_in_products: true,
  number_of_copies: 1,
  use_large_font: code === 'cozinha',
  use_mirror_order_print: false,
  mirror_print_type: null,
  mirror_print_original: false,
});

export const ORDER_SECTIONS = numbered([
  section('bar', 'Bar'),
  section('cozinha', 'Cozinha'),
  section('copa', 'Copa e Pastelaria'),
  { ...section('accounts', 'Contas'), use_in_products: false },
]);

export const ORDER_GROUPS = numbered([
  { code: 'ENT', description: 'Entradas', print_sequence_order: 1, is_system: false },
  { code: 'PRA', description: 'Pratos', print_sequence_order: 2, is_system: false },
  { code: 'SOB', description: 'Sobremesas', print_sequence_order: 3, is_system: false },
  { code: 'BEB', description: 'Bebidas', print_sequence_order: 4, is_system: true },
]);

export const PERMISSION_GROUPS = numbered([
  { code: 'chefia', description: 'Chefia' },
  { code: 'empregado', description: 'Empregados de Mesa e Balcão' },
  { code: 'estagiario', description: 'Estagiários' },
]);

export const HARDWARE = numbered([
  {
    pos_device_type: 3001,
    code: 1,
    description: 'Impressora do Balcão',
    port_address: 'COM1',
    columns: 48,
    print_escpos: true,
    use_cash_drawer: true,
  },
  {
    pos_device_type: 3001,
    code: 2,
    description: 'Impressora da Cozinha',
    port_address: '192.168.1.61',
    columns: 42,
    print_escpos: true,
  },
  { pos_device_type: 3002, code: 3, description: 'Visor de Cliente', port_address: 'COM2', baud_rate: 9600 },
  {
    pos_device_type: 3005,
    code: 4,
    description: 'Balança da Charcutaria',
    port_address: 'COM3',
    baud_rate: 9600,
    databits: 8,
    stopbits: 1,
    parity: 'none',
    weight_scale_model: 'generic',
  },
  { pos_device_type: 3003, code: 5, description: 'Gaveta do Balcão', port_address: 'COM4' },
  { pos_device_type: 3008, code: 6, description: 'Terminal de Pagamento', port_address: '00012345' },
]);

/** Access control with turnstiles: its settings and the users of its own program. */
export const TICKET_CONFIGS = numbered([
  { key: 'use_antipassback', name: 'Controlar Passagens Repetidas', type: 'flag', value: true },
  { key: 'open_doors', name: 'Abrir Torniquetes', type: 'permission', value: 'staff' },
  { key: 'welcome_text', name: 'Mensagem de Boas-Vindas', type: 'text', value: 'Bem-vindo!' },
]);

export const TICKET_USERS = numbered([
  { pin: '9001', name: 'Marta Vilela Sampaio', is_staff: true, is_admin: true, is_disabled: false },
  { pin: '9002', name: 'Rui Carvalhal', is_staff: false, is_admin: false, is_disabled: false },
]);
