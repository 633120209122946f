/*
 * Decides what an address of the till section shows and which tabs are offered. `tabOf` splits the
 * address into a kind and the rest, and takes the open session or today from the `CurrentTill` it
 * is given. `TILL_TABS` carries the conditions for each key; they are asked with the menu's
 * context, apart from the reading of addresses, so `tabOf` checks no rights.
 */
import type { MenuContext } from '../components/menus/menu.rules';
import type { SectionItem } from '../components/section/section.rules';
import { TillsTab } from '../core/enums';

/** What an address under "pos/tills" shows. */
export type TillTab =
  | { is: 'session'; id: string; isCurrent: boolean }
  | { is: 'day'; date: string }
  | { is: 'movements' }
  | { is: 'history' };

/** The open session and today's day have addresses that don't name them. */
interface CurrentTill {
  appSessionId: number;
  todayStr: string;
}

export function tabOf(address: string, { appSessionId, todayStr }: CurrentTill): TillTab | null {
  // Only the first hyphen separates: `daily-2025-03-14` gives `daily` and, joined again,
  // `2025-03-14`.
  const [kind, ...rest] = address.split('-');
  const what = rest.join('-');
  switch (kind) {
    case TillsTab.current_session:
      // An `appSessionId` of 0 becomes an empty id, not the text `0`.
      return { is: 'session', id: appSessionId ? String(appSessionId) : '', isCurrent: true };
    case TillsTab.session:
      return { is: 'session', id: what, isCurrent: false };
    case TillsTab.current_daily:
      return { is: 'day', date: todayStr };
    case TillsTab.daily:
      return { is: 'day', date: what };
    case TillsTab.movements:
    case TillsTab.history:
      return { is: kind };
    // Any other kind, such as `current`, gives null, which the caller has to handle.
    default:
      return null;
  }
}

const hasAllTabs = ({ settings }: MenuContext) =>
  !settings.terminalPosUseLayoutOrders && !settings.terminalPosUseLayoutKds;

/**
 * The menu keeps this order. The first item has no `when`, so it remains even for somebody without
 * rights.
 */
export const TILL_TABS: readonly SectionItem[] = [
  { id: TillsTab.current_session, title: 'Consulta de Caixa', icon: 'file-tray-outline' },
  {
    id: TillsTab.current_daily,
    title: 'Consulta de Dia - Todas',
    icon: 'file-tray-stacked-outline',
    // Either right is enough, but neither helps on a terminal whose layout lacks these tabs.
    when: (context) =>
      hasAllTabs(context) &&
      (context.rights.hasPermissionCloseDay() || context.rights.hasPermissionViewDayTotals()),
  },
  {
    id: TillsTab.movements,
    title: 'Movimentos de Caixas',
    icon: 'swap-horizontal-outline',
    when: (context) =>
      hasAllTabs(context) &&
      (context.rights.hasPermissionTillMovements() ||
        context.rights.hasPermissionAddTillInbound() ||
        context.rights.hasPermissionAddTillOutbound()),
  },
  {
    id: TillsTab.history,
    title: 'Histórico de Caixas',
    icon: 'time-outline',
    when: (context) => hasAllTabs(context) && context.rights.hasPermissionViewAllSessionsToday(),
    // Single sessions and days are looked up there.
    covers: (address) => /^(session|daily)-/.test(address),
  },
];
