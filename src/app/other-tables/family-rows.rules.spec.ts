/*
 * Checks the rows that `familyRows` makes, boiled down to id, colour, and the text of the badge or
 * key. Each case changes the same family a little and, where needed, the rights, then names the
 * rows it expects.
 */
import { aProduct } from '../../testing/a-product';
import { type FamilyRow, familyRows } from './family-rows.rules';

const DRINKS = {
  id: 1,
  code: 'B01',
  description: 'Bebidas <frias>',
  background: 'info',
  has_subfamilies: true,
};
/**
 * It has the same id as its family, so mixed-up counts would show: two products have family 1, but
 * only one of them has sub-family 1.
 */
const JUICES = { id: 1, code: 'B0101', description: 'Sumos' };
const facts = {
  products: [aProduct('JUICE', { family_id: 1, sub_family_id: 1 }), aProduct('BEER', { family_id: 1 })],
  mayMove: { family: true, sub_family: true },
  isWeb: true,
};
/**
 * Drops the header and keeps the badge's text before the key's. `change` is spread last, so a case
 * may replace the sub-families as well.
 */
const rows = (change: object, mayMove = facts.mayMove) =>
  familyRows([{ ...DRINKS, sub_families: [JUICES], ...change }], { ...facts, mayMove })
    .slice(1)
    .map((row) => row as FamilyRow)
    .map(({ id, badge, badge2Color, actionText }) => [id, badge2Color, badge ?? actionText]);

// A case without a fourth entry passes undefined, so the default applies and both kinds may be
// moved.
it.each<[string, ReturnType<typeof rows>, object, typeof facts.mayMove?]>([
  [
    'counts those of this terminal',
    [
      ['fam-1', 'info', '2 Items'],
      ['sub-1', 'info', '1 Item'],
    ],
    {},
  ],
  [
    'leads nowhere without the right to move products',
    [
      ['fam-1', 'info', undefined],
      ['sub-1', 'info', '1 Item'],
    ],
    {},
    { family: false, sub_family: true },
  ],
  [
    'hides what belongs to a hidden family',
    [
      ['fam-1', 'info', 'Não Mostrar em POS'],
      ['sub-1', 'info', 'Não Mostrar em POS'],
    ],
    { is_disable_touch: true },
  ],
  [
    'shows a sub-family’s own colour',
    [
      ['fam-1', 'secondary', '2 Items'],
      ['sub-1', 'danger', '1 Item'],
    ],
    { background: '', sub_families: [{ ...JUICES, background: 'danger' }] },
  ],
  ['leaves out those of a family that uses none', [['fam-1', 'info', '2 Items']], { has_subfamilies: false }],
])('the table of families %s', (_rule, expected, change, mayMove) => {
  expect(rows(change, mayMove)).toEqual(expected);
});
