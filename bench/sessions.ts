// What is left of a session after its end: memory, timers and requests on the sign-in screen.
import type { Browser, CDPSession, Page } from '@playwright/test';
import { newPage, type Shop } from './open-till.ts';

/** The first sessions fetch and prepare what the later ones use again. */
const FIRST = 3;
const SESSIONS = 10;
/** Milliseconds within which something that repeats itself would show. */
const SETTLED = 1500;

interface Leftovers {
  /** Kilobytes for each session, after the garbage is collected. */
  memory: number;
  /** Elements and listeners that each session adds, and timers and requests on the sign-in screen. */
  things: number;
}

export async function leftoversOfSessions(browser: Browser, { url }: Shop): Promise<Leftovers> {
  const page = await newPage(browser);
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.addInitScript(countTimers);
  await page.goto(`${url}/login`);
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');

  await liveThrough(page, FIRST);
  const before = await measure(page, devtools);
  await liveThrough(page, SESSIONS);
  const after = await measure(page, devtools);
  const eachSession = (what: 'memory' | 'elements' | 'listeners') => (after[what] - before[what]) / SESSIONS;
  return {
    memory: eachSession('memory') / 1000,
    // What one session leaves and the next one takes away again is no growth.
    things:
      Math.floor(Math.max(eachSession('elements'), 0)) +
      Math.floor(Math.max(eachSession('listeners'), 0)) +
      after.timers +
      after.requests,
  };
}

async function liveThrough(page: Page, sessions: number): Promise<void> {
  for (let session = 0; session < sessions; session++) {
    await page.getByLabel('E-mail').fill('demo@tessaro.test');
    await page.getByLabel('Palavra-Passe').fill('demo');
    await page.getByRole('button', { name: 'Iniciar Sessão' }).click();
    await page.locator('app-intro-pos').getByRole('button', { name: 'Sair Da Aplicação' }).click();
    await page.getByRole('button', { name: 'Sair da Aplicação', exact: true }).click();
    await page.getByRole('alertdialog').getByRole('button').last().click();
    await page.getByLabel('E-mail').waitFor();
  }
}

async function measure(page: Page, devtools: CDPSession) {
  let requests = 0;
  const count = () => requests++;
  page.on('request', count);
  await page.waitForTimeout(SETTLED);
  // A notice that fades is over soon; what a session has left behind runs on.
  await page.waitForFunction('!runningTimers.size', null, { timeout: 10_000 }).catch(() => undefined);
  page.off('request', count);
  await devtools.send('HeapProfiler.collectGarbage');
  const { metrics } = await devtools.send('Performance.getMetrics');
  const valueOf = (name: string) => metrics.find((metric) => metric.name === name)!.value;
  return {
    memory: valueOf('JSHeapUsedSize'),
    elements: valueOf('Nodes'),
    listeners: valueOf('JSEventListeners'),
    timers: await page.evaluate<number>('runningTimers.size'),
    requests,
  };
}

/** Runs in the page before its own scripts. */
function countTimers(): void {
  // The browser's notes on every request are no leftovers of the till.
  performance.setResourceTimingBufferSize(0);
  const running = new Set<number>();
  Object.assign(globalThis, { runningTimers: running });
  const { setTimeout, setInterval, clearTimeout } = window;
  window.setTimeout = ((then: TimerHandler, ...rest: unknown[]) => {
    const timer = setTimeout(
      (...values: unknown[]) => {
        running.delete(timer);
        if (typeof then === 'function') then(...values);
      },
      ...(rest as [number]),
    );
    running.add(timer);
    return timer;
  }) as typeof window.setTimeout;
  window.setInterval = ((...rest: Parameters<typeof setInterval>) => {
    const timer = setInterval(...rest);
    running.add(timer);
    return timer;
  }) as typeof window.setInterval;
  window.clearTimeout = window.clearInterval = (timer) => {
    running.delete(timer as number);
    clearTimeout(timer);
  };
}
