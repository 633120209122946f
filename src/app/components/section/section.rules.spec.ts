/*
 * Checks the menu rules as plain functions, without Angular: one menu is narrowed by offeredItems,
 * and the result goes to sectionKeys for drawing or to allowedAddress for the choice of a page.
 * The menu holds a heading, a conditional entry, one that covers further addresses, a hidden one
 * and an action.
 */
import type { MenuContext } from '../menus/menu.rules';
import { allowedAddress, offeredItems, sectionKeys, type SectionItem } from './section.rules';

const menu: SectionItem<{ isMaster: boolean }>[] = [
  { title: 'Empresa', when: (_, { isMaster }) => isMaster },
  { id: 'offline', title: 'Modo Offline', when: (_, { isMaster }) => isMaster },
  { id: 'history', title: 'Histórico', covers: (address) => address.startsWith('session-') },
  { id: 'users', title: 'Utilizadores', isHidden: true },
  { id: 'logout', title: 'Sair', act: () => null },
];
/**
 * An empty context will do, since no condition here reads it and the titles are plain strings.
 */
const context = {} as MenuContext;
const offered = (isMaster: boolean) => offeredItems(menu, context, { isMaster });

it('offers what its conditions allow, and marks where an address belongs', () => {
  // The brackets show the active key. "session-12" is nobody's id, but the history covers it; the
  // hidden users entry is not drawn at all.
  const shown = (isMaster: boolean) =>
    sectionKeys(offered(isMaster), context, 'session-12').map(({ title, active }) =>
      active ? `[${title}]` : title,
    );
  expect(shown(true)).toEqual(['Empresa', 'Modo Offline', '[Histórico]', 'Sair']);
  expect(shown(false)).toEqual(['[Histórico]', 'Sair']);
});

// Without a start list the first offered page in menu order wins: "offline" for a master,
// "history" for others. With one, its own order counts, so ['offline', 'users'] gives "users" once
// "offline" is not offered.
it.each([
  ['an entry', 'offline', true, undefined, 'offline'],
  ['a page that no key leads to', 'users', true, undefined, 'users'],
  ['an entry that is not offered', 'offline', false, undefined, 'history'],
  ['the bare section', '', true, undefined, 'offline'],
  ['the bare section that begins elsewhere', '', false, ['offline', 'users'], 'users'],
  ['something to do, which has no page', 'logout', true, undefined, 'offline'],
  ['a section of which nothing to begin with is offered', '', false, ['offline'], 'no_permissions'],
])('leads from %s to a page that is there', (_what, address, isMaster, start, allowed) => {
  expect(allowedAddress(address, offered(isMaster), start)).toBe(allowed);
});
