// How soon a start ends where somebody can go on.
import { gzipSync } from 'node:zlib';
import type { Browser, Response } from '@playwright/test';
import { inTurn } from './in-turn.ts';
import { newPage, type Shop } from './open-till.ts';
import { openUnwatchedBrowser } from './unwatched-browser.ts';

/** Milliseconds until the home screen can be touched, with a stored token, and the same for the empty page. */
export async function timesToHome({ url, token }: Shop, empty: string): Promise<number[]> {
  const browser = await openUnwatchedBrowser();
  const signedIn = `<script>
    localStorage.setItem('CapacitorStorage.use-token', 'true');
    localStorage.setItem('CapacitorStorage.access-token', '${token}');
  </script>`;
  const times = await inTurn([
    () => browser.timeToTouch(url, 'app-intro-pos .go-on', signedIn),
    () => browser.timeToTouch(empty, 'app-empty button'),
  ]);
  await browser.close();
  return times;
}

/** Kilobytes of JavaScript, compressed, until the sign-in form can be used. What comes later is for other screens. */
export async function scriptsForSignIn(browser: Browser, { url }: Shop): Promise<number> {
  const page = await newPage(browser);
  const loaded: Response[] = [];
  page.on('requestfinished', async (request) => {
    // The page may be gone while the till still fetches what it needs later.
    const response = await request.response().catch(() => null);
    if (response && request.resourceType() === 'script') loaded.push(response);
  });
  await page.goto(`${url}/login`, { waitUntil: 'commit' });
  await page.locator('app-login button[type=submit]').click({ trial: true });
  const bodies = await Promise.all([...loaded].map((response) => response.body()));
  await page.close();
  return bodies.reduce((sum, body) => sum + gzipSync(body).length, 0) / 1000;
}
