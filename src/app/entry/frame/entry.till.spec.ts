/*
 * Asks for the workstation's name while the simulated agent is off, slow or silent. Each test
 * changes the agent's mood or pace before `workstation()`, since that call already sends the first
 * question.
 */
import { delay } from '../../core/utils';
import { EntryService } from './entry.service';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();

describe('the name under which a workstation signs in', () => {
  const name = () => tills.control.station().mac.toUpperCase();

  it('is asked for again when the agent starts after the till', async () => {
    const till = await tills.counter();
    tills.control.setMood('off');
    const workstation = till.get(EntryService).workstation();
    expect(await workstation()).toBe('');
    tills.control.setMood('awake');
    expect(await workstation()).toBe(name());
  });

  it('is waited for while the agent answers something else', async () => {
    const till = await tills.counter();
    tills.control.keepShopPace();
    // One second is well within the three that the name is waited for, so it still arrives.
    tills.control.delay('agent/mac_address', 1000);
    expect(await till.get(EntryService).workstation()()).toBe(name());
  });

  it('holds up nobody whose agent is silent for longer', async () => {
    const till = await tills.counter();
    tills.control.setMood('silent');
    const workstation = till.get(EntryService).workstation();
    // The wait counts from the first question: after five seconds it is used up, and the empty
    // answer comes at once.
    await delay(5000);
    const before = Date.now();
    expect([await workstation(), Date.now() - before]).toEqual(['', 0]);
  });
});
