/*
 * Plays a night in which the question of who is there stays open while the waiter's PIN changes in
 * the simulated company. The stubbed picker and numpad take their time and send touches, and the
 * refreshed record has to bring the new PIN before it is compared.
 */
import { NumpadService } from '../components/numpad/numpad.service';
import { SelectorsService } from '../components/pickers/selectors.service';
import { Dialogs } from '../core/overlays/dialogs.service';
import { NetworkService } from '../core/platform/network.service';
import { FreshRecordService } from '../core/session/fresh-record.service';
import { Settings } from '../core/session/settings';
import { delay } from '../core/utils';
import { tillsBesideSimulator } from '../../../simulator/tills/till.ts';
import { ActiveSalesmanService } from './active-salesman.service';

const tills = tillsBesideSimulator();
const HOURS = 3_600_000;

it('lets a waiter in with his new PIN whose telephone has asked all night who is there', async () => {
  vi.setSystemTime('2025-03-14T22:00:00Z');
  const till = await tills.terrace();
  vi.spyOn(till.get(NetworkService), 'isNetworkConnected', 'get').mockReturnValue(true);
  till.get(FreshRecordService).watch(new AbortController().signal);
  const [ana] = till.get(Settings).salesmen;
  // What he touches and types; nothing is drawn here.
  vi.spyOn(till.get(Dialogs), 'isAnyOpen').mockReturnValue(true);
  const touch = async () => {
    dispatchEvent(new Event('pointerdown'));
    await delay(1000);
  };
  vi.spyOn(till.get(SelectorsService), 'openSelectOptionModal').mockImplementationOnce(async () => {
    await delay(10 * HOURS);
    // Changed after the question has opened, so the list that identify read at first still holds
    // the old PIN.
    tills.control.world.company('FAROIS')!.tables.salesmen[0]!.pos_pin = '4711';
    await touch();
    return ana!.value;
  });
  vi.spyOn(till.get(NumpadService), 'open').mockImplementation(async () => {
    // Four digits make four touches, about four seconds in which a newer record can arrive before
    // confirmSalesmanPin looks the PIN up.
    for (const _digit of '4711') await touch();
    return { confirmation_pin: '4711' };
  });
  void till.get(ActiveSalesmanService).selectActiveSalesmanModal();
  // Covers the ten hours of waiting and the few seconds of touching and typing.
  await delay(11 * HOURS);
  expect([till.alert, till.get(Settings).activeSalesmanId]).toEqual([undefined, ana!.value]);
});
