import { inject, Injectable } from '@angular/core';
import { PlatformService } from '../platform/platform.service';
import { PreferencesService } from '../platform/preferences.service';
import { UserRecordStore } from './user-record.store';

const ACCESS_TOKEN = 'access-token';
const USE_TOKEN = 'use-token';

/** The token of the cloud service: in memory, and kept over restarts. */
@Injectable({ providedIn: 'root' })
export class TokensService {
  private readonly store = inject(UserRecordStore);
  private readonly preferences = inject(PreferencesService);
  private readonly platformService = inject(PlatformService);

  /** The application closes once the login screen stands. */
  quitApplication = false;

  get token(): string {
    return this.store.token();
  }
  set token(token: string) {
    this.store.token.set(token);
  }

  /** Token mode in memory; otherwise a browser works with the session cookie of the cloud service. */
  get use_token(): boolean {
    return this.store.useToken();
  }
  set use_token(useToken: boolean) {
    this.store.useToken.set(useToken);
  }

  /** Brings the stored token and mode back into memory. */
  async restore(): Promise<void> {
    this.use_token = await this.useToken();
    this.token = await this.getToken();
  }

  async getToken(): Promise<string> {
    return (await this.useToken()) ? this.preferences.get(ACCESS_TOKEN) : 'token-from-session';
  }

  setToken(token: string): Promise<void> {
    return this.preferences.set(ACCESS_TOKEN, token);
  }

  removeToken(): Promise<void> {
    this.token = '';
    return this.preferences.remove(ACCESS_TOKEN);
  }

  async useToken(): Promise<boolean> {
    return !this.platformService.isWeb || (await this.preferences.get(USE_TOKEN)) === 'true';
  }

  setUseToken(useToken: boolean): Promise<void> {
    return this.preferences.set(USE_TOKEN, String(useToken));
  }
}
