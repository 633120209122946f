/** A key, tile or table's cell of an action grid, as data. Screens may keep further values of their own in it. */
export interface ActionButton<Id extends string | number = string | number> {
  /** What `actionClick` reports. Without one, or with "$empty", only the key's place in the row is kept. */
  id?: Id;
  /** Anything but "button" keeps the place empty too. */
  type?: string;
  /** Takes no place at all. */
  hidden?: boolean;
  /** Width in twelfths of the row; "small"; " " for an equal share. */
  size?: number | string;
  /** A line above the key. */
  border?: boolean;
  /** Space above it. */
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
  /** Looks disabled, but says why when it is pressed. */
  faded?: boolean;
  /** Invisible, but its place is kept. */
  noOpacity?: boolean;
  /** 75 px high, on tablets and phones 65. */
  main?: boolean;
  /** At least 100 px high. */
  huge?: boolean;
  /** 60 px high, also where the other keys share the height. */
  secondary?: boolean;
  /** As `secondary`, with the text at the lower edge and the icon in the upper right corner. */
  bottom?: boolean;
  bold?: boolean;
  /** "small"; "large" for the text of a `main` key that leads on. */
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
  /** A second, quiet text on an ordinary key; beside the icon where the text stands at the lower edge. */
  caption?: string;
  /** Makes the key a table's cell: the colour of its bar along the lower edge, with `badgeText` in it. */
  badge?: string;
  badgeText?: string;
  /** Quiet lines under the text of such a cell. */
  second?: string;
  third?: string;
  /** What a screen reader says of a key that shows only an icon. */
  label?: string;
  /** The price on a product's tile. */
  value?: unknown;
}
