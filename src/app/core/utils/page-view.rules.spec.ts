/*
 * Checks that the parts are joined by single slashes and the path ends in one, whether the address
 * brings slashes or is empty.
 */
import { pageViewPath } from './page-view.rules';

it.each([
  ['/pos/sale/finalize', 'ABC/pos_v2/touch/v_4_4_0/pos/sale/finalize/'],
  ['pos/orders-offline/', 'ABC/pos_v2/touch/v_4_4_0/pos/orders-offline/'],
  ['', 'ABC/pos_v2/touch/v_4_4_0/'],
])('a page view of %j is reported as %s', (address, path) => {
  const till = { companyCode: 'ABC', menuLayout: 'bottom', layoutMode: 'Touch', version: '4.4.0' };
  expect(pageViewPath({ ...till, address })).toBe(path);
});
