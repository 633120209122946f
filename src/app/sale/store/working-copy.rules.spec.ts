/*
 * Runs `withStored` on one waiter's copy against different stored states: it gives back the copy,
 * the stored sale, or null.
 */
import { aTableSale } from '../../../testing/a-sale';
import { withStored } from './working-copy.rules';

const station = { terminalId: 7 };
const copy = aTableSale({ is_active: true, is_locked: true, updated: '1', save_marks: ['a'] });
const held = { ...copy, is_active: false, updated_terminal_id: 7 };

// The last save mark decides between the two newer cases: `a` on both sides keeps the copy and
// takes over just stamp 2, while a stored `b` makes the stored sale win.
it.each([
  ['as it is when nothing was stored since', held, copy],
  ['with the stamp of a save whose answer was lost', { ...held, updated: '2' }, { ...copy, updated: '2' }],
  [
    'as stored when its order has arrived: nothing is cooked twice',
    { ...held, updated: '2', save_marks: ['a', 'b'] },
    { ...held, updated: '2', save_marks: ['a', 'b'], is_active: true },
  ],
  ['not when the table was freed', { ...held, is_locked: false }, null],
  ['not when another terminal has it', { ...held, updated_terminal_id: 8 }, null],
  ['not when the table was closed', null, null],
])("a waiter's copy counts %s", (_title, stored, expected) => {
  expect(withStored(copy, stored, station)).toEqual(expected);
});
