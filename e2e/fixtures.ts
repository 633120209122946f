import { type Browser, test as base, type Page } from '@playwright/test';
import { DateTime } from 'luxon';
import type { Control } from '../simulator/control.ts';
import { type Simulator, startSimulator } from '../simulator/simulator.ts';
import { needNoNetwork } from './own-network.ts';
import { Till } from './till.ts';

/** What journeys about failures cause on purpose; everything else that the page complains of fails its test. */
const EXPECTED = /^Failed to load resource|^(GET|POST) \S+: \d+$/;

interface Fixtures {
  cloud: Control;
  till: Till;
  /** A second terminal, on a computer of its own. */
  colleague: Till;
  /** The kitchen's display, beside it. */
  kitchen: Till;
  /** A waiter's, which finds the master station over the network. */
  tablet: Till;
}

interface WorkerFixtures {
  /** The build that the browser gets: the shops' one, or the one with the showcase of the interface kit. */
  application: 'browser' | 'showcase';
  simulator: Simulator;
}

export const test = base.extend<Fixtures, WorkerFixtures>({
  application: ['browser', { scope: 'worker', option: true }],
  simulator: [
    async ({ application }, use) => {
      const simulator = await startSimulator({ port: 0, agentPort: 0, application });
      await use(simulator);
      await simulator.close();
    },
    { scope: 'worker' },
  ],
  baseURL: async ({ simulator }, use) => use(simulator.url),
  cloud: async ({ simulator }, use) => {
    simulator.control.reset();
    putOffNextWorkday(simulator.control);
    await use(simulator.control);
    base.expect(simulator.control.linesTooWide(), 'printed beyond the paper').toEqual([]);
  },
  page: async ({ page, simulator }, use) => {
    const complaints = await prepare(page, simulator);
    await use(page);
    base.expect(complaints, 'the page complained').toEqual([]);
  },
  till: async ({ page, cloud }, use) => use(new Till(page, cloud)),
  colleague: atSecondStation,
  kitchen: atSecondStation,
  tablet: atSecondStation,
});

/** Journeys run by the real clock: at six, the workday would change and end the till's session under them. */
function putOffNextWorkday({ world }: Control): void {
  for (const { config, timeZone } of world.companies)
    if (DateTime.fromJSDate(world.now(), { zone: timeZone }).hour < 6)
      config.workday_change_time = '12:00:00';
}

async function atSecondStation(
  { browser, simulator, cloud }: { browser: Browser; simulator: Simulator; cloud: Control },
  use: (till: Till) => Promise<void>,
): Promise<void> {
  const context = await browser.newContext({ baseURL: simulator.secondUrl });
  const page = await context.newPage();
  const complaints = await prepare(page, simulator);
  await use(new Till(page, cloud));
  base.expect(complaints, 'the page at the second station complained').toEqual([]);
  await context.close();
}

/** Gives what the page will complain of. */
async function prepare(page: Page, simulator: Simulator): Promise<string[]> {
  await needNoNetwork(page);
  await leadToAgents(page, simulator);
  await readFirst(page);
  await slowDown(page);
  return listenToComplaints(page);
}

/** Tills look for the device agents on port 4100; each worker has agents of its own on other ports. */
async function leadToAgents(page: Page, { ownAgent, agents }: Simulator): Promise<void> {
  for (const [address, agent] of [['127.0.0.1', ownAgent], ...Object.entries(agents)]) {
    await page.route(`http://${address}:4100/**`, (route) =>
      route.continue({ url: route.request().url().replace(`http://${address}:4100`, agent!) }),
    );
  }
}

/**
 * Journeys press sooner than anybody could read what has come up, which the till takes for the second half of a double
 * press. Each press of theirs begins with a move of the mouse, which passes for a turn of its wheel here: whoever
 * scrolls has looked. A double press has one move only.
 */
async function readFirst(page: Page): Promise<void> {
  await page.addInitScript(() =>
    addEventListener('pointermove', () => document.dispatchEvent(new WheelEvent('wheel'))),
  );
}

/** `SLOW=3 npx playwright test`: as on a till whose processor takes three times as long. */
async function slowDown(page: Page): Promise<void> {
  const rate = Number(process.env.SLOW);
  if (!(rate > 1)) return;
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate });
}

function listenToComplaints(page: Page): string[] {
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(error.message));
  page.on('console', (message) => {
    const isComplaint = message.type() === 'error' || /^\[Ionic/.test(message.text());
    if (isComplaint && !EXPECTED.test(message.text())) complaints.push(message.text());
  });
  return complaints;
}

export { expect } from '@playwright/test';
