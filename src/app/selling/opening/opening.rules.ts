import type { PosSale } from '../../core/records/sale.model';
import type { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import { isLockedBy, isSavedBy } from '../../sale/store/locks.rules';

/** What an attempt to open a sale has come to. */
export type Opening =
  | { is: 'sale'; sale: PosSale }
  | { is: 'tables' }
  | { is: 'home' }
  /** The operator has something to do first: identify himself, or bring the master station back. */
  | { is: 'waiting' };

type OpeningSettings = Pick<
  Settings,
  'terminalPosUseLiteVersion' | 'terminalPosUseLayoutTabs' | 'terminalPosDefaultSale'
>;

interface OpeningFacts {
  useTables: boolean;
  /** A restaurant that orders from its kitchen begins at its tables. */
  startsAtTables: boolean;
  /** A sale was open on this page before. */
  loaded: boolean;
  forceTableNumber: number;
}

/** The number of the sale that the page opens by itself; 0 when the operator has to choose one. */
export function saleNumberToOpen(settings: OpeningSettings, facts: OpeningFacts): number {
  const { useTables, startsAtTables, loaded } = facts;
  const { terminalPosDefaultSale: defaultSale, terminalPosUseLayoutTabs: isTabs } = settings;
  const takesForced = settings.terminalPosUseLiteVersion || (!useTables && defaultSale <= 0);
  const number = takesForced ? facts.forceTableNumber : defaultSale;
  const opensByItself = !useTables || (!isTabs && (!startsAtTables || loaded));
  return opensByItself && number > 0 ? number : 0;
}

/** The one table at which a terminal without the screen of tables can begin a sale. */
export function isOwnTable(
  { table, number }: PosSale,
  { terminalPosDefaultSale }: Pick<Settings, 'terminalPosDefaultSale'>,
): boolean {
  return Boolean(table) && isSameId(number, terminalPosDefaultSale);
}

/** The lite version has a key for each of these sales. */
const LITE_NUMBERS: readonly number[] = [1, 2];

/**
 * Where tills share their sales, each goes on with its own: that of the given number or, where another till had taken
 * that, the one that it began in its place.
 */
export function saleToGoOnWith(
  sales: readonly PosSale[],
  number: number,
  till: Pick<Settings, 'terminalId' | 'terminalPosUseLiteVersion' | 'terminalPosDefaultSale'>,
  held: PosSale | null,
): PosSale | null {
  const hasKey = (sale: PosSale) => till.terminalPosUseLiteVersion && LITE_NUMBERS.includes(sale.number);
  const isOwn = (sale: PosSale) => isOwnTable(sale, till) || isSavedBy(sale, till);
  return (
    sales.find((sale) => isSameId(sale.number, number) && isOwn(sale)) ??
    sales.find((sale) => isLockedBy(sale, till) && !hasKey(sale) && sale.guid !== held?.guid) ??
    null
  );
}
