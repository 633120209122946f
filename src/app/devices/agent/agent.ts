import { inject, Injectable } from '@angular/core';
import type { Manner } from '../../core/http/manner';
import { addQuery, type QueryValues } from '../../core/http/query.rules';
import type { AgentStatus } from '../../core/records/agent.model';
import { Settings } from '../../core/session/settings';
import { AgentRequests } from './agent-requests';
import { MasterStation } from './master-station';

/**
 * Whose agent is asked: that of this `own` computer, that of the `master` station, which keeps what the
 * location shares, or the one that drives the `devices`, in a location of several stations the master's.
 */
type AgentOf = 'own' | 'master' | 'devices';

/** The device agents of the location; the tables of operations beside this file say what each can be asked. */
@Injectable({ providedIn: 'root' })
export class Agent {
  private readonly requests = inject(AgentRequests);
  private readonly settings = inject(Settings);
  readonly master = inject(MasterStation);
  lastStatus: AgentStatus | null = null;

  /** The agent wants "/?" at the end of the path, also when no query follows. */
  async get<T = unknown>(station: AgentOf, path: string, query?: QueryValues, manner?: Manner): Promise<T> {
    return this.requests.get<T>(addQuery((await this.urlOf(station)) + path, query), manner);
  }

  /** For the few addresses that go out exactly as they are written. */
  async getPlain<T = unknown>(station: AgentOf, path: string): Promise<T> {
    return this.requests.get<T>((await this.urlOf(station)) + path);
  }

  async post<T = unknown>(station: AgentOf, path: string, body: unknown = {}, manner?: Manner): Promise<T> {
    return this.requests.post<T>((await this.urlOf(station)) + path, body, manner);
  }

  async urlOf(station: AgentOf): Promise<string> {
    const { ownUrl, masterUrl } = this.master;
    if (station === 'own') return ownUrl;
    if (station === 'devices') return this.settings.locationPosUseMultiStation ? masterUrl : ownUrl;
    return (await this.master.isPosMaster()) ? ownUrl : masterUrl;
  }
}
