import { inject } from '@angular/core';
import type { IdleStation } from '../../salesman/idle-station';
import { BrandingService } from '../../devices/branding/branding.service';

/** What the screensaver, which knows no feature, may ask of the station. */
export function idleStation(): IdleStation {
  const branding = inject(BrandingService);
  return {
    applyPosBranding: (place) => branding.applyPosBranding(place),
  };
}
