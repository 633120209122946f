/*
 * Decides which keys stand in the bar and how wide they are, from the terminal's settings and the
 * state of the grid. The candidates are listed by priority, cut to the places that the arrows
 * leave, and followed by the arrows. Outside the simple layout, empty places fill the gap so that
 * the arrows stay at the right end, and the widths add up to 12.
 */
import type { ActionButton } from '../../components/actions/action-button';
import type { Settings } from '../../core/session/settings';
import { offered } from '../../components/menus/menu.rules';

export type BottomBarSettings = Pick<
  Settings,
  | 'isPosBillingSystemTables'
  | 'terminalPosLayoutModeIsTouch'
  | 'terminalPosLayoutModeIsRestaurant'
  | 'posUseSearchBar'
  | 'terminalPosUseLiteVersion'
  | 'terminalPosUseLayoutOrders'
>;

export interface BottomBarFacts {
  isSimple: boolean;
  isWeb: boolean;
  forcesDesktop: boolean;
  canOpenDrawer: boolean;
  lastSaleAmount: string;
  /** Columns of the product grid above. */
  columns: number;
  /** The arrows that page through the products stand here; null: not here. */
  arrows: { canGoBack: boolean; canGoOn: boolean } | null;
}

/** What the grid leaves to the page. */
export type GridAction = 'tables' | 'open-other-actions' | 'consult-sales';
export type GridKey =
  GridAction | 'back' | 'next' | 'open-cash-drawer' | 'search-item' | 'search-item-offline';

/** The keys below the products, or beside them in the simple layout. */
export function bottomBar(settings: BottomBarSettings, facts: BottomBarFacts): ActionButton<GridKey>[] {
  const { isSimple, isWeb, arrows } = facts;
  // Two columns would hold nothing but the arrows.
  const places = isSimple ? (isWeb ? 6 : 5) : arrows ? Math.max(4, facts.columns) : facts.columns;
  // The search key and "Funções" exclude each other: the latter needs this to be false, and in the
  // simple layout the lite version too.
  const hasSearch = !isSimple && (settings.terminalPosLayoutModeIsTouch || settings.posUseSearchBar);
  // The order is the priority, since the cut below drops keys from the end. With four columns and
  // both arrows two places remain, so the drawer and the search stay and the sales go.
  const keys = offered<ActionButton<GridKey>>([
    { when: isSimple, id: 'tables', text: settings.isPosBillingSystemTables ? 'Mesas' : 'Vendas' },
    { when: isWeb && facts.canOpenDrawer, id: 'open-cash-drawer', text: 'Gaveta' },
    {
      when: hasSearch,
      id: settings.terminalPosLayoutModeIsRestaurant ? 'search-item-offline' : 'search-item',
      text: isWeb ? 'Pesquisar' : 'Procurar',
    },
    {
      when: !hasSearch && (!isSimple || settings.terminalPosUseLiteVersion),
      id: 'open-other-actions',
      text: 'Funções',
    },
    {
      when: !isSimple && (isWeb || facts.forcesDesktop) && !settings.terminalPosUseLayoutOrders,
      id: 'consult-sales',
      text: 'Vendas',
      ...(settings.terminalPosUseLiteVersion ? { caption: `[Última: ${facts.lastSaleAmount || '--'}]` } : {}),
    },
  ]);
  const turning: ActionButton<GridKey>[] = arrows
    ? [
        { id: 'back', icon: 'arrow-back-outline', disabled: !arrows.canGoBack },
        { id: 'next', icon: 'arrow-forward-outline', disabled: !arrows.canGoOn },
      ]
    : [];
  // The arrows are subtracted before the cut, so they keep their places however many keys are
  // offered.
  const first = keys.slice(0, places - turning.length);
  if (isSimple) return [...first, ...turning];

  const empty = Array<ActionButton<GridKey>>(places - turning.length - first.length).fill({});
  // The empty places share one object from fill; the spread gives each its own copy along with its
  // size. Six places give 2, five give 2.4.
  return [...first, ...empty, ...turning].map((key) => ({ ...key, size: 12 / places }));
}
