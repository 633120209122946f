/*
 * Ties the rights around tills to what they open. offers() receives a map from an entry to its
 * right and a function that lists the entries for a given till; refuses() receives a right, the
 * message that belongs to it and the action to try.
 */
import { entriesFor } from '../components/menus/menu.rules';
import { MenusService } from '../components/menus/menus.service';
import { offeredItems } from '../components/section/section.rules';
import { TillsTab } from '../core/enums';
import type { TillMovement } from '../core/records/till.model';
import { Settings } from '../core/session/settings';
import { choicesOf, tillsWithoutRights } from '../../../simulator/tills/rights.ts';
import { TillMovementsService } from './till-movements.service';
import { closeDayMenu, tillMenu } from './tills-pos.rules';
import { TILL_TABS } from './till-tabs.rules';
import { TillClosingService } from './till-closing.service';
import { TillsPosService } from './tills-pos.service';

const { offers, refuses } = tillsWithoutRights();

offers('tills', { [TillsTab.history]: 'hasPermissionViewAllSessionsToday' }, (till) =>
  offeredItems(TILL_TABS, till.get(MenusService).context, undefined).map(({ id }) => id),
);
// Both menus are joined into one list, so the entries of till and day are looked at together.
offers(
  'till',
  {
    'view-till': 'hasPermissionViewSessionTotals',
    'close-till': 'hasPermissionCloseSession',
    'close-and-print-location': 'hasPermissionViewDayTotals',
  },
  (till) =>
    entriesFor([...tillMenu, ...closeDayMenu], till.get(MenusService).context).map(({ value }) => value),
);
// The movement is an empty object, so it brings no data of its own to the choice of actions.
offers(
  'movement',
  { 'delete-till': 'hasPermissionPosAnnulTillMovements' },
  choicesOf((till) => till.get(TillMovementsService).openTillBoundActions(1, {} as TillMovement)),
);

refuses('hasPermissionCloseSession', 'Não Pode Fechar a Caixa!', (till) =>
  till.get(TillClosingService).closeSession(1),
);
// The day to close is today by the till's own settings, not a fixed date.
refuses('hasPermissionCloseDay', 'Não Pode Fechar o Dia!', (till) =>
  till.get(TillClosingService).closeLocation(1, till.get(Settings).todayStr),
);
refuses('hasPermissionViewDayTotals', 'Não tem Permissões para consultar Totais do Dia!', (till) =>
  till.get(TillsPosService).askViewLocationDate(),
);
// The general right is tried with an outbound movement, and the two narrower ones each with their
// own direction: true for outbound, false for inbound. All three share one message.
for (const [right, isOutbound] of [
  ['hasPermissionPosCreateEntryExitTillDocs', true],
  ['hasPermissionAddTillOutbound', true],
  ['hasPermissionAddTillInbound', false],
] as const)
  refuses(right, 'Não tem Permissões para criar Entradas e Saídas de Caixa!', (till) =>
    till.get(TillMovementsService).openAddTillBound(isOutbound),
  );
