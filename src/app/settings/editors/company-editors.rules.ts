import type { FormField } from '../../components/forms/form.model';
import { salesmanWords } from '../../salesman/salesman.rules';
import {
  choice,
  choices,
  date,
  type EditorContext,
  number,
  readOnlyWhen,
  type SettingEditors,
  text,
  tick,
  time,
} from './setting-editor';

const POS = 'Configurações POS';
const PRODUCTS = 'Configurações dos Produtos';
const TICKETS = 'Configurações de Impressão de Talões';

/** What holds for all terminals of the company: sales, payments, products and tills. */
function sellingEditors(settings: EditorContext) {
  const hasTables = settings.isPosBillingSystemTables;
  return {
    'pos-use-lite-version': {
      title: 'Utilizar Versão Light do POS',
      help: 'A Versão Simplificada activa o funcionamento com apenas 1 mesa e inactiva funcionalidades como gestão de pedidos.',
      fields: [tick('pos_use_lite_version')],
    },
    'pos-merge-details-on-finalize': {
      title: 'Juntar Linhas no Ecrã de Finalização',
      fields: [tick('pos_merge_details_on_finalize')],
    },
    'pos-billing-system': {
      title: 'Modos de Funcionamento',
      word: 'Modos de Funcionamento do POS',
      section: 'Seleccione o modo de funcionamento do POS:',
      help: 'Indica o modo de funcionamento no ponto de venda.',
      fields: [choices('pos_billing_system', { required: true, value: settings.posBillingSystem })],
    },
    'pos-use-orders': {
      title: 'Gestão de Pedidos',
      word: 'Definições de Pedidos',
      help: 'Esta opção activa todos os mecanismos de gestão de pedidos, como a impressão de talões de pedido, definição de impressoras de talão por secção de pedido, etc.',
      fields: [
        tick('pos_use_orders', undefined, { value: settings.posUseOrders }),
        tick('pos_use_order_numbers'),
        tick('pos_reset_order_numbers_daily'),
        tick('pos_group_order_messages'),
        tick('pos_use_orders_kds', 'Usar Monitor de Pedidos (KDS)'),
      ],
    },
    'pos-enable-zones-layout': {
      title: 'Layout Gráfico nas Zonas',
      word: 'Configurações de Zonas',
      help: 'O Layout Gráfico das Zonas permite criar no ecrã da Zona uma representação aproximada do que é a disposição física real das mesas na sala.',
      fields: [
        tick('pos_enable_zones_layout', 'Usar Layout Gráfico nas Zonas'),
        tick('pos_enable_zones_layout_on_tablets', 'Usar Layout Gráfico nas Zonas em Tablets'),
      ],
    },
    'pos-allow-emit-table-consultation': {
      title: 'Permite emitir Consultas de Conta/Mesa',
      word: 'Parâmetros de emissão de Consultas de Conta/Mesa',
      help: 'Ao activar opção, permite emitir consultas de mesa associadas a uma venda / mesa. Com modo de funcionamento "Mesas", esta funcionalidade está sempre activa e não pode ser alterada.',
      fields: [
        tick(
          'pos_allow_emit_table_consultation',
          'Permite emitir Consultas de Conta/Mesa',
          readOnlyWhen(hasTables),
        ),
      ],
    },
    'pos-use-menus': {
      title: 'Activar Produtos Menu',
      word: 'Opções de Menus',
      help: 'Activar esta opção vai permitir criar/usar produtos do tipo menu.',
      fields: [
        tick('pos_use_menus', 'Usar Produtos Menu'),
        tick('pos_menus_print_items', 'Imprimir Items do Menu', deadWithout(settings.posUseMenus)),
        tick('pos_menus_print_items_totals', 'Imprimir Totais por Item', deadWithout(settings.posUseMenus)),
      ],
    },
    'use-tpa-system': {
      title: 'Configurações de Terminais de Pagamento',
      fields: [
        tick('use_sibs_payment_system'),
        tick('use_tpa_payment_system'),
        choice('tpa_payment_system_provider', undefined, deadWithout(settings.useTpaPaymentSystem)),
      ],
    },
    'use-tickets': {
      title: 'Configurações de Tickets',
      fields: [
        tick('use_tickets', 'Activar Gestão de Tickets'),
        choice('tickets_system', 'Sistema de Controlo de Tickets', deadWithout(settings.useTickets)),
        choice('tickets_number_format', 'Formato do Número do Ticket', deadWithout(settings.useTickets)),
      ],
    },
    'pos-payment-methods': {
      title: 'Métodos de Pagamento POS',
      section: 'Seleccione os métodos de pagamento em POS:',
      help: 'Indica quais os métodos de pagamento disponíveis em ponto de venda.',
      fields: [choice('pos_payment_methods', undefined, { multiple: true, empty: 'Nenhum' })],
    },
    'pos-auto-payment-method': {
      title: 'Método de Pagamento Automático',
      section: 'Seleccione o método de pagamento automático em POS:',
      help: 'Indica qual o método de pagamento a aplicar automaticamente em pos. Apenas se aplicam os métodos disponíveis para POS',
      fields: [
        choice('pos_auto_payment_method', undefined, {
          empty: 'Nenhum',
          value: settings.posAutoPaymentMethodId,
        }),
      ],
    },
    'pos-confirmation-beep': {
      title: 'Confirmação Sonora de Inserção de Linhas',
      word: 'Confirmação Sonora ao Inserir Linhas',
      help: 'Ao activar esta opção, cada adição, alteração ou remoção de linhas na venda pos, irão emitir um sinal sonoro a confirmar a acção.',
      fields: [tick('pos_confirmation_beep', 'Activar Confirmação Sonora')],
    },
    'pos-hide-search-bar': {
      title: 'Ocultar Barra de Pesquisas',
      word: POS,
      help: 'Activar esta opção proporciona alguma poupança de espaço no seu ecrã.',
      fields: [tick('pos_hide_search_bar', 'Ocultar Barra de Pesquisas')],
    },
    'pos-hide-obsolete-products': {
      title: 'Ocultar Produtos Obsoletos',
      word: POS,
      help: 'Os produtos marcados como obsoletos são produtos que já não pretende usar mais, mas que, por terem movimentos e existência em stock, não podem ser apagados ou desactivados.',
      fields: [tick('pos_hide_obsolete_products', 'Ocultar Produtos Obsoletos')],
    },
    'pos-never-merge-lines': {
      title: 'Nunca Juntar Linhas',
      word: POS,
      help: 'Ao activar esta opção, novas inserções nunca se juntarão a linhas já existentes.',
      fields: [tick('pos_never_merge_lines', 'Nunca Juntar Linhas')],
    },
    'pos-use-tips': {
      title: 'Activar o uso da gestão de gorjetas',
      word: 'Usa Gestão de Gorjetas',
      help: 'Ao activar esta opção passará a ser possivel, aquando da finalização, lançar um valor referente a uma gorjeta do cliente.',
      fields: [
        tick('pos_use_tips', 'Usa Gestão de Gorjetas'),
        // The cloud service shows and sets it once tips are in use.
        choice('pos_process_tips_on_finalize', 'Processar Gorjetas', {
          hidden: true,
          disabled: true,
          value: null,
          emptyValue: 'false',
          options: [
            { value: 'true', text: 'Na Finalização dos Documentos' },
            { value: 'false', text: 'No Fecho de Dia' },
          ],
        }),
      ],
    },
    'use-secondary-vat-tax': {
      title: 'Activar o uso da Taxa de IVA Secundária nos Produtos',
      word: PRODUCTS,
      help: 'Em determinadas situações pode ser necessário definir uma taxa de IVA secundária nos Produtos (ex: Vendas "Take-Away" em Restauração).',
      fields: [tick('use_secondary_vat_tax', 'Usar Taxa de Iva Secundária')],
    },
    'use-long-description': {
      title: 'Activar o uso da Descrição Alargada nos Produtos',
      word: PRODUCTS,
      help: 'Activar esta opção permite o uso da Descrição Alargada nas linhas dos documentos.',
      fields: [tick('use_long_description', 'Usar Descrição Alargada')],
    },
    'use-final-customer-account': {
      title: 'Usar Conta-Corrente do Consumidor Final Genérico',
      word: 'Configurações',
      help: 'O <b>consumidor final genérico</b> é o cliente usado por defeito nos seus documentos de venda. Ao desactivar esta opção, a emissão de documentos sem cliente fica ligeiramente mais rápida. Se a maioria dos seus documentos não tem cliente, considere desactivá-la.',
      fields: [tick('use_final_customer_account', 'Usar Conta-Corrente do Consumidor Final')],
    },
    'use-stock-management': {
      title: 'Activar Gestão de Stocks',
      word: 'Configurações',
      help: 'Esta opção controla a gestão de stocks a nível geral da aplicação. Quando está desactivada, as opções de stock de cada produto são ignoradas e nenhum documento movimenta stock.<br><br>Restaurantes, cafés, pastelarias e bares que não controlam o seu stock no Tessaro devem desactivá-la, para um registo muito mais rápido.<br><br>Inventários, guias e compras continuam disponíveis com a opção desactivada.',
      fields: [tick('use_stock_management', 'Usar Gestão de Stocks')],
    },
    'use-product-reservations': {
      title: 'Usar Reservas de Produtos',
      word: 'Parâmetros das Reservas de Produtos',
      help: 'Active esta opção para permitir o uso de Reservas de Produtos.',
      fields: [
        tick('use_product_reservations', 'Usar Reservas de Produtos'),
        tick('limit_product_reservation_by_days', 'Limitar dias de Reserva'),
        number('max_product_reservation_days', 'Número Máximo de Dias a Reservar', {
          hidden: !settings.limitProductReservationByDays,
        }),
      ],
    },
    'can-close-tills-with-pending-sales': {
      title: 'Permitir Fechar Caixa/Dia com Vendas Pendentes',
      word: POS,
      fields: [
        tick('pos_can_close_tills_with_pending_sales', 'Permite Fechar Caixa/Dia com Vendas Pendentes'),
        tick('pos_can_close_tills_with_pending_sales_ignore_staff', 'Permitir sempre a Utilizadores Staff'),
      ],
    },
    'app-ask-session-till-open-value': {
      title: 'Indique se pretende pedir valor:',
      word: 'Abertura de Caixa',
      section: 'Abertura de Caixa',
      help: 'Indica se deve pedir Fundo de Maneio na abertura do dia.',
      fields: [tick('app_ask_session_till_open_value', 'Pedir Valor para Abertura de Caixa')],
    },
    'workday-change-time': {
      title: 'Indique a Hora de Fecho/Início do Dia:',
      word: 'Hora de Fecho de Dia',
      section: 'Hora de Fecho de Dia',
      help: 'Esta hora indica a hora a que terminam as sessões de caixa iniciadas no dia. Caso esteja a trabalhar a essa hora, todas as sessões de caixa ficarão expiradas e terá que iniciar novas para continuar a trabalhar.',
      fields: [time('workday_change_time', 'Hora de Fecho/Início')],
    },
    'alice-print-auto': {
      title: 'Iniciar impressão imediatamente após cobrança.',
      word: 'Parâmetros ALICE',
      help: 'Activar para que a impressão do documento seja iniciada automaticamente após cobrança bem sucedida no Sistema de Pagamentos ALICE',
      fields: [tick('alice_print_auto', 'Iniciar impressão imediatamente após cobrança')],
    },
    'saft-email': {
      title: 'Endereço e-mail primário para envio do ficheiro SAF-T',
      word: 'Parâmetros SAF-T(PT)',
      fields: [text('saft_email')],
    },
    'accountant-email': { word: 'Parâmetros SAF-T(PT)', fields: [text('accountant_email')] },
  } satisfies SettingEditors;
}

/** Fields that follow a switch are dead while it is off, until the cloud service says otherwise. */
const deadWithout = (isOn: boolean): Partial<FormField> => (isOn ? {} : { disabled: true, visible: true });

/** Who sells, and what is kept of it. */
function salesmenEditors(settings: EditorContext) {
  const { one, many } = salesmanWords(settings.terminalPosLayoutModeIsRestaurant);
  const [oneLow, manyLow] = [one.toLowerCase(), many.toLowerCase()];
  const forSeveral = `Este modo de trabalho é recomendado sempre que existam vários ${manyLow} a trabalhar em simultâneo no mesmo terminal pos.`;
  return {
    'ask-salesman-in-pos': {
      title: `Indicar ${one} por Documento:`,
      word: `Opção Indicar ${one} por Documento`,
      help: `Ao activar esta opção torna obrigatória a indicação do ${one} em cada documento no módulo de Ponto de Venda (POS). Deve indicar o ${one} antes de finalizar cada documento.`,
      fields: [tick('ask_salesman_in_pos', `Indicar ${one} por Documento`)],
    },
    'pos-use-salesman-authentication': {
      title: `Gestão de acessos por ${one}:`,
      word: `Opção para Gestão de Acessos por ${one}`,
      help: `Ao activar esta opção torna obrigatória a indicação do ${one} no início de cada operação e cada venda. Esta opção também permite limitar os acessos ao pos de acordo com as permissões de cada ${oneLow}.`,
      fields: [
        tick('pos_use_salesman_authentication', `Indica se faz Gestão de Acessos por ${one}`, {
          value: settings.posUseSalesmanAuthentication,
          ...readOnlyWhen(!settings.isPosBillingSystemSales),
        }),
      ],
    },
    'pos-unbind-salesman-after-sale': {
      title: `Pedir ${one} após cada Venda:`,
      word: `Opção para Pedir ${one} após cada Venda`,
      help: `Ao activar esta opção, caso esteja a utilizar a opção "Gestão de Acessos por ${one}", sempre que um ${oneLow} termine uma venda, será novamente solicitado a seleccionar novo ${oneLow}.<br><br>${forSeveral}`,
      fields: [tick('pos_unbind_salesman_after_sale', `Indica se Pede ${one} após cada Venda`)],
    },
    'pos-unbind-salesman-after-timeout': {
      title: `Pedir ${one} após Timeout:`,
      word: `Opção para Pedir ${one} após Timeout`,
      help: `Ao activar esta opção, caso esteja a utilizar a opção "Gestão de Acessos por ${one}", sempre que fique inactivo por um período de tempo, será novamente solicitado a seleccionar novo ${oneLow}.<br><br>${forSeveral}`,
      fields: [number('pos_unbind_salesman_after_timeout', `Indica quando pede ${one} após Inactividade`)],
    },
    'pos-update-salesman-on-finalize': {
      title: `Actualizar ${one} da Venda ao Finalizar:`,
      word: `Opções de ${one}`,
      help: `Ao activar esta opção, o ${one} associado à venda será actualizado quando esta for finalizada.<br>Isto é, ficará associado à venda o ${one} que a finaliza, e não o que a iniciou.`,
      fields: [tick('pos_update_salesman_on_finalize')],
    },
    'pos-save-salesman-actions': {
      title: 'Activar a Gravação de Acções de Empregados',
      word: 'Usa gravação de Acções de Empregado',
      help: 'Ao activar esta opção passará a ser possivel, guardar as acções relacionadas com as vendas/pedidos do empregado',
      fields: [tick('pos_save_salesman_actions', 'Gravar Acções do Empregado')],
    },
    'pos-sync-time': {
      title: 'Intervalo de Sincronização',
      word: 'Alterar Intervalo de Sincronização',
      help: 'Define o intervalo (horas) em que a data offline é sincronizada com o servidor',
      fields: [number('pos_sync_time', 'Intervalo de Sincronização')],
    },
  } satisfies SettingEditors;
}

/** What the tickets of a closed till or day tell. */
const totalsEditors = (settings: EditorContext) =>
  ({
    'pos-totals-by-user': {
      title: 'Impressão de Totais por Utilizador',
      word: TICKETS,
      help: 'Opções de impressão por utilizador, terminal, vendedor e totais de descontos.',
      fields: [
        tick('day_print_totals_user', 'Imprimir Totais por Utilizador'),
        tick('day_print_totals_terminal', 'Imprimir Totais por Terminal'),
        tick('day_print_totals_salesmen', 'Imprimir Totais por Vendedor'),
        tick('day_print_totals_user_discounts', 'Imprimir Totais Desconto por Utilizador'),
      ],
    },
    'pos-totals-by-family-product': {
      title: 'Totais por Família e Produto',
      word: TICKETS,
      help: 'Opções de impressão de totais por família, sub-família e produtos.',
      fields: [
        tick('day_print_totals_family', 'Imprimir Totais por Família'),
        tick('day_print_totals_sub_family', 'Imprimir Totais por Sub-família'),
        tick('day_print_totals_product', 'Imprimir Totais por Produto'),
      ],
    },
    'pos-totals-by-document': {
      title: 'Totais por Documento',
      word: TICKETS,
      help: 'Opções de impressão de totais por documento, taxas, método de pagamento e documentos anulados.',
      fields: [
        tick('day_print_totals_document', 'Imprimir Totais por Documento'),
        tick('day_print_totals_taxes', 'Imprimir Totais por Imposto'),
        tick('day_print_annulled_doc_headers', 'Imprimir Totais Documentos Anulados'),
        tick('day_print_totals_payment_method', 'Imprimir Totais por Forma Pagamento'),
        tick('day_print_totals_num_documents', 'Imprimir Nº de Documentos'),
      ],
    },
    'pos-totals-rest': {
      title: 'Totais de Restauração',
      word: 'Configurações de Restauração',
      help: 'Opções de impressão de estatísticas de restauração no talão de fecho de caixa/dia.',
      fields: [
        tick('day_print_rest_stats', 'Imprimir Estatísticas de Restauração', {
          ...(!settings.isPosBillingSystemTables && { value: false }),
        }),
        time('pos_rest_period_change_time', 'Hora de Mudança Almoço/Jantar'),
      ],
    },
  }) satisfies SettingEditors;

const LAUNDRY = 'Parâmetros de Lavandaria';

const LAUNDRY_EDITORS = {
  'use-laundry-options': {
    title: 'Activar o uso das Opções de Lavandaria',
    word: LAUNDRY,
    help: 'Activar esta opção disponibiliza todas as opções de Lavandaria.',
    fields: [tick('use_laundry_options', 'Usar Opções para Lavandarias')],
  },
  'hanger-description': {
    title: 'Alterar Designação do Cabide',
    word: 'Designação do Cabide',
    help: 'Esta opção permite atribuir uma designação diferente aos Cabides.',
    fields: [text('hanger_description', 'Designação do Cabide')],
  },
  'ask-laundry-hanger-in-details': {
    title: 'Pedir Número de Cabide',
    word: LAUNDRY,
    help: 'Activar esta opção disponibiliza todas as opções de Lavandaria.',
    fields: [
      choices('ask_laundry_hanger_in_details', {
        required: true,
        options: [
          { value: false, text: 'No Início do Documento' },
          { value: true, text: 'Linha a Linha' },
        ],
      }),
    ],
  },
  'use-automatic-hanger-numeration': {
    title: 'Usa Númerador de Cabide Automático',
    word: LAUNDRY,
    help: 'Activar esta opção faz com que o Número do Cabide seja gerado automaticamente ao criar um novo Documento.',
    fields: [tick('use_automatic_hanger_numeration', 'Usa Númerador de Cabide Automático')],
  },
  'use-ask-payment-onclose-docs-only': {
    title: 'Obriga Pagamento na Recepção da Roupa',
    word: LAUNDRY,
    help: 'Activar esta opção faz com que apenas possa emitir Documentos de pagamento imediato (ex: Factura-Recibo).',
    fields: [tick('use_ask_payment_onclose_docs_only', 'Obriga Pagamento na Recepção da Roupa')],
  },
  'use-work-sheet-for-laundry': {
    title: 'Usa Folhas de Obra',
    word: LAUNDRY,
    help: 'Activar esta opção possibilita a utilização de Folhas de Obra em contexto de Lavandaria.',
    fields: [tick('use_work_sheet_for_laundry', 'Usa Folhas de Obra')],
  },
  'max-delivery-days': {
    title: 'Número de Dias limite para Entrega',
    word: LAUNDRY,
    help: 'Este valor estabelece o limite máximo de dias para efectuar a entrega.',
    fields: [choices('max_delivery_days', { label: 'Número de Dias limite para Entrega' })],
  },
  'num-delivery-days': {
    title: 'Dias de Entrega por Defeito',
    word: LAUNDRY,
    help: 'Defina o número de dias sugerido para efectuar a entrega.',
    fields: [number('num_delivery_days', 'Dias de Entrega por Defeito')],
  },
  'exclude-saturday': {
    title: 'Excluir Sábados',
    word: LAUNDRY,
    help: 'Quando activa, esta opção faz com que os Sábados não sejam considerados no cálculo do dia de Entrega.',
    fields: [tick('exclude_saturday', 'Excluir Sábados')],
  },
  'exclude-sunday': {
    title: 'Excluir Domingos',
    word: LAUNDRY,
    help: 'Quando activa, esta opção faz com que os Domingos não sejam considerados no cálculo do dia de Entrega.',
    fields: [tick('exclude_sunday', 'Excluir Domingos')],
  },
} satisfies SettingEditors;

export const configEditors = (settings: EditorContext) => ({
  ...sellingEditors(settings),
  ...salesmenEditors(settings),
  ...totalsEditors(settings),
  ...LAUNDRY_EDITORS,
});

const OFFLINE = 'Configurações Offline';
const RECEIPTS = 'Configurações de Talões';

const receiptLines = (id: string, lines: readonly string[]) =>
  Array.from({ length: 5 }, (_, index) =>
    text(`${id}${index + 1}`, `#${index + 1}`, { value: lines[index] ?? '' }),
  );

/** What holds for the location of this terminal. */
export function locationEditors(settings: EditorContext) {
  const [title = '', ...header] = settings.locationPosTicketLines;
  return {
    'pos-multi-station-offline-serie': {
      title: 'Série Offline',
      word: OFFLINE,
      help: 'Uma Série Offline serve exclusivamente para criação de Documentos em Modo Offline e não deverá ser usada em qualquer outro contexto.<br><br>Poderá criar Séries Offline a partir do BackOffice Tessaro em<br><b>Configurações → Configurações de Documentos → Séries</b>',
      fields: [choice('pos_multi_station_offline_serie', undefined, { required: true })],
    },
    'toggle-pos-offline': {
      title: 'Configurações Offline:',
      word: 'Modo Offline',
      help: 'Para utilizar o Modo Offline, precisará de criar uma Série de Documentos para uso exclusivo neste modo.<br><br><b>Como Configurar?</b><br>1. Active o Modo Offline no BackOffice em <b>Configurações → Configurações POS → Ponto de Venda - POS.</b><br>2. Crie uma Série Offline em <b>Configurações → Configurações de Documentos → Séries.</b><br>3. Active o Modo Offline no posto em <b>Empresa → Modo Offline → Activar Offline + Seleccionar Série Offline.</b>',
      fields: [
        tick('pos_use_multi_station_offline', undefined, { value: settings.locationPosMultiStationOffline }),
        choice('pos_multi_station_offline_serie'),
      ],
    },
    'pos-ticket-line-title': {
      title: 'Título do Cabeçalho dos Talões:',
      word: RECEIPTS,
      help: 'Se preenchido, o conteúdo deste campo será impresso<br>a <b>negrito</b> no topo do cabeçalho do talão.',
      fields: [text('pos_ticket_line0', 'Título', { value: title })],
    },
    'pos-ticket-lines': {
      title: 'Personalizar Cabeçalho dos Talões:',
      word: RECEIPTS,
      section: 'Linhas do Cabeçalho:',
      help: 'Poderá adicionar até 5 linhas personalizadas ao conteúdo impresso no cabeçalho dos seus talões.',
      fields: receiptLines('pos_ticket_line', header),
    },
    'pos-ticket-footer-lines': {
      title: 'Personalizar Rodapé dos Talões:',
      word: RECEIPTS,
      section: 'Linhas do Rodapé:',
      help: 'Poderá adicionar até 5 linhas personalizadas ao conteúdo impresso no rodapé dos seus talões.',
      fields: receiptLines('pos_ticket_footer_line', settings.locationPosTicketFooterLines),
    },
  } satisfies SettingEditors;
}

const COMPANY = 'Dados da Empresa';

/** Who the company is, as its documents say. */
export const companyEditors = () =>
  ({
    'company-name': { title: 'Nome da Empresa', word: COMPANY, fields: [text('company_name')] },
    'commercial-name': { title: 'Designação Comercial', word: COMPANY, fields: [text('commercial_name')] },
    conservatory: {
      title: 'Conservatória do Registo Comercial (ou Localidade Fiscal)',
      word: COMPANY,
      fields: [text('conservatory', 'Conservatória')],
    },
    'social-capital': { title: 'Capital Social', word: COMPANY, fields: [text('social_capital')] },
    registration: {
      title: 'Dados do Registo Comercial',
      word: COMPANY,
      fields: [text('registration_number', 'Nº de Registo'), date('registration_date', 'Data de Registo')],
    },
    street: {
      title: 'Morada',
      word: COMPANY,
      fields: [text('street1', 'Linha #1'), text('street2', 'Linha #2')],
    },
    'zip-code': { title: 'Código Postal', word: COMPANY, fields: [text('zip_code')] },
    'zip-locale': { title: 'Localidade', word: COMPANY, fields: [text('zip_locale')] },
    city: { title: 'Cidade', word: COMPANY, fields: [text('city')] },
  }) satisfies SettingEditors;
