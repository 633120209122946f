/*
 * Holds the entries of two menus, whose `value` keys pick the handlers in the services that open
 * them. An entry with `when` depends on the rights and settings passed to it.
 */
import type { MenuEntry } from '../../components/menus/menu.rules';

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
    // Both conditions must hold: the right alone doesn't show the list to someone who isn't staff.
    when: ({ rights, settings }) => rights.hasPermissionSafts() && settings.isStaff,
  },
  { value: 'info-saft', text: 'Sabia Que...', icon: 'information-circle-outline' },
];

export type SaftFileEntry = 'download' | 'send-by-email' | 'cancel-saft';

/** What can be done with a file that exists. */
export const SAFT_FILE_MENU: readonly MenuEntry<SaftFileEntry>[] = [
  { value: 'download', text: 'Descarregar SAF-T', icon: 'cloud-download-outline' },
  { value: 'send-by-email', text: 'Enviar por E-mail', icon: 'mail-outline' },
  { value: 'cancel-saft', text: 'Cancelar SAF-T', icon: 'close-outline', iconColor: 'danger' },
];
