import { inject, Injectable } from '@angular/core';
import { agentFailure, isUnanswered } from '../../core/http/failure.rules';
import type { Manner } from '../../core/http/manner';
import { addQuery, type QueryValues } from '../../core/http/query.rules';
import type { AgentStatus } from '../../core/records/agent.model';
import { Settings } from '../../core/session/settings';
import { delay, inTime } from '../../core/utils/browser';
import { AgentRequests } from './agent-requests';
import { MasterStation } from './master-station';

/**
 * Whose agent is asked: that of this `own` computer, that of the `master` station, which keeps what the
 * location shares, or the one that drives the `devices`, in a location of several stations the master's. `named` is the
 * station that the location names as its master, also while all stations work by themselves.
 */
type AgentOf = 'own' | 'master' | 'devices' | 'named';

/** A station that has lost its master must not stand still over it. */
const MASTER_SAYS_SO_WITHIN = 1000;
/** Busy with the work of other stations it may be slower; only after this does a request count as unanswered. */
const BUSY_MASTER_SAYS_SO_WITHIN = 3500;
const NEVER = -Infinity;

/** The device agents of the location; the tables of operations beside this file say what each can be asked. */
@Injectable({ providedIn: 'root' })
export class Agent {
  private readonly requests = inject(AgentRequests);
  private readonly settings = inject(Settings);
  readonly master = inject(MasterStation);
  lastStatus: AgentStatus | null = null;

  /**
   * When the master station was last heard of, when a request to it last failed without an answer, and when one was last
   * given up that it had left unanswered.
   */
  private heardAt = NEVER;
  private failedAt = NEVER;
  private givenUpAt = NEVER;
  private stillThere: Promise<boolean> | null = null;

  /** The agent wants "/?" at the end of the path, also when no query follows. */
  get<T = unknown>(station: AgentOf, path: string, query?: QueryValues, manner?: Manner): Promise<T> {
    return this.ask(station, manner, (url, how) => this.requests.get<T>(addQuery(url + path, query), how));
  }

  /** For the few addresses that go out exactly as they are written. */
  getPlain<T = unknown>(station: AgentOf, path: string): Promise<T> {
    return this.ask(station, undefined, (url, how) => this.requests.get<T>(url + path, how));
  }

  /** What writes gets all its time: given up early, nobody would know whether it was stored. */
  post<T = unknown>(station: AgentOf, path: string, body: unknown = {}, manner?: Manner): Promise<T> {
    return this.ask(station, manner ?? {}, (url, how) => this.requests.post<T>(url + path, body, how));
  }

  /** Whether the last that is known of the master station is an answer of this age (ms) at most. */
  hasMasterAnswered(within: number): boolean {
    return this.heardAt > this.failedAt && performance.now() - this.heardAt < within;
  }

  /** Whether the master station answers soon, be it with a refusal. Never rejects. */
  async isMasterThere(within = MASTER_SAYS_SO_WITHIN): Promise<boolean> {
    return (await this.masterStatus(within)) !== null;
  }

  /** Whether it also says that it keeps the sales of the location. Never rejects. */
  async isMasterReady(within = MASTER_SAYS_SO_WITHIN): Promise<boolean> {
    return (await this.masterStatus(within))?.status === 1;
  }

  /** Null when it keeps silent. */
  private masterStatus(within: number): Promise<{ status?: number } | null> {
    const ask = async () => {
      const url = `${await this.urlOf('master')}pos_status/?`;
      const asked = this.hear(this.requests.get<{ status?: number } | null>(url));
      const reply = await asked.catch((error: unknown) => {
        if (isUnanswered(error)) throw error;
        return null;
      });
      return reply ?? {};
    };
    return inTime(
      ask().catch(() => null),
      within,
      null,
    );
  }

  async urlOf(station: AgentOf): Promise<string> {
    const { ownUrl, masterUrl } = this.master;
    if (station === 'own') return ownUrl;
    if (station === 'named') return masterUrl;
    if (station === 'devices') return this.settings.locationPosUseMultiStation ? masterUrl : ownUrl;
    return (await this.master.isPosMaster()) ? ownUrl : masterUrl;
  }

  /** After one request without an answer, the next ones first ask whether the master station is back: that is quick. */
  private async ask<T>(
    station: AgentOf,
    manner: Manner | undefined,
    send: (url: string, manner?: Manner) => Promise<T>,
  ): Promise<T> {
    const url = await this.urlOf(station);
    if (station !== 'master') return send(url, manner);
    if (this.givenUpAt > this.heardAt && !(await this.isMasterThere())) throw agentFailure(0, null);
    // What has a time limit of its own, such as a printer's work, may keep the agent from answering anybody.
    return this.hear(send(url, manner ?? { isThere: () => this.isMasterStillThere() }));
  }

  /** A refusal is an answer, too. */
  private async hear<T>(asked: Promise<T>): Promise<T> {
    try {
      const reply = await asked;
      this.heardAt = performance.now();
      return reply;
    } catch (error) {
      if (isUnanswered(error)) this.failedAt = performance.now();
      else this.heardAt = performance.now();
      throw error;
    }
  }

  /** One look for all requests that wait. */
  private isMasterStillThere(): Promise<boolean> {
    return (this.stillThere ??= this.waitForSign().finally(() => (this.stillThere = null)));
  }

  /** Whatever it answers is a sign. A busy master station is asked only when none comes: it has to answer that, too. */
  private async waitForSign(): Promise<boolean> {
    const begunAt = performance.now();
    const isHeard = () => this.heardAt > begunAt;
    await delay(MASTER_SAYS_SO_WITHIN);
    const isThere = isHeard() || (await this.isMasterThere(BUSY_MASTER_SAYS_SO_WITHIN)) || isHeard();
    if (!isThere) this.givenUpAt = performance.now();
    return isThere;
  }
}
