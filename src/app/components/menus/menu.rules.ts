import type { Rights } from '../../core/rights/rights.rules';
import type { SettingsValues } from '../../core/session/settings-table.rules';
import type { SelectOption } from '../pickers/select-option';

/** What decides which entries a menu has. */
export interface MenuContext {
  readonly rights: Rights;
  readonly settings: SettingsValues;
  readonly isWeb: boolean;
}

export interface MenuEntry<Id extends string = string> extends SelectOption<Id> {
  /** Always offered without it. */
  when?: (context: MenuContext) => boolean;
}

export function entriesFor<Id extends string>(
  menu: readonly MenuEntry<Id>[],
  context: MenuContext,
): SelectOption<Id>[] {
  return menu.filter(({ when }) => !when || when(context)).map(({ when: _, ...entry }) => entry);
}

/** For short lists that are made anew for each situation: leaves out the entries whose `when` does not hold. */
export function offered<Entry extends object>(
  entries: readonly (Entry & { when: boolean | undefined })[],
): Entry[] {
  return entries.filter(({ when }) => when).map(({ when: _, ...entry }) => entry as unknown as Entry);
}
