import { inject, Injectable } from '@angular/core';
import type { Manner } from '../../core/http/manner';
import type { QueryValues } from '../../core/http/query.rules';
import { AuthService } from '../../core/session/auth.service';
import { AgentRequests } from './agent-requests';
import { MasterStation } from './master-station';

/**
 * Whose agent is asked: that of this `own` computer, that of the `master` station, which keeps what the
 * location shares, or the one that drives the `devices`, in a location of several stations the master's.
 */
export type AgentOf = 'own' | 'master' | 'devices';

/** The device agents of the location; the tables of operations beside this file say what each can be asked. */
@Injectable({ providedIn: 'root' })
export class Agent {
  private readonly authService = inject(AuthService);
  private readonly master = inject(MasterStation);
  private readonly requests = inject(AgentRequests);

  async get<T = unknown>(station: AgentOf, path: string, query?: QueryValues, manner?: Manner): Promise<T> {
    return this.requests.getRequest<T>((await this.urlOf(station)) + path, query, manner);
  }

  async post<T = unknown>(station: AgentOf, path: string, body?: unknown, manner?: Manner): Promise<T> {
    return this.requests.postRequest<T>((await this.urlOf(station)) + path, body, manner);
  }

  getDevicesUrl(forceLocal = false): string {
    const isOwn = forceLocal || !this.authService.locationPosUseMultiStation;
    return isOwn ? this.master.ownUrl : this.master.masterUrl;
  }

  async getPosMasterIp(): Promise<string> {
    return (await this.master.isPosMaster()) ? this.master.ownUrl : this.master.masterUrl;
  }

  private async urlOf(station: AgentOf): Promise<string> {
    return station === 'master' ? this.getPosMasterIp() : this.getDevicesUrl(station === 'own');
  }
}
