import { once } from 'node:events';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import fastify, { type FastifyInstance } from 'fastify';
import { OWN_COMPUTER, serveAgents } from './agent/agents.ts';
import { serveCashMachine } from './cash-machine/serve.ts';
import { serveApplication } from './application.ts';
import { readBodies } from './cloud/bodies.ts';
import { serveCloud } from './cloud/cloud.ts';
import { serveMedia } from './cloud/catalogue/media.ts';
import { servePages } from './cloud/pages.ts';
import { Control } from './control.ts';
import { serveDesk } from './desk/desk.ts';
import { serveShell } from './mobile/serve.ts';

interface SimulatorOptions {
  /** Port of the cloud service and the till; 0 takes any free one. */
  port: number;
  /** Port of the device agents; 0 takes any free one. The till looks for them on 4100. */
  agentPort?: number;
  /** The build below `dist/` to serve; none in development, where the live build serves the till's files. */
  application?: 'browser' | 'showcase' | 'none';
  /** Port of the pages that may ask the agents, where another server has the till's files. */
  tillPort?: number;
}

export interface Simulator {
  url: string;
  /** The till of the second station; empty on a system that has one loopback address only. */
  secondUrl: string;
  /** Where the tills find the agent of their own computer, and those of the stations by their place in the network. */
  ownAgent: string;
  agents: Record<string, string>;
  control: Control;
  /** The server behind an address, for tests that ask it within its own process. */
  serverAt(origin: string): Server | undefined;
  close(): Promise<void>;
}

/** Two computers of a shop. Their addresses lead back to this one, as all that begin with 127 do on most systems. */
const STATIONS = ['127.0.0.2', '127.0.0.3'];

const taken = (host: string, port: number, setting: string): Error =>
  new Error(
    `A porta ${port} de ${host} já está ocupada. Feche o outro programa, ou escolha outra porta com ${setting}.`,
  );
const codeOf = (error: unknown): string | undefined => (error as NodeJS.ErrnoException).code;
const portOf = (server: Server): number => (server.address() as AddressInfo).port;

/** Opens a further address of a server. */
async function listen(app: FastifyInstance, host: string, port: number, setting: string): Promise<Server> {
  const server = createServer((request, response) => app.routing(request, response));
  try {
    await once(server.listen(port, host), 'listening');
  } catch (error) {
    throw codeOf(error) === 'EADDRINUSE' ? taken(host, port, setting) : error;
  }
  return server;
}

/**
 * The till has the same port at both stations. Where any port will do, one that somebody has taken at one of them is left
 * for another pair. Gives the second station's door.
 */
async function openTill(cloud: FastifyInstance, second: string | undefined, port: number): Promise<Server[]> {
  for (;;) {
    const doors = second ? [await listen(cloud, second, port, 'POS_PORT')] : [];
    try {
      await cloud.listen({ host: 'localhost', port: doors[0] ? portOf(doors[0]) : port });
      return doors;
    } catch (error) {
      doors[0]?.close();
      if (codeOf(error) !== 'EADDRINUSE') throw error;
      if (port) throw taken('localhost', port, 'POS_PORT');
    }
  }
}

async function hasAddress(address: string): Promise<boolean> {
  const server = createServer();
  try {
    await once(server.listen(0, address), 'listening');
    server.close();
    return true;
  } catch (error) {
    if (codeOf(error) !== 'EADDRNOTAVAIL') throw error;
    return false;
  }
}

export async function startSimulator({
  port,
  agentPort = 4100,
  application = 'browser',
  tillPort,
}: SimulatorOptions): Promise<Simulator> {
  const stations = (await hasAddress(STATIONS[0]!)) ? STATIONS : [OWN_COMPUTER];
  const control = new Control(stations);
  // Closing must not wait for the browser's idle connections.
  const cloud = fastify({
    forceCloseConnections: true,
    bodyLimit: 30_000_000,
    routerOptions: { ignoreTrailingSlash: true },
  });
  readBodies(cloud);
  serveCloud(cloud, control);
  servePages(cloud, control);
  serveMedia(cloud, control);
  serveDesk(cloud, control);
  serveShell(cloud, control);
  if (application !== 'none') await serveApplication(cloud, application);

  const hosts = ['localhost', OWN_COMPUTER, ...stations];
  const agents = await serveAgents(control, (origin) => {
    const page = new URL(origin);
    return hosts.includes(page.hostname) && Number(page.port) === (tillPort ?? portOf(cloud.server));
  });
  await agents.ready();
  const cashMachine = await serveCashMachine(control);

  const doors: Server[] = [];
  const servers = new Map<string, Server>();
  const close = async (): Promise<void> => {
    for (const door of doors) {
      door.close();
      door.closeAllConnections();
    }
    await Promise.all([cloud.close(), agents.close(), cashMachine.close()]);
  };
  const openAgent = async (address: string): Promise<string> => {
    const door = await listen(agents, address, agentPort, 'POS_AGENT_PORT');
    doors.push(door);
    const url = `http://${address}:${portOf(door)}`;
    servers.set(url, door);
    return url;
  };

  try {
    const [, second] = stations;
    doors.push(...(await openTill(cloud, second, port)));
    const url = `http://localhost:${portOf(cloud.server)}`;
    // Any free port will do: the tills read the address from their settings.
    const cashMachineUrl = await cashMachine.listen({ host: OWN_COMPUTER, port: 0 });
    control.placeCashMachine(cashMachineUrl);
    servers.set(cashMachineUrl, cashMachine.server).set(url, cloud.server);
    const ownAgent = await openAgent(OWN_COMPUTER);
    const network = stations.filter((address) => address !== OWN_COMPUTER);
    return {
      url,
      secondUrl: second ? url.replace('localhost', second) : '',
      ownAgent,
      agents: Object.fromEntries(
        await Promise.all(network.map(async (address) => [address, await openAgent(address)] as const)),
      ),
      control,
      serverAt: (origin) => servers.get(origin),
      close,
    };
  } catch (error) {
    await close();
    throw error;
  }
}
