import type { Manner } from '../../core/http/manner';
import { addQuery, type QueryValues } from '../../core/http/query.rules';
import type { AgentStatus } from '../../core/records/agent.model';
import type { Settings } from '../../core/session/settings';
import { MasterStation } from './master-station';

/**
 * Whose agent is asked: that of this `own` computer, that of the `master` station, which keeps what the
 * location shares, or the one that drives the `devices`, in a location of several stations the master's.
 */
export type AgentOf = 'own' | 'master' | 'devices';

/** Sends what it is given and gives the reply; it rejects with a `Failure`. */
export interface AgentRequests {
  get<T>(url: string, manner?: Manner): Promise<T>;
  post<T>(url: string, body: unknown, manner?: Manner): Promise<T>;
}

/** Read anew for each request: another company may have taken over. */
export type StationSettings = Pick<
  Settings,
  | 'companyCode'
  | 'locationId'
  | 'locationPosUseMultiStation'
  | 'locationPosMasterStationMac'
  | 'locationPosMasterStationIp'
  | 'locationPosMasterStationIpWithPort'
  | 'locationPosMasterStationLocalhostWithPort'
>;

/** The device agents of the location; the tables of operations beside this file say what each can be asked. */
export class Agent {
  readonly master: MasterStation;
  lastStatus: AgentStatus | null = null;

  constructor(
    private readonly requests: AgentRequests,
    private readonly settings: StationSettings,
    platform: { readonly isWeb: boolean },
  ) {
    this.master = new MasterStation(requests, settings, platform);
  }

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
