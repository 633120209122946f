/*
 * Checks the settings table as a whole, then single rules that join several keys. A call of
 * settingsOf builds the settings from a few record keys and, where needed, a device or a salesman,
 * so a test can name just what it is about. The first two tests cover the whole table: one reads
 * the getters from a damaged record, the other compares the files of the settings folder with each
 * other. The rest give an input and the value expected from it.
 */
import { readdirSync } from 'node:fs';
import { aUserRecord } from '../../../testing/a-user-record';
import { settingsOf } from '../../../testing/settings-of';
import { PosBillingSystem } from '../enums';
import { SettingsTable, type SettingsValues } from './settings-table.rules';
import { AUTH_USER_DEFAULTS } from './user-record.rules';

function allValues(settings: SettingsValues): [string, unknown][] {
  // The getters are not enumerable, so Object.keys on the prototype itself would list none of
  // them. The object of descriptors is a plain one and lists them all.
  const names = Object.keys(Object.getOwnPropertyDescriptors(SettingsTable.prototype));
  return names
    .filter((name) => name !== 'constructor')
    .map((name) => [name, settings[name as keyof SettingsValues]]);
}

describe('settings', () => {
  it.each([
    ['null', null],
    ['a word', 'x'],
    ['a record', {}],
    ['a list of nothing', [null]],
  ])('can all be read from a record in which everything is %s', (_what, value) => {
    // One wrong value stands under every known key, so a rule that expects a list or a text meets
    // something else. A getter that throws fails the test as well.
    const wreck = Object.fromEntries(Object.keys(AUTH_USER_DEFAULTS).map((key) => [key, value]));
    const values = allValues(settingsOf(wreck));
    expect(values.length).toBeGreaterThan(300);
    // NaN is looked for before JSON.stringify, which would write it as null. The pattern finds
    // texts put together from missing values. A setting that is plainly undefined passes, since it
    // has no JSON and counts as an empty text.
    expect(
      values.filter(([, read]) => Number.isNaN(read) || /undefined|NaN/.test(JSON.stringify(read) ?? '')),
    ).toEqual([]);
  });

  it('have one source each', async () => {
    const files = readdirSync(`${import.meta.dirname}/settings`).map((file) => file.replace(/\.ts$/, ''));
    const subjects = files.filter((file) => file.endsWith('.rules') && file !== 'subjects.rules');
    const tables = await Promise.all(subjects.map((file) => import(`./settings/${file}.ts`)));
    // Whatever a subject file exports besides its rows and unnamed keys counts as a rule, and so
    // as a getter name.
    const getters = tables.flatMap(({ rows, unnamed: _, ...rules }) => Object.keys({ ...rows, ...rules }));
    const keys = tables.flatMap(({ rows, unnamed }) => [
      ...Object.values<{ key: string }>(rows).map(({ key }) => key),
      ...Object.keys(unnamed),
    ]);
    // The count comes first because an empty list has no duplicates either. A name is reported
    // where its first position is not its own: in a, b, a the last one has index 2 but is first
    // found at 0.
    for (const names of [getters, keys]) {
      expect(names.length).toBeGreaterThan(300);
      expect(names.filter((name, index) => names.indexOf(name) !== index)).toEqual([]);
    }
  });

  it.each(['10.0.0.5', 'http://10.0.0.5/', 'https://10.0.0.5/pos'])(
    'reach the master station that somebody has typed as %s',
    (location__pos_master_station_ip) => {
      expect(settingsOf({ location__pos_master_station_ip }).locationPosMasterStationIpWithPort).toBe(
        'http://10.0.0.5:4100/',
      );
    },
  );

  it.each([
    [20, 20],
    [3, 0],
    [28, 24],
  ])('have letters of %i px shown at %i, where 0 is the usual size', (terminal__pos_font_size, shown) => {
    expect(settingsOf({ terminal__pos_font_size }).terminalPosFontSize).toBe(shown);
  });

  it('sell without tables in the lite version, but still ask who the salesman is', () => {
    const settings = settingsOf(
      aUserRecord({
        config_system__pos_billing_system: PosBillingSystem.tables,
        config_system__pos_use_lite_version: true,
        terminal__pos_default_sale: 0,
      }),
    );
    // The record still says tables; the lite version overrides it when the setting is read, and
    // the default sale of 0 is read as 1.
    expect(settings.posBillingSystem).toBe(PosBillingSystem.sales);
    expect(settings.terminalPosDefaultSale).toBe(1);
    expect(settings.posUseSalesmanAuthentication).toBe(true);
  });

  it("add the active salesman's rights and staff flag only while salesmen sign in", () => {
    const rights = { products: { can_view: true } };
    const record = {
      permissions_per_salesman: { 7: rights },
      config_system__pos_use_salesman_authentication: true,
    };
    const salesman = { value: 7, text: 'Rui', is_staff: true };
    const identified = settingsOf(record, { salesman });
    expect([identified.permissionsActiveSalesman, identified.isStaff]).toEqual([rights, true]);

    // The same salesman is passed again, so null and false can come only from the switch.
    const unasked = settingsOf(
      { ...record, config_system__pos_use_salesman_authentication: false },
      { salesman },
    );
    expect([unasked.permissionsActiveSalesman, unasked.isStaff]).toEqual([null, false]);
  });

  it.each([
    ['a phone', { isMobile: true }, {}, true],
    ['a tablet', { isTablet: true }, {}, false],
    [
      "a waiter's tablet",
      { isTablet: true },
      { terminal__pos_layout_mode: 'restaurant', terminal__pos_use_layout_orders: true },
      true,
    ],
    [
      'a phone made to look like a desktop',
      { isMobile: true },
      { terminal__pos_terminal_force_desktop_view: true },
      false,
    ],
    ['a browser', { isWeb: true }, { terminal__pos_terminal_force_mobile_view: true }, false],
  ])('give tabs or none to %s', (_device, device, record, tabs) => {
    expect(settingsOf(record, { device }).terminalPosUseLayoutTabs).toBe(tabs);
  });

  // Only the upright rows set isDevicePortrait themselves; the others leave it to settingsOf.
  const upright = { isDevicePortrait: () => true };
  const [phone, tablet] = [{ isMobile: true }, { isTablet: true }];
  it.each([
    ['a phone held upright', { ...phone, ...upright }, {}, true],
    ['a phone held sideways', phone, {}, true],
    ['a phone forced to landscape', phone, { terminal__pos_terminal_force_landscape_view: true }, false],
    ['a tablet held upright', { ...tablet, ...upright }, {}, true],
    ['a tablet held sideways', tablet, {}, false],
    ['a tablet forced upright', tablet, { terminal__pos_terminal_force_portrait_view: true }, true],
    ['a browser', { isWeb: true, ...upright }, {}, false],
  ])('show the tabs on %s, and its checkout elsewhere', (_device, device, record, tabs) => {
    const mode = { terminal__pos_terminal_force_mobile_view: true, terminal__pos_layout_mode: 'checkout' };
    const settings = settingsOf({ ...mode, ...record }, { device });
    // Exactly one of the two may be true, or the till would show both views or neither.
    expect([settings.terminalPosShowsTabs, settings.terminalPosLayoutModeIsCheckout]).toEqual([tabs, !tabs]);
  });
});
