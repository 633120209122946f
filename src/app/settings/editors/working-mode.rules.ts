import type { PosSale } from '../../core/records/sale.model';
import type { Settings } from '../../core/session/settings';
import type { SettingsStore } from '../../core/session/settings/setting';
import { isSavedBy } from '../../sale/store/locks.rules';
import { isOfOwnKind } from '../../sale/store/own-kind.rules';

type WorkingMode = Pick<
  Settings,
  | 'isPosBillingSystemTables'
  | 'locationMixesTablesWithSales'
  | 'locationPosUseMultiStation'
  | 'posUseSalesmanAuthentication'
  | 'terminalId'
  | 'terminalPosDefaultSale'
  | 'terminalPosLayoutModeIsCheckout'
  | 'terminalPosUseLiteVersion'
>;

/** The settings of the moment, and as they would be after a change, at a terminal that it concerns. */
interface Change {
  store: SettingsStore;
  before: WorkingMode;
  after: WorkingMode;
}

/** Every till would ask who is there, and nobody could answer. */
export const locksEverybodyOut = ({ before, after }: Change, salesmen: readonly unknown[]): boolean =>
  after.posUseSalesmanAuthentication && !before.posUseSalesmanAuthentication && !salesmen.length;

/** A checkout has no screen of tables: it begins at its own, from where the others can be chosen. */
const opensNoTable = (mode: WorkingMode): boolean =>
  mode.isPosBillingSystemTables && mode.terminalPosLayoutModeIsCheckout && mode.terminalPosDefaultSale <= 0;

/** Open sales would be looked for in another place, by table instead of by number, or not at all. */
export const movesSales = ({ before, after }: Change): boolean =>
  before.isPosBillingSystemTables !== after.isPosBillingSystemTables ||
  (after.locationPosUseMultiStation && !before.locationPosUseMultiStation) ||
  (after.terminalPosUseLiteVersion && !before.terminalPosUseLiteVersion) ||
  (opensNoTable(after) && !opensNoTable(before));

/** Those with lines that nobody would find any more after such a change, though they are still owed. */
export function strandedSales(sales: readonly PosSale[], { store, before }: Change): PosSale[] {
  const sold = sales.filter((sale) => sale.details.length > 0 && isOfOwnKind(sale, before));
  if (store !== 'terminal' || !before.locationPosUseMultiStation) return sold;
  // Only this terminal changes: the others go on with what they share, but not with what it has sold without a table.
  const isAmongTables = before.locationMixesTablesWithSales && !before.isPosBillingSystemTables;
  return isAmongTables ? sold.filter((sale) => isSavedBy(sale, before)) : [];
}
