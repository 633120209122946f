/*
 * Checks `keyMeaning` as a plain table, without a component: each row is a key, what differs from
 * an empty bar, and the expected meaning. Null means that the bar leaves the key to others.
 */
import { type BarState, keyMeaning } from './quick-insert.rules';

/**
 * The focus is in the code and nothing is typed. Rows override only what matters to them, so a
 * change here shifts the meaning of many: with `isCheckout` false, the first F4 row would get
 * "toggle".
 */
const empty: BarState = {
  focus: 'code',
  useBarcode: true,
  text: '',
  quantity: '',
  hasQuantity: true,
  isCheckout: true,
};

it.each<[string, string, Partial<BarState>, ReturnType<typeof keyMeaning>]>([
  ['a minus before any code changes the selected line', '-', {}, null],
  ['a minus inside a code is part of it', '-', { text: 'AB' }, 'type'],
  ['a plus is searched for', '+', { useBarcode: false }, 'type'],
  ['a star after the code leads to the quantity', '*', { text: '12' }, 'to-quantity'],
  ['and so does one before it', '*', {}, 'to-quantity'],
  ['a star pressed twice is no part of the quantity', '*', { focus: 'quantity' }, 'to-quantity'],
  ['but an X is part of the code', 'X', { text: 'MI' }, 'type'],
  [
    'a star where there is no quantity to type is part of the code',
    '*',
    { text: '12', hasQuantity: false },
    'type',
  ],
  ['a star after code and quantity is part of the code', '*', { text: '12', quantity: '3' }, 'type'],
  ['Enter after a quantity without a code goes back to the code', 'Enter', { focus: 'quantity' }, 'to-code'],
  ['Enter elsewhere is for whatever has the focus', 'Enter', { focus: null }, null],
  ['a digit typed anywhere begins a code', '5', { focus: null }, 'type'],
  ['the Tab key goes its way', 'Tab', { focus: null }, null],
  ['F4 does nothing in the checkout', 'F4', {}, null],
  ['F4 switches elsewhere', 'F4', { isCheckout: false, focus: null }, 'toggle'],
])('%s', (_title, key, change, meaning) => {
  // The row's change is spread last, so it wins over the empty bar.
  expect(keyMeaning(key, { ...empty, ...change })).toBe(meaning);
});
