/*
 * Builds the table of setting editors for the way the whole company works, in the same form as the
 * one for a single terminal: texts and fields under a hyphenated key. What sets it apart is that
 * some fields depend on other settings: `readOnlyWhen` and `deadWithout` are given a flag from the
 * context, and their result is passed to the field as its options. These flags are read while the
 * table is built, so the table has to be built again to reflect a setting that has changed since.
 */
import {
  choice,
  choices,
  type EditorContext,
  readOnlyWhen,
  deadWithout,
  type SettingEditors,
  tick,
  time,
} from './setting-editor';

/**
 * Used by the editor for closing tills with pending sales; the other editors here that have a
 * `word` bring their own text.
 */
const POS = 'Configurações POS';

/** How the company works: with sales or tables, orders, menus, tickets and tills. */
export function workingEditors(settings: EditorContext) {
  // Three fields have a condition on the rest of the settings. The tick for table consultations
  // depends on `isPosBillingSystemTables`, because its help promises that with tables the function
  // is on and can't be altered. The two printing ticks of the menus depend on `posUseMenus`, and
  // the two choices of the tickets on `useTickets`. In both cases the master tick stands first in
  // the same editor, but the condition takes the value from the context and not what is being
  // ticked in the form. A dependent field added to one of these groups needs the same
  // `deadWithout` to behave like its neighbours.
  return {
    'pos-billing-system': {
      title: 'Modos de Funcionamento',
      word: 'Modos de Funcionamento do POS',
      section: 'Seleccione o modo de funcionamento do POS:',
      help: 'Indica o modo de funcionamento no ponto de venda.',
      fields: [choices('pos_billing_system', { required: true, value: settings.posBillingSystem })],
    },
    'pos-use-lite-version': {
      title: 'Utilizar Versão Light do POS',
      help: 'A Versão Simplificada activa o funcionamento com apenas 1 mesa e inactiva funcionalidades como gestão de pedidos.',
      fields: [tick('pos_use_lite_version')],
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
          readOnlyWhen(settings.isPosBillingSystemTables),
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
    'use-tickets': {
      title: 'Configurações de Tickets',
      fields: [
        tick('use_tickets', 'Activar Gestão de Tickets'),
        choice('tickets_system', 'Sistema de Controlo de Tickets', deadWithout(settings.useTickets)),
        choice('tickets_number_format', 'Formato do Número do Ticket', deadWithout(settings.useTickets)),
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
  } satisfies SettingEditors;
}
