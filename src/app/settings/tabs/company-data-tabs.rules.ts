import { SettingsSection } from '../../core/enums';
import { heading, present, row, type SettingsTab, type TabContext, yesNo } from './settings-tab.rules';

/** The tabs of what the company is, prints and promises its customers. */
export const COMPANY_DATA_TABS = {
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
                  'Usa Numerador de Cabide Automático',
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
