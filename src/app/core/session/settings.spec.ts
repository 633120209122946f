import { TestBed } from '@angular/core/testing';
import { aUserRecord } from '../../../testing/a-user-record';
import { PosBillingSystem } from '../enums';
import { PlatformService } from '../platform/platform.service';
import { Settings } from './settings';
import { AUTH_USER_DEFAULTS, type AuthUser } from './user-record.rules';
import { UserRecordStore } from './user-record.store';

function settingsOf(record: unknown, device: Partial<PlatformService> = { isWeb: true }): Settings {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({ providers: [{ provide: PlatformService, useValue: device }] });
  TestBed.inject(UserRecordStore).beginSession(record);
  return TestBed.inject(Settings);
}

/** The value of every getter, the inherited ones too. */
function allValues(settings: Settings): [string, unknown][] {
  const values: [string, unknown][] = [];
  for (let level = settings; level && level !== Object.prototype; level = Object.getPrototypeOf(level))
    for (const [name, { get }] of Object.entries(Object.getOwnPropertyDescriptors(level)))
      if (get) values.push([name, get.call(settings)]);
  return values;
}

describe('settings', () => {
  it.each([
    ['null', null],
    ['a word', 'x'],
    ['a record', {}],
    ['a list of nothing', [null]],
  ])('can all be read from a record in which everything is %s', (_what, value) => {
    const wreck = Object.fromEntries(Object.keys(AUTH_USER_DEFAULTS).map((key) => [key, value]));
    const values = allValues(settingsOf(wreck));
    expect(values.length).toBeGreaterThan(300);
    expect(
      values.filter(([, read]) => Number.isNaN(read) || /undefined|NaN/.test(JSON.stringify(read) ?? '')),
    ).toEqual([]);
  });

  it('sell without tables in the lite version, but still ask who the salesman is', () => {
    const settings = settingsOf(
      aUserRecord({
        config_system__pos_billing_system: PosBillingSystem.tables,
        config_system__pos_use_lite_version: true,
        terminal__pos_default_sale: 0,
      }),
    );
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
    const settings = settingsOf(record);
    const store = TestBed.inject(UserRecordStore);
    store.activeSalesman.set({ value: 7, text: 'Rui', is_staff: true });
    expect([settings.permissionsActiveSalesman, settings.isStaff]).toEqual([rights, true]);

    store.merge({ config_system__pos_use_salesman_authentication: false });
    expect([settings.permissionsActiveSalesman, settings.isStaff]).toEqual([null, false]);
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
    expect(settingsOf(record, device).terminalPosUseLayoutTabs).toBe(tabs);
  });

  it('find a table by what somebody types, zone after zone', () => {
    const rest_zones = [
      { id: 1, description: 'Sala', tables: [{ id: 10, table_number: 1, description: 'Janela' }] },
      {
        id: 2,
        description: 'Pátio',
        tables: [
          { id: 20, table_number: 21 },
          { id: 21, table_number: 22, description: 'Árvore' },
        ],
      },
    ];
    const settings = settingsOf({ rest_zones } satisfies Partial<AuthUser>);
    expect(['janela', '021', 'arvore', '99', ''].map((text) => settings.getRestTable(text)?.id)).toEqual([
      10,
      20,
      21,
      undefined,
      undefined,
    ]);
  });
});
