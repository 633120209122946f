import { setTimeout as wait } from 'node:timers/promises';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import type { Control } from '../control.ts';
import type { Call, Routes } from './call.ts';
import { find } from './company.ts';
import { denied, refuse, Refusal } from './refusal.ts';
import { workRoutes } from './routes.ts';
import { sessionRoutes, signIn } from './sign-in.ts';

/** Sent with every request; they say something about the caller and nothing about what is asked. */
const COMPANIONS = ['', 'is_web', 'ACTIVE_SALESMAN'];

function queryOf(request: FastifyRequest): { query: URLSearchParams; salesman: string | null } {
  const query = new URL(request.url, 'http://cloud').searchParams;
  const salesman = query.get('ACTIVE_SALESMAN');
  for (const name of COMPANIONS) query.delete(name);
  return { query, salesman };
}

const tokenOf = (request: FastifyRequest): string =>
  /^Token (\S+)$/.exec(request.headers.authorization ?? '')?.[1] ??
  /(?:^|;\s*)session=(\w+)/.exec(request.headers.cookie ?? '')?.[1] ??
  '';

/** A started answer that never ends: browsers quietly repeat a request that broke off without one. */
function breakOff(reply: FastifyReply): void {
  reply.hijack();
  reply.raw.writeHead(200, { 'content-type': 'application/json', 'content-length': 1000 });
  reply.raw.write('{');
  setTimeout(() => reply.raw.destroy(), 5);
}

/** What the log keeps of a posted value: no secrets, and of files and pictures only their size. */
function loggable(key: string, value: unknown): unknown {
  if (/password|pin$/.test(key)) return '•••';
  if (typeof value === 'string' && value.startsWith('data:')) return `${value.length} characters`;
  const file = value as { name?: string; content?: unknown } | null;
  return Buffer.isBuffer(file?.content) ? `${file.name}, ${file.content.length} bytes` : value;
}

const loggableBody = (body: unknown): unknown =>
  typeof body !== 'object' || body === null || Array.isArray(body)
    ? body
    : Object.fromEntries(Object.entries(body).map(([key, value]) => [key, loggable(key, value)]));

const grouped = (query: URLSearchParams): Record<string, string | string[]> =>
  Object.fromEntries(
    [...new Set(query.keys())].map((key) => [
      key,
      query.getAll(key).length > 1 ? query.getAll(key) : query.get(key)!,
    ]),
  );

export function serveCloud(server: FastifyInstance, control: Control): void {
  /** Runs the handler between the faults that are set, and notes what came of it. */
  async function answer(
    request: FastifyRequest,
    reply: FastifyReply,
    handle: (query: URLSearchParams, salesman: string | null) => unknown,
  ): Promise<unknown> {
    const path = request.url
      .split('?')[0]!
      .replace(/^\/(v2\/)?/, '')
      .replace(/\/$/, '');
    const { query, salesman } = queryOf(request);
    const entry = {
      at: control.world.now().toISOString(),
      method: request.method,
      path,
      query: grouped(query),
      body: loggableBody(request.body),
      status: 0 as number | 'dropped',
    };
    control.record(entry);

    const faults = control.faultsFor(path);
    for (const fault of faults) if (fault.does === 'delay') await wait(fault.ms);
    const drop = faults.find((fault) => fault.does === 'drop');
    const refusal = faults.find((fault) => fault.does === 'refuse');
    let status = 200;
    let body: unknown;
    try {
      if (refusal) throw new Refusal(refusal.status, refusal.body);
      if (drop?.when !== 'before') body = (await handle(query, salesman)) ?? {};
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      status = error.status;
      body = error.body;
    }
    entry.status = drop ? 'dropped' : status;
    if (!drop) return reply.code(status).send(body);
    breakOff(reply);
    return reply;
  }

  function serve(routes: Routes, needsSession: boolean): void {
    for (const [name, handler] of Object.entries(routes)) {
      const [method = 'GET', path = ''] = name.split(' ');
      server.route({
        method,
        url: `/v2/${path}`,
        handler: (request, reply) =>
          answer(request, reply, (query, salesman) => {
            const token = tokenOf(request);
            const { world } = control;
            const seat = world.seat(token);
            if (!seat || (needsSession && !world.openSession(seat))) throw denied();
            if (salesman && !find(seat.company, 'salesmen', salesman))
              throw refuse('O vendedor activo não pertence a esta empresa.');
            const call: Call = {
              ...seat,
              world,
              token,
              params: request.params as Record<string, string>,
              query,
              body: (request.body ?? {}) as Record<string, unknown>,
            };
            return handler(call);
          }),
      });
    }
  }

  server.post('/v2/login', (request, reply) =>
    answer(request, reply, () => signIn(control.world, (request.body ?? {}) as Record<string, unknown>)),
  );
  serve(sessionRoutes, false);
  serve(workRoutes, true);
  server.get('/api/status', (request, reply) => answer(request, reply, () => ({ status: 'ok' })));
  server.all('/v2/*', (request, reply) =>
    answer(request, reply, () => {
      throw new Refusal(501, {
        errors: `O simulador ainda não responde a ${request.method} ${request.url.split('?')[0]}`,
      });
    }),
  );
}
