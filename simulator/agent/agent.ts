/*
 * Sets up an HTTP server that plays the agent of one station: the shared route table plus two
 * routes that depend on the station's address and position. Requests go through `take`, which
 * records the call at the control and then answers it, subject to the faults set for its path. The
 * server is returned without listening yet.
 */
import cors from '@fastify/cors';
import fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';
import { answer, Refusal } from '../answer.ts';
import { readBodies } from '../cloud/bodies.ts';
import { AGENT, type Control } from '../control.ts';
import { logged } from '../log.ts';
import { agentRoutes, type AgentRequest } from './routes.ts';

const LOOPBACK_PAGES = /^https?:\/\/(localhost|127\.[\d.]+|\[::1\])(:\d+)?$/;

/** The device agent of one station. It keeps its own things, and writes down whatever it is asked. */
export async function createAgent(
  control: Control,
  address: string,
  position: number,
): Promise<FastifyInstance> {
  const agent = fastify({
    forceCloseConnections: true,
    bodyLimit: 30_000_000,
    // The keys of open sales are long.
    routerOptions: { ignoreTrailingSlash: true, maxParamLength: 500 },
  });
  readBodies(agent);
  await agent.register(cors, { origin: LOOPBACK_PAGES, methods: ['GET', 'POST'] });

  const take =
    (handle: (request: AgentRequest) => unknown) =>
    (request: FastifyRequest, reply: FastifyReply): Promise<FastifyReply> => {
      const now = control.world.now();
      const query = new URL(request.url, 'http://agent').searchParams;
      // A query such as `?=1` yields a parameter without a name; it has to go before `logged` is
      // given the query.
      query.delete('');
      const call = { ...logged(request, query, now), station: address };
      control.recordAgentCall(call);
      return answer(reply, call, control.faultsFor(AGENT + call.path), () =>
        handle({
          station: control.station(address),
          now,
          params: request.params as Record<string, string>,
          body: (request.body ?? {}) as Record<string, unknown>,
        }),
      );
    };

  // Positions count from 0 and the visible names from 1: position 0 gives a MAC address ending in
  // `01` and the name `POSTO-1`.
  const ownRoutes = {
    'GET mac_address': () => ({
      mac_address: `02:00:00:00:0a:${String(position + 1).padStart(2, '0')}`,
      ip_address: address,
    }),
    'GET status': () => ({
      computerName: `POSTO-${position + 1}`,
      isWin: false,
      useBranding: true,
      useSync: false,
    }),
  };
  for (const [name, handle] of Object.entries({ ...agentRoutes, ...ownRoutes })) {
    const [method = 'GET', path = ''] = name.split(' ');
    agent.route({ method, url: `/${path}`, handler: take(handle) });
  }
  // Going through `take` gets unknown paths recorded as well, and the refusal is thrown inside the
  // handler, so that `answer` deals with it.
  agent.setNotFoundHandler((request, reply) =>
    take(() => {
      throw new Refusal(501, {
        message: `The simulated agent does not answer ${request.method} ${request.url} yet`,
      });
    })(request, reply),
  );
  return agent;
}
