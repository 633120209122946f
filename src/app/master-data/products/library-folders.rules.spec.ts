/*
 * Checks what each folder level lists, and in which order, using a small set of families and
 * products.
 */
import { aProduct } from '../../../testing/a-product';
import { type Folder, folderRows } from './library-folders.rules';

/**
 * The cake's family isn't listed and the "$$" id marks a row to leave out, so neither appears in
 * any case below.
 */
const source = {
  families: [
    { id: 1, description: 'Bebidas', sub_families: [{ id: 11, description: 'Sumos' }] },
    { id: 2, description: 'Escondida', is_disable_touch: true },
  ],
  products: [
    aProduct('WATER', { family_id: 1 }),
    aProduct('JUICE', { family_id: 1, sub_family_id: 11 }),
    aProduct('CAKE', { family_id: 3 }),
    aProduct('GROUP', { id: '$$1', family_id: 1 }),
  ],
  pictureOf: () => '',
};

it.each<[string, Folder, string[]]>([
  ['the top shows the families', {}, ['fam-1']],
  ['a family shows its sub-families and what is in none', { family: 1 }, ['back', 'sub-11', 'WATER']],
  ['a sub-family also shows what is in none', { family: 1, subFamily: 11 }, ['back', 'WATER', 'JUICE']],
])('%s', (_title, open, ids) => {
  // Headers have no id and vanish from the comparison.
  expect(folderRows(source, open).flatMap(({ id }) => id ?? [])).toEqual(ids);
});
