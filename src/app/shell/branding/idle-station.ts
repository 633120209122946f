import { inject } from '@angular/core';
import type { IdleStation } from '../../salesman/idle-station';
import { StationService } from '../../devices/station.service';
import { BrandingService } from './branding.service';

/** What the screensaver, which knows no feature, may ask of the station. */
export function idleStation(): IdleStation {
  const devices = inject(StationService);
  const branding = inject(BrandingService);
  return {
    isPosMaster: () => devices.isPosMaster(),
    applyPosBranding: (place) => branding.applyPosBranding(place),
  };
}
