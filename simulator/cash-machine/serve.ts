/*
 * Offers the cash machine over HTTP. Each key of the route table is split into method and path,
 * and one shared handler serves them all: it notes the call in the control, then lets `answer` run
 * the matching machine method between the faults set for that path. The machine and the clock are
 * taken from the control anew at each call.
 */
import cors from '@fastify/cors';
import fastify, { type FastifyInstance, type FastifyRequest } from 'fastify';
import { answer, Refusal } from '../answer.ts';
import { readBodies } from '../cloud/bodies.ts';
import { CASH_MACHINE, type Control } from '../control.ts';
import { logged } from '../log.ts';
import type { CashMachine } from './cash-machine.ts';

interface Request {
  machine: CashMachine;
  now: Date;
  query: URLSearchParams;
  operation: { amount?: unknown; state?: unknown };
}

/** Below the machine's address and `/api/`. */
const ROUTES: Record<string, (request: Request) => unknown> = {
  'GET status': ({ machine }) => machine.status(),
  'GET inventory': ({ machine }) => ({ code: 1, data: machine.inventory() }),
  'POST operation/sale': ({ machine, operation }) => machine.start(Number(operation.amount)),
  'POST operation/dispense': ({ machine, operation, now }) =>
    machine.startDispense(Number(operation.amount), now),
  'GET operation': ({ machine, query }) => machine.read(Number(query.get('operation_id'))),
  'PATCH operation': ({ machine, query, operation, now }) => {
    // 5 is the machine's own number for a cancelled operation. Another state, also the text '5',
    // changes nothing.
    if (operation.state === 5) machine.cancel(Number(query.get('operation_id')), now);
  },
};

/** The cash machine's own interface. Tills of any address may ask, with its user name and password. */
export async function serveCashMachine(control: Control): Promise<FastifyInstance> {
  const server = fastify({ forceCloseConnections: true, routerOptions: { ignoreTrailingSlash: true } });
  readBodies(server);
  await server.register(cors, {
    origin: true,
    methods: ['GET', 'POST', 'PATCH'],
    allowedHeaders: ['Authorization', 'Content-Type'],
  });
  for (const [name, handle] of Object.entries(ROUTES)) {
    const [method = '', path = ''] = name.split(' ');
    server.route({
      method,
      url: `/api/${path}`,
      handler: (request: FastifyRequest, reply) => {
        const { cashMachine: machine, world } = control;
        if (machine.condition === 'off') {
          // Switched off, it breaks the connection before the call is noted; `hijack` keeps
          // Fastify from sending an answer of its own.
          reply.hijack();
          request.socket.destroy();
          return reply;
        }
        const now = world.now();
        const query = new URL(request.url, 'http://machine').searchParams;
        const call = logged(request, query, now);
        // Renamed before `record` and `faultsFor`, so that both go by the same path.
        call.path = call.path.replace(/^api\//, CASH_MACHINE);
        control.record(call);
        return answer(reply, call, control.faultsFor(call.path), () => {
          // Checked inside the callback, where `answer` turns the thrown Refusal into a 401; a
          // fault that refuses comes first.
          if (!machine.knows(request.headers.authorization)) throw new Refusal(401);
          // Without an operation the amount becomes NaN, which `start` refuses.
          const { operation = {} } = (request.body ?? {}) as Partial<Request>;
          return handle({ machine, now, query, operation });
        });
      },
    });
  }
  return server;
}
