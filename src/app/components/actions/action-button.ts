/** A key as data. Screens keep keys of their own in the same record. */
export interface ActionButton {
  /** What a touch hands back. Without it, or with "$empty", the key's place stays empty. */
  id?: string | number;
  /** Anything but "button" leaves the place empty. */
  type?: string;
  /** Takes no place at all. */
  hidden?: boolean;
  /** Width in twelfths of the row; "small"; " " for an equal share. */
  size?: number | string;
  /** A line along the top of the place, a gap above the key. */
  border?: boolean;
  margin?: boolean;
  marginLeft?: boolean;
  marginRight?: boolean;

  color?: string;
  /** A family's colour: painted in the corner, and all over the key while it is `active`. */
  corner?: string;
  /** A sub-family's colour: seen only while the key is `active`, as a light wash. */
  wash?: string;
  fill?: string;
  active?: boolean;
  disabled?: boolean;
  withOpacity?: boolean;
  opacity?: boolean;
  /** Invisible, but its place is kept. */
  noOpacity?: boolean;
  main?: boolean;
  huge?: boolean;
  secondary?: boolean;
  /** The text along the lower edge, the icon in the corner. */
  bottom?: boolean;
  bold?: boolean;
  font?: string;

  carets?: boolean;
  arrows?: boolean;
  image?: string;
  icon?: string;
  iconColor?: string;
  /** A line above the text. */
  extra?: unknown;
  /** May hold line breaks and bold parts. */
  text?: string;
  textColor?: string;
  /** Small, in the upper right corner. */
  subText?: string;
  subTextColor?: string;
  caption?: string;
  /** Makes the key a table's cell: the colour of its bar along the lower edge, with `badgeText` in it. */
  badge?: string;
  badgeText?: string;
  /** A quiet line under the text of such a cell. */
  second?: string;
  /** What a screen reader says of a key that shows only an icon. */
  label?: string;
  /** The price on a product's tile. */
  value?: unknown;
}
