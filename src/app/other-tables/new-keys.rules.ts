import type { ListDialogAction } from '../components/lists/rows/list-item';
import { offered } from '../components/menus/menu.rules';

/** The keys above a list that make new records. They share its width. */
export function newKeys(...keys: { id: string; title: string; when: boolean }[]): ListDialogAction[] {
  const shown = offered<ListDialogAction>(keys);
  const look = { icon: 'add-outline', color: 'success', titleColor: 'dark', size: 12 / shown.length };
  return shown.map((key) => ({ ...key, ...look }));
}
