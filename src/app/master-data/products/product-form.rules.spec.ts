/*
 * Checks how sale prices are paired with price lines, and which of the two stored prices is shown
 * when the company charges no tax.
 */
import { type ProductFormSettings, productSections } from './product-form.rules';

/**
 * The lines are deliberately out of order: value 3 must come first and take the first price,
 * although it is listed second.
 */
const use: ProductFormSettings = {
  sendsOrders: false,
  useStockManagement: false,
  useTickets: false,
  useSecondaryVatTax: false,
  useLongDescription: false,
  isVatExempt: false,
  mayChangePrices: true,
  priceLines: [
    { value: 8, text: 'Esplanada' },
    { value: 3, text: 'Normal' },
  ],
};
/**
 * The last price has four decimals and must reach the field unrounded.
 */
const prices = [
  { unit_price: 1, unit_price_tax_inc: 1.23 },
  { unit_price: 0.1, unit_price_tax_inc: 0.1234 },
];

it.each([
  ['with its tax', false, ['unit_price_tax_inc_1 Normal 1.23', 'unit_price_tax_inc_2 Esplanada 0.1234']],
  ['without, where the company charges none', true, ['unit_price_1 Normal 1', 'unit_price_2 Esplanada 0.1']],
])('asks for the price of each price line %s', (_what, isVatExempt, expected) => {
  const fields = productSections({ prices }, { ...use, isVatExempt }).flatMap((section) => section.fields);
  const ofPrices = fields.filter(({ id }) => id?.startsWith('unit_price'));
  expect(ofPrices.map(({ id, label, value }) => `${id} ${label} ${value}`)).toEqual(expected);
});
