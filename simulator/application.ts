import { existsSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import statics from '@fastify/static';
import type { FastifyInstance } from 'fastify';

const HASHED = /-[\w-]{8}\.\w+$/;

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
    },
  });
  server.setNotFoundHandler((request, reply) => {
    const isPage = request.method === 'GET' && request.headers.accept?.includes('text/html');
    return isPage ? reply.sendFile('index.html') : reply.code(404).send();
  });
}
