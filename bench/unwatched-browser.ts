// A browser that nobody watches. Under a testing tool, each request that a page sends makes the browser parse
// the whole program once more, to say where it came from: a third of the till's start.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, rm } from 'node:fs/promises';
import { createServer, request, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findChromium } from '../scripts/chromium.mjs';
import { within } from './within.ts';

/** Reports when a touch would reach the element. */
const probe = (selector: string): string => `<script>
  (function look() {
    const element = document.querySelector('${selector}');
    const box = element?.getBoundingClientRect();
    const touched = box && document.elementFromPoint(box.x + box.width / 2, box.y + box.height / 2);
    if (touched && element.contains(touched)) fetch('/reached?' + performance.now());
    else requestAnimationFrame(look);
  })();
</script>`;

async function htmlOf(answer: IncomingMessage): Promise<string> {
  const parts: Buffer[] = [];
  for await (const part of answer) parts.push(part as Buffer);
  return Buffer.concat(parts).toString();
}

interface UnwatchedBrowser {
  /** Milliseconds from the start of a navigation until a touch reaches the element; `html` stands before the page's own. */
  timeToTouch(site: string, selector: string, html?: string): Promise<number>;
  close(): Promise<void>;
}

export async function openUnwatchedBrowser(): Promise<UnwatchedBrowser> {
  const profile = await mkdtemp(join(tmpdir(), 'bench-'));
  const isRoot = process.getuid?.() === 0;
  const flags = ['--headless', '--disable-background-networking', '--no-first-run', '--window-size=1280,800'];
  const browser = spawn(
    findChromium()!,
    [
      ...flags,
      ...(isRoot ? ['--no-sandbox'] : []),
      '--remote-debugging-port=0',
      `--user-data-dir=${profile}`,
    ],
    { stdio: ['ignore', 'ignore', 'pipe'], detached: process.platform !== 'win32' },
  );
  // What we started may be a script that started the browser: only their group holds both.
  const end = () => {
    try {
      process.kill(-browser.pid!);
    } catch {
      browser.kill();
    }
  };
  // A measurement that failed leaves no browser behind.
  process.once('exit', end);
  let said = '';
  while (!/ws:\/\/([^/]+)/.test(said)) {
    said += String((await within('the browser to start', once(browser.stderr, 'data')))[0]);
  }
  const tabs = `http://${/ws:\/\/([^/]+)/.exec(said)![1]}/json`;

  let site = '';
  let injected = '';
  let reached: (time: number) => void = () => undefined;
  // Stands before the measured site and puts the probe into its page.
  const front = createServer((asked: IncomingMessage, reply: ServerResponse) => {
    const path = asked.url ?? '/';
    if (path.startsWith('/reached?')) {
      reached(Number(path.split('?')[1]));
      return void reply.end();
    }
    const address = new URL(path, site);
    const onward = request(address, {
      method: asked.method,
      headers: { ...asked.headers, host: address.host },
    });
    onward.on('response', async (answer: IncomingMessage) => {
      // The page's own policy would keep the probe from running.
      const { 'content-length': _length, 'content-security-policy': _policy, ...headers } = answer.headers;
      reply.writeHead(answer.statusCode ?? 500, headers);
      if (!headers['content-type']?.startsWith('text/html')) return void answer.pipe(reply);
      reply.end((await htmlOf(answer)).replace('<head>', `<head>${injected}`));
    });
    asked.pipe(onward);
  });
  await once(front.listen(0, '127.0.0.1'), 'listening');
  const address = `http://127.0.0.1:${(front.address() as AddressInfo).port}/`;

  return {
    async timeToTouch(measured, selector, html = '') {
      site = measured;
      injected = html + probe(selector);
      const time = new Promise<number>((resolve) => (reached = resolve));
      const opened = await fetch(`${tabs}/new?${encodeURIComponent(address)}`, {
        method: 'PUT',
        signal: AbortSignal.timeout(60_000),
      });
      const { id } = (await opened.json()) as { id: string };
      const result = await within(`a touch of ${selector} on ${measured}`, time);
      await fetch(`${tabs}/close/${id}`, { signal: AbortSignal.timeout(60_000) });
      return result;
    },
    async close() {
      front.close();
      process.off('exit', end);
      end();
      // Not before the last process of the group has let go of it.
      await within('the browser to end', once(browser, 'close'));
      await rm(profile, { recursive: true, force: true, maxRetries: 5 });
    },
  };
}
