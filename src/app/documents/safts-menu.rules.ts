/*
 * Lists the entries of the tax file menu, where an entry with `when` depends on the rights and
 * settings it is given and one without has no condition.
 */
import type { MenuEntry } from '../components/menus/menu.rules';

export type SaftsEntry = 'add-saft' | 'view-safts' | 'info-saft';

export const SAFTS_MENU: readonly MenuEntry<SaftsEntry>[] = [
  {
    value: 'add-saft',
    text: 'Emitir SAF-T(PT)',
    icon: 'today-outline',
    iconColor: 'success',
    when: ({ rights }) => rights.hasAddPermissionSafts(),
  },
  {
    value: 'view-safts',
    text: 'Lista de SAF-T(PT)',
    icon: 'list-outline',
    // The right alone isn't enough: the settings must also mark the user as staff.
    when: ({ rights, settings }) => rights.hasPermissionSafts() && settings.isStaff,
  },
  { value: 'info-saft', text: 'Sabia Que...', icon: 'information-circle-outline' },
];
