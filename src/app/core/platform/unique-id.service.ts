/*
 * Yields the text that identifies this device: a custom one from the preferences if one is stored,
 * otherwise one computed from the platform flags.
 */
import { inject, Injectable } from '@angular/core';
import { deviceIdentifier } from './platform.rules';
import { PlatformService } from './platform.service';
import { PreferencesService } from './preferences.service';

const CUSTOM_IDENTIFIER = 'custom_mac_address';

/** The name under which the cloud service knows this device as a workstation. */
@Injectable({ providedIn: 'root' })
export class UniqueIdService {
  private readonly platformService = inject(PlatformService);
  private readonly preferences = inject(PreferencesService);

  async getUniqueID(ignoreCustom = false): Promise<string> {
    // An empty text, which is also what a failing store reads as, falls through to the computed
    // identifier.
    return (!ignoreCustom && (await this.getCustomUniqueID())) || this.getUniqueID2();
  }

  getUniqueID2(): string {
    return deviceIdentifier(this.platformService);
  }

  getCustomUniqueID(): Promise<string> {
    return this.preferences.get(CUSTOM_IDENTIFIER);
  }

  setCustomUniqueID(id: string): Promise<void> {
    return this.preferences.set(CUSTOM_IDENTIFIER, id);
  }

  deleteCustomerUniqueID(): Promise<void> {
    return this.preferences.remove(CUSTOM_IDENTIFIER);
  }

  /**
   * A stored text equal to the computed one, such as `ADDR:WEB:DESKTOP` on a desktop browser, does
   * not count as custom.
   */
  async hasCustomUniqueID(): Promise<boolean> {
    const custom = await this.getCustomUniqueID();
    return custom !== '' && custom !== this.getUniqueID2();
  }
}
