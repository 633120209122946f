import type { PosSale } from '../../core/records/sale.model';
import { isSameId } from '../../core/utils/values.rules';
import { sentOf } from './sent-sale.rules';

interface Station {
  readonly terminalId: number;
  readonly terminal: string;
  readonly till: string;
  readonly fullName: string;
}

type SavedBy = Pick<PosSale, 'updated_terminal_id' | 'updated_terminal_name' | 'updated_fullname'>;

/** Who saved a sale last: while it is locked, the terminal that holds it. */
export function savedBy({ terminalId, terminal, till, fullName }: Station): SavedBy {
  return {
    updated_terminal_id: terminalId,
    updated_terminal_name: `${terminal}, ${till}`,
    updated_fullname: fullName,
  };
}

/** Some terminal works on it: one that has only left it in doubt does not. */
export function isHeld({ is_locked, left_by, updated_terminal_id }: PosSale): boolean {
  return is_locked && !(left_by && isSameId(left_by, updated_terminal_id));
}

/**
 * The lock under which a sale is stored. While nobody knows whether a device has taken money for it, or whether it has
 * its document, it is never free for everybody: terminals of other versions don't ask, and would have it paid again.
 */
export function lockToStore(
  sale: PosSale,
  { terminalId }: Pick<Station, 'terminalId'>,
): Pick<PosSale, 'is_locked' | 'left_by'> {
  if (isHeld(sale)) return { is_locked: true, left_by: undefined };
  const isInDoubt = Boolean(sale.open_charge || sentOf(sale));
  return { is_locked: isInDoubt, left_by: isInDoubt ? terminalId : undefined };
}

/** A sale that doesn't say who saved it last counts as this terminal's own. */
export function isSavedBy(sale: PosSale, { terminalId }: Pick<Station, 'terminalId'>): boolean {
  return isSameId(sale.updated_terminal_id ?? terminalId, terminalId);
}

export function isLockedBy(sale: PosSale, { terminalId }: Pick<Station, 'terminalId'>): boolean {
  return isHeld(sale) && isSameId(sale.updated_terminal_id, terminalId);
}

/** Another terminal works on it. A single station knows no locks, whatever an older record says. */
export function isHeldElsewhere(
  sale: PosSale,
  station: { terminalId: number; locationPosUseMultiStation: boolean },
): boolean {
  return station.locationPosUseMultiStation && isHeld(sale) && !isLockedBy(sale, station);
}
