/*
 * Runs the agent's restores and the unlocking on a till in the simulator, with a numpad that
 * answers by itself and a reload that does nothing. The PIN cases count the calls to the agent and
 * the reloads; the others check the order of failure and reload, and that the locks are gone.
 */
import { NumpadService } from '../components/numpad/numpad.service';
import { deployment } from '../core/environment';
import { PlatformService } from '../core/platform/platform.service';
import { DevicesService } from '../devices/devices.service';
import { anOfflineDocument } from '../../testing/an-offline-document';
import { AgentRestoresService } from './agent-restores.service';
import { StoredDocumentsService } from './documents/stored-documents.service';
import { tillsBesideSimulator } from '../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();

// `deployment` is shared by all tests in this file, so a PIN that stays would change the next one.
afterEach(() => delete deployment.supportPin);

/**
 * The numpad is replaced when the till is made, and returns `typed` without a screen. The reload
 * is stubbed so that the test can count it.
 */
async function tillWhere(typed: string) {
  const open = async () => ({ confirmation_pin: typed });
  const till = await tills.terrace([{ provide: NumpadService, useValue: { open } }]);
  const reload = vi.spyOn(till.get(PlatformService), 'reload').mockReturnValue();
  return { till, reload, restores: till.get(AgentRestoresService) };
}

describe('restoring a database of the master station', () => {
  // `times` is the number of agent calls and of reloads alike. With an empty PIN on both sides the
  // texts are equal, so only the check for a missing PIN turns that case down.
  it.each([
    ['with the PIN of the installation', '4321', '4321', 1],
    ['with another PIN', '4321', '1234', 0],
    ['without one in the installation', undefined, '', 0],
    ['with an empty one there', '', '', 0],
    ['with a PIN that is the same number only', '0012', '12', 0],
  ])('%s', async (_case, supportPin, typed, times) => {
    deployment.supportPin = supportPin;
    const { till, reload, restores } = await tillWhere(typed);
    const restored = restores.posInit();
    till.answer();
    if (!times) {
      await vi.waitFor(() => expect(till.alert).toBe('Pin Errado!'));
      till.answer();
    }
    await restored;
    expect(tills.control.agentCalls('pos_init')).toHaveLength(times);
    expect(reload).toHaveBeenCalledTimes(times);
  });

  it('is seen to have failed before the till starts anew', async () => {
    deployment.supportPin = '4321';
    const { till, reload, restores } = await tillWhere('4321');
    tills.control.refuse('agent/db_offline/init', 500);
    const restored = restores.dbOfflineInit();
    // `dbOfflineInit` looks up the unsent sales first, so its question isn't there at once and has
    // to be waited for.
    await vi.waitFor(() => expect(till.alert).toBe('Atenção! Tem a certeza que deseja restaurar?'));
    till.answer();
    await vi.waitFor(() => expect(till.alert).toBe('Erro ao Restaurar Base de Dados'));
    // The error is still unanswered here, and the reload must wait for it.
    expect(reload).not.toHaveBeenCalled();
    till.answer();
    await restored;
    expect(reload).toHaveBeenCalled();
  });
});

it('lets go the numbers and documents that a station has kept', async () => {
  tills.control.sellOffline();
  // The empty PIN doesn't matter, as unlocking never opens the numpad.
  const { till, restores } = await tillWhere('');
  const devices = till.get(DevicesService);
  const [first] = await devices.documentNumbers();
  const record = till.get(StoredDocumentsService).recordOf(anOfflineDocument());
  const { last_guid } = await devices.offlineSalesAdd([record]);
  // Locks a number and, next, a stored document: they are released in separate steps, so both need
  // to be checked.
  await devices.documentNumberLock(first!.guid);
  await devices.offlineSalesLock(last_guid!);
  const unlocked = restores.dbOfflineUnlockDocumentNumbers();
  till.answer();
  await unlocked;
  expect(await devices.documentNumberGet(first!.guid)).toMatchObject({ is_locked: false });
  expect(await devices.offlineSalesGet(last_guid!)).toMatchObject({ is_locked: false });
});
