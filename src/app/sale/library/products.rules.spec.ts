/*
 * Checks the rules for single products: which product a search text finds, what a price line gives
 * as number and text, and where a button gets its colour. Each group of cases walks through an
 * order of precedence, from the first source that counts down to the fallback.
 */
import { BarcodeType } from '../../core/enums';
import type { LibraryProduct } from '../../core/records/product.model';
import { aProduct } from '../../../testing/a-product';
import { indexProducts, productBackground, productPrice, productPriceText } from './products.rules';

describe('a typed or scanned text finds', () => {
  const EAN = '5601234567890';
  const { bySearch } = indexProducts([
    aProduct('A', { bar_code: 'B', bar_code_type: BarcodeType.supplier }),
    aProduct('B'),
    aProduct('C', { bar_code: EAN, bar_code_type: BarcodeType.weight_inc }),
    aProduct('D', { bar_code: EAN, bar_code_type: BarcodeType.producer }),
    aProduct('E', { bar_code: '560123456789', bar_code_type: BarcodeType.producer }),
    aProduct('F', { bar_code: '', bar_code_type: BarcodeType.supplier }),
    // As the cloud service leaves out what there is not.
    {
      ...aProduct('G', { bar_code_type: BarcodeType.supplier }),
      bar_code: null,
    } as unknown as LibraryProduct,
  ]);
  // "B" is both the barcode of A and the code of B; A comes first in the list and keeps it. Of the
  // two products with the 13-digit code, C has a kind that isn't searched at that length, so D is
  // found. The 12-digit code would count only as a supplier's.
  it.each([
    ['A', 'A'],
    ['B', 'A'],
    [EAN, 'D'],
    ['560123456789', undefined],
    ['', undefined],
  ])('"%s": %s', (text, code) => {
    expect(bySearch.get(text)?.code).toBe(code);
  });
});

it('reads the price of a price line, as a number and as it is shown', () => {
  const coffee = { unit_price: '0,80 €', unit_price_raw: 0.8, unit_price_2: '0,00 €', unit_price_2_raw: 0 };
  expect([productPrice(coffee, 'unit_price'), productPriceText(coffee, 'unit_price')]).toEqual([
    0.8,
    '0,80 €',
  ]);
  // A price of 0, a price line the product lacks and no price line at all give the same result.
  for (const field of ['unit_price_2', 'unit_price_3', null] as const) {
    expect([productPrice(coffee, field), productPriceText(coffee, field)]).toEqual([0, 'Sem Preço']);
  }
});

it.each([
  [{ background: 'red', color: 'blue', sub_family_id: 2 }, 'red'],
  [{ color: 'blue', sub_family_id: 2 }, 'blue'],
  [{ sub_family_id: 2 }, 'green'],
  [{}, 'yellow'],
])('a button of %o is %s', (product, colour) => {
  // Yellow is reached only when product and sub-family give no colour.
  const family = {
    id: 1,
    description: '',
    background: 'yellow',
    sub_families: [{ id: 2, description: '', background: 'green' }],
  };
  expect(productBackground(aProduct('A', product), family)).toBe(colour);
});
