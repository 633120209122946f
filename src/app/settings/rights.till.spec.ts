/*
 * Ties keys, rows and actions of the settings to the rights they need, using simulated tills.
 * `offers` gets a map from an id to its right, with a function that lists the ids a till shows.
 * `refuses` gets a right, the alert expected and the action to try. The last kind of case turns on
 * being staff instead of on a right.
 */
import { MenusService } from '../components/menus/menus.service';
import { offeredItems } from '../components/section/section.rules';
import { dropCancelled } from '../core/cancelled';
import { PosDeviceType, SettingsSection } from '../core/enums';
import type { Hardware } from '../core/records/hardware.model';
import type { Salesman } from '../core/records/salesman.model';
import { tillsWithoutRights } from '../../../simulator/tills/rights.ts';
import type { Till } from '../../../simulator/tills/till.ts';
import { BrandingSettingsService } from './branding/branding-settings.service';
import { SettingsStoresService } from './editors/settings-stores.service';
import { HardwareSettingsService } from './hardware/hardware-settings.service';
import { RestaurantLayoutService } from './restaurant-layout.service';
import { SETTINGS_MENU } from './settings-menu.rules';
import { WorkstationService } from './station/workstation.service';
import { hardwareTab } from './tabs/hardware-tab.rules';
import { salesmenTab } from './tabs/salesmen-tab.rules';
import type { SettingsTab, TabContext } from './tabs/settings-tab.rules';

const { tills, offers, refuses } = tillsWithoutRights();

offers(
  'settings',
  {
    [SettingsSection.laundries]: 'hasPermissionConfigSystem',
    [SettingsSection.printer]: 'hasPermissionConfigPosHardware',
  },
  (till) => {
    // All facts about the station are true, so no entry can be missing on the station's account.
    const station = { isMaster: true, useSync: true, useBranding: true };
    return offeredItems(SETTINGS_MENU, till.get(MenusService).context, station).map(({ id }) => id);
  },
);

/** The keys of a tab, and whether its rows may be deleted. */
const doneIn =
  (draw: (context: TabContext) => SettingsTab) =>
  (till: Till): unknown[] => {
    // The context comes from the till, so its rights decide what is drawn; `isMaster` and `today`
    // are merely filled in.
    const { actions, rows } = draw({ ...till.get(MenusService).context, isMaster: true, today: '' });
    // A deletable row adds the word 'delete', which lets the maps below treat deleting like any
    // other key.
    return [...actions!.map(({ id }) => id), ...rows.map((row) => row.delete && 'delete')];
  };
/**
 * One row is needed, since an empty tab could never yield 'delete'. The cast allows a record with
 * nothing but a name.
 */
const salesmen = doneIn((context) => salesmenTab(context, [{ salesman_name: 'Ana' } as Salesman]));
const printers = doneIn((context) =>
  hardwareTab(context, PosDeviceType.pos_printer, [{ description: 'Bar' } as Hardware]),
);
offers(
  'salesmen',
  { 'new-salesman': 'hasPermissionNewSalesman', delete: 'hasPermissionDeleteSalesman' },
  salesmen,
);
// The same key depends on a second right. An object holds a key only once, hence the separate
// call.
offers('salesmen', { 'new-salesman': 'hasPermissionChangeSalesman' }, salesmen);
offers(
  'devices',
  { 'new-hardware': 'hasPermissionNewConfigPosHardware', delete: 'hasPermissionDeleteConfigPosHardware' },
  printers,
);
offers('devices', { 'new-hardware': 'hasPermissionChangeConfigPosHardware' }, printers);

// Each store is saved with no values at all, as only the refusal counts. 'config' and 'company'
// share one right, and the terminal has an alert of its own.
for (const [right, alert, store] of [
  ['hasPermissionChangeTerminal', 'Não tem permissões de edição', 'terminal'],
  ['hasPermissionChangeLocation', 'Não tem permissões de configuração', 'location'],
  ['hasPermissionChangeConfigSystem', 'Não tem permissões de configuração', 'config'],
  ['hasPermissionChangeConfigSystem', 'Não tem permissões de configuração', 'company'],
] as const)
  refuses(right, alert, (till) =>
    till.get(SettingsStoresService).save(store, {}, '', { id: '', tab: SettingsSection.terminal }),
  );

const MAY_NOT_EDIT = 'Não tem permissões de edição';
refuses('hasPermissionChangeTerminal', MAY_NOT_EDIT, (till) =>
  till.get(SettingsStoresService).edit({ id: 'pos-language', tab: SettingsSection.layout }),
);
refuses('hasPermissionChangeTerminal', MAY_NOT_EDIT, (till) => till.get(WorkstationService).editId());
refuses('hasPermissionChangeTerminal', 'Não tem Permissões para alterar o Ecrã deste Terminal!', (till) =>
  till.get(RestaurantLayoutService).switchToNewRestaurantLayout(true),
);

it.each([
  ['fixes the terminal to its station', (till: Till) => till.get(WorkstationService).bindTerminal()],
  ["takes back the company's own look", (till: Till) => till.get(BrandingSettingsService).clearAll()],
])('nobody but staff %s', async (_what, act) => {
  // The record is changed before the till is made, so the till starts with a user who is not
  // staff.
  tills.control.change({ record: { is_staff: false } });
  const till = await tills.counter();
  // The action is not awaited, because the alert is what counts and the promise may settle later
  // or as cancelled. `waitFor` repeats the check until the alert is there.
  void act(till).catch(dropCancelled);
  await vi.waitFor(() => expect(till.alert).toBe(MAY_NOT_EDIT));
});

const devices = (till: Till) => till.get(HardwareSettingsService);
refuses('hasPermissionDeleteConfigPosHardware', 'Não tem Permissões para apagar Equipamentos!', (till) =>
  devices(till).askDeleteHardware(1, 'Bar'),
);
