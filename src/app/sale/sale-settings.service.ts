/*
 * Gathers the session values that the sale rules work with into one plain object, held by a
 * computed signal. `SaleService` and `ClosedOrdersService` fetch it through `current()` and hand
 * it to functions such as `withTotals`, which therefore need no injection of their own.
 */
import { computed, inject, Injectable } from '@angular/core';
import { RendersService } from '../core/formats/renders.service';
import { Settings } from '../core/session/settings';
import type { SaleSettings } from './sale-settings.model';

/** What the rules of a sale ask of the session, as one object that lasts until the user record changes. */
@Injectable({ providedIn: 'root' })
export class SaleSettingsService {
  private readonly settings = inject(Settings);
  private readonly formats = inject(RendersService);

  /**
   * `computed` keeps its last result, so callers get the same object until a signal that was read
   * while building it changes.
   */
  readonly current = computed<SaleSettings>(() => {
    const { settings } = this;
    return {
      posUseOrders: settings.posUseOrders,
      isPosBillingSystemTables: settings.isPosBillingSystemTables,
      posNeverMergeLines: settings.posNeverMergeLines,
      useLaundryOptions: settings.useLaundryOptions,
      askLaundryHangerInDetails: settings.askLaundryHangerInDetails,
      useAutomaticHangerNumeration: settings.useAutomaticHangerNumeration,
      currencyNumDecimals: settings.currencyNumDecimals,
      extraDecimalsDisplay: settings.extraDecimalsDisplay,
      numDecimalsQuantity: settings.numDecimalsQuantity,
      maxValueQuantityPos: settings.maxValueQuantityPos,
      maxValuePricesPos: settings.maxValuePricesPos,
      defaultSalesmanId: settings.defaultSalesmanId,
      defaultSalesman: settings.defaultSalesman,
      salesmen: settings.salesmen,
      defaultPriceLineId: settings.defaultPriceLineId,
      defaultPriceLine: settings.defaultPriceLine,
      priceLines: settings.priceLines,
      finalCustomerId: settings.finalCustomerId,
      terminalPosDocumentId: settings.terminalPosDocumentId,
      terminalDocumentSerieId: settings.terminalDocumentSerieId,
      terminalPosDocumentNature: settings.terminalPosDocumentNature,
      reservationId: settings.reservationId,
      internalConsumptionId: settings.internalConsumptionId,
      // The series is looked up on `settings` at the time of the call, not when the object is
      // built.
      getSerieOfflineByNature: (nature) => settings.getSerieOfflineByNature(nature),
      formats: this.formats,
      // This has to be a function because the object is kept: a plain `Date` would stand still at
      // the moment of building, and `resetSaleDetails` takes its timestamp from here.
      now: () => new Date(),
    };
  });
}
