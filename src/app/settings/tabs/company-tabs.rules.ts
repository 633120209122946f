import { SettingsSection } from '../../core/enums';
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
      help: ['Configure todas opções e parâmetros acerca da gestão de caixas e aberturas e fechos de dia.'],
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

  [SettingsSection.ticket]: ({ settings }) => ({
    title: 'Configurações do Talão',
    card: {
      title: 'Configurações do Talão',
      subTitle: 'Personalize o conteúdo dos talões',
      icon: 'receipt-outline',
    },
    rows: present([
      heading('Opções de Talão'),
      row('Título do Cabeçalho', '', 'pos-ticket-line-title'),
      row('Linhas do Cabeçalho', '', 'pos-ticket-lines'),
      row('Linhas do Rodapé', '', 'pos-ticket-footer-lines'),
      heading('Impressão de Totais do Dia'),
      row('Totais por Utilizador', '', 'pos-totals-by-user'),
      row('Totais por Família e Produto', '', 'pos-totals-by-family-product'),
      row('Totais por Documento', '', 'pos-totals-by-document'),
      settings.isPosBillingSystemTables && row('Totais de Restauração', '', 'pos-totals-rest'),
    ]),
  }),

  [SettingsSection.laundries]: ({ settings, rights }) => {
    const mayChange = rights.hasPermissionChangeConfigSystem();
    const isUsed = settings.useLaundryOptions;
    return {
      title: 'Opções de Lavandarias',
      card: {
        title: 'Opções de Lavandaria',
        subTitle: 'Configurações específicas para o módulo de Lavandarias',
        icon: 'shirt-outline',
      },
      rows: present([
        heading('Opções de Lavandaria:'),
        row('Usar Opções para Lavandarias', yesNo(isUsed), mayChange && 'use-laundry-options'),
        ...(isUsed
          ? [
              row(
                'Designação do Cabide',
                settings.hangerDescription || '--',
                mayChange && 'hanger-description',
              ),
              row(
                'Pedir Número de Cabide',
                settings.askLaundryHangerInDetails ? 'Linha a Linha' : 'Por Documento',
                mayChange && 'ask-laundry-hanger-in-details',
              ),
              !settings.askLaundryHangerInDetails &&
                row(
                  'Usa Númerador de Cabide Automático',
                  yesNo(settings.useAutomaticHangerNumeration),
                  mayChange && 'use-automatic-hanger-numeration',
                ),
              row(
                'Obriga Pagamento na Recepção da Roupa',
                yesNo(settings.useAskPaymentOncloseDocsOnly),
                mayChange && 'use-ask-payment-onclose-docs-only',
              ),
              row(
                'Usa Folhas de Obra',
                yesNo(settings.useWorkSheetForLaundry),
                mayChange && 'use-work-sheet-for-laundry',
              ),
              heading('Opções de Entrega:'),
              row(
                'Número de Dias limite para Entrega',
                settings.maxDeliveryDays,
                mayChange && 'max-delivery-days',
              ),
              row('Dias de Entrega por Defeito', settings.numDeliveryDays, mayChange && 'num-delivery-days'),
              row('Excluir Sábados', yesNo(settings.excludeSaturday), mayChange && 'exclude-saturday'),
              row('Excluir Domingos', yesNo(settings.excludeSunday), mayChange && 'exclude-sunday'),
            ]
          : []),
      ]),
    };
  },

  [SettingsSection.company]: ({ settings }) => {
    const { isStaff } = settings;
    return {
      title: 'Dados da Empresa',
      card: {
        title: 'Dados da Empresa',
        subTitle: 'Confira e altere os dados da sua empresa aqui.',
        icon: 'business-outline',
      },
      rows: [
        heading('Dados da Empresa:'),
        row('Nome da Empresa', settings.companyName, isStaff && 'company-name'),
        row('Designação Comercial', settings.commercialName, isStaff && 'commercial-name'),
        heading('Dados Fiscais dos Documentos:'),
        row('Conservatória do Registo Comercial', settings.conservatory, isStaff && 'conservatory'),
        row('Capital Social', settings.socialCapital, isStaff && 'social-capital'),
        row('Registo Comercial', settings.registrationNumber, isStaff && 'registration'),
        heading('Morada da Sede:'),
        row('Morada', settings.street1, isStaff && 'street'),
        row('Código Postal', settings.zipCode, isStaff && 'zip-code'),
        row('Localidade', settings.zipLocale, isStaff && 'zip-locale'),
        row('Cidade', settings.city, isStaff && 'city'),
      ],
    };
  },

  [SettingsSection.saft]: ({ settings }) => ({
    title: 'SAF-T(PT)',
    card: {
      title: 'Configurações SAF-T(PT)',
      subTitle: 'Configurações genéricas de emissão e envio do ficheiro SAF-T(PT).',
      icon: 'document-text-outline',
    },
    rows: [
      heading('Configurações SAF-T:'),
      row('E-mail de Envio SAF-T', settings.saftEmail, settings.isStaff && 'saft-email'),
      row('E-mail do Contabilista', settings.accountantEmail, settings.isStaff && 'accountant-email'),
    ],
  }),
} satisfies Partial<Record<SettingsSection, (context: TabContext) => SettingsTab>>;

/** The method that a sale is paid with when nobody chooses one. */
export const automaticMethod = ({
  posPaymentMethods,
  posAutoPaymentMethodId,
}: Pick<TabContext['settings'], 'posPaymentMethods' | 'posAutoPaymentMethodId'>): string =>
  posPaymentMethods.find(({ id }) => id === posAutoPaymentMethodId)?.description ?? '';

/** How often salesmen's actions and offline sales are sent, as both tabs show it. */
export const syncInterval = ({ posSyncTime }: Pick<TabContext['settings'], 'posSyncTime'>) =>
  hours(posSyncTime);
