/*
 * Starts a simulator and checks by HTTP status which pages may call the agent of the own computer
 * and one in the network.
 */
import { startSimulator } from '../simulator.ts';

it('answers nobody but the till, and hands passwords only to that of its own computer', async () => {
  const simulator = await startSimulator({ port: 0, agentPort: 0, application: 'none' });
  const { url, ownAgent, agents } = simulator;
  const network = Object.values(agents)[0]!;
  const evil = 'https://elsewhere.example';
  const ask = async (agent: string, path: string, origin?: string) =>
    (await fetch(`${agent}/${path}`, origin ? { headers: { origin } } : {})).status;

  // `%63` is an encoded `c`, so the third path is `credentials/` too; the last two requests differ
  // only in their origin.
  expect([
    await ask(ownAgent, 'credentials/', url),
    await ask(ownAgent, 'credentials/'),
    await ask(ownAgent, '%63redentials/', evil),
    await ask(network, 'credentials/', url),
    await ask(network, 'pos_init/'),
    await ask(network, 'pos_sales/', evil),
    await ask(network, 'pos_sales/', url),
  ]).toEqual([200, 403, 403, 403, 403, 403, 200]);
  await simulator.close();
});
