import { InjectionToken } from '@angular/core';
import type { BrandingPlace } from '../../core/enums';

/** What the station does while nobody uses it. Devices and synchronisation provide it; none of it may fail. */
export interface IdleStation {
  isPosMaster(): Promise<boolean>;
  applyPosBranding(place: BrandingPlace): Promise<void>;
  canStartSync(): boolean;
  syncAllIfMaxSalesExceeded(isIdle: boolean): Promise<unknown>;
}

export const IDLE_STATION = new InjectionToken<IdleStation | null>('IDLE_STATION', { factory: () => null });
