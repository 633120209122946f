import cors from '@fastify/cors';
import fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';
import { answer, Refusal } from '../answer.ts';
import { readBodies } from '../cloud/bodies.ts';
import { AGENT, type Control, type Fault } from '../control.ts';
import { logged } from '../log.ts';
import type { AgentRequest } from './agent-request.ts';
import { agentRoutes } from './routes.ts';
import type { Mood, Station } from './station.ts';

/** Where every till finds the agent of its own computer. */
export const OWN_COMPUTER = '127.0.0.1';

/** They hand out a password or close the till: nobody in the network may ask for them. */
const ON_OWN_COMPUTER = ['/credentials', '/set_credentials', '/quit', '/quit_desktop'];
/** Any page could have these fetched as a picture, and then the browser doesn't say whose page it is. */
const ONLY_FOR_TILLS = [...ON_OWN_COMPUTER, '/pos_init'];
const HOLDS_SECRETS = /^(set_credentials|generate_sha1)$/;

const FAULTS_OF: Partial<Record<Mood, Fault>> = {
  slow: { does: 'delay', path: '', times: 1, ms: 2000 },
  refusing: {
    does: 'refuse',
    path: '',
    times: 1,
    status: 500,
    body: { message: 'Recusado na mesa de ensaio.' },
  },
};

/**
 * The device agents of all stations. Each is reached at its station's address in the network. At the address of the
 * own computer answers the station that the page was opened at: several tills on one computer are several stations.
 * `isTill` tells the application's own pages from others, whose requests are refused.
 */
export async function serveAgents(
  control: Control,
  isTill: (origin: string) => boolean,
): Promise<FastifyInstance> {
  const agents = fastify({
    forceCloseConnections: true,
    bodyLimit: 30_000_000,
    // The keys of open sales are long.
    routerOptions: { ignoreTrailingSlash: true, maxParamLength: 500 },
  });
  readBodies(agents);
  await agents.register(cors, {
    origin: (origin, allow) => allow(null, Boolean(origin && isTill(origin))),
    methods: ['GET', 'POST'],
  });
  agents.addHook('onRequest', async ({ routeOptions, socket, headers: { origin } }, reply) => {
    const path = routeOptions.url ?? '';
    const isForeign = origin ? !isTill(origin) : ONLY_FOR_TILLS.includes(path);
    const isTooFar = ON_OWN_COMPUTER.includes(path) && socket.localAddress !== OWN_COMPUTER;
    if (isForeign || isTooFar) return reply.code(403).send({ message: 'Só o POS deste posto o pode pedir.' });
  });

  const take =
    (handle: (request: AgentRequest) => unknown) =>
    (request: FastifyRequest, reply: FastifyReply): Promise<FastifyReply> | FastifyReply => {
      const station = stationOf(control, request);
      if (station.mood === 'off') {
        reply.hijack();
        request.socket.destroy();
        return reply;
      }
      const now = new Date(control.world.now().getTime() + station.clockShift);
      const query = new URL(request.url, 'http://agent').searchParams;
      query.delete('');
      const call = { ...logged(request, query, now), station: station.name };
      if (HOLDS_SECRETS.test(call.path)) call.body = '•••';
      control.recordAgentCall(call);
      if (station.mood === 'silent') return reply.hijack();

      const fault = FAULTS_OF[station.mood];
      const { printerName } = (request.body ?? {}) as Record<string, unknown>;
      const pace = control.pace?.ofAgent(station.name, call.path, printerName);
      const faults = [...control.faultsFor(AGENT + call.path, call.method), fault, pace].filter(
        (set) => set !== undefined,
      );
      return answer(reply, call, faults, () =>
        handle({
          station,
          now,
          query,
          params: request.params as Record<string, string>,
          body: (request.body ?? {}) as Record<string, unknown>,
        }),
      );
    };

  for (const [name, handle] of Object.entries(agentRoutes)) {
    const [method = 'GET', path = ''] = name.split(' ');
    agents.route({ method, url: `/${path}`, handler: take(handle) });
  }
  agents.setNotFoundHandler((request, reply) =>
    take(() => {
      throw new Refusal(501, {
        message: `The simulated agent does not answer ${request.method} ${request.url} yet`,
      });
    })(request, reply),
  );
  return agents;
}

function stationOf(control: Control, { socket, headers }: FastifyRequest): Station {
  const page = headers.origin ? new URL(headers.origin).hostname : '';
  const asked = socket.localAddress === OWN_COMPUTER ? page : socket.localAddress;
  return control.stations.find(({ address }) => address === asked) ?? control.station();
}
