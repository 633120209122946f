/*
 * Checks the comparing, finding and sorting helpers against small literal tables; no test shares
 * state with another.
 */
import { findByField, isSameId, multiFieldComparator } from './values.rules';

describe('values', () => {
  it.each([
    [7, '7', true],
    [7, '07', false],
    ['01', '1', false],
    ['1E0', 1, false],
    [null, '', true],
    [undefined, null, true],
    [0, '', false],
    [0, null, false],
  ])('%j and %j are the same id: %j', (one, other, same) => {
    expect(isSameId(one, other)).toBe(same);
  });

  it('finds identifiers whether they come as numbers or as texts, and nothing by nothing', () => {
    const salesmen = { b: { id: 2, name: 'Rui' }, a: { id: 12, name: 'Ana' } };
    expect(findByField(salesmen, 'id', '12')?.name).toBe('Ana');
    expect(findByField(salesmen, 'id', null)).toBeNull();
    // The element's null and the sought '' are the same id to `isSameId`, so it takes the early
    // return for an empty value to give null here.
    expect(findByField([{ id: null }], 'id', '')).toBeNull();
  });

  it('sorts by the first field that differs, a "-" turning it around', () => {
    const orders = [
      { prioritize: false, number: 1 },
      { prioritize: true, number: 3 },
      { prioritize: true, number: 2 },
    ];
    // true sorts before false because of the "-"; 3 and 2 tie there, so `number` puts 2 first.
    expect(orders.sort(multiFieldComparator(['-prioritize', 'number'])).map((order) => order.number)).toEqual(
      [2, 3, 1],
    );
  });
});
