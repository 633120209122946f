import cors from '@fastify/cors';
import fastify, { type FastifyInstance } from 'fastify';
import { readBodies } from '../cloud/bodies.ts';
import type { Control } from '../control.ts';

const LOOPBACK_PAGES = /^https?:\/\/(localhost|127\.[\d.]+|\[::1\])(:\d+)?$/;

/** The device agent of one station. It keeps its own things, and writes down whatever it is asked. */
export async function createAgent(
  control: Control,
  address: string,
  position: number,
): Promise<FastifyInstance> {
  const agent = fastify({ forceCloseConnections: true, routerOptions: { ignoreTrailingSlash: true } });
  let credentials = { username: '', password: '' };
  readBodies(agent);
  await agent.register(cors, { origin: LOOPBACK_PAGES, methods: ['GET', 'POST'] });

  agent.addHook('preHandler', async (request) => {
    const path = request.url.split('?')[0]!.replace(/^\/|\/$/g, '');
    // Passwords pass through here on their way into the shell's own store.
    const body = path === 'set_credentials' ? '•••' : (request.body ?? null);
    control.recordAgentCall({
      at: control.world.now().toISOString(),
      station: address,
      method: request.method,
      path,
      body,
    });
  });

  agent.get('/mac_address', () => ({
    mac_address: `02:00:00:00:00:${String(position + 1).padStart(2, '0')}`,
    ip_address: address,
  }));
  agent.get('/status', () => ({
    computerName: `POSTO-${position + 1}`,
    isWin: false,
    useBranding: false,
    useSync: false,
  }));
  agent.get('/credentials', () => credentials);
  agent.post('/set_credentials', (request) => {
    credentials = request.body as typeof credentials;
    return {};
  });
  agent.get('/quit', () => ({}));
  agent.get('/quit_desktop', () => ({}));
  agent.get('/branding/:company/get_all', () => ({}));
  agent.setNotFoundHandler((request, reply) =>
    reply
      .code(501)
      .send({ message: `The simulated agent does not answer ${request.method} ${request.url} yet` }),
  );
  return agent;
}
