import { inject, Injectable } from '@angular/core';
import { Settings } from '../../core/session/settings';
import { SaleSettingsService } from '../sale-settings.service';
import type { KitchenSettings } from './kitchen-settings.model';

/** What the rules of kitchen orders ask of the session, as it is now. */
@Injectable({ providedIn: 'root' })
export class KitchenSettingsService {
  private readonly settings = inject(Settings);
  private readonly saleSettings = inject(SaleSettingsService);

  current(): KitchenSettings {
    const { settings } = this;
    return {
      ...this.saleSettings.current(),
      posUseMenus: settings.posUseMenus,
      posUseOrdersKds: settings.posUseOrdersKds,
      restOrderPrinterTypes: settings.restOrderPrinterTypes,
      getRestPrinter: (zone, section) => settings.getRestPrinter(zone, section),
      activeSalesmanId: settings.activeSalesmanId,
      activeSalesman: settings.activeSalesman,
    };
  }
}
