/*
 * Deletes salesmen, a ticket user and a turnstile through their services against the simulator,
 * and checks the alerts, the requests and the rows that are left. A deletion is started without
 * being awaited, because it stops at alerts that the test has to answer in their order; its
 * promise is looked at afterwards. One that fails for good rejects with `Cancelled`, while one
 * that ends in taking the person out of use resolves.
 */
import { Cancelled } from '../core/cancelled';
import { RecordChanges } from '../core/session/record-changes.service';
import { Settings } from '../core/session/settings';
import { ActiveSalesmanService } from '../salesman/active-salesman.service';
import { type Till, tillsBesideSimulator } from '../../../simulator/tills/till.ts';
import { SalesmenService } from './salesmen/salesmen.service';
import { TicketRecordsService } from './tickets/ticket-records.service';

const tills = tillsBesideSimulator();
const tables = () => tills.control.world.company('MARE')!.tables;

/** Somebody who can't be deleted: he has sold, or keeps the turnstiles. */
const PEOPLE = {
  Vendedor: {
    path: 'salesman/',
    // `seller` is declared further down, which works because this arrow runs only inside a test.
    remove: (till: Till) => till.get(SalesmenService).askDeleteSalesman(seller().id),
    who: () => seller(),
  },
  Utilizador: {
    path: 'tickets/user/',
    remove: (till: Till) => till.get(TicketRecordsService).askDeleteTicketUser('9001'),
    // Takes the first row, while `remove` names the user by '9001': both must mean the same
    // person.
    who: () => tables().ticket_users[0]!,
  },
};
/**
 * The first salesman whom some document names; the `!` takes for granted that there is one.
 */
const seller = () =>
  tables().salesmen.find(({ id }) => tables().documents.some(({ salesman }) => salesman === id))!;

/**
 * Waits for the alert before answering it, so that the answer goes to the one that was meant. A
 * string title matches as a part, and case counts.
 */
async function expectAlert(till: Till, title: string | RegExp): Promise<void> {
  await vi.waitFor(() => expect(till.alert).toMatch(title));
  till.answer();
}

it('a turnstile that can’t be deleted stays, and nothing else is offered', async () => {
  const till = await tills.counter();
  tills.control.refuse('tickets/door/', 400, { errors: 'Está aberto.' });
  const removed = till.get(TicketRecordsService).askDeleteTicketDoor(1);
  // The rejection can come before the expectation below is attached; without a handler it would
  // count as unhandled. `removed` itself still rejects.
  removed.catch(() => undefined);
  await expectAlert(till, /será eliminado/);
  await expectAlert(till, 'Erro ao apagar o Torniquete');
  await expect(removed).rejects.toBeInstanceOf(Cancelled);
  // One request only: a turnstile has no second one that would take it out of use.
  expect(tills.control.requests('tickets/door/')).toHaveLength(1);
});

it('a salesman who is deleted while he works at the till is let go, and the till works on', async () => {
  const till = await tills.reception();
  const { salesmen } = tills.control.world.company('FAROIS')!.tables;
  const gone = { ...salesmen[0]!, id: 9001, code: '9001', pos_pin: '' };
  salesmen.push(gone);
  // The row was added after the till had started, so the till is told of it before this salesman
  // is made active.
  await till.get(RecordChanges).tell('salesmen');
  const people = till.get(ActiveSalesmanService);
  // Stubbed, so no lock screen opens; only the call counts.
  const lock = vi.spyOn(people, 'openScreenSaverPos').mockResolvedValue();
  people.setActiveSalesman(gone.id);
  expect(people.activeSalesmanId).toBe(gone.id);
  const removed = till.get(SalesmenService).askDeleteSalesman(gone.id);
  await expectAlert(till, /será eliminado/);
  await removed;
  await vi.waitFor(() => expect(lock).toHaveBeenCalled());
  expect(till.get(Settings).salesmen.map(({ value }) => value)).not.toContain(gone.id);
});

it('nobody deletes the last salesman where all must say who they are: no till would open any more', async () => {
  tills.control.change({ config: { pos_use_salesman_authentication: true } });
  // Leaves index 0 alone, and does so before the till starts.
  tables().salesmen.splice(1);
  const till = await tills.counter();
  const last = tables().salesmen[0]!;
  const removed = till.get(SalesmenService).askDeleteSalesman(last.id);
  removed.catch(() => undefined);
  await expectAlert(till, 'Crie primeiro outro Vendedor!');
  await expect(removed).rejects.toBeInstanceOf(Cancelled);
  expect(tables().salesmen).toEqual([last]);
});

describe.each(Object.entries(PEOPLE))('a %s who can’t be deleted', (name, { path, remove, who }) => {
  it('can be taken out of use instead', async () => {
    const till = await tills.counter();
    const removed = remove(till);
    await expectAlert(till, /será eliminado/);
    await expectAlert(till, /^Não foi possível apagar/);
    await removed;
    expect(who().is_disabled).toBe(true);
  });

  it('stays as he is when the connection breaks, and his PIN out of the console', async () => {
    const said = (['log', 'warn', 'error', 'info', 'debug'] as const).map((level) =>
      vi.spyOn(console, level),
    );
    const till = await tills.counter();
    // A lost answer is not a refusal: an error follows, and no offer to take the person out of
    // use.
    tills.control.dropNextAnswer(path, 'before');
    const removed = remove(till);
    removed.catch(() => undefined);
    await expectAlert(till, /será eliminado/);
    await expectAlert(till, `Erro ao Apagar ${name}`);
    await expect(removed).rejects.toBeInstanceOf(Cancelled);
    expect(who().is_disabled).toBeFalsy();
    // The path has to be in the log, or the check for the PIN would also pass on an empty one.
    const log = said.flatMap(({ mock }) => mock.calls).join();
    expect(log).toContain(path);
    expect(log).not.toContain('9001');
  });
});
