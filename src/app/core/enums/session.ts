/** The part of the user record to load; `all` replaces the whole record. */
export enum UserInfoSection {
  all = '',
  token = 'token',
  company = 'company',
  permissions = 'permissions',
  salesman = 'salesman',
  customers = 'customers',
  demo = 'demo',
  session = 'session',
  location = 'location',
  app_session = 'app_session',
  config = 'config',
  features = 'features',
  terminal = 'terminal',
  access = 'access',
  families = 'families',
  price_lines = 'price_lines',
  print = 'print',
  saft = 'saft',
  library = 'library',
  settings = 'settings',
  rest = 'rest',
}

export enum ErrorNetworkType {
  server = 'server',
  denied = 'denied',
}

/**
 * Billing system and `PosLayoutMode` are separate choices that share no value: `tables` belongs
 * here, `restaurant` there.
 */
export enum PosBillingSystem {
  sales = 'sales',
  tables = 'tables',
  cards = 'cards',
}

export enum PosLayoutMode {
  touch = 'touch',
  restaurant = 'restaurant',
  checkout = 'checkout',
}

/**
 * `AUTO` is 0 and falsy. A default set with `||` would replace it, whereas `??` keeps it.
 */
export enum LayoutSkinColor {
  AUTO = 0,
  LIGHT = 1,
  DARK = 2,
  PRIMARY = 3,
}

/**
 * Some values, such as `company`, `terminal` and `saft`, also occur in `UserInfoSection`. There
 * they choose data to load, here a section of the settings, and TypeScript keeps the two apart.
 */
export enum SettingsSection {
  company = 'company',
  branding = 'branding',
  point_of_sale = 'point_of_sale',
  point_of_sale_others = 'point_of_sale_others',
  layout = 'layout',
  layout_options = 'layout_options',
  tills = 'tills',
  laundries = 'laundries',
  mobile_printer = 'mobile_printer',
  printer = 'printer',
  display = 'display',
  weight_scale = 'weight_scale',
  cash_drawer = 'cash_drawer',
  tpa = 'tpa',
  alice = 'alice',
  smart_pos = 'smart_pos',
  terminal = 'terminal',
  multi_station = 'multi_station',
  offline = 'offline',
  ticket = 'ticket',
  ticket_config = 'ticket_config',
  ticket_user = 'ticket_user',
  ticket_door = 'ticket_door',
  ticket_card = 'ticket_card',
  saft = 'saft',
  salesmen = 'salesmen',
  change_company = 'change_company',
  support = 'support',
  logout = 'logout',
}

/** Besides these, `session-<id>` opens one session in a tab, and `daily-<date>` one day. */
export enum TillsTab {
  /**
   * Comparing with these values misses the tabs that carry an id or a date: `session-12` is not
   * equal to `session`. Those need a test of the prefix with its hyphen, which `session` and
   * `current_session` do not pass.
   */
  current_session = 'current_session',
  current_daily = 'current_daily',
  session = 'session',
  daily = 'daily',
  bounds = 'bounds',
  history = 'history',
  movements = 'movements',
}

export enum OtherTablesType {
  customers = 'customers',
  products = 'products',
  families = 'families',
}

export enum BrandingPlace {
  body = 'body',
  intro = 'intro',
  screensaver = 'screensaver',
}
