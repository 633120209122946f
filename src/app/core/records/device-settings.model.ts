/** What the device agent is told about a device; it knows more keys than the till reads. */
export interface DeviceSettings {
  print_escpos?: boolean;
  use_cash_drawer?: boolean;
  open_cash_drawer_at_end?: boolean;
  columns?: number;
  api_auth_username?: string;
  api_auth_password?: string;
  [key: string]: unknown;
}
