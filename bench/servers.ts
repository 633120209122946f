// A process of its own, as in a shop: the servers must not wait while the measuring process is busy, nor it for them.
import fastify from 'fastify';
import { serveApplication } from '../simulator/application.ts';
import { startSimulator } from '../simulator/simulator.ts';

export interface Addresses {
  till: string;
  showcase: string;
  empty: string;
  /** Of somebody who is signed in. */
  token: string;
}

async function serve(folder: string): Promise<string> {
  const server = fastify();
  await serveApplication(server, folder);
  return server.listen({ host: '127.0.0.1', port: 0 });
}

const simulator = await startSimulator({ port: 0, agentPort: 0 });
process.send?.({
  till: simulator.url,
  showcase: await serve('showcase'),
  empty: await serve('bench-empty'),
  token: simulator.control.signIn(),
} satisfies Addresses);
process.on('disconnect', () => process.exit());
