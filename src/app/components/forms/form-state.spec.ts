/*
 * Drives a `FormState` without any component: records go in through a signal, and the result is
 * read mostly from what would be sent. `edit`, `settle` and `keep` play the operator's side,
 * `setFormData` and `setFormMetadata` the replies of the cloud service. The order of these calls
 * is what is tested, because each one changes what the state remembers about a field: whether its
 * exact value still counts, whether it has changed, and whether it was decided on here.
 */
import { signal } from '@angular/core';
import { separators } from '../../core/formats/numbers.rules';
import type { FormField } from './form.model';
import { FormState } from './form-state';

const numbers = signal({
  separators: separators(',', '.'),
  decimals: { discount: 2, percentage: 2, currency: 2, price: 4, quantity: 0 },
  leastPriceDecimals: 2,
});
/**
 * All fields share one section, and the empty second argument means that no starting data
 * overrides the records' own values.
 */
const stateOf = (...fields: FormField[]) => new FormState(signal([{ fields }]), {}, numbers);
const months = (...values: number[]) => values.map((value) => ({ value, text: String(value) }));

describe('a record that leaves the form', () => {
  // A function, so that each test edits a state of its own.
  const record = (): FormState =>
    stateOf(
      { id: 'description', type: 'text', value: 'Café' },
      { id: 'price', type: 'text', format: 'currency', value: 0.125 },
      { id: 'stock', type: 'text', format: 'quantity', value: '2.5', hidden: true },
      { id: 'from', type: 'date', value: '2026-03-01T00:00:00' },
      { id: 'vat', type: 'select', value: 6, disabled: true },
      { id: 'family', type: 'select', value: null },
      { id: 'notes', type: 'text', value: null },
      { id: 'discount', type: 'number', value: null },
      { id: 'is_ticket', type: 'checkbox', value: null },
      { id: 'lot', type: 'text' },
      { id: 'order', type: 'number', default: 999 },
      { id: 'help', type: 'label', value: 'Sem descrição própria, conta a do produto.' },
      { field: 'kind', value: 3 },
    );

  it('has every value as the form reads it, and all decimals of what nobody has touched', () => {
    const state = record();
    state.edit('description', 'Café Curto');
    // The operator's cursor went through the price on its way.
    state.settle('price');
    // `settle` does not round a price that was never edited, so 0.125 survives two currency
    // decimals. Missing values follow the type: null for a select, 0 for a number, false for a
    // checkbox. The hidden and the disabled field are sent too; the label `help` is not.
    expect(state.getSentData('record')).toEqual({
      description: 'Café Curto',
      price: 0.125,
      stock: 2.5,
      from: '2026-03-01',
      vat: 6,
      family: null,
      notes: '',
      discount: 0,
      is_ticket: false,
      lot: '',
      order: 999,
      kind: 3,
    });
  });

  it('has what was filled in, and what a reply has brought with all its decimals', () => {
    const state = record();
    state.edit('lot', 'A7');
    state.edit('price', 0.129);
    state.settle('price');
    state.setFormData({ stock: 3.75 });
    // The edit discarded the exact price, so `settle` rounds 0.129 to 0.13. The reply stores an
    // exact value again, so 3.75 is not cut to the zero decimals of a quantity.
    expect(state.getSentData('record')).toMatchObject({ lot: 'A7', price: 0.13, stock: 3.75 });
  });
});

it('sends as it is now what a colleague has changed since, but nothing that was decided on here', () => {
  const product = (family: number, subFamily: number, vat: number, stock: number) => [
    { id: 'family', type: 'select', value: family },
    { id: 'sub_family', type: 'select', value: subFamily },
    { id: 'vat', type: 'select', value: vat },
    { id: 'stock', type: 'number', value: stock },
  ];
  const state = stateOf(...product(1, 11, 23, 8));
  state.edit('sub_family', 12);
  // The cloud service was asked what this sub-family means in its family, and says that the tax stays.
  state.keep(['sub_family', 'family']);
  // The same 23 again changes nothing on the screen, but marks `vat` as decided on here. Without
  // that the colleague's 6 would be sent.
  state.setFormData({ vat: 23 });
  // Only `stock` was neither edited, kept nor answered, so it alone moves from 8 to the
  // colleague's 5.
  expect(state.getSentData('record', [{ fields: product(2, 21, 6, 5) }])).toEqual({
    family: 1,
    sub_family: 12,
    vat: 23,
    stock: 5,
  });
});

describe('settings that leave the form', () => {
  const settings = (): FormState =>
    stateOf(
      { id: 'orders', type: 'checkbox', value: true },
      { id: 'restart', type: 'checkbox', value: false },
      { id: 'from', type: 'number', value: 1 },
      { id: 'pin', type: 'password', placeholder: 'PIN de suporte em uso' },
      { id: 'tips', type: 'checkbox', value: false, hidden: true, visible: false },
    );

  it('are only what was touched, with what a reply has made of it', () => {
    const state = settings();
    // Leaving a field marks its control as touched, but notes no edit, so nothing is sent.
    state.settle('pin');
    expect(state.getSentData('touched')).toEqual({});
    expect(state.isChanged).toBe(false);
    state.edit('restart', true);
    state.setFormMetadata({ from: { value: 100 }, orders: { value: true } });
    // `from` went from 1 to 100 and counts as changed; `orders` was true before and stays out.
    expect(state.getSentData('touched')).toEqual({ restart: true, from: 100 });
    expect(state.isChanged).toBe(true);
  });

  it('are also what a reply has switched off and closed', () => {
    const state = settings();
    state.edit('restart', true);
    state.setFormMetadata({ orders: { disabled: true, value: false } });
    // Being disabled does not keep `orders` back: what counts is that the reply turned its value
    // from true to false.
    expect(state.getSentData('touched')).toEqual({ restart: true, orders: false });
  });
});

describe('a choice that is no longer offered', () => {
  it('must be made anew, also when the reply still names it', () => {
    const state = stateOf({
      id: 'month',
      type: 'select',
      value: 12,
      options: months(11, 12),
      required: true,
    });
    // Passing undefined selects the default moment, now, so the 12 in `instance` is written first
    // and then dropped, because only 1 is offered.
    state.setFormMetadata({ month: { choices: months(1) } }, undefined, { month: 12 });
    expect(state.getSentData('record')).toEqual({ month: null });
    // The error shows without `settle`, because dropping the choice also marks the control as
    // touched.
    expect(state.errorsOf('month')).toEqual({ required: true });
  });

  it('goes although the operator has made it since the question', () => {
    const state = stateOf({ id: 'month', type: 'select', value: 11, options: months(11, 12) });
    const askedAt = state.now();
    state.edit('month', 12);
    state.setFormMetadata({ month: { choices: months(1, 11), value: 11 } }, askedAt);
    // The reply's 11 is skipped, as the edit to 12 came after the question. Dropping 12 counts as
    // a write of its own with a fresh moment, so the edit does not hold it back.
    expect(state.getSentData('record')).toEqual({ month: null });
  });
});

it('no reply opens a field that somebody may only read', () => {
  const state = stateOf({ id: 'price', type: 'text', readonly: true, visible: true });
  state.setFormMetadata({ price: { disabled: false } });
  // `disabled` is worked out anew after the reply's changes are merged, so `readonly` outweighs
  // the false that came with them.
  expect(state.fields().get('price')).toMatchObject({ disabled: true, visible: true });
});
