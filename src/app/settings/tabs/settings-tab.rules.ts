import type { ListCard } from '../../components/lists/list-options';
import type { ListDialogAction, ListItem } from '../../components/lists/rows/list-item';
import type { MenuContext } from '../../components/menus/menu.rules';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { SettingId } from '../setting-ids';

/** What every tab is drawn from; read anew each time. */
export interface TabContext extends MenuContext {
  /** Whether this station is the one that the others of its location work with; true where there is only one. */
  readonly isMaster: boolean;
  /** The company's date, "YYYY-MM-DD". */
  readonly today: string;
}

/** A key above the rows. */
export type SettingAction = ListDialogAction & { id: SettingId };

/** One page of the settings: what it is for, what can be started there, and its rows. */
export interface SettingsTab {
  title: string;
  card: ListCard;
  actions?: readonly SettingAction[];
  rows: readonly ListItem[];
  /** Lines below the rows. */
  help?: readonly string[];
}

/** What is said of every tab whose settings hold for this terminal alone. */
export const FOR_THIS_TERMINAL = {
  subTitle: 'Opções e Parâmetros apenas aplicadas ao terminal seleccionado.',
  help: ['As Configurações aqui referidas apenas são aplicadas ao terminal seleccionado.'],
};

export const LOADING: ListItem = { title: 'A Carregar...', align: 'center' };
export const NO_RECORDS: ListItem = { title: '-- Não foram encontrados registos --', align: 'center' };

export const heading = (title: string): ListItem => ({ type: 'header', title });

type Shown = Pick<ListItem, 'value' | 'valueColor'>;

export const yesNo = (isOn: unknown): Shown =>
  isOn ? { value: 'Sim', valueColor: 'success' } : { value: 'Não', valueColor: 'danger' };

/** A setting as a row. Its `id` says which editor a touch opens; without one (or with `false`) it can only be read. */
export function row(
  title: string,
  value: string | number | null | undefined | Shown,
  id: SettingId | false = false,
): ListItem {
  const shown: Shown = typeof value === 'object' && value !== null ? value : { value };
  return {
    low: true,
    valueBold: !!id,
    valueColor: id ? null : 'medium',
    ...shown,
    value: escapeHtml(shown.value),
    title: escapeHtml(title),
    id: id || null,
  };
}

/** A number that the till chooses itself while it isn't above 0. */
export const numberOrAutomatic = (value: number, unit = ''): string =>
  value > 0 ? `${value}${unit}` : 'Automático';

export const hours = (count: number): string => `${count} ${count === 1 ? 'Hora' : 'Horas'}`;

/** Rows and keys of which some are there only under a condition: `cond && row(…)`. */
export const present = <T extends object>(entries: readonly (T | false | undefined)[]): T[] =>
  entries.filter((entry) => !!entry) as T[];

/** Keys side by side; a single one takes the whole width. */
export const sideBySide = (actions: readonly (SettingAction | false | undefined)[]): SettingAction[] => {
  const offered = present(actions);
  return offered.map((action) => ({ ...action, size: offered.length > 1 ? 6 : 12 }));
};

/** The row that takes the place of records that could not be read. */
export const unreadable = (title: string, subTitle?: string): ListItem => ({
  icon: 'alert-circle-outline',
  iconColor: 'danger',
  title,
  titleColor: 'danger',
  subTitle,
});
