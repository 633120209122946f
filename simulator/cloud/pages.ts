import type { FastifyInstance } from 'fastify';
import type { Control } from '../control.ts';

const SESSION_COOKIE = 'session=; Path=/; Max-Age=0';

/** The cloud service's own pages, to which a browser without a token is sent. */
export function servePages(server: FastifyInstance, control: Control): void {
  for (const path of ['/accounts/login', '/accounts/logout']) {
    server.get(path, (request, reply) => {
      const token = /(?:^|;\s*)session=(\w+)/.exec(request.headers.cookie ?? '')?.[1];
      if (token) control.world.revoke(token);
      return reply.header('set-cookie', SESSION_COOKIE).redirect('/login');
    });
  }
  server.get('/select_company/company_auto_login', (_request, reply) =>
    reply
      .type('text/html; charset=utf-8')
      .send(
        '<!doctype html><html lang="pt"><title>BackOffice (simulado)</title><h1>BackOffice (simulado)</h1><p>Aqui estaria a gestão da empresa.</p><p><a href="/">Voltar ao POS</a></p>',
      ),
  );
}
