import { readFileSync } from 'node:fs';
import type { FastifyInstance } from 'fastify';
import type { Control } from '../control.ts';

const fileOf = (name: string): string => readFileSync(new URL(name, import.meta.url), 'utf8');
const PAGE = fileOf('./desk.html');
const STYLES = fileOf('./desk.css');

/** Orders that the page may give, with the arguments of the method of the same name. */
const ORDERS = [
  'reset',
  'startWith',
  'change',
  'moveClock',
  'delay',
  'refuse',
  'dropNextAnswer',
  'cut',
  'restore',
] as const;

/** The control interface as a page: what happened so far, and switches for what shall happen next. */
export function serveDesk(server: FastifyInstance, control: Control): void {
  server.get('/desk', (_request, reply) => reply.type('text/html; charset=utf-8').send(PAGE));

  server.get('/desk/desk.css', (_request, reply) => reply.type('text/css; charset=utf-8').send(STYLES));

  server.get<{ Querystring: Record<string, string> }>('/desk/news', ({ query }) => ({
    ...control.state(),
    requests: control.requests().slice(Number(query.requests ?? 0)),
    agentCalls: control.agentCalls().slice(Number(query.agentCalls ?? 0)),
    mails: control
      .outbox()
      .slice(Number(query.mails ?? 0))
      .map(({ attachment, ...mail }) => ({ ...mail, attachment: attachment?.name })),
    totals: {
      requests: control.requests().length,
      agentCalls: control.agentCalls().length,
      mails: control.outbox().length,
    },
  }));

  server.get<{ Params: { position: string } }>('/desk/mails/:position/attachment', ({ params }, reply) => {
    const file = control.outbox()[Number(params.position)]?.attachment;
    if (!file) return reply.code(404).send();
    return reply
      .type('application/octet-stream')
      .header('content-disposition', `attachment; filename*=UTF-8''${encodeURIComponent(file.name)}`)
      .send(file.content);
  });

  for (const order of ORDERS) {
    server.post(`/desk/${order}`, ({ body }, reply) => {
      const give = control[order] as (...args: unknown[]) => void;
      try {
        give.apply(control, Array.isArray(body) ? body : []);
      } catch (error) {
        return reply.code(400).send({ message: (error as Error).message });
      }
      return reply.send(control.state());
    });
  }
}
