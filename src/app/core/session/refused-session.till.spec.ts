/*
 * Checks that an operator hears of a refused session whichever of several keys he presses. Each
 * case is prepared while the session is still good and gives back the key press as a function. The
 * session is then revoked in the simulator, and only afterwards is the key pressed. In each case
 * the same screen must be asked for.
 */
import { FormsService } from '../../components/forms/forms.service';
import { OfflineInfoService } from '../../offline/offline-info.service';
import { SyncState } from '../../offline/sync-state';
import { SyncService } from '../../offline/sync.service';
import { SettingsStoresService } from '../../settings/editors/settings-stores.service';
import { preparedSync } from '../../../../simulator/tills/start-sync.ts';
import { type Till, tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { dropCancelled } from '../cancelled';
import { SettingsSection } from '../enums';
import { LoadersService } from '../overlays/loaders.service';
import { AuthService } from './auth.service';
import { UserRecordStore } from './user-record.store';

const tills = tillsBesideSimulator();

/**
 * Only the simulator's side changes: the till keeps its token and learns of the refusal from a
 * later request.
 */
const refuse = (till: Till) => tills.control.world.revoke(till.get(UserRecordStore).record().token);

/** The form is open; gives what its key "Guardar" does. */
async function receiptLines(till: Till): Promise<() => unknown> {
  // The form does not really open; the spy keeps what it was called with, and its `post` stands
  // for the key.
  const form = vi.spyOn(till.get(FormsService), 'openServerForm').mockResolvedValue({});
  const origin = { id: 'pos-ticket-lines', tab: SettingsSection.company };
  await till.get(SettingsStoresService).edit(origin).catch(dropCancelled);
  return () => form.mock.lastCall![0].post({ pos_ticket_line1: 'Obrigado' });
}

it.each<[key: string, prepare: (till: Till) => (() => unknown) | Promise<() => unknown>]>([
  ['"Ir para Vendas"', (till) => () => till.get(AuthService).isOpeningValueMissing()],
  ['the synchronisation in the header', (till) => () => till.get(SyncService).syncAll()],
  ['the offline mode in the header', (till) => () => till.get(OfflineInfoService).open()],
  ['"Guardar" below the lines of a receipt', receiptLines],
])('whoever presses %s hears that the session was refused', async (_key, prepare) => {
  const till = await tills.reception();
  preparedSync(till, tills.control);
  till.get(SyncState).canStart.set(true);
  // Has the till ask for an opening value, which the first case is about.
  till.get(UserRecordStore).merge({ app_ask_session_till_open_value: true });
  const loaders = till.get(LoadersService);
  // Both answer at once, so that no case waits for somebody to close a window.
  const told = vi.spyOn(loaders, 'showErrorNetworkModal').mockResolvedValue();
  vi.spyOn(loaders, 'showAlert').mockResolvedValue();
  const press = await prepare(till);
  // Must come after `prepare`: the receipt's form has to be opened with a session that still
  // holds.
  refuse(till);
  // A key may give a promise or a plain value; both are awaited here.
  await Promise.resolve(press()).catch(dropCancelled);
  expect(told).toHaveBeenCalledWith('denied', true);
});
