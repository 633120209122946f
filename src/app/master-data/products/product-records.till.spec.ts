/*
 * Checks on a simulated till that `confirmDisableProduct` sets one flag and leaves the other:
 * `is_disabled` without stock, `is_obsolete` with it.
 */
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { ProductRecordsService } from './product-records.service';

const tills = tillsBesideSimulator();

it.each([
  ['without stock is taken out of use', false, { is_disabled: true, is_obsolete: false }],
  ['with stock is sold off first', true, { is_disabled: false, is_obsolete: true }],
])('a product %s', async (_rule, obsolete, state) => {
  const product = tills.control.world.company('MARE')!.tables.products.find(({ code }) => code === 'CAFE')!;
  const till = await tills.counter();
  // Not awaited yet: the call can't end before its question is answered, so `done` is awaited
  // after `answer()`.
  const done = till.get(ProductRecordsService).confirmDisableProduct(product.id, obsolete);
  await vi.waitFor(() => expect(till.alert).toBe('Confirma desactivação do Produto?'));
  till.answer();
  await done;
  expect(product).toMatchObject(state);
});
