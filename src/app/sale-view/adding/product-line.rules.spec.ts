/*
 * Pins down which code a line carries: the scanned 5601 for a product that was asked for, but
 * CHEESE when it has lots or wasn't asked for.
 */
import type { ProductInfo } from '../../core/records/product.model';
import { codeOfLine } from './product-line.rules';

const cheese = { code: 'CHEESE' } as ProductInfo;

it.each<[string, ProductInfo, boolean, string]>([
  ['a scanned barcode stays', cheese, true, '5601'],
  ['what has lots is counted under its own code', { ...cheese, has_lots: true }, true, 'CHEESE'],
  ['a product of this terminal has its own code', cheese, false, 'CHEESE'],
])('%s', (_title, product, wasAsked, code) => {
  expect(codeOfLine('5601', product, wasAsked)).toBe(code);
});
