import { NavService } from '../../src/app/core/navigation/nav.service.ts';
import type { DialogHandle } from '../../src/app/core/overlays/dialogs.service.ts';
import { Dialogs } from '../../src/app/core/overlays/dialogs.service.ts';
import { NetworkService } from '../../src/app/core/platform/network.service.ts';
import { SyncProgressService } from '../../src/app/offline/sync-progress.service.ts';
import { SyncService } from '../../src/app/offline/sync.service.ts';
import type { Control } from '../control.ts';
import type { Till } from './till.ts';

/** Has a till synchronise as its shell does, on its home screen. `progress` is what its operator has read of it. */
export function preparedSync(till: Till, control: Control) {
  vi.spyOn(till.get(NavService), 'isHomeRoute').mockReturnValue(true);
  vi.spyOn(till.get(NetworkService), 'checkNetworkStatus').mockImplementation(
    async () => !control.state().cut,
  );
  // Without its screens, the till has no place to draw how far it has come.
  const dialog = { closed: new Promise(() => {}), close: () => Promise.resolve() };
  vi.spyOn(till.get(Dialogs), 'open').mockReturnValue(dialog as unknown as DialogHandle);
  const progress: string[] = [];
  const service = till.get(SyncProgressService);
  const show = service.show.bind(service);
  vi.spyOn(service, 'show').mockImplementation((share, message) => {
    progress.push(message.split('<br>')[0]!);
    show(share, message);
  });
  const shell = new AbortController();
  const sync = till.get(SyncService);
  return { sync, progress, start: () => sync.start(shell.signal), leave: () => shell.abort() };
}
