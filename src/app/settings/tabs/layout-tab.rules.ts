/*
 * Builds the layout page of the settings from the terminal's settings and the user's rights. The
 * rights are asked once, and that answer decides for each row whether it carries the id of an
 * editor or can only be read. Conditions on mode and platform then drop rows that don't apply or
 * lock a row whose value is fixed by another setting. Two helpers turn settings that depend on
 * each other into one text to show. Nothing is stored or changed here, so a new state needs a new
 * call.
 */
import {
  FOR_THIS_TERMINAL,
  heading,
  numberOrAutomatic,
  present,
  row,
  type SettingsTab,
  type TabContext,
  yesNo,
} from './settings-tab.rules';

/**
 * The order of the entries is the order on the page, and a row belongs to the heading above it. A
 * row that moves past a heading therefore changes its group.
 */
export function layoutTab({ settings, rights, isWeb }: TabContext): SettingsTab {
  // Used as the first part of each `mayChange && 'id'`: without the right the expression is
  // `false`, which `row` turns into a null id and a value that isn't bold. The value itself stays
  // visible.
  const mayChange = rights.hasPermissionChangeTerminal();
  // Decides about two rows. In restaurant mode the search bar row appears, and the barcode row is
  // there only while that search bar is on; outside restaurant mode the barcode row needs no
  // search bar.
  const isRestaurant = settings.terminalPosLayoutModeIsRestaurant;
  // A condition in front of a whole row removes it, while one inside the third argument only locks
  // it. Both leave `false` behind: `present` filters out the first kind, `row` takes the second.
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
        // With the lines at the bottom it is always hidden.
        mayChange && settings.terminalPosMenuLayout !== 'bottom' && 'pos-hide-subfam-all-btn',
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
          'Nº de Colunas na Grelha de Famílias',
          numberOrAutomatic(settings.terminalPosLayoutFamiliesNumCols),
          mayChange && 'pos-layout-families-num-cols',
        ),
      row(
        'Ocultar Sub-Famílias',
        yesNo(settings.terminalPosLayoutFamiliesHideSubfamilies),
        mayChange && 'pos-layout-families-hide-subfamilies',
      ),
    ]),
  };
}

type Settings = TabContext['settings'];

/**
 * Has to agree with the lock on its row: in checkout mode that row has no editor, because the
 * stored layout then has no influence on the text.
 */
function placeOfLines({ terminalPosMenuLayout: layout, terminalPosLayoutModeIsCheckout }: Settings): string {
  // Checkout mode wins over the stored value: 'bottom' together with checkout still reads 'à
  // Esquerda'.
  if (layout === 'left' || terminalPosLayoutModeIsCheckout) return 'à Esquerda';
  // Whatever is neither 'left' nor 'bottom' ends up on the right, a missing value included.
  return layout === 'bottom' ? 'em Baixo' : 'à Direita';
}

/**
 * Returns two shapes that `row` both accepts: an object whose colour replaces the row's own, or a
 * plain text that leaves the row's colour alone.
 */
function forcedView(settings: Settings) {
  // The order is the precedence, as `find(Boolean)` takes the first entry that isn't false. With
  // landscape and mobile both set, the list is false, 'Forçar Horizontal', false, 'Aspecto
  // Mobile', and the row shows 'Forçar Horizontal'.
  const forced = [
    settings.terminalPosForcePortraitView && 'Forçar Vertical',
    settings.terminalPosForceLandscapeView && 'Forçar Horizontal',
    settings.terminalPosForceDesktopView && 'Aspecto Desktop',
    settings.terminalPosForceMobileView && 'Aspecto Mobile',
  ].find(Boolean);
  return forced ? { value: forced, valueColor: 'primary' } : 'Automática';
}
