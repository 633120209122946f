/*
 * Replaces the server's body parsers by two of its own, so that a form reaches the handlers as one
 * object keyed by field name.
 */
import type { FastifyInstance } from 'fastify';

/** JSON (also an empty body) and multipart forms, whose files arrive as `{ name, content }`. */
export function readBodies(server: FastifyInstance): void {
  server.removeAllContentTypeParsers();
  server.addContentTypeParser('application/json', { parseAs: 'string' }, (_request, text, done) => {
    try {
      done(null, text ? JSON.parse(String(text)) : {});
    } catch {
      // Fastify answers with this `statusCode`; without it the error would count as a 500.
      done(Object.assign(new Error('The body is not JSON'), { statusCode: 400 }));
    }
  });
  server.addContentTypeParser(
    'multipart/form-data',
    { parseAs: 'buffer', bodyLimit: 30_000_000 },
    async (request: { headers: Record<string, unknown> }, content: string | Buffer) => {
      // The request's header goes along because it holds the boundary between the parts.
      const form = await new Response(new Uint8Array(Buffer.from(content)), {
        headers: { 'content-type': String(request.headers['content-type']) },
      }).formData();
      const body: Record<string, unknown> = {};
      for (const [name, value] of form) {
        // A name that occurs twice keeps its last value.
        body[name] =
          typeof value === 'string'
            ? value
            : { name: value.name, content: Buffer.from(await value.arrayBuffer()) };
      }
      return body;
    },
  );
}
