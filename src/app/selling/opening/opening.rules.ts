import type { PosSale } from '../../core/records/sale.model';
import type { Settings } from '../../core/session/settings';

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
