/*
 * Checks that a full list gives up its oldest guid when a new one is added.
 */
import { RememberedSales } from './remembered-sales';

it('remembers the sale that was just closed, also after a thousand others', async () => {
  // `join()` separates with commas by default, just as `guids()` splits them.
  localStorage['CapacitorStorage.closed'] = Array.from({ length: 1000 }, (_, at) => `sale-${at}`).join();
  const closed = new RememberedSales('closed');
  await closed.add('newest');
  expect(await closed.guids()).toHaveLength(1000);
  expect(await closed.has('newest')).toBe(true);
  expect(await closed.has('sale-0')).toBe(false);
});
