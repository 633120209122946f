/*
 * Runs the real tabs through the section's own rules with a made-up context, and checks which keys
 * are offered, which one is marked for an address, and how an address is read.
 */
import type { MenuContext } from '../components/menus/menu.rules';
import { offeredItems, sectionKeys } from '../components/section/section.rules';
import { tabOf, TILL_TABS } from './till-tabs.rules';

/**
 * The proxy answers any right that is asked for with the same `mayAll`, so the tests name no
 * single right.
 */
const context = (settings: object = {}, mayAll = true) =>
  ({ rights: new Proxy({}, { get: () => () => mayAll }), settings, isWeb: true }) as unknown as MenuContext;
const shown = (address: string, of = context()) =>
  sectionKeys(offeredItems(TILL_TABS, of, undefined), of, address)
    .map(({ id, active }) => (active ? `[${id}]` : id))
    .join(' ');

// The marked key stands in brackets; `current` belongs to no tab, so nothing is marked.
it.each([
  ['current_daily', 'current_session [current_daily] movements history'],
  ['session-12', 'current_session current_daily movements [history]'],
  ['daily-2025-03-14', 'current_session current_daily movements [history]'],
  ['current', 'current_session current_daily movements history'],
])('marks where %s belongs', (address, menu) => {
  expect(shown(address)).toBe(menu);
});

it.each([
  ['a terminal that only takes orders', context({ terminalPosUseLayoutOrders: true })],
  ['a kitchen display', context({ terminalPosUseLayoutKds: true })],
  ['somebody without rights', context({}, false)],
])('shows %s the open till alone', (_who, of) => {
  expect(shown('history', of)).toBe('current_session');
});

// `todayStr` is another day on purpose: a date taken from there, or cut at its own hyphens, would
// fail.
it('reads the whole date of an address', () => {
  const till = { appSessionId: 7, todayStr: '2025-03-15' };
  expect(tabOf('daily-2025-03-14', till)).toEqual({ is: 'day', date: '2025-03-14' });
});
