import { inject, Injectable } from '@angular/core';
import type { BrandingPlace } from '../../core/enums';
import { Settings } from '../../core/session/settings';
import { StationService } from '../station.service';
import { BRANDED, type PlaceStyle } from './branding.rules';

/** Gives the screens the company's own look. */
@Injectable({ providedIn: 'root' })
export class BrandingService {
  private readonly settings = inject(Settings);
  private readonly devices = inject(StationService);

  /** Without branding, or without its agent, the place keeps its own look. */
  async applyPosBranding(place: BrandingPlace): Promise<void> {
    if (!this.settings.companyCode) return;
    try {
      if (!(await this.devices.getStatus()).useBranding) return;
      const branding = await this.devices.posBrandingGetAll();
      const image = String(branding[`brand_${place}_image`] || '');
      applyStyles(BRANDED[place](branding, image && (await this.devices.posBrandingGetImageUrl(image))));
    } catch {
      // The look is no reason to disturb anybody.
    }
  }
}

function applyStyles(places: readonly PlaceStyle[]): void {
  for (const { selector, styles } of places) {
    for (const element of document.querySelectorAll<HTMLElement>(selector)) {
      for (const [name, value] of Object.entries(styles)) {
        if (value) element.style.setProperty(name, value, 'important');
        // It was the company's, too, and has been taken back since.
        else if (element.style.getPropertyPriority(name)) element.style.removeProperty(name);
      }
    }
  }
}
