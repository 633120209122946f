/** The colour names of the theme, or a colour of the company's own branding. */
export type ColorName = string;
export type ListItemId = string | number | null | undefined;

/** One row of a list. Texts marked "markup" may carry the few tags of our own templates; values in them are escaped by who composes them. */
export interface ListItem {
  /** A row whose id is empty or 0 reports no touch. */
  id?: ListItemId;
  pk?: ListItemId;
  type?: 'header' | 'button' | 'divider' | 'splitter' | (string & {}) | null;
  hidden?: boolean;
  /** Markup. */
  title?: string | null;
  titleColor?: ColorName | null;
  /** Markup. */
  subTitle?: string | null;
  subTitleColor?: ColorName | null;
  /** Markup, at the end of the row. */
  value?: string | number | null;
  valueColor?: ColorName | null;
  valueBold?: boolean;
  /** The value stays beside the title instead of going to the end of the row. */
  multiple?: boolean;
  color?: ColorName | null;
  active?: boolean;
  disabled?: boolean;
  align?: 'left' | 'center' | 'right' | (string & {}) | null;
  icon?: string | null;
  iconColor?: ColorName | null;
  iconMargin?: boolean;
  badge?: string | number | null;
  badgeColor?: ColorName | null;
  badge2?: string | number | null;
  badge2Color?: ColorName | null;
  /** Its colour is painted into a corner, as on a family's key, instead of washing over it. */
  badge2Corner?: boolean;

  action?: boolean;
  actionIcon?: string | null;
  actionColor?: ColorName | null;
  /** Makes it a key of its own; without one it is only a sign. */
  actionText?: string | null;
  actionSlot?: 'start' | 'end' | (string & {}) | null;
  actionSize?: 'small' | 'default' | 'large' | (string & {}) | null;
  /** A row with an `id` that can only be deleted, not opened. */
  isClosed?: boolean;
  delete?: boolean;
  canDelete?: boolean;
  dummyIcon?: string | null;

  image?: string | null;
  url?: string | null;
  /** The picture only illustrates the row (a coin, a note): touching it picks the row, instead of enlarging the picture. */
  imageIsSign?: boolean;
  pos_image_path?: string | null;
  photo_image_path?: string | null;

  bold?: boolean;
  big?: boolean;
  /** 55 px high, where many figures have to be seen at once. */
  low?: boolean;
  uppercase?: boolean;
  underlined?: boolean;
  highlight?: boolean;
  /** Was changed just now: it lights up for a second. */
  isSaved?: boolean;
  marginTop?: boolean;
  tab?: boolean;

  useColumns?: boolean;
  columns?: readonly ListColumn[];

  titleIcon?: string | null;
  titleIconColor?: ColorName | null;
  textColor?: ColorName | null;
  margin?: boolean;
  padding?: boolean;
  buttonTitle?: string | null;
  buttonColor?: ColorName | null;
  buttonIcon?: string | null;
  hideButton?: boolean;
}

/** A row in memory, which may carry what its host wants to know of it when it is touched. */
export type ListRow = ListItem & Record<string, unknown>;

interface ListColumn {
  /** Twelfths of the row; an equal share when absent. */
  size?: number | string | null;
  title?: string | null;
  titleColor?: ColorName | null;
  underlined?: boolean;
  highlight?: boolean;
  uppercase?: boolean;
  align?: 'left' | 'center' | 'right' | (string & {}) | null;
  subTitle?: string | null;
  subTitleColor?: ColorName | null;
  badge?: string | number | null;
  badgeColor?: ColorName | null;
  icon?: string | null;
  iconColor?: ColorName | null;
}

export interface ListFilter {
  /** The key that is sent with the request. */
  id: string;
  label?: string;
  icon?: string;
  color?: ColorName;
  /** The chosen value; empty means no filter. */
  model?: string | number | boolean | null;
  options: readonly { value: string | number | boolean | null; text: string }[];
  segment?: boolean;
}

/** One key, or several joined by commas. */
export type ListOrderBy = string | { model: string; label?: string; options?: readonly unknown[] };

export interface ListDialogAction {
  id?: string | number;
  title?: string;
  titleColor?: ColorName;
  icon?: string;
  color?: ColorName;
  /** Twelfths of the width. */
  size?: number | string;
  offset?: number | string;
  hidden?: boolean;
  type?: 'divider' | (string & {});
  /** The icon of a divider. */
  name?: string;
}

/** A touch on a row. */
export interface ListItemEvent<Row extends object = ListRow> {
  /** The row's id. */
  item: ListItemId;
  /** The record that the row was made from. */
  _item: Row;
  /** Whether the key below the rows is on, when there is one. */
  toggleOn?: boolean;
}

/**
 * What a host sends to an open list to have it load again or, with a touched record and what it has become, draw that one
 * anew where its row stands: the finger is on its way to another row already.
 */
export type ListReset = { reset: true } | { touched: object; changed: object } | readonly ListItem[];
