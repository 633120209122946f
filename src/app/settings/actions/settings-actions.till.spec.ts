/*
 * Drives settings actions on a simulated till and checks what gets out of it: a question answered
 * with no must lead to no writing request, and a refused request must end in a readable alert.
 * Both tests start an action, let it run to its alert, then look at what the simulator recorded or
 * the till shows.
 */
import { dropCancelled } from '../../core/cancelled';
import { SettingsSection } from '../../core/enums';
import { PlatformService } from '../../core/platform/platform.service';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { SettingsActionsService } from './settings-actions.service';

const tills = tillsBesideSimulator();

it.each([
  ['toggle-pos-offline', SettingsSection.offline],
  ['db-offline-unlock', SettingsSection.offline],
  ['db-offline-init', SettingsSection.offline],
  ['toggle-pos-master-station', SettingsSection.multi_station],
  ['reset-pos-master-station-ip-address', SettingsSection.multi_station],
  ['delete-mobile-printer', SettingsSection.mobile_printer],
  ['clear-branding', SettingsSection.branding],
])('changes nothing by "%s" when the operator thinks better of it', async (id, tab) => {
  tills.control.sellOffline();
  const till = await tills.reception();
  Object.assign(till.get(PlatformService), { isDesktopApp: true });
  // Not awaited here: the action waits for an answer that is given two steps later. The catch goes
  // on at once, so that a cancelled action is never left as an unhandled rejection.
  const done = till.get(SettingsActionsService).start(id, tab).catch(dropCancelled);
  await vi.waitFor(() => expect(till.alert).toMatch(/\?$/));
  till.answer(false);
  await done;
  const { control } = tills;
  // Reading is allowed, so GET is left out; a single POST in either list fails the row.
  expect([...control.requests(), ...control.agentCalls()].filter(({ method }) => method !== 'GET')).toEqual(
    [],
  );
});

it('says why no test page comes out of a mobile printer', async () => {
  tills.control.refuse('terminal/', 500);
  const till = await tills.counter();
  const tested = till
    .get(SettingsActionsService)
    .start('test-mobile-printer', SettingsSection.mobile_printer);
  await tested.catch(dropCancelled);
  expect(till.alert).toBe('Erro ao Testar Impressora Bluetooth');
});
