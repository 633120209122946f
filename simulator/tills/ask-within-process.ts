import { request, type IncomingHttpHeaders, type Server } from 'node:http';
import { duplexPair } from 'node:stream';

interface Question {
  method: string;
  headers: Record<string, string>;
  body?: string;
}

interface Reply {
  status: number;
  headers: IncomingHttpHeaders;
  body: Buffer;
}

/** Asks a server of this process without the network, which would take its time. Rejects when the connection breaks. */
export function askWithinProcess(
  server: Server,
  url: URL,
  { method, headers, body = '' }: Question,
): Promise<Reply> {
  return new Promise((resolve, reject) => {
    const [ours, theirs] = duplexPair();
    // A broken connection is broken at both ends, as on a network.
    theirs.once('close', () => ours.destroy());
    ours.once('close', () => theirs.destroy());
    server.emit('connection', Object.assign(theirs, { localAddress: url.hostname }));
    const asked = request(url, {
      method,
      headers: { ...headers, 'content-length': Buffer.byteLength(body) },
      createConnection: () => ours,
    });
    asked.on('error', reject);
    asked.on('response', async (response) => {
      try {
        const parts: Buffer[] = [];
        for await (const part of response) parts.push(part as Buffer);
        resolve({
          status: response.statusCode!,
          headers: response.headers,
          body: Buffer.concat(parts),
        });
      } catch (error) {
        reject(error as Error);
      }
    });
    asked.end(body);
  });
}
