/*
 * Passes a fixed set of flat reply fields through `userRecordFrom`, so a test gets its record the
 * way the application's own conversion makes it. Each call builds a new one.
 */
import { type AuthUser, userRecordFrom } from '../app/core/session/user-record.rules';

/** A signed-in operator of a Portuguese company with an open till; a test names only what matters to it. */
export function aUserRecord(change: Partial<AuthUser> = {}): AuthUser {
  // `change` is spread before the conversion, so a changed field goes through it as the defaults
  // do; an explicit `undefined` replaces a default.
  return userRecordFrom({
    token: 'token-of-maria',
    username: 'maria',
    full_name: 'Maria Santos',
    company_code: 'CAFE',
    company_name: 'Café Central',
    company_time_zone: 'Europe/Lisbon',
    id: 1,
    location: 'Baixa',
    location_id: 1,
    terminal: 'Balcão',
    terminal_id: 1,
    till: 'Caixa 1',
    till_id: 1,
    app_session_id: 1,
    app_session__session_date: '2025-03-14',
    config_system__workday_change_time: '06:00:00',
    config_system__currency__symbol: '€',
    config_system__currency__num_decimals: 2,
    config_system__currency__num_decimals_stk: 2,
    config_system__num_decimals_quantity: 3,
    config_system__num_decimals_discounts: 2,
    config_system__decimal_separator: ',',
    config_system__thousands_separator: '.',
    has_access_pos: true,
    has_access_pos_touch: true,
    ...change,
  });
}
