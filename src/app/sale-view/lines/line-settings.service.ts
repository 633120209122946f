import { computed, inject, Injectable } from '@angular/core';
import { RendersService } from '../../core/formats/renders.service';
import { AuthService } from '../../core/session/auth.service';
import type { LineSettings } from './line-view.rules';

/** The settings that all rows share: a sale has hundreds of them. */
@Injectable({ providedIn: 'root' })
export class LineSettingsService {
  private readonly auth = inject(AuthService);
  private readonly renders = inject(RendersService);

  readonly current = computed<LineSettings>(() => {
    const { auth } = this;
    return {
      mode: auth.terminalPosLayoutModeIsCheckout
        ? 'checkout'
        : auth.terminalPosLayoutModeIsRestaurant
          ? 'restaurant'
          : 'touch',
      isPosBillingSystemTables: auth.isPosBillingSystemTables,
      posUseOrders: auth.posUseOrders,
      askLaundryHangerInDetails: auth.askLaundryHangerInDetails,
      hangerDescription: auth.hangerDescription,
      useLongDescription: auth.useLongDescription,
      renderFormat: (value) => this.renders.renderFormat(value),
    };
  });
}
