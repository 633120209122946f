/*
 * Answers browser addresses that lie outside the till. Visiting the account pages ends the session
 * that the cookie names and leads to `/login`, while the cloud's own pages are fixed HTML, built
 * once when the routes are registered.
 */
import type { FastifyInstance } from 'fastify';
import type { Control } from '../control.ts';

const SESSION_COOKIE = 'session=; Path=/; Max-Age=0';

const page = (title: string, text: string): string =>
  `<!doctype html><html lang="pt"><title>${title}</title><h1>${title}</h1><p>${text}</p><p><a href="/">Voltar ao POS</a></p>`;

/** Pages outside the till to which it leads: the cloud service's own, and those of its apps. */
export function servePages(server: FastifyInstance, control: Control): void {
  for (const path of ['/accounts/login', '/accounts/logout']) {
    server.get(path, (request, reply) => {
      // The name must stand at the start of the header or after a semicolon, so `xsession=abc` is
      // not taken for `session`. Without a match the token is undefined and only the cookie is
      // cleared.
      const token = /(?:^|;\s*)session=(\w+)/.exec(request.headers.cookie ?? '')?.[1];
      if (token) control.world.revoke(token);
      return reply.header('set-cookie', SESSION_COOKIE).redirect('/login');
    });
  }
  const pages = {
    '/select_company/company_auto_login': page('BackOffice (simulado)', 'Aqui estaria a gestão da empresa.'),
    '/apps/pos': page('Loja de aplicações (simulada)', 'Aqui estaria a nova versão do POS.'),
    '/apps/manager': page('Loja de aplicações (simulada)', 'Aqui estaria o Tessaro Manager.'),
  };
  for (const [path, text] of Object.entries(pages))
    server.get(path, (_request, reply) => reply.type('text/html; charset=utf-8').send(text));
}
