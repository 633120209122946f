import { inject, Injectable } from '@angular/core';
import { PlatformService } from '../platform/platform.service';
import { PreferencesService } from '../platform/preferences.service';
import { UserRecordStore } from './user-record.store';

const ACCESS_TOKEN = 'access-token';
const USE_TOKEN = 'use-token';

/**
 * The token of the cloud service. It is read once, at the start of the till; from then on the one in memory counts.
 * All tabs of a browser share what is stored: another tab may sign somebody else in meanwhile.
 */
@Injectable({ providedIn: 'root' })
export class TokensService {
  private readonly store = inject(UserRecordStore);
  private readonly preferences = inject(PreferencesService);
  private readonly platformService = inject(PlatformService);
  private restored?: Promise<void>;

  get token(): string {
    return this.store.token();
  }

  /** Token mode; otherwise a browser works with the session cookie of the cloud service. */
  get use_token(): boolean {
    return this.store.useToken();
  }

  /** Brings the stored token and mode back into memory, unless somebody has signed in or out since the start. */
  restore(): Promise<void> {
    return (this.restored ??= this.read());
  }

  async getToken(): Promise<string> {
    await this.restore();
    return this.use_token ? this.token : 'token-from-session';
  }

  setToken(token: string): Promise<void> {
    this.restored ??= Promise.resolve();
    this.store.token.set(token);
    return this.preferences.set(ACCESS_TOKEN, token);
  }

  removeToken(): Promise<void> {
    this.restored ??= Promise.resolve();
    this.store.token.set('');
    return this.preferences.remove(ACCESS_TOKEN);
  }

  async useToken(): Promise<boolean> {
    await this.restore();
    return this.use_token;
  }

  setUseToken(useToken: boolean): Promise<void> {
    this.store.useToken.set(useToken || !this.platformService.isWeb);
    return this.preferences.set(USE_TOKEN, String(useToken));
  }

  private async read(): Promise<void> {
    const [useToken, token] = await Promise.all([
      this.preferences.get(USE_TOKEN),
      this.preferences.get(ACCESS_TOKEN),
    ]);
    this.store.useToken.set(!this.platformService.isWeb || useToken === 'true');
    this.store.token.set(token);
  }
}
