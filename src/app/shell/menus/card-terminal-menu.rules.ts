/*
 * Turns the table of card terminal actions into one flat list of options, with a heading before
 * each group. Actions are first sifted by who asks and where, then sorted into the groups by their
 * flags.
 */
import type { SelectOption } from '../../components/pickers/select-option';
import type { TpaAction } from '../../core/enums';
import type { IngenicoAction } from '../../devices/card-terminal/ingenico-actions.rules';

/**
 * The order here is the order in the menu. The flag names the field of an action that puts it into
 * the group; an action with two flags appears twice.
 */
const GROUPS = [
  { text: 'Supervisor', flag: 'supervisor' },
  { text: 'Consultas', flag: 'reprint' },
  { text: 'Manutenção', flag: 'maintenance' },
] as const;

/** What an operator may ask the card terminal here, group by group. */
export function cardTerminalMenu(
  actions: Partial<Record<TpaAction, IngenicoAction>>,
  { isMaster, isStaff }: { isMaster: boolean; isStaff: boolean },
): SelectOption<TpaAction>[] {
  // Being staff doesn't make up for a missing master station: an action marked with both needs
  // both.
  const offered = Object.entries(actions).filter(
    ([, action]) => action.manual && (!action.master || isMaster) && (!action.staff || isStaff),
  );
  return GROUPS.flatMap(({ text, flag }) => [
    { type: 'header', text },
    ...offered
      .filter(([, action]) => action[flag])
      .map(([id, { title, icon, iconColor }]) => ({
        value: id as TpaAction,
        text: title,
        icon,
        iconColor,
        size: 3,
      })),
  ]);
}
