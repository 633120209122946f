import { HttpClient } from '@angular/common/http';
import { inject, InjectionToken } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { inManner, type Manner } from '../../core/http/manner';
import { PlatformService } from '../../core/platform/platform.service';
import { AuthService } from '../../core/session/auth.service';
import { Agent, type AgentRequests } from './agent';

/** An agent stands on the shop's own network: it answers soon or, switched off or asleep, not at all. */
const ANSWERS_WITHIN = 10_000;

/**
 * Callers say themselves what a silent agent means to the operator, so every request is quiet. Bodies may hold
 * passwords and keys: nothing here logs them.
 */
function agentRequests(): AgentRequests {
  const http = inject(HttpClient);
  const asked = (manner?: Manner) => inManner({ quiet: true, within: ANSWERS_WITHIN, ...manner });
  return {
    get: <T>(url: string, manner?: Manner) => firstValueFrom(http.get<T>(url, asked(manner))),
    post: <T>(url: string, body: unknown, manner?: Manner) =>
      firstValueFrom(http.post<T>(url, body, asked(manner))),
  };
}

export const AGENT = new InjectionToken<Agent>('AGENT', {
  factory: () => new Agent(agentRequests(), inject(AuthService), inject(PlatformService)),
});
