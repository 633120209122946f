/*
 * Checks the pure sale rules with plain sales, settings and product lookups, so no service or
 * store is involved. The cases cover price fields, emptiness, which of two sales at a table came
 * first, and how lines merge. The last ones check that a document's lines may differ from those of
 * the open sale while its total doesn't.
 */
import { aLine, aSale, aTableSale } from '../../testing/a-sale';
import { saleSettings } from '../../testing/sale-settings';
import {
  findOpenedBefore,
  getSaleActivePriceLine,
  isEmptySale,
  mergeSaleDetails,
  resetSaleDetails,
} from './sale.rules';

it.each([
  [9, true, 'unit_price_2_tax_inc'],
  [9, false, 'unit_price_2'],
  [7, true, 'unit_price_tax_inc'],
  [5, true, 'unit_price_tax_inc'],
  [null, true, null],
])('price line %s, tax included %s: the price stands under %s', (id, isTaxIncluded, field) => {
  // With two price lines the candidates are `unit_price` and `unit_price_2`, matched by their ids
  // 7 and 9. Id 5 matches neither and falls back to `unit_price`; a null id gives no field at all.
  const library = [{ id: 1, code: 'A', short_description: '', unit_price_id: 7, unit_price_2_id: 9 }];
  expect(getSaleActivePriceLine(id, library, 2, isTaxIncluded)).toBe(field);
});

it.each([
  [null, true],
  [aSale(), true],
  [aSale({ details: [aLine()] }), false],
  [aSale({ total_amount: 1 }), false],
])('%o is empty: %s', (sale, isEmpty) => {
  expect(isEmptySale(sale)).toBe(isEmpty);
});

it.each([
  ['one opened it before', '10:00:01', '10:00:02'],
  ['both did so in the same moment', '10:00:01', '10:00:01'],
])('two terminals that open a table keep one sale: %s', (_case, first, second) => {
  const sales = [aSale({ guid: 'b', updated: first }), aSale({ guid: 'c', updated: second })];
  // Each terminal asks about its own sale: b finds nothing before it, c finds b. With equal times
  // the guid decides, as "10:00:01 b" sorts before "10:00:01 c", so both terminals keep b.
  expect(sales.map((sale) => findOpenedBefore(sale, sales)?.guid)).toEqual([undefined, 'b']);
});

it('two coffees are one line, which names all the bills they were on until it stands in a document', () => {
  const coffee = (...table_consults: number[]) => aLine({ in_table_consults: true, table_consults });
  const sale = aTableSale({ details: [coffee(1), coffee(1, 2)] });
  const settings = saleSettings({ posUseOrders: false });
  const products = { getProductLibrary: () => null, getProductLibraryById: () => null };
  expect(mergeSaleDetails(sale, settings).details).toMatchObject([{ base_qty: 2, table_consults: [1, 2] }]);
  // The bills are taken off before the lines are merged, so the same two coffees still become one
  // line of 2.
  const [line] = resetSaleDetails(sale, settings, products).details;
  expect([line?.base_qty, line?.table_consults]).toEqual([2, undefined]);
});

it.each([false, true])(
  'a document comes to what the customer has read, whatever half a cent does: offline %s',
  (is_offline) => {
    const cheese = { id: 1, description: 'Queijo', extraProductId: 9, extraProductPrice: 0.35 };
    const details = [
      aLine({ line_unit_value: 0.1, line_discount1: 10 }),
      aLine({ code: 'BREAD', line_unit_value: 0.25, line_discount1: 10, order_messages: [cheese] }),
    ];
    const products = {
      getProductLibrary: () => null,
      getProductLibraryById: () => ({ id: 9, code: 'CHEESE', short_description: 'Queijo' }),
    };
    // 0.1 less 10% is 0.09, 0.25 less 10% is 0.225, and the cheese adds 0.35: exactly 0.665, which
    // is read as 0.67. The cheese becomes the third line, but the total comes from the two open
    // lines, worked out as online in both cases.
    const document = resetSaleDetails(aSale({ details, is_offline }), saleSettings(), products);
    expect([document.details.length, document.total_amount]).toEqual([3, 0.67]);
  },
);

it('a document lists an extra that would make its dish cheaper for nothing, as it was charged', () => {
  const without = { id: 1, description: 'Sem Queijo', extraProductId: 9, extraProductPrice: -0.5 };
  const product = { id: 9, code: 'CHEESE', short_description: 'Queijo' };
  const products = { getProductLibrary: () => null, getProductLibraryById: () => product };
  const sale = aSale({ details: [aLine({ line_unit_value: 5, order_messages: [without] })] });
  const { details, total_amount } = resetSaleDetails(sale, saleSettings(), products);
  // The extra is listed at 0 instead of -0.5, and the dish keeps its 5, so lines and total agree.
  expect([details.map(({ line_unit_value }) => line_unit_value), total_amount]).toEqual([[5, 0], 5]);
});
