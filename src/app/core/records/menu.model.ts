/** What may be chosen on one level of a menu product, as the product library has it. */
export interface MenuLevelItem {
  code: string;
  /** What the choice adds to the menu's price. */
  price?: number;
}
export interface MenuLevel {
  id?: number;
  sequence_number: number;
  description: string;
  is_optional?: boolean;
  items?: MenuLevelItem[];
}

/** The same as the lists show them in which menus are edited. */
export type MenuLevelRow = Required<Omit<MenuLevel, 'items'>>;
export interface MenuItemRow {
  id: number;
  product_description: string;
  add_to_price: number;
}
