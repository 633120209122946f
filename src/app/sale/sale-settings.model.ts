import type { DocumentNature } from '../core/enums';
import type { OfflineSeries } from '../core/records/offline.model';
import type { PriceLine } from '../core/records/price-line.model';
import type { SalesmanEntry } from '../core/records/salesman.model';

/**
 * What the rules of a sale ask of the company and the terminal, under the names that `Settings` gives them.
 * `SaleSettingsService.current()` holds it. Hand that very object on: lines that were totalled with it are not
 * worked out again.
 */
export interface SaleSettings {
  /** Lines go to the kitchen. */
  readonly posUseOrders: boolean;
  readonly isPosBillingSystemTables: boolean;
  readonly posNeverMergeLines: boolean;
  readonly useLaundryOptions: boolean;
  readonly askLaundryHangerInDetails: boolean;
  readonly useAutomaticHangerNumeration: boolean;

  /** 0 leaves amounts unrounded. */
  readonly currencyNumDecimals: number;
  readonly extraDecimalsDisplay: number;
  readonly numDecimalsQuantity: number;
  readonly maxValueQuantityPos: number;
  readonly maxValuePricesPos: number;

  readonly defaultSalesmanId: number | null;
  readonly defaultSalesman: string;
  readonly salesmen: readonly SalesmanEntry[];
  readonly defaultPriceLineId: number | null;
  readonly defaultPriceLine: string;
  readonly priceLines: readonly PriceLine[];
  readonly finalCustomerId: number;

  readonly terminalPosDocumentId: number | null;
  readonly terminalDocumentSerieId: number | null;
  readonly terminalPosDocumentNature: DocumentNature | null;
  readonly reservationId: number | null;
  readonly internalConsumptionId: number | null;
  readonly getSerieOfflineByNature: (nature: DocumentNature) => OfflineSeries | null;

  /** Reads and writes numbers as the company does. */
  readonly formats: SaleFormats;
  readonly now: () => Date;
}

export interface SaleFormats {
  getFloat(value: unknown): number;
  renderFormatCurrency(value: unknown, options?: { decimals?: number }): string;
  renderFormatQuantity(value: unknown): string;
  renderFormatDiscounts(value: unknown): string;
}
