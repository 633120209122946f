/*
 * Checks the exact address that a query becomes, as parameters are compared with their order and
 * encoding. Each case changes a few fields of `firstPage`, so its expected text shows what those
 * fields add.
 */
import { listAddress, ListQuery } from './list-query.rules';

const endpoint = 'https://cloud.example/v2/sales/';
/**
 * The offset of 0 and the empty search are left out, and without an order its direction is too:
 * only the limit remains.
 */
const firstPage: ListQuery = {
  search: '',
  limit: 15,
  offset: 0,
  filters: [],
  orderBy: [],
  orderDirection: 'asc',
};
const status = { id: 'status', options: [] };

it.each<[string, Partial<ListQuery>, string]>([
  ['asks for the first page with its size alone', {}, '?&limit=15'],
  [
    'asks for everything in a fixed order',
    {
      search: 'abc',
      offset: 15,
      filters: [{ ...status, model: 'paid' }],
      orderBy: [{ model: 'document_date,document_time' }],
      orderDirection: 'desc',
    },
    '?&search=abc&limit=15&offset=15&status=paid&order_by=document_date%2Cdocument_time&order_direction=desc',
  ],
  [
    'keeps a search text whole',
    { search: 'Chá & Café #1' },
    '?&search=Ch%C3%A1%20%26%20Caf%C3%A9%20%231&limit=15',
  ],
  [
    'leaves out filters without a choice',
    {
      filters: [
        { ...status, model: '' },
        { ...status, id: 'type', model: 3 },
      ],
    },
    '?&limit=15&type=3',
  ],
  [
    'repeats the order for each key',
    { orderBy: ['name', '', 'code'] },
    '?&limit=15&order_by=name&order_by=code&order_direction=asc',
  ],
])('%s', (_rule, query, expected) => {
  expect(listAddress(endpoint, { ...firstPage, ...query })).toBe(endpoint + expected);
});

// The address has its "?" already, so a second one must not be added before `&limit=15`.
it('adds to a query that the address already has', () => {
  expect(listAddress(`${endpoint}?&family=7`, firstPage)).toBe(`${endpoint}?&family=7&limit=15`);
});
