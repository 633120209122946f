/*
 * Serves the settings script of the till and opens one POST address for each operation of the
 * simulated shell. The browser half in shell.js posts the arguments as a JSON array; the operation
 * runs here and its result goes back as JSON.
 */
import { readFileSync } from 'node:fs';
import type { FastifyInstance } from 'fastify';
import type { BluetoothDevice } from '../../src/app/core/platform/device-shell.ts';
import type { Control } from '../control.ts';
import { shellOf } from './shell.ts';

const textOf = (path: string): string => readFileSync(new URL(path, import.meta.url), 'utf8');

const SUPPORT = {
  email: 'suporte@tessaro.test',
  phone: '+351 210 000 100',
  address: 'Rua do Ensaio 1, 1000-001 Lisboa',
};

const STORES = {
  iosPos: '/apps/pos',
  androidPos: '/apps/pos',
  iosManager: '/apps/manager',
  androidManager: '/apps/manager',
};

/** The program around the till on phones and tablets. Its script comes with the settings of the installation. */
export function serveShell(server: FastifyInstance, control: Control): void {
  // The order matters: the settings must exist before they are extended, and shell.js copies them
  // when it runs. The text is put together once, when the routes are set up.
  const script = [
    textOf('../../public/settings.js'),
    `Object.assign(globalThis.posSettings, ${JSON.stringify({ support: SUPPORT, stores: STORES })});\n`,
    textOf('./shell.js'),
  ].join('');
  server.get('/settings.js', (_request, reply) =>
    reply.type('text/javascript; charset=utf-8').header('cache-control', 'no-cache').send(script),
  );

  for (const [part, operations] of Object.entries(shellOf(control))) {
    for (const [name, operation] of Object.entries(operations)) {
      // Skips plain values such as `packageId`.
      if (typeof operation !== 'function') continue;
      server.post(`/desk/shell/${part}/${name}`, async ({ body }, reply) => {
        const found: BluetoothDevice[] = [];
        // A callback cannot travel over HTTP, so one that collects devices is added as last
        // argument: [5] for a scan becomes [5, found].
        const args = [...(body as unknown[]), (device: BluetoothDevice) => found.push(device)];
        try {
          return await reply.send((await Reflect.apply(operation, null, args)) ?? found);
        } catch (error) {
          // What is wrong with a device is told in a text.
          if (typeof error !== 'string') throw error;
          return reply.code(503).send({ message: error });
        }
      });
    }
  }
}
