/*
 * Maps sections of the settings to the functions that draw their tabs, for settings kept per
 * terminal. The layout tab is built here as a list of rows, each with a label, the current value
 * and either an id, which makes it changeable, or false, which leaves it readable only. Rows that
 * do not apply come out false and are dropped by present. Using satisfies rather than a type
 * annotation checks the map but keeps its exact keys, so that a caller can use
 * TERMINAL_TABS.layout without first testing for undefined.
 */
import { SettingsSection } from '../../core/enums';
import { layoutTab } from './layout-tab.rules';
import {
  FOR_THIS_TERMINAL,
  heading,
  present,
  row,
  type SettingsTab,
  type TabContext,
  yesNo,
} from './settings-tab.rules';

/** The tabs whose settings hold for this terminal alone. */
export const TERMINAL_TABS = {
  // The rows run from the way of working through the restaurant options and the sale to the
  // favourites. The restaurant block is spread in as a list, so its heading comes and goes with
  // its rows.
  [SettingsSection.layout]: ({ settings, rights }) => {
    // Guards nearly all ids below. Without this right the rows stay visible with their values, so
    // that people can still read how the terminal is set up.
    const mayChange = rights.hasPermissionChangeTerminal();
    // With tables the layout mode follows from the billing system, so its row loses its id, and
    // the restaurant block appears. Without tables the mode can be chosen and the block is left
    // out.
    const hasTables = settings.isPosBillingSystemTables;
    // A kitchen display locks the order terminal, the action after an order and the digital
    // accounts. In turn, a terminal used for orders locks the kitchen display row. One of the two
    // must be switched off before the other can be switched on, and the row that is on keeps its
    // id so that this stays possible.
    const isKitchenDisplay = settings.terminalPosUseLayoutKds;
    // Needed on top of tables for the digital accounts and the kitchen display; the latter also
    // needs orders to be in use.
    const isRestaurant = settings.terminalPosLayoutModeIsRestaurant;
    // A number such as 12 reads '#12'; zero or nothing reads 'Nenhuma'. The row is hidden in the
    // simple version. Further down, the series follows a similar rule: it stays blank and locked
    // until a document is chosen, because a series is picked for a document.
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

  [SettingsSection.layout_options]: layoutTab,
} satisfies Partial<Record<SettingsSection, (context: TabContext) => SettingsTab>>;
