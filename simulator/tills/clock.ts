import { stopTimersInTheDark } from './power-supply.ts';

/** Each test begins then, whenever it runs: far from the hour at which the workday changes and a till's session ends. */
const START = new Date('2026-03-10T12:00:00Z');
/** More turns of the event loop than any request within one process takes. */
const TURNS = 100;
/** Of the till's own time. */
const PATIENCE = 120_000;

const turn = () => new Promise((resolve) => setImmediate(resolve));
const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

const real = { waitFor: vi.waitFor, waitUntil: vi.waitUntil };

/**
 * The clock that tills, simulator and test share. Nobody waits for it: once nothing else can happen, it goes on to the
 * next moment for which somebody waits. So a test takes no longer than its work, and runs the same way on any machine.
 */
export class HurriedClock {
  private stopped = new AbortController();

  start(): void {
    vi.useFakeTimers({
      now: START,
      toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'],
    });
    stopTimersInTheDark();
    Object.assign(vi, { waitFor, waitUntil });
    this.stopped = new AbortController();
    void run(this.stopped.signal);
  }

  stop(): void {
    this.stopped.abort();
    vi.useRealTimers();
    Object.assign(vi, real);
  }
}

async function run(stopped: AbortSignal): Promise<void> {
  while (!stopped.aborted) {
    for (let turns = 0; turns < TURNS; turns++) await turn();
    // A part of the till that comes in a file of its own is read from the disk, which takes real time.
    await vi.dynamicImportSettled();
    if (!stopped.aborted) vi.advanceTimersToNextTimer();
  }
}

async function waitFor<T>(callback: () => T | Promise<T>): Promise<T> {
  for (const end = Date.now() + PATIENCE; ; await pause(20)) {
    try {
      return await callback();
    } catch (error) {
      if (Date.now() > end) throw error;
    }
  }
}

const waitUntil = <T>(callback: () => T | Promise<T>): Promise<T> =>
  waitFor(async () => (await callback()) || Promise.reject(new Error('It has not come')));
