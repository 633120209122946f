import { inject } from '@angular/core';
import type { IdleStation } from '../../components/salesman/idle-station';
import { DevicesService } from '../../devices/devices.service';
import { BrandingService } from './branding.service';

/** What the screensaver, which knows no feature, may ask of the station. */
export function idleStation(): IdleStation {
  const devices = inject(DevicesService);
  const branding = inject(BrandingService);
  return {
    isPosMaster: () => devices.isPosMaster(),
    applyPosBranding: (place) => branding.applyPosBranding(place),
  };
}
