import type { AddressInfo } from 'node:net';
import fastify, { type FastifyInstance } from 'fastify';
import { createAgent } from './agent/agent.ts';
import { serveApplication } from './application.ts';
import { readBodies } from './cloud/bodies.ts';
import { serveCloud } from './cloud/cloud.ts';
import { serveMedia } from './cloud/catalogue/media.ts';
import { servePages } from './cloud/pages.ts';
import { Control } from './control.ts';
import { serveDesk } from './desk/desk.ts';

export interface SimulatorOptions {
  /** Port of the cloud service and the till; 0 takes any free one. */
  port: number;
  /** Loopback address of each station's device agent, the master station first. */
  stations?: string[];
  /** Port of the device agents; 0 takes any free one. The till looks for them on 4100. */
  agentPort?: number;
  /** The build below `dist/` to serve; none in development, where the live build serves the till's files. */
  application?: 'browser' | 'showcase' | 'none';
}

export interface Simulator {
  url: string;
  /** Address of each station's device agent. */
  agents: string[];
  control: Control;
  close(): Promise<void>;
}

async function listen(server: FastifyInstance, host: string, port: number, setting: string): Promise<void> {
  try {
    await server.listen({ host, port });
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
    throw new Error(
      `A porta ${port} de ${host} já está ocupada. Feche o outro programa, ou escolha outra porta com ${setting}.`,
    );
  }
}

export async function startSimulator({
  port,
  stations = ['127.0.0.1'],
  agentPort = 4100,
  application = 'browser',
}: SimulatorOptions): Promise<Simulator> {
  const control = new Control(stations[0]);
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
  if (application !== 'none') await serveApplication(cloud, application);
  const agents = await Promise.all(
    stations.map((address, position) => createAgent(control, address, position)),
  );
  const close = async (): Promise<void> =>
    void (await Promise.all([cloud, ...agents].map((server) => server.close())));

  try {
    await listen(cloud, 'localhost', port, 'POS_PORT');
    for (const [position, address] of stations.entries())
      await listen(agents[position]!, address, agentPort, 'POS_AGENT_PORT');
  } catch (error) {
    await close();
    throw error;
  }
  const portOf = (server: FastifyInstance): number => (server.server.address() as AddressInfo).port;
  return {
    url: `http://localhost:${portOf(cloud)}`,
    agents: stations.map((address, position) => `http://${address}:${portOf(agents[position]!)}`),
    control,
    close,
  };
}
