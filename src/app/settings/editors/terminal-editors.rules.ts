/*
 * Builds the table of setting editors that belong to one terminal, as plain data: a hyphenated key
 * names an editor, and its entry holds the Portuguese texts and the fields to fill in.
 * `terminalEditors` first derives a few words from the context it is given, then writes them into
 * the titles, helps and labels. The fields come from the helpers of `setting-editor`, some with
 * the present value handed over. Nothing is saved or kept here, so texts and values are those of
 * the moment of the call, and a change of the settings needs a new call to show.
 */
import {
  choice,
  choices,
  type EditorContext,
  number,
  secret,
  type SettingEditors,
  tick,
} from './setting-editor';

/**
 * Shared by the editors for the table screen, quick finalizing, the price line, the printing of
 * orders and what follows an order, so a new wording here reaches them together. The editor of
 * digital table consultations has a literal of its own, 'Definições do Terminal', and doesn't
 * follow.
 */
const TERMINAL = 'Configurações do Terminal';

/** How this terminal works: what it sells, and whether it takes orders or shows them to the kitchen. */
export function terminalEditors(settings: EditorContext) {
  // Read once and used twice for `pos-default-sale`: for the noun below, and for the end of its
  // help, which speaks of opening a new table or of creating a new sale. Both must follow the same
  // flag, or the title and the help would contradict each other.
  const hasTables = settings.isPosBillingSystemTables;
  // Goes into texts such as `Número da ${sale}`, which becomes 'Número da Mesa por defeito' with
  // tables and 'Número da Venda por defeito' without. The words around it are in the feminine
  // singular, so another noun put here must be feminine too, or those sentences need rewriting.
  const sale = hasTables ? 'Mesa' : 'Venda';
  // Put as it stands into the title and the tick of `pos-no-tables`. A description of 'Mesas', for
  // example, gives 'Ecrã de Selecção de Mesas:' and 'Usar Ecrã de Mesas', so it has to read well
  // after 'de'.
  const billing = settings.posBillingSystemDescription;
  // The key of an entry can't be turned into the id of its field by swapping hyphens for
  // underscores: `terminal-price-line` edits `price_line` and `force_terminal_price_line`. With
  // `satisfies` the entries are checked against `SettingEditors` while the result keeps its exact
  // keys, which an annotated return type would replace by the general one. `choices` takes its
  // options second, whereas `tick`, `choice` and `number` take a label there, hence the
  // `undefined` where an editor gives none. In `pos-default-sale` a 0 means no default number, and
  // `opensNoTable` in the working mode rules reads 0 or less in the same way.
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
  } satisfies SettingEditors;
}
