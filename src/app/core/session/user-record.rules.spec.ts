/*
 * Checks how replies of the cloud service become a user record. `recordValue` reads a single value
 * according to its key, `userRecordFrom` builds a whole record over the defaults, and `withReply`
 * lays a later reply over an existing record. The cases also fix what must stay untouched: the old
 * record, the prototype and the identity of unchanged parts.
 */
import { AUTH_USER_DEFAULTS, recordValue, userRecordFrom, withReply } from './user-record.rules';

describe('the user record', () => {
  // The same value reads differently by key: "0" stays in an unknown key, becomes "" in a
  // printer's columns and false in a flag. Null means not set and gives the initial value, such as
  // 60 days or true for the virtual keyboard, whereas "0" switches that keyboard off.
  it.each([
    // Codes, PINs, hours and separators stay as they are.
    ['terminal__pos_layout_accounts_pin', '0000', '0000'],
    ['company_code', '000', '000'],
    ['at_certificate_number_pt', '0000', '0000'],
    ['config_system__thousands_separator', ' ', ' '],
    ['config_system__workday_change_time', '00:00:00', '00:00:00'],
    ['company_name', null, ''],
    // Elsewhere a "0" means that nothing is set.
    ['terminal__mobile_printer_columns', '0', ''],
    ['location__pos_master_station_ip', '0', ''],
    ['terminal__mobile_printer_columns', 48, '48'],
    // Numbers and flags come as texts too.
    ['terminal__pos_layout_skin_color', '2', 2],
    ['terminal__pos_font_size', 'grande', 0],
    ['config_system__max_delivery_days', null, 60],
    // A list without places or a price without limit would stop the till.
    ['terminal__pos_use_layout_kds_items_per_list', 0, 8],
    ['config_system__max_value_prices_pos', '0', 9999],
    ['terminal__pos_use_virtual_keyboard', null, true],
    ['terminal__pos_use_virtual_keyboard', '0', false],
    ['is_demo', 'false', false],
    ['is_demo', 1, true],
    ['customers', null, []],
    ['location__pos_ticket_lines', ['Aberto', null, 'www'], ['Aberto', '', 'www']],
    ['customers', 'none', []],
    ['config_system__pos_payment_methods', [0], []],
    ['config_system__pos_payment_methods', [3, 5], [3, 5]],
    ['permissions', 'all', {}],
    ['a_setting_of_tomorrow', '0', '0'],
  ])('reads %s %j as %j', (key, value, read) => {
    expect(recordValue(key, value)).toEqual(read);
  });

  it('has all its defaults when the reply is empty or no record at all', () => {
    // A list and a plain text are no records either; they must not leave stray keys behind.
    for (const reply of [{}, null, [], 'Service unavailable'])
      expect(userRecordFrom(reply)).toEqual(AUTH_USER_DEFAULTS);
  });

  it('keeps what a section does not name, and changes neither the old record nor its own prototype', () => {
    const record = userRecordFrom({ company_name: 'Café Central', rest_zones: [{ id: 1 }], version: '7.1' });
    // Parsed from text because `JSON.parse` makes `__proto__` an ordinary key of the object;
    // written as a literal it would set the prototype instead and test nothing.
    const changed = withReply(record, JSON.parse('{"rest_zones": [], "__proto__": {"is_staff": true}}'));
    expect(changed).toMatchObject({
      company_name: 'Café Central',
      rest_zones: [],
      is_staff: false,
      api_version_num: '7.1',
    });
    expect(Object.getPrototypeOf(changed)).toBe(Object.prototype);
    // The reply emptied the zones in the new record only.
    expect(record.rest_zones).toHaveLength(1);
  });

  it('keeps what a reply only repeats, so that a large library is not arranged anew', () => {
    // A function, so that each call gives new objects: the identity checked below can then only
    // come from comparing contents.
    const reply = () => ({
      customers: [],
      families: [{ id: 1, sub_families: [{ id: 2 }] }],
      salesmen: [{ value: 7 }],
    });
    const record = userRecordFrom(reply());
    expect(withReply(record, reply())).toBe(record);
    const changed = withReply(record, { ...reply(), salesmen: [{ value: 7, pin: '12' }] });
    // One changed section makes a new record, but the families keep their old object, and whatever
    // depends on its identity need not be worked out again.
    expect(changed.families).toBe(record.families);
    expect(changed.salesmen).toEqual([{ value: 7, pin: '12' }]);
  });
});
