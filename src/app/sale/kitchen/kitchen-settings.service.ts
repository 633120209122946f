import { inject, Injectable } from '@angular/core';
import { AuthService } from '../../core/session/auth.service';
import { SaleSettingsService } from '../sale-settings.service';
import type { KitchenSettings } from './kitchen-settings.model';

/** What the rules of kitchen orders ask of the session, as it is now. */
@Injectable({ providedIn: 'root' })
export class KitchenSettingsService {
  private readonly auth = inject(AuthService);
  private readonly saleSettings = inject(SaleSettingsService);

  current(): KitchenSettings {
    const { auth } = this;
    return {
      ...this.saleSettings.current(),
      posUseMenus: auth.posUseMenus,
      posUseOrdersKds: auth.posUseOrdersKds,
      restOrderPrinterTypes: auth.restOrderPrinterTypes,
      getRestPrinter: (zone, section) => auth.getRestPrinter(zone, section),
      activeSalesmanId: auth.activeSalesmanId,
      activeSalesman: auth.activeSalesman,
    };
  }
}
