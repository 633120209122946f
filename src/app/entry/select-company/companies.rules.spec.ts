import type { CompanyEntry } from '../../core/records/company.model';
import { companiesFrom, tillToChoose } from './companies.rules';

const till = (id: number) => ({ id, code: `T${id}`, terminal: '', description: '', location: '' });
const company = (...ids: number[]): CompanyEntry => ({ code: 'A', company_name: 'A', tills: ids.map(till) });

it.each([
  ['the wanted till', company(1, 2), 2, 'T2'],
  ['the only till, although another was wanted', company(5), 2, 'T5'],
  ['none of several that were not wanted', company(1, 2), 0, null],
  ['none of a company without tills', company(), 1, null],
  ['none without a company', undefined, 1, null],
])('starts from %s', (_what, chosen, wanted, code) => {
  expect(tillToChoose(chosen, wanted)).toBe(code);
});

it('takes only a list for the list of companies, and an entry without tills as one that has none', () => {
  expect(companiesFrom([company(1), { code: 'B', tills: null }, null])).toEqual([
    company(1),
    { code: 'B', tills: [] },
  ]);
  expect(() => companiesFrom({ results: [] })).toThrow();
});
