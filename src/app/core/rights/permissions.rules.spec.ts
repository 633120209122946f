/*
 * Runs `isGranted` over a table of cases, each pairing what the user and the salesman hold for one
 * key. The pair becomes two maps under `customers`, and the answer must match the last column. The
 * cases cover plain flags, widening by the salesman, and menus, where `has_access` on either side
 * decides.
 */
import type { PermissionEntry } from '../records/permission.model';
import { type Access, isGranted } from './permissions.rules';

describe('a right', () => {
  const menu = (entry: PermissionEntry): PermissionEntry => ({ is_menu: true, ...entry });

  it.each<[string, PermissionEntry | null, PermissionEntry | null, Access, boolean]>([
    ['is refused when nobody holds it', null, null, 'view', false],
    ['is granted by the user alone', { can_view: true }, null, 'view', true],
    ['is granted for its own kind only', { can_view: true }, null, 'change', false],
    ['is widened by the salesman', { can_change: false }, { can_change: true }, 'change', true],
    ['is not narrowed by the salesman', { can_change: true }, { can_change: false }, 'change', true],
    ['to a menu grants every kind', menu({ has_access: true }), null, 'delete', true],
    ['to a menu needs access, whatever its flags say', menu({ can_add: true }), null, 'add', false],
    ['to a menu is granted by the salesman too', menu({}), menu({ has_access: true }), 'view', true],
    [
      "to a salesman's menu follows the user's access",
      { has_access: true },
      menu({ has_access: false }),
      'view',
      true,
    ],
  ])('%s', (_rule, user, salesman, access, granted) => {
    // A missing user entry becomes an empty map, but a missing salesman stays null, which is how
    // the rules see that nobody identified himself.
    const maps = {
      user: user ? { customers: user } : {},
      salesman: salesman && { customers: salesman },
    };
    expect(isGranted(maps, 'customers', access)).toBe(granted);
  });
});
