import { findByField, multiFieldComparator } from './values.rules';

describe('values', () => {
  it('finds identifiers whether they come as numbers or as texts', () => {
    const salesmen = { b: { id: 2, name: 'Rui' }, a: { id: 12, name: 'Ana' } };
    expect(findByField(salesmen, 'id', '12')?.name).toBe('Ana');
    expect(findByField(salesmen, 'id', null)).toBeNull();
    expect(findByField([{ id: 0 }], 'id', ' ')).toBeNull();
  });

  it('tells codes apart that read as the same number', () => {
    const series = [{ code: '01' }, { code: '1' }, { code: '1E0' }];
    expect(series.map(({ code }) => findByField(series, 'code', code)?.code)).toEqual(['01', '1', '1E0']);
  });

  it('sorts by the first field that differs, a "-" turning it around', () => {
    const orders = [
      { prioritize: false, number: 1 },
      { prioritize: true, number: 3 },
      { prioritize: true, number: 2 },
    ];
    expect(orders.sort(multiFieldComparator(['-prioritize', 'number'])).map((order) => order.number)).toEqual(
      [2, 3, 1],
    );
  });
});
