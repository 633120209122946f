import { inject, Injectable } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import { PreferencesService } from '../../core/platform/preferences.service';
import { ProtectedStoreService } from '../../core/platform/protected-store.service';
import { inTime } from '../../core/utils';
import { DevicesService } from '../../devices/devices.service';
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
  private readonly devices = inject(DevicesService);
  private readonly platform = inject(PlatformService);

  async read(): Promise<Credentials> {
    const kept = await this.askAgent(() => this.devices.getCredentials());
    if (kept?.username) return kept;
    return {
      username: await this.preferences.get(USERNAME),
      password: await this.protectedStore.get(PASSWORD),
    };
  }

  async save({ username, password }: Credentials): Promise<void> {
    await this.askAgent(() => this.devices.setCredentials(username, password));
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

  /** The desktop shell's agent keeps them for every window of the station. */
  private async askAgent<T>(ask: () => Promise<T>): Promise<T | null> {
    if (!this.platform.isWeb || !this.platform.isDesktop) return null;
    return inTime<T | null>(
      ask().catch(() => null),
      AGENT_ANSWERS_WITHIN,
      null,
    );
  }
}
