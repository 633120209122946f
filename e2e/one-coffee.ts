import { expect } from './fixtures.ts';
import type { Till } from './till.ts';

export const COFFEE = /^Café 0,90/;

/** One sale in one document. */
export const ONE_SALE = { sales: 1, documents: 1, received: [0.9] };

/** One sale has made one document, and the device has kept its price: `taken`, in cents. */
export async function expectPaidOnce(till: Till, taken: () => number): Promise<void> {
  await till.expectFinished();
  expect(till.ledger()).toEqual(ONE_SALE);
  expect(taken()).toBe(90);
}
