/*
 * Puts the cloud's routes on the Fastify server. Each request goes through `take`, which separates
 * the companion parameters from the query, records the request and hands the work to `answer` with
 * the faults and pace that apply. For routes in the tables, `serve` then finds the seat behind the
 * token, checks session, salesman and rights, and only then calls the handler. Login and status
 * need no seat, and a wildcard answers the remaining paths under `/v2`.
 */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { answer, Refusal } from '../answer.ts';
import type { Control } from '../control.ts';
import { logged } from '../log.ts';
import type { Call, Routes } from './call.ts';
import { find } from './company.ts';
import { forDevice } from './documents/tickets.ts';
import { denied, refuse } from './refusal.ts';
import { checkRights } from './rights.ts';
import { workRoutes } from './routes.ts';
import { sessionRoutes, signIn } from './session/sign-in.ts';

/** Sent with every request; they say something about the caller and nothing about what is asked. */
const COMPANIONS = ['', 'is_web', 'ACTIVE_SALESMAN'];

function queryOf(request: FastifyRequest): {
  query: URLSearchParams;
  isDevice: boolean;
  salesman: string | null;
} {
  // `request.url` holds only path and query, and `URL` needs a base to parse it; the host given
  // here is not used.
  const query = new URL(request.url, 'http://cloud').searchParams;
  const salesman = query.get('ACTIVE_SALESMAN');
  const isDevice = query.get('is_web') === 'false';
  // Deleted only after the two values above have been read. Handlers and the log then see just
  // what was asked.
  for (const name of COMPANIONS) query.delete(name);
  return { query, isDevice, salesman };
}

/** The till brings a token with each request; a window that it has sent here to fetch a file only has the cookie. */
function tokenOf({ headers: { authorization, cookie = '' } }: FastifyRequest): string {
  // A header takes precedence even when it is malformed: the result is then an empty token,
  // without a look at the cookie.
  const brought = authorization
    ? /^Token (\S+)$/.exec(authorization)
    : /(?:^|;\s*)session=(\w+)/.exec(cookie);
  return brought?.[1] ?? '';
}

/** Whoever is given a token is given a cookie for files, too. */
function giveCookie(reply: FastifyReply, given: unknown): void {
  const { token } = (given ?? {}) as { token?: string };
  // The path confines the cookie to the download, so the browser does not send it with other
  // requests.
  if (token) reply.header('set-cookie', `session=${token}; Path=/v2/download-saft; HttpOnly`);
}

export function serveCloud(server: FastifyInstance, control: Control): void {
  function take(
    request: FastifyRequest,
    reply: FastifyReply,
    handle: (asked: ReturnType<typeof queryOf>) => unknown,
  ): Promise<FastifyReply> {
    const asked = queryOf(request);
    const entry = logged(request, asked.query, control.world.now());
    // Recorded before the handler runs, so a request that ends in a refusal is in the record too.
    control.record(entry);
    const pace = control.pace ? [control.pace.ofCloud(entry)] : [];
    return answer(reply, entry, [...control.faultsFor(entry.path), ...pace], async () => {
      const given = await handle(asked);
      giveCookie(reply, given);
      return given;
    });
  }

  function serve(routes: Routes, needsSession: boolean): void {
    for (const [name, handler] of Object.entries(routes)) {
      const [method = 'GET', path = ''] = name.split(' ');
      server.route({
        method,
        url: `/v2/${path}`,
        handler: (request, reply) =>
          take(request, reply, async ({ query, isDevice, salesman }) => {
            const token = tokenOf(request);
            const { world } = control;
            const seat = world.seat(token);
            // A token without a seat is denied everywhere. The session routes get by with the seat
            // alone, since a session may not be open yet when they are called.
            if (!seat || (needsSession && !world.openSession(seat))) throw denied();
            if (salesman && !find(seat.company, 'salesmen', salesman))
              throw refuse('O vendedor activo não pertence a esta empresa.');
            // The seat is spread first, so the keys after it win if a name occurs twice.
            const call: Call = {
              ...seat,
              world,
              token,
              origin: `${request.protocol}://${request.host}`,
              params: request.params as Record<string, string>,
              query,
              body: (request.body ?? {}) as Record<string, unknown>,
            };
            // Rights are looked up by the route's name, as in `POST rest/zone/:id/clear`, and
            // before the handler can change anything.
            checkRights(name, call, salesman);
            const given = await handler(call);
            return isDevice
              ? forDevice(given, Boolean(seat.terminal.settings.mobile_printer_address))
              : given;
          }),
      });
    }
  }

  // Stands outside `serve` because the caller has no token yet. Through `take` the token in the
  // answer still brings its cookie.
  server.post('/v2/login', (request, reply) =>
    take(request, reply, () => signIn(control.world, (request.body ?? {}) as Record<string, unknown>)),
  );
  serve(sessionRoutes, false);
  serve(workRoutes, true);
  server.get('/api/status', (request, reply) => take(request, reply, () => ({ status: 'ok' })));
  // Fastify prefers a specific route to a wildcard, so this gets only what no other route matches.
  // It answers 501 and names the path without its query.
  server.all('/v2/*', (request, reply) =>
    take(request, reply, () => {
      throw new Refusal(501, {
        errors: `O simulador ainda não responde a ${request.method} ${request.url.split('?')[0]}`,
      });
    }),
  );
}
