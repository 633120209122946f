/*
 * Builds an agent client whose requests go to the simulator's agents over real HTTP. `ask` does
 * the work for both methods: it redirects the address, sends the request as the chosen page and
 * turns failures into those of the app.
 */
import { agentFailure } from '../../src/app/core/http/failure.rules.ts';
import { Agent, type AgentRequests, type StationSettings } from '../../src/app/devices/agent/agent.ts';
import type { Simulator } from '../simulator.ts';
import { OWN_COMPUTER } from './agents.ts';

/** A till's client of the device agents without the till: it asks the simulated ones over HTTP. */
export function agentsAskedFrom(
  { url, secondUrl, ownAgent, agents }: Simulator,
  page: 'first' | 'second',
  settings: StationSettings,
): Agent {
  const origin = page === 'first' ? url : secondUrl;
  const addresses: Record<string, string> = { [OWN_COMPUTER]: ownAgent, ...agents };

  async function ask<T>(address: string, init: RequestInit = {}): Promise<T> {
    const { hostname, pathname, search } = new URL(address);
    // The host name only serves to look up where that agent really listens; path and query stay as
    // they were.
    const response = await fetch(addresses[hostname] + pathname + search, {
      ...init,
      headers: { origin, 'content-type': 'application/json' },
    }).catch(() => {
      // Status 0 stands for no response at all.
      throw agentFailure(0, null);
    });
    const text = await response.text();
    // An empty body is not JSON and would throw, so it stays empty text.
    const reply = text && JSON.parse(text);
    if (!response.ok) throw agentFailure(response.status, reply);
    return reply;
  }

  const requests: AgentRequests = {
    get: (address) => ask(address),
    post: (address, body) => ask(address, { method: 'POST', body: JSON.stringify(body) }),
  };
  return new Agent(requests, settings, { isWeb: true });
}
