import { InjectionToken } from '@angular/core';
import type { BrandingPlace } from '../core/enums';

/** What the screensaver asks of the station's devices. It handles no failure: both must answer in any case. */
export interface IdleStation {
  isPosMaster(): Promise<boolean>;
  applyPosBranding(place: BrandingPlace): Promise<void>;
}
export const IDLE_STATION = new InjectionToken<IdleStation | null>('IDLE_STATION', { factory: () => null });

/** Sends the sales that wait, while nobody needs the terminal. */
interface IdleSync {
  readonly canStartSync: boolean;
  syncAllIfMaxSalesExceeded(isIdle: boolean): Promise<unknown>;
}
export const IDLE_SYNC = new InjectionToken<IdleSync | null>('IDLE_SYNC', { factory: () => null });
