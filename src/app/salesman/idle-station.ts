import { InjectionToken } from '@angular/core';
import type { BrandingPlace } from '../core/enums';

/** What the screensaver asks of the station. It handles no failure. */
export interface IdleStation {
  applyPosBranding(place: BrandingPlace): Promise<void>;
}
export const IDLE_STATION = new InjectionToken<IdleStation | null>('IDLE_STATION', { factory: () => null });

/** Sends the sales that wait, while nobody needs the terminal. Does nothing where another station sends them. */
export const IDLE_SYNC = new InjectionToken<() => Promise<void>>('IDLE_SYNC', {
  factory: () => () => Promise.resolve(),
});
