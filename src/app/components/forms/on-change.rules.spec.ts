/*
 * Checks the two pure functions behind the dialog's questions: which values go into a query, with
 * and without a hook, and which fields a reply may have asked about next.
 */
import type { FormField } from './form.model';
import { nextTriggers, onChangeQuery } from './on-change.rules';

const fields: FormField[] = [
  { id: 'fiscal_country', type: 'select' },
  { id: 'fiscal_number', type: 'text' },
  { id: 'family', type: 'select' },
  { id: 'pin', type: 'password' },
  { id: 'help', type: 'label' },
];
const known = { fiscal_country: 1, fiscal_number: '', family: 'Bebidas', family_id: 7 };
const values = { ...known, pin: '1234', help: 'O PIN tem quatro dígitos.' };
const field = fields[0]!;

describe('what the service is told when a field changes', () => {
  it('the field first, then what it depends on, in order', () => {
    const hook = {
      url: 'customer-onfiscalcountry-changed',
      dependencies: ['fiscal_number', '$$is_create', 'family', 'pin', { field: 'mode', value: 'tabs' }],
    };
    // The order of the entries counts, hence the comparison as a list. The dependency family is
    // sent as 7, because family_id is among the values, and pin is removed again although the hook
    // names it.
    const query = onChangeQuery({ field, values, fields, isCreate: true, hook });
    expect(Object.entries(query)).toEqual([
      ['fiscal_country', 1],
      ['fiscal_number', ''],
      ['is_create', true],
      ['family', 7],
      ['mode', 'tabs'],
    ]);
  });

  it('all values when the field has no address of its own, but neither passwords nor help texts', () => {
    expect(onChangeQuery({ field, values, fields, isCreate: true })).toEqual(known);
    expect(onChangeQuery({ field, values, fields, isCreate: true, onlyChanged: true })).toEqual({
      fiscal_country: 1,
    });
  });

  it('runs no field twice in a chain', () => {
    // The second tax is a duplicate and family is already in the chain, so tax and price remain.
    const form = { __triggers__: ['tax', 'family', 'price', 'tax'] } as never;
    expect(nextTriggers(form, ['family'])).toEqual(['tax', 'price']);
  });
});
