import { SettingsSection } from '../../core/enums';
import { isSameId } from '../../core/utils/values.rules';
import { heading, hours, present, row, type SettingsTab, type TabContext, yesNo } from './settings-tab.rules';

const FOR_THE_COMPANY = {
  subTitle: 'Configure os parâmetros a usar por defeito em todos os terminais pos.',
  help: ['As Configurações aqui referidas são aplicadas a todos os terminais da empresa.'],
};

/** The tabs whose settings hold for the whole company. */
export const COMPANY_TABS = {
  [SettingsSection.point_of_sale]: ({ settings, rights }) => {
    const mayChange = rights.hasPermissionChangeConfigSystem();
    const hasTables = settings.isPosBillingSystemTables;
    const usesAlice = settings.useAlicePaymentSystem;
    const methods = settings.posPaymentMethodsIds.length;
    const consultations = settings.posBillingSystem === 'tables' ? 'Mesa' : 'Conta';
    return {
      title: 'Empresa',
      card: {
        title: 'Configurações da Empresa',
        subTitle: FOR_THE_COMPANY.subTitle,
        icon: 'business-outline',
      },
      help: FOR_THE_COMPANY.help,
      rows: !rights.hasPermissionConfigSystem()
        ? []
        : present([
            heading('Modo de Trabalho:'),
            row(
              'Modo de Funcionamento POS',
              settings.posBillingSystemDescription,
              mayChange && 'pos-billing-system',
            ),
            row(
              'Utilizar Versão Simplificada POS',
              yesNo(settings.posUseLiteVersion),
              'pos-use-lite-version',
            ),
            heading('Opções de Restauração:'),
            hasTables &&
              row(
                'Gestão de Pedidos',
                settings.posUseOrders
                  ? { value: 'Activa', valueColor: 'success' }
                  : { value: 'Inactiva', valueColor: 'danger' },
                mayChange && 'pos-use-orders',
              ),
            hasTables &&
              row(
                'Usar Layout Gráfico nas Zonas',
                yesNo(settings.posEnableZonesLayout),
                mayChange && 'pos-enable-zones-layout',
              ),
            row(
              `Permite Emitir Consultas de ${consultations}`,
              yesNo(settings.posAllowEmitTableConsultation),
              mayChange && 'pos-allow-emit-table-consultation',
            ),
            row('Usa Gestão de Gorjetas', yesNo(settings.posUseTips), mayChange && 'pos-use-tips'),
            hasTables && row('Usar Produtos Menu', yesNo(settings.posUseMenus), mayChange && 'pos-use-menus'),
            heading('Formas de Pagamentos:'),
            row(
              'Métodos de Pagamento em POS',
              usesAlice
                ? { value: 'Ver Sistema de Pagamentos - ALICE', valueColor: 'primary' }
                : { value: `${methods} Métodos`, valueColor: methods ? undefined : 'danger' },
              mayChange && !usesAlice && 'pos-payment-methods',
            ),
            !usesAlice &&
              row(
                'Método de Pagamento Automático',
                automaticMethod(settings),
                mayChange && 'pos-auto-payment-method',
              ),
            row(
              'Terminais de Pagamento',
              yesNo(settings.useSibsPaymentSystem || settings.useTpaPaymentSystem),
              mayChange && 'use-tpa-system',
            ),
            heading('Gestão de Stocks e Contas-Correntes:'),
            row(
              'Usar Conta-Corrente do Cons.Final',
              yesNo(settings.useFinalCustomerAccount),
              mayChange && 'use-final-customer-account',
            ),
            row(
              'Usa Gestão de Stocks',
              yesNo(settings.useStockManagement),
              mayChange && 'use-stock-management',
            ),
            settings.isPosBillingSystemSales &&
              row(
                'Usar Reservas de Produtos',
                yesNo(settings.useProductReservations),
                mayChange && 'use-product-reservations',
              ),
          ]),
    };
  },

  [SettingsSection.point_of_sale_others]: ({ settings, rights }) => {
    const mayChange = rights.hasPermissionChangeConfigSystem();
    return {
      title: 'Outras Configurações',
      card: {
        title: 'Outras Configurações da Empresa',
        subTitle: FOR_THE_COMPANY.subTitle,
        icon: 'options-outline',
      },
      help: FOR_THE_COMPANY.help,
      rows: [
        heading('Outras Configurações:'),
        row(
          'Confirmação Sonora de Linhas',
          yesNo(settings.posConfirmationBeep),
          mayChange && 'pos-confirmation-beep',
        ),
        row(
          'Ocultar Barra de Pesquisas',
          yesNo(settings.posHideSearchBar),
          mayChange && 'pos-hide-search-bar',
        ),
        row(
          'Ocultar Produtos Obsoletos',
          yesNo(settings.posHideObsoleteProducts),
          mayChange && 'pos-hide-obsolete-products',
        ),
        row('Nunca Juntar Linhas', yesNo(settings.posNeverMergeLines), mayChange && 'pos-never-merge-lines'),
        row(
          'Juntar Linhas ao Abrir Ecrã de Finalização',
          yesNo(settings.posMergeDetailsOnFinalize),
          'pos-merge-details-on-finalize',
        ),
        row(
          'Usa Taxa de IVA Secundária',
          yesNo(settings.useSecondaryVatTax),
          mayChange && 'use-secondary-vat-tax',
        ),
        row(
          'Usa Descrição Alargada',
          yesNo(settings.useLongDescription),
          mayChange && 'use-long-description',
        ),
        row('Usa Gestão de Tickets', yesNo(settings.useTickets), mayChange && 'use-tickets'),
      ],
    };
  },

  [SettingsSection.tills]: ({ settings, rights }) => {
    const mayChange = rights.hasPermissionChangeConfigSystem();
    return {
      title: 'Gestão de Caixas',
      card: {
        title: 'Gestão de Caixas',
        subTitle: 'Opções e Parâmetros de gestão de caixas e sessões de trabalho da empresa.',
        icon: 'file-tray-outline',
      },
      help: [
        'Configure todas as opções e parâmetros acerca da gestão de caixas e aberturas e fechos de dia.',
      ],
      rows: [
        heading('Gestão de Caixas:'),
        row(
          'Pedir Valor para Abertura de Caixa',
          yesNo(settings.configAppAskSessionTillOpenValue),
          mayChange && 'app-ask-session-till-open-value',
        ),
        row(
          'Hora de Fecho de Dia',
          settings.workdayChangeTime.slice(0, 'HH:MM'.length),
          mayChange && 'workday-change-time',
        ),
        row(
          'Permitir Fechar Caixa/Dia com Vendas Pendentes',
          !settings.posCanCloseTillsWithPendingSales && settings.posCanCloseTillsWithPendingSalesIgnoreStaff
            ? { value: 'Apenas Staff', valueColor: 'warning' }
            : yesNo(settings.posCanCloseTillsWithPendingSales),
          mayChange && 'can-close-tills-with-pending-sales',
        ),
      ],
    };
  },
} satisfies Partial<Record<SettingsSection, (context: TabContext) => SettingsTab>>;

/** The method that a sale is paid with when nobody chooses one. */
export const automaticMethod = ({
  posPaymentMethods,
  posAutoPaymentMethodId,
}: Pick<TabContext['settings'], 'posPaymentMethods' | 'posAutoPaymentMethodId'>): string =>
  posPaymentMethods.find(({ id }) => isSameId(id, posAutoPaymentMethodId))?.description ?? '';

/** How often salesmen's actions and offline sales are sent, as both tabs show it. */
export const syncInterval = ({ posSyncTime }: Pick<TabContext['settings'], 'posSyncTime'>) =>
  hours(posSyncTime);
