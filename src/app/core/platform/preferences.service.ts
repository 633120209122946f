import { Injectable } from '@angular/core';
import { Preferences } from './preferences';

/** The device's small key-value store. A store that fails reads as empty and forgets what it is given. */
@Injectable({ providedIn: 'root' })
export class PreferencesService {
  async get(key: string): Promise<string> {
    const stored = await Preferences.get({ key }).catch(() => null);
    return stored?.value ?? '';
  }

  async set(key: string, value: string): Promise<void> {
    await Preferences.set({ key, value }).catch(() => undefined);
  }

  async remove(key: string): Promise<void> {
    await Preferences.remove({ key }).catch(() => undefined);
  }
}
