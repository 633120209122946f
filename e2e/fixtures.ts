import { test as base, type Page } from '@playwright/test';
import type { Control } from '../simulator/control.ts';
import { type Simulator, startSimulator } from '../simulator/simulator.ts';
import { Till } from './till.ts';

/** What journeys about failures cause on purpose; everything else that the page complains of fails its test. */
const EXPECTED = /^Failed to load resource|^(GET|POST) \S+: \d+$/;

interface Fixtures {
  cloud: Control;
  till: Till;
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
    await use(simulator.control);
  },
  page: async ({ page, simulator }, use) => {
    // The till knows one address for its station's agent; each worker has an agent of its own.
    const agent = 'http://127.0.0.1:4100';
    await page.route(`${agent}/**`, (route) =>
      route.continue({ url: route.request().url().replace(agent, simulator.agents[0]!) }),
    );
    const complaints = listenToComplaints(page);
    await use(page);
    base.expect(complaints, 'the page complained').toEqual([]);
  },
  till: async ({ page, cloud }, use) => use(new Till(page, cloud)),
});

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
