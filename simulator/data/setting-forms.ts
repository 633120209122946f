/*
 * Describes how settings appear in a form, as lookup tables keyed by the bare setting name,
 * without logic of its own. A setting may be found in several tables at once:
 * `tpa_payment_system_provider` has a text, a fixed list of choices and a switch it depends on.
 * Choices come either from a fixed list here or, through CHOICE_TABLES, from the rows of a table.
 * In DEPENDANTS an outer switch also lists what hangs on its inner switches, so `pos_use_orders`
 * names `pos_reset_order_numbers_daily` although `pos_use_order_numbers` does too; one lookup
 * finds them all without following the chain.
 */
import { LayoutSkinColor, PosBillingSystem, PosLayoutMode } from '../../src/app/core/enums/session.ts';
import type { TableName } from '../cloud/tables.ts';

/** Texts, choices and dependencies of the settings. A setting without a line here is a plain field. */

type FixedChoice = [value: string | number, text: string];

/**
 * One flat table serves the company, location, terminal and system settings together, so a name
 * used by two families, such as `pos_use_lite_version`, has the same text in both. Keys are typed
 * as plain strings: a misspelled key still compiles, and the setting it was meant for is then left
 * without its text. After renaming a setting, search for the old name here and in the other tables
 * of this module by hand.
 */
export const LABELS: Record<string, string> = {
  accountant_email: 'E-mail do Contabilista',
  commercial_name: 'Designação Comercial',
  city: 'Cidade',
  company_name: 'Nome da Empresa',
  conservatory: 'Conservatória',
  force_terminal_price_line: 'Forçar Utilização da Linha de Preços',
  mobile_products_ordering: 'Ordenação de Produtos',
  pos_auto_payment_method: 'Método de Pagamento Automático',
  pos_billing_system: 'Modo de Funcionamento',
  pos_group_order_messages: 'Agrupar Mensagens de Pedidos',
  pos_language: 'Linguagem',
  pos_merge_details_on_finalize: 'Juntar Linhas no Ecrã de Finalização',
  pos_multi_station_offline_serie: 'Série Offline',
  pos_orders_after_action: 'Após Finalizar o Pedido',
  pos_payment_methods: 'Métodos de Pagamento',
  pos_reset_order_numbers_daily: 'Reiniciar Números de Pedido Diariamente',
  pos_terminal_print_copies: 'Número de Cópias',
  pos_update_salesman_on_finalize: 'Actualizar Vendedor ao Finalizar',
  pos_use_lite_version: 'Utilizar Versão Light do POS',
  pos_use_multi_station_offline: 'Usar Modo Offline',
  pos_use_order_numbers: 'Usar Números de Pedido',
  pos_use_orders: 'Usar Gestão de Pedidos',
  price_line: 'Linha de Preços',
  saft_email: 'E-mail para o SAF-T',
  sibs_payments_allow_cash: 'Permitir Pagamentos em Dinheiro',
  sibs_payments_allow_others: 'Permitir Outros Pagamentos',
  sibs_payments_api_token: 'Token da API',
  sibs_payments_api_token_id: 'ID do Token da API',
  sibs_payments_auto_payment: 'Iniciar Pagamento Automaticamente',
  sibs_payments_eat: 'Acquirer',
  sibs_payments_lock_amount: 'Bloquear Valor do Pagamento',
  sibs_payments_test_environment: 'Ambiente de Testes',
  social_capital: 'Capital Social',
  tpa_payment_system_provider: 'Fornecedor do Terminal',
  use_sibs_payment_system: 'Usar Pagamentos SmartPOS',
  use_tpa_payment_system: 'Usar Terminais de Pagamento',
  zip_code: 'Código Postal',
  zip_locale: 'Localidade',
};

/**
 * Each pair is the value to store and then the text to show, in the order listed. The type of the
 * value counts as much as its content: `max_delivery_days` is stored as the number 60 and matches
 * [60, '60 Dias'] under strict comparison, while '60' would not. `mobile_printer_columns` is the
 * other way round and holds its widths as strings. Where the values come from an enum, the members
 * are used instead of literals, so these lists follow the enum if its values change.
 */
export const CHOICES: Record<string, FixedChoice[]> = {
  max_delivery_days: [
    [15, '15 Dias'],
    [30, '30 Dias'],
    [60, '60 Dias'],
    [90, '90 Dias'],
  ],
  mobile_printer_columns: [
    ['', 'Automático'],
    ['32', '32'],
    ['42', '42'],
    ['48', '48'],
  ],
  mobile_printer_font: [
    ['', 'Normal'],
    ['small', 'Pequena'],
  ],
  mobile_printer_model: [['generic', 'Genérica ESC/POS']],
  pos_billing_system: [
    [PosBillingSystem.sales, 'Vendas'],
    [PosBillingSystem.tables, 'Mesas'],
    [PosBillingSystem.cards, 'Cartões'],
  ],
  pos_language: [
    ['pt', 'Português'],
    ['en', 'Inglês'],
  ],
  pos_layout_mode: [
    [PosLayoutMode.touch, 'Touch'],
    [PosLayoutMode.restaurant, 'Restauração'],
    [PosLayoutMode.checkout, 'Checkout'],
  ],
  pos_layout_skin_color: [
    [LayoutSkinColor.AUTO, 'Automático'],
    [LayoutSkinColor.LIGHT, 'Light'],
    [LayoutSkinColor.DARK, 'Dark'],
    [LayoutSkinColor.PRIMARY, 'Primary'],
  ],
  pos_menu_layout: [
    ['left', 'Esquerda'],
    ['right', 'Direita'],
    ['bottom', 'Em Baixo'],
  ],
  pos_order_print_option: [
    ['all', 'Todas as Secções'],
    ['none', 'Nenhuma Secção'],
    ['custom', 'Personalizada'],
  ],
  pos_orders_after_action: [
    ['', 'Comportamento por Defeito'],
    ['salesmen', 'Ir para Ecrã de Empregados'],
    ['tables', 'Ir para Ecrã de Mesas'],
    ['sale', 'Permanecer na Mesa Actual'],
  ],
  pos_show_sale_prices: [
    ['', 'Automático'],
    ['always', 'Mostrar Sempre'],
    ['never', 'Nunca Mostrar'],
  ],
  pos_use_layout_kds_items_per_list: [
    [4, '4'],
    [8, '8'],
    [12, '12'],
  ],
  tickets_number_format: [
    ['numeric', 'Numérico'],
    ['ean13', 'EAN-13'],
  ],
  tickets_system: [
    ['', 'Nenhum'],
    ['turnstile', 'Torniquetes'],
  ],
  tpa_payment_system_provider: [['ingenico', 'Ingenico']],
};

/** Settings whose choices are records of the company. */
export const CHOICE_TABLES: Record<string, TableName> = {
  pos_auto_payment_method: 'payment_methods',
  pos_multi_station_offline_serie: 'series',
  pos_order_printer_types: 'order_sections',
  pos_payment_methods: 'payment_methods',
  pos_use_layout_kds_only_printer_type: 'order_sections',
};

/**
 * Mixes families in one list: `company_name` belongs to the company, `pos_billing_system` and
 * `workday_change_time` to the system settings, and the remaining three to the terminal. A form
 * that shows one family will therefore meet names here that it does not contain. The defaults in
 * `settings.ts` fill in the system and terminal ones, for instance with '06:00:00' for the change
 * of workday and 1 for the number of copies.
 */
export const REQUIRED = [
  'company_name',
  'pos_billing_system',
  'pos_layout_mode',
  'pos_language',
  'workday_change_time',
  'pos_terminal_print_copies',
];

/** Dead while the setting before them is off. */
export const DEPENDANTS: Record<string, string[]> = {
  day_print_rest_stats: ['pos_rest_period_change_time'],
  limit_product_reservation_by_days: ['max_product_reservation_days'],
  pos_allow_quick_finalize: [
    'pos_allow_quick_finalize_auto_print',
    'pos_allow_quick_finalize_ask_confirmation',
  ],
  pos_can_close_tills_with_pending_sales: [],
  pos_enable_zones_layout: ['pos_enable_zones_layout_on_tablets'],
  pos_order_print_option: ['pos_order_printer_types'],
  pos_menus_print_items: ['pos_menus_print_items_totals'],
  pos_use_layout_accounts: ['pos_layout_accounts_pin'],
  pos_use_layout_kds: [
    'pos_use_layout_kds_beep_on_new_order',
    'pos_use_layout_kds_items_per_list',
    'pos_use_layout_kds_warning_timer',
    'pos_use_layout_kds_danger_timer',
    'pos_use_layout_kds_only_printer_type',
  ],
  pos_use_layout_orders: [
    'pos_layout_orders_allow_payments',
    'pos_layout_orders_allow_docs_consult',
    'pos_layout_orders_max_quantity_ordered',
  ],
  pos_use_menus: ['pos_menus_print_items', 'pos_menus_print_items_totals'],
  pos_use_multi_station_offline: ['pos_multi_station_offline_serie'],
  pos_use_order_numbers: ['pos_reset_order_numbers_daily'],
  pos_use_orders: [
    'pos_use_order_numbers',
    'pos_reset_order_numbers_daily',
    'pos_group_order_messages',
    'pos_use_orders_kds',
  ],
  pos_use_tips: ['pos_process_tips_on_finalize'],
  use_alice_printer: ['alice_printer', 'alice_printer_address'],
  use_product_reservations: ['limit_product_reservation_by_days', 'max_product_reservation_days'],
  use_sibs_payments: [
    'sibs_payments_eat',
    'sibs_payments_api_token_id',
    'sibs_payments_api_token',
    'sibs_payments_test_environment',
  ],
  use_tickets: ['tickets_system', 'tickets_number_format'],
  use_tpa_payment_system: ['tpa_payment_system_provider'],
};
