/*
 * Guards the rules on who may change something. One test compares the route table with the table
 * of rights, without any request; the other closes a day over HTTP and looks at the answer.
 */
import { neededFor } from './cloud/rights.ts';
import { workRoutes } from './cloud/routes.ts';
import { startSimulator, type Simulator } from './simulator.ts';

let simulator: Simulator;
beforeAll(async () => {
  simulator = await startSimulator({ port: 0, agentPort: 0, application: 'none' });
});
afterAll(() => simulator.close());
beforeEach(() => simulator.control.reset());

it('knows who may send what changes something: a new address needs a line in cloud/rights.ts', () => {
  const writes = Object.keys(workRoutes).filter((request) => request.startsWith('POST'));
  // Comparing with an empty list makes a failure name the routes without a rule.
  expect(writes.filter((request) => !neededFor(request))).toEqual([]);
});

const [JOAO, ANA] = [2, 1];
it.each([
  ['an employee', '', 400],
  ['his colleague', `?ACTIVE_SALESMAN=${JOAO}`, 400],
  ['the manager at his till', `?ACTIVE_SALESMAN=${ANA}`, 200],
])('answers %s who closes the day', async (_who, asker, status) => {
  // The login is the same in all three cases, so the ACTIVE_SALESMAN in the address alone decides
  // between 400 and 200.
  const token = simulator.control.signIn({ email: 'caixa@tessaro.test' });
  const answer = await fetch(`${simulator.url}/v2/sessions/1/close/${asker}`, {
    method: 'POST',
    headers: { authorization: `Token ${token}` },
  });
  expect(answer.status).toBe(status);
  if (status === 400)
    expect(await answer.json()).toEqual({ errors: { non_field_errors: [expect.stringContaining('day')] } });
});
