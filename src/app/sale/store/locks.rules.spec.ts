/*
 * Stores sales in various states of work and doubt from terminal 3, and checks who finds them
 * locked. A lock left for doubt alone sets is_locked but doesn't count as held.
 */
import { anOpenCharge, aSale } from '../../../testing/a-sale';
import type { PosSale } from '../../core/records/sale.model';
import { isHeld, lockToStore } from './locks.rules';

const here = { terminalId: 3 };
const paying = { open_charge: anOpenCharge() };
const sent = { sent: aSale() };

it.each<[string, Partial<PosSale>, isLocked: boolean, isHeld: boolean]>([
  ['is free when nobody works on it', {}, false, false],
  ['is held by whoever works on it', { is_locked: true, updated_terminal_id: 3 }, true, true],
  ['is held also while it is paid', { is_locked: true, updated_terminal_id: 3, ...paying }, true, true],
  ['is locked only for others while its money is in doubt', paying, true, false],
  ['is locked only for others while its document is in doubt', sent, true, false],
  ['is free when only the sale that it is part of is in doubt', { ...sent, guid: 'part' }, false, false],
  ['is free when the doubt is over', { is_locked: true, left_by: 3, updated_terminal_id: 3 }, false, false],
  [
    'is held by another version that has taken it all the same',
    { is_locked: true, left_by: 3, updated_terminal_id: 8, ...paying },
    true,
    true,
  ],
])('a sale %s', (_case, change, is_locked, held) => {
  const sale = aSale(change);
  // The terminal that saves becomes the last one to have updated the sale. isHeld compares left_by
  // with it, so a doubtful sale ends as locked, yet held by nobody.
  const stored = { ...sale, ...lockToStore(sale, here), updated_terminal_id: here.terminalId };
  // Paying alone gives [true, false].
  expect([stored.is_locked, isHeld(stored)]).toEqual([is_locked, held]);
});
