import type { Settings } from '../../core/session/settings';

/** Whether the tiles of a valued sale carry prices; by itself the till shows them where there is room. */
export function showsPrices(
  { terminalPosShowSalePrices: setting }: Pick<Settings, 'terminalPosShowSalePrices'>,
  { isSimple, usesTabs, forcesDesktop }: { isSimple: boolean; usesTabs: boolean; forcesDesktop: boolean },
): boolean {
  if (setting === 'always' || setting === 'never') return setting === 'always';
  return !isSimple && (!usesTabs || forcesDesktop);
}
