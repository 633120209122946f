/*
 * Gathers the settings that decide how a line looks into one computed object, shared through the
 * root injector and built again only when a signal it has read changes.
 */
import { computed, inject, Injectable } from '@angular/core';
import { RendersService } from '../../core/formats/renders.service';
import { Settings } from '../../core/session/settings';
import type { LineSettings } from './line-view.rules';

/** The settings that all rows share: a sale has hundreds of them. */
@Injectable({ providedIn: 'root' })
export class LineSettingsService {
  private readonly settings = inject(Settings);
  private readonly renders = inject(RendersService);

  readonly current = computed<LineSettings>(() => {
    const { settings } = this;
    // Checkout is asked before restaurant; what is neither counts as touch.
    return {
      mode: settings.terminalPosLayoutModeIsCheckout
        ? 'checkout'
        : settings.terminalPosLayoutModeIsRestaurant
          ? 'restaurant'
          : 'touch',
      isPosBillingSystemTables: settings.isPosBillingSystemTables,
      posUseOrders: settings.posUseOrders,
      askLaundryHangerInDetails: settings.askLaundryHangerInDetails,
      hangerDescription: settings.hangerDescription,
      useLongDescription: settings.useLongDescription,
      // The rules take this function out of the object before calling it, so it must not depend on
      // `this` of the caller.
      renderFormat: (value) => this.renders.renderFormat(value),
    };
  });
}
