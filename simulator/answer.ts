import type { OutgoingHttpHeaders } from 'node:http';
import type { FastifyReply } from 'fastify';
import type { Fault } from './control.ts';
import type { LoggedRequest } from './log.ts';

/** An answer other than success: the handler throws it, the server sends it. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly body?: unknown,
  ) {
    super(typeof body === 'string' ? body : JSON.stringify(body));
  }
}

/** A handler gives this where the answer is no JSON. */
export class FileAnswer {
  constructor(
    readonly name: string,
    readonly type: string,
    readonly content: Buffer,
  ) {}
}

/** What the service still needs when the connection breaks under its work. */
const LATE = 8000;
const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** A started answer that never ends: browsers quietly repeat a request that broke off without one. */
function breakOff(reply: FastifyReply): void {
  // A page may read it at all: otherwise the browser speaks of a refused page, not of a broken connection.
  const allowed = reply.getHeaders() as OutgoingHttpHeaders;
  reply.hijack();
  reply.raw.writeHead(200, { ...allowed, 'content-type': 'application/json', 'content-length': 1000 });
  reply.raw.write('{');
  setTimeout(() => reply.raw.destroy(), 5);
}

function send(reply: FastifyReply, status: number, body: unknown): FastifyReply {
  reply.code(status);
  if (body instanceof FileAnswer) {
    const name = encodeURIComponent(body.name);
    reply.header('content-disposition', `inline; filename="${name}"`).type(body.type);
    return reply.send(body.content);
  }
  // A bare text is JSON too.
  return body === undefined
    ? reply.send()
    : reply.type('application/json; charset=utf-8').send(JSON.stringify(body));
}

/** Runs the handler between the faults that are set, and notes what came of it. */
export async function answer(
  reply: FastifyReply,
  entry: LoggedRequest,
  faults: readonly Fault[],
  handle: () => unknown,
): Promise<FastifyReply> {
  for (const fault of faults) if (fault.does === 'delay') await wait(fault.ms);
  const drop = faults.find((fault) => fault.does === 'drop');
  const refusal = faults.find((fault) => fault.does === 'refuse');
  let status = 200;
  let body: unknown;
  try {
    if (refusal) throw new Refusal(refusal.status, refusal.body);
    // A device may still be at the first when the second comes.
    if (faults.some((fault) => fault.does === 'repeat')) void (async () => handle())().catch(() => undefined);
    if (drop?.when === 'late') setTimeout(() => void (async () => handle())().catch(() => undefined), LATE);
    else if (drop?.when !== 'before') body = await handle();
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    status = error.status;
    body = error.body;
  }
  entry.status = drop ? 'dropped' : status;
  if (faults.some((fault) => fault.does === 'silence')) return reply.hijack();
  if (!drop) return send(reply, status, body);
  breakOff(reply);
  return reply;
}
