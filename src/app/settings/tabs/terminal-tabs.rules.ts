import { SettingsSection } from '../../core/enums';
import { automaticMethod } from './company-tabs.rules';
import {
  heading,
  numberOrAutomatic,
  present,
  row,
  type SettingsTab,
  sideBySide,
  type TabContext,
  yesNo,
} from './settings-tab.rules';

const FOR_THIS_TERMINAL = {
  subTitle: 'Opções e Parâmetros apenas aplicadas ao terminal seleccionado.',
  help: ['As Configurações aqui referidas apenas são aplicadas ao terminal seleccionado.'],
};

/** The tabs whose settings hold for this terminal alone. */
export const TERMINAL_TABS = {
  [SettingsSection.layout]: ({ settings, rights }) => {
    const mayChange = rights.hasPermissionChangeTerminal();
    const hasTables = settings.isPosBillingSystemTables;
    const isKitchenDisplay = settings.terminalPosUseLayoutKds;
    const isRestaurant = settings.terminalPosLayoutModeIsRestaurant;
    const defaultSale = settings.terminalPosDefaultSale;
    return {
      title: 'Terminal',
      card: {
        title: 'Configurações do Terminal',
        subTitle: FOR_THIS_TERMINAL.subTitle,
        icon: 'desktop-outline',
      },
      help: FOR_THIS_TERMINAL.help,
      rows: present([
        heading('Modo de Trabalho:'),
        row(
          'Modo POS',
          settings.terminalPosLayoutModeDescription,
          mayChange && !hasTables && 'pos-layout-mode',
        ),
        row('Linguagem', settings.terminalPosLangText, mayChange && 'pos-language'),
        row(
          'Utilizar Versão Simplificada POS',
          yesNo(settings.terminalPosUseLiteVersion),
          !settings.posUseLiteVersion && 'terminal-pos-use-lite-version',
        ),
        ...(hasTables
          ? [
              heading('Opções de Restauração:'),
              row(
                'Usar como Terminal de Pedidos',
                yesNo(settings.terminalPosUseLayoutOrders),
                mayChange && !isKitchenDisplay && 'pos-use-layout-orders',
              ),
              settings.posUseOrders &&
                row(
                  'Impressão de Pedidos',
                  settings.terminalPosLayoutOrdersPrintOptionText,
                  mayChange && 'pos-orders-print',
                ),
              settings.posUseOrders &&
                row(
                  'Comportamento ao Finalizar Pedido',
                  settings.terminalPosOrdersAfterActionText,
                  mayChange && !isKitchenDisplay && 'pos-orders-after-action',
                ),
              isRestaurant &&
                row(
                  'Usar Consultas de Mesa Digitais',
                  yesNo(settings.terminalPosUseLayoutAccounts),
                  mayChange && !isKitchenDisplay && 'pos-use-layout-accounts',
                ),
              settings.posUseOrders &&
                isRestaurant &&
                row(
                  'Usar como Monitor de Cozinha (KDS)',
                  yesNo(isKitchenDisplay),
                  mayChange && !settings.terminalPosUseLayoutOrders && 'pos-use-layout-kds',
                ),
            ]
          : []),
        heading('Opções de Venda:'),
        !settings.terminalPosUseLiteVersion &&
          row(
            settings.posBillingSystem === 'tables'
              ? 'Número de Mesa por Defeito'
              : 'Número de Venda por Defeito',
            defaultSale ? `#${defaultSale}` : 'Nenhuma',
            mayChange && 'pos-default-sale',
          ),
        row('Tipo', settings.terminalPosDocumentLayout, mayChange && 'pos-document-layout'),
        row(
          'Número de Cópias',
          settings.terminalPosTerminalPrintCopies,
          mayChange && 'pos-terminal-print-copies',
        ),
        row(
          'Linha de Preços',
          settings.terminalPriceLineId ? settings.terminalPriceLine : 'Não Definida',
          mayChange && 'terminal-price-line',
        ),
        row('Usa Preços com IVA', yesNo(true)),
        row('Tipo de Documento', settings.terminalPosDocument, mayChange && 'pos-document'),
        row(
          'Série de Documento',
          settings.terminalPosDocumentId && settings.terminalPosDocumentSerieId
            ? settings.terminalPosDocumentSerie
            : '',
          mayChange && !!settings.terminalPosDocumentId && 'pos-document-serie',
        ),
        row(
          `Usar Ecrã de Selecção de ${settings.posBillingSystemDescription}`,
          yesNo(settings.terminalPosNoTables),
          mayChange && 'pos-no-tables',
        ),
        row(
          'Permitir Finalização Rápida',
          yesNo(settings.terminalPosAllowQuickFinalize),
          mayChange && 'pos-quick-finalize',
        ),
        heading('Favoritos:'),
        row(
          'Mostrar Favoritos',
          yesNo(settings.terminalMobileShowFavourites),
          mayChange && 'pos-setup-favourites',
        ),
        settings.terminalMobileShowFavourites &&
          row(
            'Nome da Família Favoritos',
            settings.terminalMobileFavouritesLabel,
            mayChange && 'pos-setup-favourites',
          ),
        row(
          `Mostrar Produtos ${settings.terminalMobileProductTopSalesLabel}`,
          yesNo(settings.terminalMobileShowProductTopSales),
          mayChange && 'pos-setup-product-top-sales',
        ),
      ]),
    };
  },

  [SettingsSection.layout_options]: ({ settings, rights, isWeb }) => {
    const mayChange = rights.hasPermissionChangeTerminal();
    const isRestaurant = settings.terminalPosLayoutModeIsRestaurant;
    return {
      title: 'Layout',
      card: {
        title: 'Configurações do Layout',
        subTitle: FOR_THIS_TERMINAL.subTitle,
        icon: 'color-palette-outline',
      },
      help: FOR_THIS_TERMINAL.help,
      rows: present([
        heading('Layout Geral:'),
        row(
          'Posição das Linhas na Venda',
          placeOfLines(settings),
          mayChange && !settings.terminalPosLayoutModeIsCheckout && 'pos-menu-layout',
        ),
        row(
          'Mostrar Preços de Venda',
          settings.terminalPosShowSalePricesText,
          mayChange && 'pos-show-sale-prices',
        ),
        row(
          'Ocultar Botão "TODOS" nas Sub-Famílias',
          yesNo(settings.terminalPosHideSubFamiliesAllBtn),
          mayChange && 'pos-hide-subfam-all-btn',
        ),
        isRestaurant &&
          row(
            'Utiliza Barra de Pesquisa',
            yesNo(settings.terminalPosUseSearchBarRestaurant),
            mayChange && 'pos-use-search-bar-restaurant',
          ),
        settings.terminalUseCustomerDisplay &&
          row(
            'Mostrar Conta no Display de Cliente Apenas na Finalização',
            yesNo(settings.terminalPosCustomerDisplayOnFinalize),
            mayChange && 'pos-customer-display-on-finalize',
          ),
        (!isRestaurant || settings.terminalPosUseSearchBarRestaurant) &&
          row(
            'Permitir Lançamento de Códigos de Barras',
            yesNo(settings.terminalPosAllowInsertBarcode),
            mayChange && 'pos-allow-insert-barcode',
          ),
        !isWeb &&
          row('Orientação do Ecrã', forcedView(settings), mayChange && 'pos-terminal-screen-orientation'),
        row(
          'Esquema de Cores em POS',
          settings.terminalPosLayoutSkinColorLabel,
          mayChange && 'pos-layout-skin-color',
        ),
        row(
          'Botões com Cantos Rectos',
          yesNo(settings.terminalPosLayoutSkinSquare),
          mayChange && 'pos-layout-skin-square',
        ),
        row(
          'Nº Máximo de Linhas nos Botões',
          numberOrAutomatic(settings.terminalPosButtonsNumLines),
          mayChange && 'pos-buttons-num-lines',
        ),
        row(
          'Tamanho da Fonte em POS',
          numberOrAutomatic(settings.terminalPosFontSize, 'px'),
          mayChange && 'pos-font-size',
        ),
        row(
          'Fonte Bold em POS',
          yesNo(settings.terminalPosUseFontBold),
          mayChange && 'terminal-pos-use-font-bold',
        ),
        row(
          'Utiliza Teclado Virtual em POS',
          yesNo(settings.terminalPosUseVirtualKeyboard),
          mayChange && 'pos-use-virtual-keyboard',
        ),
        heading('Layout de Produtos:'),
        row(
          'Nº de Colunas na Grelha de Produtos',
          numberOrAutomatic(settings.terminalPosLayoutProductNumCols),
          mayChange && 'pos-layout-product-num-cols',
        ),
        row(
          'Nº de Linhas na Grelha de Produtos',
          numberOrAutomatic(settings.terminalPosLayoutProductNumRows),
          mayChange && 'pos-layout-product-num-rows',
        ),
        row(
          'Ajustar Tamanhos de Produtos Automaticamente',
          yesNo(settings.terminalPosLayoutProductsAutoSize),
          mayChange && 'pos-layout-products-no-pagination',
        ),
        row(
          'Permitir Scroll na Grelha de Produtos',
          yesNo(settings.terminalPosLayoutProductsUseScroll),
          mayChange && 'pos-layout-products-use-scroll',
        ),
        heading('Layout de Famílias:'),
        isWeb &&
          !settings.terminalPosForceMobileView &&
          row(
            'Nº de Colunas na Grelha de Familias',
            numberOrAutomatic(settings.terminalPosLayoutFamiliesNumCols),
            mayChange && 'pos-layout-families-num-cols',
          ),
        row(
          'Ocultar Sub-Familias',
          yesNo(settings.terminalPosLayoutFamiliesHideSubfamilies),
          mayChange && 'pos-layout-families-hide-subfamilies',
        ),
      ]),
    };
  },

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
        'SmartPOS é a designação dada a dispositívos móveis com software POS e capacidade de cobrança de pagamentos electrónicos.',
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

type Settings = TabContext['settings'];

function placeOfLines({ terminalPosMenuLayout: layout, terminalPosLayoutModeIsCheckout }: Settings): string {
  if (layout === 'left' || terminalPosLayoutModeIsCheckout) return 'à Esquerda';
  return layout === 'bottom' ? 'em Baixo' : 'à Direita';
}

function forcedView(settings: Settings) {
  const forced = [
    settings.terminalPosForcePortraitView && 'Forçar Vertical',
    settings.terminalPosForceLandscapeView && 'Forçar Horizontal',
    settings.terminalPosForceDesktopView && 'Aspecto Desktop',
    settings.terminalPosForceMobileView && 'Aspecto Mobile',
  ].find(Boolean);
  return forced ? { value: forced, valueColor: 'primary' } : 'Automática';
}
