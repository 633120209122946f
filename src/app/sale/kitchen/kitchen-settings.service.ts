/*
 * Gathers plain objects for the kitchen rules out of the session, the sale settings and the clock,
 * so that the rules can take them as arguments. Both methods read their values when called, so a
 * result should be asked for again once the salesman or the terminal's settings may have changed.
 */
import { inject, Injectable } from '@angular/core';
import { DatesService } from '../../core/formats/dates.service';
import { Settings } from '../../core/session/settings';
import { SaleSettingsService } from '../sale-settings.service';
import type { KitchenSettings } from './kitchen-settings.model';
import type { PrintSettings } from './print-jobs.rules';

/** What the rules of kitchen orders ask of the session, as it is now. */
@Injectable({ providedIn: 'root' })
export class KitchenSettingsService {
  private readonly dates = inject(DatesService);
  private readonly settings = inject(Settings);
  private readonly saleSettings = inject(SaleSettingsService);

  current(): KitchenSettings {
    const { settings } = this;
    // The sale settings are spread first, so a field named below wins if both have it.
    return {
      ...this.saleSettings.current(),
      posUseMenus: settings.posUseMenus,
      posUseOrdersKds: settings.posUseOrdersKds,
      restOrderPrinterTypes: settings.restOrderPrinterTypes,
      // The arrow keeps settings as the receiver, and looks the printer up at the time of the
      // call.
      getRestPrinter: (zone, section) => settings.getRestPrinter(zone, section),
      activeSalesmanId: settings.activeSalesmanId,
      activeSalesman: settings.activeSalesman,
    };
  }

  /** The same for tickets that are printed now. */
  forPrinting(): PrintSettings {
    const { settings } = this;
    return {
      getRestPrinter: (zone, section) => settings.getRestPrinter(zone, section),
      terminalPosLayoutOrdersPrintOption: settings.terminalPosLayoutOrdersPrintOption,
      terminalPosLayoutOrdersPrinterTypesCodes: settings.terminalPosLayoutOrdersPrinterTypesCodes,
      posUseOrderNumbers: settings.posUseOrderNumbers,
      now: this.dates.getLocalDateTimeStr(),
    };
  }
}
