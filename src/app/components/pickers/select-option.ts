import type { ColorName } from '../lists/rows/list-item';

export type OptionValue = string | number;

/** One choice of a picker. Give either `value` or `id`, not both: the grid answers with the one, the phone's list with the other. */
export interface SelectOption<V extends OptionValue = OptionValue> {
  value?: V | null;
  id?: V | null;
  pk?: V | null;
  /** Markup. */
  text?: string | null;
  /** Markup. */
  title?: string | null;
  type?: 'header' | (string & {}) | null;
  /** Twelfths of the width. */
  size?: number | string | null;
  active?: boolean;
  disabled?: boolean;
  icon?: string | null;
  iconColor?: ColorName | null;
  iconLarge?: boolean;
  icon2?: string | null;
  icon2Color?: ColorName | null;
  icon2Large?: boolean;
  image?: string | null;
  /** Markup. */
  caption?: string | null;
  class?: string | null;
  color?: ColorName | null;

  subTitle?: string | null;
  titleColor?: ColorName | null;
  subTitleColor?: ColorName | null;
  valueColor?: ColorName | null;
  align?: string | null;
  badge?: string | number | null;
  badgeColor?: ColorName | null;
  canDelete?: boolean;
}

export interface PickerDialog {
  title?: string;
  subTitle?: string;
  cssClass?: string;
  size?: string;
  /** The dialog may be closed without a choice (default true). */
  backdropDismiss?: boolean;
  /** A choice is required: no close control. */
  required?: boolean;
  /** The dialog stays open after the choice; the caller closes it. */
  skipDismiss?: boolean;
}

export interface SelectOptionDialog extends PickerDialog {
  /** One width for every option. */
  option?: number | string;
  color?: ColorName;
  rows?: number;
  useDismiss?: boolean;
  /** Chosen at once, without showing the dialog. */
  auto?: OptionValue | null;
  /** Never choose a single option by itself. */
  force?: boolean;
}

export interface SelectItemDialog extends PickerDialog {
  /** The field that groups the items, which come in the order of their groups. */
  groupBy?: string;
  groupByType?: 'date';
  search?: boolean;
  hideSearch?: boolean;
}

/** An entry of the list picker; `value` is the text at the end of its row, and its identity only when it has no other. */
export type SelectItem<V extends OptionValue = OptionValue> = Omit<SelectOption<V>, 'value'> & {
  value?: OptionValue | null;
};

/** An option as the grid draws it. */
export interface GridOption {
  value: OptionValue;
  isHeader: boolean;
  text: string;
  icon: string | null;
  iconLarge: boolean;
  iconColor: ColorName | null;
  icon2: string | null;
  icon2Large: boolean;
  icon2Color: ColorName | null;
  image: string | null;
  size: number | string;
  active: boolean;
  class: string | null;
  color: ColorName;
  caption: string | null;
  disabled: boolean;
}
