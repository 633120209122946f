import { inject, Injectable } from '@angular/core';
import { HandlersService } from '../../core/events/handlers.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import { UniqueIdService } from '../../core/platform/unique-id.service';
import { AuthService } from '../../core/session/auth.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { DevicesService } from '../../devices/devices.service';

/**
 * Nobody waits longer for the device agent before the till: while the browser asks whether the page may reach it,
 * no answer comes at all.
 */
export const AGENT_ANSWERS_WITHIN = 2000;

/** What sign-in and the choice of a company have in common: a workplace without traces, and the name of this workstation. */
@Injectable({ providedIn: 'root' })
export class EntryService {
  private readonly authService = inject(AuthService);
  private readonly store = inject(UserRecordStore);
  private readonly handlers = inject(HandlersService);
  private readonly loaders = inject(LoadersService);
  private readonly platform = inject(PlatformService);
  private readonly uniqueId = inject(UniqueIdService);
  private readonly devices = inject(DevicesService);

  /** Nothing that the previous company or operator left on the screen may reach the next. */
  async clearWorkplace(): Promise<void> {
    await this.loaders.closeAllOverlays();
    // Not through the salesmen's own service: with its pickers it would make the first load a third larger.
    this.store.activeSalesman.set(null);
    this.handlers.activeSalesmanSubject.next(null);
  }

  /** Under which name the cloud service knows this workstation; empty when nobody can tell. */
  async workstation(): Promise<string> {
    try {
      if (!this.platform.isWeb) return await this.uniqueId.getUniqueID();
      if (await this.uniqueId.hasCustomUniqueID()) return await this.uniqueId.getCustomUniqueID();
      return await this.devices.getMacAddress();
    } catch {
      return '';
    }
  }
}
