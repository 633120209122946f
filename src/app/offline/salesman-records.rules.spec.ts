/*
 * Checks the records that salesmanRecords builds for lines taken back or moved, with fixed facts
 * in place of the services. The expected texts pin the order of the values between the semicolons.
 */
import { aLine } from '../../testing/a-sale';
import { aProduct } from '../../testing/a-product';
import { saleSettings } from '../../testing/sale-settings';
import { type RecordFacts, salesmanRecords } from './salesman-records.rules';

const { formats } = saleSettings();
const facts: RecordFacts = {
  syncKey: 'CAFE-1',
  locationId: 1,
  salesmen: [{ value: 2, text: 'Rui' }],
  findProduct: (code) =>
    code === 'COFFEE' ? aProduct('COFFEE', { id: 7, short_description: 'Café' }) : null,
  renderQuantity: (value) => formats.renderFormatQuantity(value),
  // The amounts here carry the currency sign, whereas SyncActionsService asks for them with
  // noSymbol.
  renderAmount: (value) => formats.renderFormatCurrency(value),
  moment: '2025-03-14 12:00:00',
};
const table = { id: 112, number: 12 };

// Quantities lose their sign: -3 at 0.80 becomes 3,000 and 2,40 €. OLD has no product, so its id
// stays empty before the first semicolon.
it('says who took back what, also when the product has left the library', () => {
  const lines = [aLine({ base_qty: -3 }), aLine({ code: 'OLD', base_qty: -1, short_description: 'Antigo' })];
  expect(salesmanRecords({ lines, salesman: 2, table }, facts)).toMatchObject([
    {
      key: 'CAFE-1',
      type: 'salesman_canceled_item',
      value1: '2025-03-14 12:00:00',
      value3: '112',
      value4: '2;1',
      value5: '7;3,000;2,40 €',
      value6: 'Artigo COFFEE:Café foi cancelado às 2025-03-14 12:00:00 na mesa #12 por Rui.',
    },
    { value5: ';1,000;0,80 €' },
  ]);
});

// Salesman 9 is not in the list, hence "Vendedor ?".
it('says who moved what, and where to', () => {
  const moved = { lines: [aLine()], salesman: 9, table, target: { id: 113, number: 13 } };
  expect(salesmanRecords(moved, facts)).toMatchObject([
    {
      type: 'salesman_table_change_item',
      value3: '112;113',
      value6: 'Artigo COFFEE:Café foi transferido às 2025-03-14 12:00:00 da mesa #12 -> #13 por Vendedor ?.',
    },
  ]);
});
