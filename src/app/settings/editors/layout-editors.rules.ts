/*
 * Builds the forms for how the till looks on one terminal: grids, fonts, colours, orientation and
 * favourites. SettingsStoresService calls for the editors again each time it looks one up, so
 * texts and starting values follow the settings of that moment. Most fields name no value and
 * start with what the user record holds; those with a `value` start with what the session settings
 * say. Simple forms go through `single`, the others are written out because they need a value,
 * several fields or other extras.
 */
import { FONT_SIZE } from '../../core/session/layout.rules';
import {
  choice,
  choices,
  type EditorContext,
  number,
  type SettingEditors,
  text,
  tick,
} from './setting-editor';

/**
 * Without this word, the wait for the screen orientation would fall back on the title and read
 * "Carregar Orientação do Ecrã:", colon included.
 */
const TERMINAL = 'Configurações do Terminal';

/** A form for a single switch or number, which is called as its field. */
const single = (
  title: string,
  field: typeof tick,
  id: string,
  label = title,
): { title: string; fields: [ReturnType<typeof tick>] } => ({ title, fields: [field(id, label)] });

/** How this terminal looks. */
export function layoutEditors(settings: EditorContext) {
  // Goes into both the title and the label of the tick as it stands, so an empty label leaves just
  // "Mostrar Produtos " there. `edit` takes the title once, before the session is refreshed, but
  // builds the fields anew whenever the form asks for its sections; after a refresh the two can
  // differ until the form is opened again.
  const topSales = settings.terminalMobileProductTopSalesLabel;
  // A `value` named here wins over the record even when it is undefined or null, because `filled`
  // spreads the field last. `single` has no place for one, so its fields start with the record's
  // value; without a label it repeats the title, as for `pos-layout-product-num-rows`, while the
  // columns get "Nº Colunas". Keys matter beyond the lookup: `startsAnew` lists `pos-menu-layout`,
  // `pos-font-size`, both skin keys, the orientation and `terminal-pos-use-lite-version`, and a
  // renamed key would no longer restart the till by itself.
  return {
    'pos-menu-layout': {
      title: 'Indique a Posição das Linhas - Venda POS:',
      word: 'Posição das Linhas - Venda POS',
      section: 'Posição das Linhas - Venda POS',
      fields: [choices('pos_menu_layout', { value: settings.terminalPosMenuLayout })],
    },
    'pos-use-virtual-keyboard': {
      title: 'Teclado Virtual em Venda POS:',
      word: 'Teclado Virtual em POS',
      fields: [tick('pos_use_virtual_keyboard', 'Utiliza Teclado Virtual em POS')],
    },
    'pos-show-sale-prices': {
      title: 'Mostrar Preços de Venda:',
      word: 'Opções de POS',
      fields: [choice('pos_show_sale_prices', 'Mostrar Preços de Venda')],
    },
    'pos-hide-subfam-all-btn': {
      title: 'Ocultar Botão "TODOS" nas Sub-Famílias',
      word: 'Opções do Terminal',
      help: 'Quando activa, esta opção fará com que o botão "TODOS" não esteja visível no ecrã de selecção dos Produtos. Isto poderá fazer com que, Produtos que não tenham Sub-Família, não estejam também acessíveis.',
      fields: [
        tick('pos_hide_sub_families_all_btn', 'Ocultar Botão "TODOS" nas Sub-Famílias', {
          value: settings.terminalPosHideSubFamiliesAllBtn,
        }),
      ],
    },
    'pos-use-search-bar-restaurant': {
      title: 'Barra de Pesquisa - Restauração:',
      word: 'Barra de Pesquisa',
      fields: [tick('pos_use_search_bar_restaurant', 'Utiliza Barra de Pesquisa')],
    },
    'pos-allow-insert-barcode': {
      title: 'Lançamento de Códigos de Barras:',
      word: 'Lançamento de Códigos de Barras',
      fields: [tick('pos_allow_insert_barcode', 'Permitir Lançamento de Códigos de Barras')],
    },
    'terminal-pos-use-lite-version': {
      word: 'Utilizar Versão Simplificada POS',
      fields: [
        tick('pos_use_lite_version', 'Utilizar Versão Simplificada POS', {
          value: settings.terminalPosUseLiteVersion,
        }),
      ],
    },
    'terminal-pos-use-font-bold': {
      word: 'Utilizar Fonte a Negrito em POS',
      fields: [tick('pos_use_font_bold', 'Utilizar Fonte a Negrito em POS')],
    },
    'pos-layout-product-num-cols': single(
      'Nº Colunas na Grelha de Produtos',
      number,
      'pos_layout_product_num_cols',
      'Nº Colunas',
    ),
    'pos-layout-product-num-rows': single(
      'Nº Linhas na Grelha de Produtos',
      number,
      'pos_layout_product_num_rows',
    ),
    'pos-layout-products-no-pagination': single(
      'Ajustar Tamanhos de Produtos Automaticamente',
      tick,
      'pos_layout_products_no_pagination',
      'Ajustar Automaticamente',
    ),
    'pos-layout-products-use-scroll': single(
      'Permitir Scroll na Grelha de Produtos',
      tick,
      'pos_layout_products_use_scroll',
      'Permitir Scroll',
    ),
    'pos-layout-families-num-cols': single(
      'Nº de Colunas na Lista de Famílias',
      number,
      'pos_layout_families_num_cols',
    ),
    'pos-layout-families-hide-subfamilies': single(
      'Ocultar Sub-Famílias',
      tick,
      'pos_layout_families_hide_subfamilies',
    ),
    'pos-customer-display-on-finalize': single(
      'Resumo de Conta em Display Digital apenas na Finalização',
      tick,
      'pos_customer_display_on_finalize',
    ),
    'pos-buttons-num-lines': {
      title: 'Nº Máximo de Linhas nos Botões',
      fields: [
        number('pos_buttons_num_lines', 'Máx. Linhas', { value: settings.terminalPosButtonsNumLines }),
      ],
    },
    'pos-font-size': {
      title: 'Tamanho da Fonte em POS',
      fields: [
        number('pos_font_size', 'Tamanho da Fonte em POS', {
          value: settings.terminalPosFontSize,
          pattern: FONT_SIZE,
          help_text: 'De 10 a 24 px, ou 0 para o tamanho automático.',
        }),
      ],
    },
    'pos-layout-skin-color': {
      title: 'Esquema de Cores em POS',
      fields: [choice('pos_layout_skin_color', 'Esquema de Cores em POS', { required: true })],
    },
    'pos-layout-skin-square': single('Botões sem Cantos Arredondados em POS', tick, 'pos_layout_skin_square'),
    'pos-terminal-screen-orientation': {
      title: 'Orientação do Ecrã:',
      word: TERMINAL,
      fields: [
        tick('pos_terminal_force_portrait_view', 'Forçar Orientação Vertical'),
        tick('pos_terminal_force_landscape_view', 'Forçar Orientação Horizontal'),
        tick('pos_terminal_force_desktop_view', 'Forçar Aspecto Desktop'),
        tick('pos_terminal_force_mobile_view', 'Forçar Aspecto Mobile'),
      ],
    },
    'pos-setup-favourites': {
      title: 'Configuração dos Favoritos:',
      word: 'Configurações de Favoritos',
      fields: [
        tick('mobile_show_favourites', 'Mostrar Favoritos'),
        text('mobile_favourites_label', 'Label Favoritos', { default: 'Favoritos' }),
      ],
    },
    'pos-setup-product-top-sales': {
      title: `Mostrar Produtos ${topSales}`,
      fields: [tick('mobile_show_product_top_sales', `Mostrar Produtos ${topSales}`)],
    },
  } satisfies SettingEditors;
}
