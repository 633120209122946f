import { TpaAction } from '../../core/enums';

export interface IngenicoAction {
  /** Where the card terminal's menu lists it; payments are in no menu. */
  supervisor?: boolean;
  reprint?: boolean;
  maintenance?: boolean;
  /** An operator may start it from the menu. */
  manual?: boolean;
  /** Only on the master station, only for staff. */
  master?: boolean;
  staff?: boolean;

  title: string;
  icon?: string;
  iconColor?: string;

  method?: 'get' | 'post';
  path?: string;
  /** Sent with every request of this action. */
  data?: Readonly<Record<string, unknown>>;
  /** Markup, like the two below. Without it nothing is shown while the terminal works. */
  loading?: string;
  success?: string;
  error?: string;
  /** Nobody at the terminal has to do anything: no answer within so many milliseconds means that none will come. */
  within?: number;
  /** The operator need not wait for the answer: a customer may want to pay in cash. */
  mayLeave?: boolean;
  /** The terminal only does it while its period is open. */
  needsPeriod?: boolean;
  /** Moves money, so that no answer does not mean "not done". */
  money?: boolean;
}

/** A terminal takes seconds for whatever it is asked; an agent that hangs must not keep the connection for ever. */
export const ANSWERS_WITHIN = 20_000;
/** An update is fetched and installed. */
const UPDATES_WITHIN = 15 * 60_000;

/** Everything the card terminal can be asked, in the order of its menu. */
export const INGENICO_ACTIONS: Partial<Record<TpaAction, IngenicoAction>> = {
  [TpaAction.START_PERIOD]: {
    title: 'Abertura de Período',
    icon: 'lock-open-outline',
    iconColor: 'success',
    supervisor: true,
    manual: true,
    method: 'post',
    path: 'ingenico/tpa_activate',
    loading: 'A Abrir Período<br>no TPA...',
    success: 'Abertura de Período com Sucesso!',
    error: 'Abertura de Período Falhou!',
    mayLeave: true,
  },
  [TpaAction.END_PERIOD]: {
    title: 'Fecho de Período',
    icon: 'lock-closed-outline',
    iconColor: 'danger',
    supervisor: true,
    manual: true,
    method: 'post',
    path: 'ingenico/tpa_deactivate',
    loading: 'A Fechar Período<br>no TPA...',
    success: 'Fecho de Período com Sucesso!',
    error: 'Fecho de Período Falhou!',
  },
  [TpaAction.TPA_TOTALS]: {
    title: 'Totais do TPA',
    icon: 'calculator-outline',
    supervisor: true,
    manual: true,
    staff: true,
    path: 'ingenico/tpa_totals',
    loading: 'A Carregar Totais<br>do TPA...',
  },
  [TpaAction.STATUS]: {
    title: 'Estado do TPA',
    icon: 'pulse-outline',
    supervisor: true,
    manual: true,
    path: 'ingenico/status',
    loading: 'A Estabelecer Ligação<br>com TPA...',
    success: 'Ligação Estabelecida<br>com TPA!',
    error: 'Ligação Falhou<br>com TPA!',
    within: ANSWERS_WITHIN,
    mayLeave: true,
  },
  [TpaAction.REFUND]: {
    title: 'Devolução',
    icon: 'return-down-back-outline',
    iconColor: 'warning',
    supervisor: true,
    manual: true,
    method: 'post',
    path: 'ingenico/refund',
    loading: 'A Devolver<br>Pagamento no TPA:',
    success: 'Devolução Efectuada<br>com Sucesso!',
    error: 'Devolução Falhou!',
    needsPeriod: true,
    money: true,
  },
  [TpaAction.INQUIRY_LAST_TRANSACTION]: {
    title: 'Última Transacção - Resultado',
    icon: 'help-circle-outline',
    iconColor: 'warning',
    reprint: true,
    manual: true,
    path: 'ingenico/last_transaction_result',
    loading: 'A Consultar Última<br>Transacção no TPA...',
  },
  [TpaAction.INQUIRY_LAST_POS]: {
    title: 'Última Transacção - POS',
    icon: 'time-outline',
    iconColor: 'warning',
    reprint: true,
    manual: true,
    path: 'ingenico/last_pos_transaction',
    loading: 'A Consultar Última<br>Transação(POS) no TPA...',
  },
  [TpaAction.REPEAT_LAST_RECEIPT]: {
    title: 'Re-Imprimir Último Recibo',
    icon: 'print-outline',
    iconColor: 'warning',
    reprint: true,
    manual: true,
    path: 'ingenico/repeat_last_receipt',
    loading: 'A Re-Imprimir Último<br>Recibo no TPA...',
  },
  [TpaAction.TICKETS]: {
    title: 'Talões',
    icon: 'receipt-outline',
    iconColor: 'warning',
    reprint: true,
    manual: true,
  },
  [TpaAction.OPEN_MAIN_MENU]: {
    title: 'Menu TPA',
    icon: 'menu-outline',
    maintenance: true,
    manual: true,
    staff: true,
    method: 'post',
    path: 'ingenico/open_menu',
    within: ANSWERS_WITHIN,
  },
  [TpaAction.OPEN_MAINTENANCE_MENU]: {
    title: 'Menu Manutenção',
    icon: 'build-outline',
    maintenance: true,
    manual: true,
    staff: true,
    method: 'post',
    path: 'ingenico/open_menu',
    data: { menu: 'maintenance' },
    within: ANSWERS_WITHIN,
  },
  [TpaAction.OPEN_SUPERVISOR_MENU]: {
    title: 'Menu Supervisor',
    icon: 'key-outline',
    maintenance: true,
    manual: true,
    staff: true,
    method: 'post',
    path: 'ingenico/open_menu',
    data: { menu: 'supervisor' },
    within: ANSWERS_WITHIN,
  },
  [TpaAction.COMMUNICATION_TEST]: {
    title: 'Teste de Comunicação',
    icon: 'swap-horizontal-outline',
    maintenance: true,
    manual: true,
    staff: true,
    path: 'ingenico/communication_test',
    loading: 'A Testar Comunicação<br>do TPA...',
    success: 'Teste de Comunicação Concluído!',
    error: 'Teste de Comunicação Falhou!',
  },
  [TpaAction.SOFTWARE_UPDATE]: {
    title: 'Actualizar Software',
    icon: 'cloud-download-outline',
    maintenance: true,
    manual: true,
    method: 'post',
    path: 'ingenico/software_update',
    loading: 'A Actualizar<br>Software do TPA...',
    success: 'Software Actualizado com Sucesso!',
    error: 'Actualização Falhou!',
    within: UPDATES_WITHIN,
  },
  [TpaAction.PURCHASE]: {
    title: 'Pagamento',
    method: 'post',
    path: 'ingenico/purchase',
    loading: 'A Aguardar<br>Pagamento no TPA:',
    success: 'Pagamento Concluído com Sucesso!',
    error: 'Pagamento Falhou!',
    needsPeriod: true,
    money: true,
  },
  [TpaAction.CANCEL_PURCHASE]: {
    title: 'Cancelar Pagamento',
    method: 'post',
    path: 'ingenico/cancel_purchase',
    loading: 'A Cancelar<br>Pagamento no TPA...',
    success: 'Pagamento Cancelado com Sucesso!',
    error: 'Cancelamento Falhou!',
  },
};
