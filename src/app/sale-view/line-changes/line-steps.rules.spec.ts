/*
 * Checks what one step, up, down or delete, comes to for a line, as decided by `stepLine`. Each
 * case builds the lines of a sale, passes the kitchen's state separately and mostly compares a
 * short text made from the result. The first group covers lines that were sent, where units are
 * annulled or ordered beside them; the second covers lines that still wait and can be changed in
 * place.
 */
import { aLine } from '../../../testing/a-sale';
import { withIdentity } from '../../sale/lines/line-identity.rules';
import { stepLine, type StepResult } from './line-steps.rules';

/**
 * The identity is needed because a waiting annulment is found by its `hash`; two lines made here
 * differ only in units and in having been ordered.
 */
const line = (base_qty: number, order = false) => withIdentity(aLine({ base_qty, order }));
/**
 * For a change the units are those of the new line, for the others those of the line that is added
 * or annulled.
 */
const outcome = (result: StepResult) => {
  switch (result.do) {
    case 'change':
      return `change to ${result.changed.base_qty}`;
    case 'add':
    case 'annul':
      return `${result.do} ${result.line.base_qty}`;
    default:
      return result.do;
  }
};

describe('a step on a line that the kitchen has', () => {
  it.each([
    ['takes all of it back', 'delete', [], 'annul 3'],
    ['takes one back', -1, [], 'annul 1'],
    ['orders one more beside it', 1, [], 'add 1'],
    ['gives up an annulment that still waits', 1, [line(-1)], 'remove'],
  ] as const)('%s', (_title, step, others, expected) => {
    // In the last case the twin of the sent line is found with -1 units. The step is passed on to
    // it, -1 + 1 gives 0, and it is removed instead of a new unit being added.
    const sent = line(3, true);
    const kitchen = { isWithKitchen: true, hasPending: false };
    expect(outcome(stepLine([sent, ...others], sent, step, kitchen))).toBe(expected);
  });

  it('orders one more that no bill has shown yet', () => {
    const shown = withIdentity(aLine({ order: true, in_table_consults: true }));
    // The new line starts as a copy of one that was ordered and shown on a bill, so both marks
    // must be cleared.
    const more = stepLine([shown], shown, 1, { isWithKitchen: true, hasPending: false });
    expect(more).toMatchObject({ do: 'add', line: { in_table_consults: false, order: false } });
  });

  it('takes back no more than is left of something weighed', () => {
    const cheese = line(0.4, true);
    // One unit is asked for but 0.4 is there, and the smaller of the two is annulled.
    const kitchen = { isWithKitchen: true, hasPending: false };
    expect(outcome(stepLine([cheese], cheese, -1, kitchen))).toBe('annul 0.4');
  });

  it('takes nothing back while something waits to be ordered', () => {
    const sent = line(3, true);
    const kitchen = { isWithKitchen: true, hasPending: true };
    // Both ways of taking back meet the same check. A step of 1 is decided before it, so ordering
    // more stays possible while something waits.
    expect(outcome(stepLine([sent], sent, -1, kitchen))).toBe('refuse-pending');
    expect(outcome(stepLine([sent], sent, 'delete', kitchen))).toBe('refuse-pending');
  });
});

describe('a step on a line that the kitchen has not', () => {
  it.each([
    [2, -1, 'change to 1'],
    [1, -1, 'remove'],
    [0.5, -1, 'remove'],
    [0.5, 1, 'change to 1.5'],
    [-1, 1, 'remove'],
    [-3, -1, 'change to -3'],
  ] as const)('from %s by %s: %s', (quantity, step, expected) => {
    const pending = line(quantity);
    const kitchen = { isWithKitchen: false, hasPending: true };
    // The sent line of 3 is the limit for taking back: from -3 the step gives -4, which is held at
    // -3. A step that reaches or crosses 0 removes the line, as 0.5 - 1 = -0.5 does.
    expect(outcome(stepLine([line(3, true), pending], pending, step, kitchen))).toBe(expected);
  });

  it('never makes two of a menu', () => {
    const menu = withIdentity(aLine({ is_menu: true }));
    // Two units would be a plain change for another line; the menu is refused after the check for
    // removal, so its last unit can still be taken off.
    expect(outcome(stepLine([menu], menu, 1, { isWithKitchen: false, hasPending: false }))).toBe(
      'refuse-menu',
    );
  });

  it('brings its share of the messages along', () => {
    const burger = withIdentity(
      aLine({ base_qty: 1, order_messages: [{ id: 1, description: 'Queijo', quantity: 1 }] }),
    );
    const more = stepLine([burger], burger, 1, { isWithKitchen: false, hasPending: true });
    // Units going from 1 to 2 must double the message as well, or the second burger would go
    // without its "Queijo".
    expect(more).toMatchObject({ changed: { base_qty: 2, order_messages: [{ quantity: 2 }] } });
  });
});
