import { inject, Injectable } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import { PreferencesService } from '../../core/platform/preferences.service';
import { ProtectedStoreService } from '../../core/platform/protected-store.service';
import { inTime } from '../../core/utils';
import { StationService } from '../../devices/station.service';
import { AGENT_ANSWERS_WITHIN } from '../frame/entry.service';
import { readHistory, withEmail } from './credentials.rules';

const USERNAME = 'default_username';
const PASSWORD = 'default_password';
const HISTORY = 'history_usernames';

export interface Credentials {
  username: string;
  password: string;
}

/** What this device remembers of the operators who signed in on it. */
@Injectable({ providedIn: 'root' })
export class CredentialsService {
  private readonly preferences = inject(PreferencesService);
  private readonly protectedStore = inject(ProtectedStoreService);
  private readonly devices = inject(StationService);
  private readonly platform = inject(PlatformService);

  /** What is known after a moment, and `later` what a slow agent kept, if it says anything at all. */
  async read(): Promise<{ known: Credentials; later: Promise<Credentials | null> }> {
    const asked = this.askAgent();
    const kept = await inTime(asked, AGENT_ANSWERS_WITHIN, null);
    if (kept) return { known: kept, later: Promise.resolve(null) };
    const known = {
      username: await this.preferences.get(USERNAME),
      password: await this.protectedStore.get(PASSWORD),
    };
    return { known, later: asked };
  }

  async save({ username, password }: Credentials): Promise<void> {
    // Nobody waits for an agent to remember.
    if (this.hasAgent) void this.devices.setCredentials(username, password).catch(() => undefined);
    await this.preferences.set(USERNAME, username);
    await this.protectedStore.set(PASSWORD, password);
  }

  async readHistory(): Promise<string[]> {
    return readHistory(await this.preferences.get(HISTORY));
  }

  async addToHistory(email: string): Promise<void> {
    await this.preferences.set(HISTORY, JSON.stringify(withEmail(await this.readHistory(), email)));
  }

  async clear(): Promise<void> {
    await this.preferences.remove(HISTORY);
    await this.save({ username: '', password: '' });
  }

  /** The agent keeps them for every window of the station. */
  private get hasAgent(): boolean {
    return this.platform.isWeb && this.platform.isDesktop;
  }

  private async askAgent(): Promise<Credentials | null> {
    if (!this.hasAgent) return null;
    const kept = await this.devices.getCredentials().catch(() => null);
    return kept?.username ? kept : null;
  }
}
