import { SettingsSection } from '../../core/enums';
import { automaticMethod } from './company-tabs.rules';
import {
  heading,
  present,
  row,
  type SettingsTab,
  sideBySide,
  type TabContext,
  yesNo,
} from './settings-tab.rules';

/** The printer and the payment devices that this terminal alone uses. */
export const DEVICE_TABS = {
  [SettingsSection.mobile_printer]: ({ settings, rights }) => {
    const mayChange = rights.hasPermissionChangeTerminal();
    const mayView = rights.hasPermissionTerminals();
    const name = settings.terminalPosTerminalMobilePrinterName;
    const address = settings.terminalPosTerminalMobilePrinterAddress;
    const isSet = !!name && !!address;
    const usesLowEnergy = settings.terminalPosTerminalMobilePrinterUseBle;
    return {
      title: 'Impressora Bluetooth',
      card: {
        title: 'Configurações da Impressora Bluetooth',
        subTitle: 'Opções e Parâmetros da Impressão Bluetooth',
        icon: 'bluetooth-outline',
        badgeTitle: isSet ? `Impressora Activa: ${name}` : 'Sem Impressora',
        badgeColor: isSet ? 'success' : 'danger',
      },
      actions:
        rights.hasPermissionConfigPosHardware() || rights.hasPermissionChangeConfigPosHardware()
          ? present([
              mayChange && {
                id: 'edit-mobile-printer',
                title: 'Editar Impressora',
                color: 'primary',
                size: 6,
              },
              mayChange && {
                id: 'search-mobile-printers',
                title: 'Procurar Impressoras',
                color: 'primary',
                size: 6,
              },
              isSet && { id: 'test-mobile-printer', title: 'Testar Impressora', color: 'primary', size: 6 },
              mayChange &&
                (!!name || !!address) && {
                  id: 'delete-mobile-printer',
                  title: 'Apagar Impressora',
                  color: 'danger',
                  size: isSet ? 6 : 12,
                },
            ])
          : [],
      help: [
        'As Configurações da impressora bluetooth apenas se aplicam a este terminal.',
        'Para utilizar a impressão Bluetooth, deve ligar o bluetooth do seu dispositivo e emparelhar a impressora.',
      ],
      rows: present([
        heading('Configurações da Impressora:'),
        mayView && row('Impressora', name),
        mayView && row('Endereço', address),
        mayView &&
          row(
            'Usa Bluetooth LE',
            usesLowEnergy ? yesNo(true) : 'Não',
            mayChange && 'edit-mobile-printer-use-ble',
          ),
      ]),
    };
  },

  [SettingsSection.smart_pos]: ({ settings, rights }) => {
    const mayChange = rights.hasPermissionChangeTerminal();
    return {
      title: 'Terminal SmartPOS - SIBS',
      card: { title: 'Terminal SmartPOS - SIBS', icon: 'phone-portrait-outline' },
      help: [
        'SmartPOS é a designação dada a dispositivos móveis com software POS e capacidade de cobrança de pagamentos electrónicos.',
      ],
      rows: present([
        heading('Configurações SmartPOS:'),
        settings.useSibsPaymentSystem &&
          row(
            'Usa Dispositivo SmartPOS',
            yesNo(settings.terminalUseSibsPayments),
            mayChange && 'use-sibs-payments',
          ),
        ...(settings.terminalUseSibsPayments
          ? [
              row(
                'Bloquear Valor do Pagamento',
                yesNo(settings.terminalSibsPaymentsLockAmount),
                mayChange && 'sibs-payments-lock-amount',
              ),
              row(
                'Pagamento SIBS Automático',
                yesNo(settings.terminalSibsPaymentsAutoPayment),
                mayChange && 'sibs-payments-auto-payment',
              ),
              row(
                'Permitir Pagamento em Dinheiro',
                yesNo(settings.terminalSibsPaymentsAllowCash),
                mayChange && 'sibs-payments-allow-cash',
              ),
              row(
                'Permitir Outros Métodos de Pag.',
                yesNo(settings.terminalSibsPaymentsAllowOthers),
                mayChange && 'sibs-payments-allow-others',
              ),
            ]
          : []),
      ]),
    };
  },

  [SettingsSection.alice]: ({ settings, rights }) => {
    const drawer = settings.terminalCashDrawerSettingsJson;
    const hasDrawer = drawer.cash_drawer_model === settings.alicePaymentMethodFintechCode;
    const hasOwnPrinter = settings.terminalUseAlicePrinter;
    const mayViewConfig = rights.hasPermissionConfigSystem();
    return {
      title: 'Sistema de Pagamentos - ALICE',
      card: {
        title: 'Sistema de Pagamento Automático em Numerário',
        subTitle: 'Valide e verifique as configurações associadas ao sistema de pagamentos - ALICE',
        icon: 'cash-outline',
      },
      actions:
        rights.hasPermissionTerminals() && hasDrawer
          ? sideBySide([
              { id: 'alice-test-connection', title: 'Testar Ligação ALICE', color: 'primary' },
              hasOwnPrinter && { id: 'test-alice-printer', title: 'Testar Impressora', color: 'primary' },
            ])
          : [],
      help: [
        hasDrawer
          ? 'Caso precise de ajuda nas configurações do sistema de pagamentos ALICE, por favor contacte o nosso suporte através do menu "Precisa de Ajuda? → Suporte".'
          : 'Este Terminal não tem uma Gaveta ALICE associada.',
      ],
      rows: present([
        mayViewConfig && heading('Configurações ALICE:'),
        mayViewConfig &&
          settings.useAlicePaymentSystem &&
          row(
            'Iniciar impressão imediatamente após cobrança',
            yesNo(settings.alicePrintAuto),
            'alice-print-auto',
          ),
        row(
          'Usar Impressora de Talões específica',
          yesNo(hasOwnPrinter),
          rights.hasPermissionChangeTerminal() && 'use-alice-printer',
        ),
        row(
          'Permite utilizar Métodos de Pagamento alternativos',
          yesNo(settings.aliceAllowOtherPaymentMethods),
        ),
        settings.aliceAllowOtherPaymentMethods &&
          row(
            'Métodos de Pagamento alternativos',
            settings.posPaymentMethods
              .filter(({ fintech_code }) => fintech_code !== settings.alicePaymentMethodFintechCode)
              .map(({ description }) => description)
              .join(', '),
          ),
        settings.aliceAllowOtherPaymentMethods &&
          row(
            'Método de Pagamento Automático',
            automaticMethod(settings),
            rights.hasPermissionChangeConfigSystem() && 'pos-auto-payment-method',
          ),
        ...(hasDrawer && rights.hasPermissionConfigPosHardware()
          ? [
              heading('Configurações de Acesso:'),
              row('Endereço', settings.terminalCashDrawerAddress || '--'),
              row('Username', drawer.api_auth_username || '--'),
              row('Password', drawer.api_auth_password ? '********' : '--'),
            ]
          : []),
      ]),
    };
  },
} satisfies Partial<Record<SettingsSection, (context: TabContext) => SettingsTab>>;
