import { inject, Injectable } from '@angular/core';
import type { Manner } from '../../core/http/manner';
import { PlatformService } from '../../core/platform/platform.service';
import { UniqueIdService } from '../../core/platform/unique-id.service';
import type { StationAddresses } from '../../core/records/agent.model';
import { Settings } from '../../core/session/settings';
import { answerSoFar, delay } from '../../core/utils/browser';
import { AgentRequests } from './agent-requests';
import { isMasterStation, isSameAddress } from './master-station.rules';

/** With an agent that accepts the connection and says nothing, the till goes on as a station that is not the master. */
const DECIDED_WITHIN = 1000;
/** While the browser asks the operator whether the page may reach the agent, no answer comes. */
export const UNTIL_ALLOWED: Manner = { within: 60_000 };
/** Of an agent that has not started yet; each time the till waits twice as long. */
const ASKS_AGAIN_AFTER = 2000;
const ASKS_AT_LEAST_EVERY = 60_000;

/** Knows where the agents are, and whether this station is the one that keeps what the location shares. */
@Injectable({ providedIn: 'root' })
export class MasterStation {
  private readonly platform = inject(PlatformService);
  private readonly requests = inject(AgentRequests);
  private readonly settings = inject(Settings);
  private readonly uniqueId = inject(UniqueIdService);

  /** What this station's own agent says of it; null while it has said nothing. Asked for once. */
  private own: (() => Promise<StationAddresses | null>) | null = null;

  get ownUrl(): string {
    return this.settings.locationPosMasterStationLocalhostWithPort;
  }

  get masterUrl(): string {
    return this.settings.locationPosMasterStationIpWithPort;
  }

  /**
   * Never rejects: a station that does not know is not the master. It may know better later, so ask each time.
   */
  async isPosMaster(): Promise<boolean> {
    return !this.settings.locationPosUseMultiStation || this.isNamedMaster();
  }

  /**
   * The same for whoever asks only once: it waits for an agent that is busy, or starts later than the till. False when
   * the asker has left before that.
   */
  async isPosMasterOnceKnown(left: AbortSignal): Promise<boolean> {
    for (let wait = ASKS_AGAIN_AFTER; !left.aborted; wait = Math.min(2 * wait, ASKS_AT_LEAST_EVERY)) {
      if (await this.isPosMaster()) return !left.aborted;
      const isKnown = !this.platform.isWeb || (await this.own?.());
      if (isKnown) return false;
      await delay(wait);
    }
    return false;
  }

  /** The same as `isPosMaster`, but not true of every station while they work by themselves. */
  async isNamedMaster(): Promise<boolean> {
    if (!this.platform.isWeb) return false;
    const own = await (this.own ??= this.askOwn())();
    if (own === null) return false;
    const { masterAddresses: master } = this;
    // Where it was given another name, that may be the one that the location knows it by.
    return isMasterStation(master, own) || isSameAddress(master.mac, await this.uniqueId.getCustomUniqueID());
  }

  async getAddresses(manner?: Manner): Promise<StationAddresses> {
    const reply = await this.requests.get<{ mac_address?: string; ip_address?: string } | null>(
      `${this.ownUrl}mac_address/?`,
      manner,
    );
    return { mac: reply?.mac_address ?? '', ip: reply?.ip_address ?? '' };
  }

  private get masterAddresses(): StationAddresses {
    return {
      mac: this.settings.locationPosMasterStationMac,
      ip: this.settings.locationPosMasterStationIp,
    };
  }

  private askOwn(): () => Promise<StationAddresses | null> {
    const asked = this.getAddresses(UNTIL_ALLOWED);
    // An agent that starts later than the till is asked again.
    asked.catch(() => (this.own = null));
    return answerSoFar<StationAddresses | null>(asked, DECIDED_WITHIN, null);
  }
}
