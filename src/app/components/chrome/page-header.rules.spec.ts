/*
 * Pins the order of matching: "/settings" in a query does not win over "other-tables", which is
 * listed earlier.
 */
import { sideMenuOf } from './page-header.rules';

it.each([
  ['/pos/reports-tickets/day', 'menu-reports-tickets'],
  ['/pos/reports/sales', 'menu-reports'],
  ['/pos/other-tables/products?from=/settings', 'menu-other-tables'],
  ['/pos/sale', null],
])('the menu key at %s opens %s', (address, menu) => {
  expect(sideMenuOf(address)).toBe(menu);
});
