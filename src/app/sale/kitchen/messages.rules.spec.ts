/*
 * Checks when a message is drawn as a line across the ticket, and which price and product id go
 * with a message or an answer.
 */
import type { DetailOrderMessage } from '../../core/records/sale.model';
import { aProduct } from '../../../testing/a-product';
import { getDetailOrderMessageOptionPrice, getDetailOrderMessagePrice, separatorOf } from './messages.rules';

it.each<[string, Partial<DetailOrderMessage>, string | null]>([
  ['a row of one character', { description: ' ---- ' }, '-'],
  ['an answer that is one', { description: 'Linha?', has_option: true, option_value: '==' }, '='],
  ['characters of two kinds', { description: '-=-=' }, null],
  ['no text', { description: '' }, null],
  ['a marked one with words', { description: 'abc', is_separator: true }, '-'],
])('%s', (_, message, expected) => {
  // Blanks around the row don't count. Of -=-= something is left whichever character is removed,
  // so it is a note; abc is none either, but its mark makes it a dash.
  expect(separatorOf({ id: 1, description: '', ...message })).toBe(expected);
});

it('charges what the message says, or what the library does', () => {
  const cheese = aProduct('CHEESE', { id: 9, unit_price_2: '0,60', unit_price_2_raw: 0.6 });
  const find = (code: string) => (code === 'CHEESE' ? cheese : null);
  const product = { id: 5, code: 'CHEESE', unit_price_tax_inc: 0.5 };
  const price = (change: object) =>
    getDetailOrderMessagePrice({ product: { ...product, ...change } }, 'unit_price_2', find);
  // The price is that of the library in the field asked for, and the id is 9 from the library, not
  // the 5 of the message.
  expect(price({})).toEqual({ price: 0.6, custom: false, productId: 9 });
  // A custom price replaces the amount alone; the id still comes from the library.
  expect(price({ use_custom_price: true })).toEqual({ price: 0.5, custom: true, productId: 9 });
  expect(price({ code: 'GONE' })).toEqual({ price: 0, custom: false, productId: null });
  // An answer keeps the id that it names itself.
  expect(getDetailOrderMessageOptionPrice({ product }, 'unit_price_2', find).productId).toBe(5);
});
