import { existsSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import statics from '@fastify/static';
import type { FastifyInstance } from 'fastify';

/** What installers are advised to send, so that every journey runs under it. */
const POLICY = [
  "default-src 'self'",
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' data: blob: http://127.0.0.1:4100",
  "connect-src 'self' http://*:4100 http://127.0.0.1:*",
  "frame-src 'self'",
  "object-src 'none'",
  "base-uri 'self'",
  "form-action 'self'",
  "frame-ancestors 'self'",
].join('; ');

const HASHED = /-[\w-]{8}\.\w+$/;
/** Files, and what the cloud service is asked: where there is none, a page in its place would pass for the answer. */
const NO_PAGE = /^\/api\/|\.\w+$/;

/** The built till: its pages all start from `index.html`, its hashed files never change. */
export async function serveApplication(server: FastifyInstance, build: string): Promise<void> {
  const root = fileURLToPath(new URL(`../dist/${build}`, import.meta.url));
  if (!existsSync(root)) {
    server.setNotFoundHandler((_request, reply) =>
      reply.code(404).type('text/plain; charset=utf-8').send('O POS ainda não foi compilado: npm run build'),
    );
    return;
  }
  await server.register(statics, {
    root,
    cacheControl: false,
    setHeaders: (reply, path) => {
      reply.setHeader(
        'cache-control',
        HASHED.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache',
      );
      reply.setHeader('x-content-type-options', 'nosniff');
      if (path.endsWith('index.html')) reply.setHeader('content-security-policy', POLICY);
    },
  });
  server.setNotFoundHandler((request, reply) => {
    const [address = ''] = request.url.split('?');
    const isPage = /^(GET|HEAD)$/.test(request.method) && !NO_PAGE.test(address);
    return isPage ? reply.sendFile('index.html') : reply.code(404).send();
  });
}
