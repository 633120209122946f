/*
 * Runs the tickets service of a whole till against simulated turnstiles, and looks at the tickets
 * they know afterwards and at the alerts on the till.
 */
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { LoadersService } from '../../core/overlays/loaders.service';
import { TicketsService } from './tickets.service';

const tills = tillsBesideSimulator();
const [ana, rui, eva] = [{ code: 'ANA' }, { code: 'RUI' }, { code: 'EVA' }];

// Rui comes last in the first case because he is taken only in the second round, after Ana and
// Eva.
it.each([
  ['sent again alone, until the turnstiles know them all', true, [ana, eva, rui]],
  ['left out at once when nobody wants to try again', false, [ana, eva]],
])('refused tickets are %s', async (_rule, triesAgain, known) => {
  const till = await tills.counter();
  const { turnstiles } = tills.control.station();
  const text = () => till.get(LoadersService).alerts.current()?.text;
  // Counted from 0, so it hits Rui. Sent again alone, he stands at place 0.
  turnstiles.refuses = [1];
  const done = till.get(TicketsService).addTickets([ana, rui, eva]);
  // `done` can't be awaited yet: it stays open until the question is answered. Three sent and one
  // refused make 2 and 1.
  await vi.waitFor(() => expect(text()).toMatch(/Registados: .*<b>2<.*Não Registados: .*<b>1</));
  till.answer(triesAgain);
  await done;
  expect(turnstiles.tickets).toEqual(known);
});

it('opens the turnstiles without an error where the agent speaks of "opened", whatever it says there', async () => {
  const till = await tills.counter();
  // This true comes from asking afterwards whether the program is open. That the reply to the
  // opening itself was understood shows in the missing alert.
  expect(await till.get(TicketsService).openApp()).toBe(true);
  expect(till.alert).toBeUndefined();
});
