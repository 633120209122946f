import type { PosSale } from '../../core/records/sale.model';
import { isSameId } from '../../core/utils/values.rules';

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

/** A sale that doesn't say who saved it last counts as this terminal's own. */
export function isSavedBy(sale: PosSale, { terminalId }: Pick<Station, 'terminalId'>): boolean {
  return isSameId(sale.updated_terminal_id ?? terminalId, terminalId);
}

export function isLockedBy(sale: PosSale, { terminalId }: Pick<Station, 'terminalId'>): boolean {
  return sale.is_locked && isSameId(sale.updated_terminal_id, terminalId);
}
