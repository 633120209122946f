import { SibsEat } from '../../core/enums';
import {
  choice,
  choices,
  type EditorContext,
  number,
  secret,
  type SettingEditors,
  text,
  tick,
} from './setting-editor';

const TERMINAL = 'Configurações do Terminal';
const SMART_POS = 'Configurações SmartPOS';
const BLUETOOTH = 'Impressora Bluetooth';

/** A form for a single switch or number, which is called as its field. */
const single = (
  title: string,
  field: typeof tick,
  id: string,
  label = title,
): { title: string; fields: [ReturnType<typeof tick>] } => ({ title, fields: [field(id, label)] });

/** What holds for this terminal alone. */
export function terminalEditors(settings: EditorContext) {
  const hasTables = settings.isPosBillingSystemTables;
  const sale = hasTables ? 'Mesa' : 'Venda';
  const billing = settings.posBillingSystemDescription;
  const topSales = settings.terminalMobileProductTopSalesLabel;
  return {
    'pos-document': {
      title: 'Seleccione o Tipo de Documento:',
      word: 'Tipos de Documentos',
      section: 'Tipo de Documento',
      help: 'Indica o tipo de documento a usar por defeito nas vendas pos.',
      fields: [choices('pos_document', { empty: 'Nenhum', value: settings.terminalPosDocumentId })],
    },
    'pos-document-serie': {
      title: 'Seleccione a Série de Documento:',
      word: 'Séries de Documentos',
      section: 'Série de Documento',
      help: 'Indica a série de documentos a usar por defeito nas vendas.',
      fields: [
        choices('pos_document_serie', { empty: 'Nenhum', value: settings.terminalPosDocumentSerieId }),
      ],
    },
    'pos-no-tables': {
      title: `Ecrã de Selecção de ${billing}:`,
      word: TERMINAL,
      fields: [tick('pos_no_tables', `Usar Ecrã de ${billing}`)],
    },
    'pos-quick-finalize': {
      title: 'Finalização Rápida de Vendas:',
      word: TERMINAL,
      help: 'Esta opção disponibiliza um botão alternativo para finalização das vendas sem necessidade de escolher o método de pagamento. As vendas são finalizadas utilizando o método de pagamento "Dinheiro".',
      fields: [
        tick('pos_allow_quick_finalize', 'Activar Finalização Rápida', {
          value: settings.terminalPosAllowQuickFinalize,
        }),
        tick('pos_allow_quick_finalize_auto_print', 'Imprimir Automaticamente após Finalização'),
        tick('pos_allow_quick_finalize_ask_confirmation', 'Pedir Confirmação ao Finalizar'),
      ],
    },
    'pos-document-layout': {
      title: 'Seleccione o Tipo de Layout:',
      word: 'Tipos de Layout',
      section: 'Tipo de Layout',
      help: 'Indica o Tipo de Layout de impressão usado por defeito para os documentos impressos em modo POS.',
      fields: [
        choices('pos_document_layout', { empty: 'Nenhum', value: settings.terminalPosDocumentLayoutId }),
      ],
    },
    'pos-terminal-print-copies': {
      title: 'Seleccione o Número de Cópias:',
      word: 'Número de Cópias',
      section: 'Número de Cópias',
      help: 'Nº de cópias a imprimir nos documentos em modo POS e quando usado o Layout de impressão em Talão.',
      fields: [number('pos_terminal_print_copies', undefined, { required: true })],
    },
    'terminal-price-line': {
      title: 'Seleccione a Linha de Preços:',
      word: TERMINAL,
      section: 'Linha de Preços',
      help: 'Ao forçar a Utilização da Linha de Preços, fará com que todos os documentos de venda neste Terminal usem esta Linha de Preços. Serão ignoradas as opções definidas na Localização, nos Clientes e nas Configurações de Documentos.',
      fields: [
        choice('price_line', undefined, {
          required: true,
          empty: 'Não Definida',
          value: settings.terminalPriceLineId,
        }),
        tick('force_terminal_price_line', undefined, { required: true }),
      ],
    },
    'pos-default-sale': {
      title: `Número da ${sale} por defeito`,
      section: `Seleccione o Número da ${sale} a usar por defeito`,
      help: `Quando disponível, este Número será automaticamente atribuído ao ${
        hasTables ? 'fazer a abertura de uma nova Mesa' : 'criar uma nova Venda'
      }. Se não quiser definir um número por defeito, mantenha o valor 0 (zero) neste campo.`,
      fields: [number('pos_default_sale', `Número da ${sale}`, { value: settings.terminalPosDefaultSale })],
    },
    'pos-layout-mode': {
      title: 'Modo de Trabalho POS',
      word: 'Definições de POS',
      section: 'Seleccione o Modo de Trabalho POS',
      fields: [choices('pos_layout_mode', { required: true })],
    },
    'pos-language': {
      title: 'Linguagem',
      word: 'Definições de POS',
      section: 'Seleccione a Linguagem a utilizar no Terminal POS',
      fields: [choice('pos_language', undefined, { required: true })],
    },

    'pos-use-layout-orders': {
      title: 'Activar Modo Terminal de Pedidos',
      word: 'Usar como Terminal de Pedidos',
      section: 'Indica se utiliza como terminal de Pedidos',
      fields: [
        tick('pos_use_layout_orders', 'Usar como Terminal de Pedidos'),
        tick('pos_layout_orders_allow_payments', 'Permitir Fecho de Contas'),
        tick('pos_layout_orders_allow_docs_consult', 'Permitir Consulta de Documentos'),
        number('pos_layout_orders_max_quantity_ordered', 'Quantidade Máxima de Pedidos'),
      ],
    },
    'pos-orders-print': {
      title: 'Configurações de Impressão de Pedidos',
      word: TERMINAL,
      section: 'Imprimir Pedidos para...',
      fields: [
        choice('pos_order_print_option', 'Imprimir em Secções de Pedidos', { emptyValue: 'all' }),
        choice('pos_order_printer_types', 'Seleccionar Secções de Pedidos', { multiple: true }),
      ],
    },
    'pos-orders-after-action': {
      title: 'Comportamento ao Finalizar Pedido',
      word: TERMINAL,
      fields: [choice('pos_orders_after_action')],
    },
    'pos-use-layout-accounts': {
      title: 'Usar Consultas de Mesa Digitais',
      word: 'Definições do Terminal',
      section: 'Indica se utiliza Consultas de Mesa Digitais',
      fields: [
        tick('pos_use_layout_accounts', 'Activar Consultas de Mesa Digitais'),
        // Without a PIN of its own the terminal takes the support's, which must not become everybody's.
        secret('pos_layout_accounts_pin', 'Código PIN das Consultas de Mesa Digitais', {
          placeholder: 'PIN de suporte em uso',
        }),
      ],
    },
    'pos-use-layout-kds': {
      title: 'Activar Modo Monitor de Cozinha',
      word: 'Usar como Monitor de Cozinha',
      section: 'Indica se o Terminal é usado como Monitor de Cozinha',
      fields: [
        tick('pos_use_layout_kds', 'Usar como Monitor de Cozinha (KDS)'),
        tick('pos_use_layout_kds_beep_on_new_order', 'Activar Notificação Sonora de Novo Pedido'),
        choice('pos_use_layout_kds_items_per_list', 'Nº Pedidos por Página', { emptyValue: 8 }),
        number('pos_use_layout_kds_warning_timer', 'Tempo de Alerta Laranja em Minutos'),
        number('pos_use_layout_kds_danger_timer', 'Tempo de Alerta Vermelha em Minutos'),
        choice('pos_use_layout_kds_only_printer_type', 'Mostrar apenas esta Secção de Pedidos'),
      ],
    },

    'pos-menu-layout': {
      title: 'Indique a Posição das Linhas - Venda POS:',
      word: 'Posição das Linhas - Venda POS',
      section: 'Posição das Linhas - Venda POS',
      fields: [choices('pos_menu_layout', { value: settings.terminalPosMenuLayout })],
    },
    'pos-use-virtual-keyboard': {
      title: 'Teclado Virtual em Venda POS:',
      word: 'Teclado Virtual em POS',
      fields: [tick('pos_use_virtual_keyboard', 'Utiliza Teclado Virtual em POS')],
    },
    'pos-show-sale-prices': {
      title: 'Mostrar Preços de Venda:',
      word: 'Opções de POS',
      fields: [choice('pos_show_sale_prices', 'Mostrar Preços de Venda')],
    },
    'pos-hide-subfam-all-btn': {
      title: 'Ocultar Botão "TODOS" nas Sub-Famílias',
      word: 'Opções do Terminal',
      help: 'Quando activa, esta opção fará com que o botão "TODOS" não esteja visível no ecrã de selecção dos Produtos. Isto poderá fazer com que, Produtos que não tenham Sub-Família, não estejam também acessíveis.',
      fields: [
        tick('pos_hide_sub_families_all_btn', 'Ocultar Botão "TODOS" nas Sub-Famílias', {
          value: settings.terminalPosHideSubFamiliesAllBtn,
        }),
      ],
    },
    'pos-use-search-bar-restaurant': {
      title: 'Barra de Pesquisa - Restauração:',
      word: 'Barra de Pesquisa',
      fields: [tick('pos_use_search_bar_restaurant', 'Utiliza Barra de Pesquisa')],
    },
    'pos-allow-insert-barcode': {
      title: 'Lançamento de Códigos de Barras:',
      word: 'Lançamento de Códigos de Barras',
      fields: [tick('pos_allow_insert_barcode', 'Permitir Lançamento de Códigos de Barras')],
    },
    'terminal-pos-use-lite-version': {
      word: 'Utilizar Versão Simplificada POS',
      fields: [
        tick('pos_use_lite_version', 'Utilizar Versão Simplificada POS', {
          value: settings.terminalPosUseLiteVersion,
        }),
      ],
    },
    'terminal-pos-use-font-bold': {
      word: 'Utilizar Fonte a Negrito em POS',
      fields: [tick('pos_use_font_bold', 'Utilizar Fonte a Negrito em POS')],
    },
    'pos-layout-product-num-cols': single(
      'Nº Colunas na Grelha de Produtos',
      number,
      'pos_layout_product_num_cols',
      'Nº Colunas',
    ),
    'pos-layout-product-num-rows': single(
      'Nº Linhas na Grelha de Produtos',
      number,
      'pos_layout_product_num_rows',
    ),
    'pos-layout-products-no-pagination': single(
      'Ajustar Tamanhos de Produtos Automaticamente',
      tick,
      'pos_layout_products_no_pagination',
      'Ajustar Automaticamente',
    ),
    'pos-layout-products-use-scroll': single(
      'Permitir Scroll na Grelha de Produtos',
      tick,
      'pos_layout_products_use_scroll',
      'Permitir Scroll',
    ),
    'pos-layout-families-num-cols': single(
      'Nº de Colunas na Lista de Familias',
      number,
      'pos_layout_families_num_cols',
    ),
    'pos-layout-families-hide-subfamilies': single(
      'Ocultar Sub-Familias',
      tick,
      'pos_layout_families_hide_subfamilies',
    ),
    'pos-customer-display-on-finalize': single(
      'Resumo de Conta em Display Digital apenas na Finalização',
      tick,
      'pos_customer_display_on_finalize',
    ),
    'pos-buttons-num-lines': {
      title: 'Nº Máximo de Linhas nos Botões',
      fields: [
        number('pos_buttons_num_lines', 'Máx. Linhas', { value: settings.terminalPosButtonsNumLines }),
      ],
    },
    'pos-font-size': single('Tamanho da Fonte em POS', number, 'pos_font_size'),
    'pos-layout-skin-color': {
      title: 'Esquema de Cores em POS',
      fields: [choice('pos_layout_skin_color', 'Esquema de Cores em POS', { required: true })],
    },
    'pos-layout-skin-square': single('Botões sem Cantos Arredondados em POS', tick, 'pos_layout_skin_square'),
    'pos-terminal-screen-orientation': {
      title: 'Orientação do Ecrã:',
      word: TERMINAL,
      fields: [
        tick('pos_terminal_force_portrait_view', 'Forçar Orientação Vertical'),
        tick('pos_terminal_force_landscape_view', 'Forçar Orientação Horizontal'),
        tick('pos_terminal_force_desktop_view', 'Forçar Aspecto Desktop'),
        tick('pos_terminal_force_mobile_view', 'Forçar Aspecto Mobile'),
      ],
    },
    'pos-setup-favourites': {
      title: 'Configuração dos Favoritos:',
      word: 'Configurações de Favoritos',
      fields: [
        tick('mobile_show_favourites', 'Mostrar Favoritos'),
        text('mobile_favourites_label', 'Label Favoritos', { default: 'Favoritos' }),
      ],
    },
    'pos-setup-product-top-sales': {
      title: `Mostrar Produtos ${topSales}`,
      fields: [tick('mobile_show_product_top_sales', `Mostrar Produtos ${topSales}`)],
    },

    'edit-mobile-printer': {
      title: 'Indique a Impressora Bluetooth:',
      word: BLUETOOTH,
      section: BLUETOOTH,
      help: 'Esta impressora irá ser usada para todas as impressões em talão de documentos, caixas, relatórios...',
      fields: [
        text('mobile_printer_name', 'Impressora'),
        text('mobile_printer_address', 'Endereço'),
        choice('mobile_printer_model', 'Modelo', { required: true }),
        choice('mobile_printer_font', 'Fonte'),
        choice('mobile_printer_columns', 'Colunas'),
        number('mobile_printer_timeout_to_disconnect', 'Timeout para Desconectar (ms)'),
        number('mobile_printer_timeout_between_actions', 'Timeout entre Acções (ms)'),
        tick('mobile_printer_copy_by_copy', 'Imprimir Linha de Teste ao Finalizar'),
      ],
    },
    'edit-mobile-printer-use-ble': {
      title: 'Seleccione o Modo Bluetooth:',
      word: 'Modo de Bluetooth da Impressora',
      section: BLUETOOTH,
      help: 'Indique se deseja conectar à impressora através do modo clássico ou ble (low energy).',
      fields: [
        tick('mobile_printer_use_ble', 'Usa Bluetooth LE'),
        text('mobile_printer_ble_service', 'Serviço - Bluetooth LE'),
        text('mobile_printer_ble_feature', 'Característica - Bluetooth LE'),
      ],
    },
    'use-alice-printer': {
      title: 'Impressora de Talões para pagamentos ALICE',
      word: 'Parâmetros ALICE',
      help: 'Estas opções permitem-lhe definir uma Impressora de Talões, diferente da usada por defeito pelo seu Terminal, para imprimir o Talão sempre que um pagamento ALICE for concluído com sucesso.',
      fields: [
        tick('use_alice_printer', 'Usa Impressora de Talões específica'),
        choice('alice_printer', 'Impressora de Talões ALICE', {
          empty: 'Nenhum',
          value: settings.terminalAlicePrinterId,
        }),
        text('alice_printer_address', 'Endereço da Impressora de Talões ALICE'),
      ],
    },

    'use-sibs-payments': {
      title: SMART_POS,
      fields: [
        tick('use_sibs_payments', 'Usa dispositivo SmartPOS'),
        choice('sibs_payments_eat', undefined, {
          value: settings.terminalSibsPaymentsEAT,
          options: Object.entries(SibsEat).map(([value, name]) => ({ value, text: name })),
        }),
        text('sibs_payments_api_token_id', undefined, { placeholder: 'API_TOKEN_ID' }),
        secret('sibs_payments_api_token', undefined, { placeholder: 'API_TOKEN' }),
        tick('sibs_payments_test_environment'),
      ],
    },
    'sibs-payments-lock-amount': {
      title: SMART_POS,
      help: 'Ao activar esta opção, fará com que o valor do pagamento definido automaticamente não possa ser alterado.',
      fields: [tick('sibs_payments_lock_amount')],
    },
    'sibs-payments-auto-payment': {
      title: SMART_POS,
      help: 'Ao activar esta opção, fará com que na finalização o pagamento SIBS inicie automaticamente.',
      fields: [tick('sibs_payments_auto_payment')],
    },
    'sibs-payments-allow-cash': {
      title: SMART_POS,
      help: 'Ao activar esta opção, fará com que na finalização seja possível pagar em dinheiro.',
      fields: [tick('sibs_payments_allow_cash')],
    },
    'sibs-payments-allow-others': {
      title: SMART_POS,
      help: 'Ao activar esta opção, fará com que na finalização seja possível pagar com os outros métodos de pagamento disponíveis, definidos em:<br><b>Empresa → Métodos de Pagamento em POS</b>',
      fields: [tick('sibs_payments_allow_others')],
    },
  } satisfies SettingEditors;
}
