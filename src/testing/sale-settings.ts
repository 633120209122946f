/*
 * Holds the settings of a sale as plain values, with number formats that need no signed-in user.
 * Reading and writing share one pair of separators, comma and point, so both follow the same
 * notation.
 */
import { DocumentNature } from '../app/core/enums';
import { formatNumber, readNumber, roundValue, separators } from '../app/core/formats/numbers.rules';
import type { SaleFormats, SaleSettings } from '../app/sale/sale-settings.model';

const PORTUGUESE = separators(',', '.');
/**
 * `roundValue` settles the value first, so `toFixed` only adds the missing zeros: 2.5 with two
 * decimals becomes 2.50 before the separators are put in.
 */
const rounded = (value: unknown, decimals: number) =>
  formatNumber(roundValue(readNumber(value, PORTUGUESE), decimals).toFixed(decimals), PORTUGUESE);

const formats: SaleFormats = {
  getFloat: (value) => readNumber(value, PORTUGUESE),
  renderFormatCurrency: (value, { decimals = 2 } = {}) => `${rounded(value, decimals)} €`,
  renderFormatQuantity: (value) => rounded(value, 3),
  renderFormatDiscounts: (value) => rounded(value, 2),
};

/** A restaurant in Portugal that sends its orders to the kitchen, at noon of 14 March 2025. */
export function saleSettings(change: Partial<SaleSettings> = {}): SaleSettings {
  return {
    posUseOrders: true,
    isPosBillingSystemTables: true,
    posNeverMergeLines: false,
    useLaundryOptions: false,
    askLaundryHangerInDetails: false,
    useAutomaticHangerNumeration: false,
    currencyNumDecimals: 2,
    extraDecimalsDisplay: 0,
    numDecimalsQuantity: 3,
    maxValueQuantityPos: 9999,
    maxValuePricesPos: 9999,
    defaultSalesmanId: 1,
    defaultSalesman: 'Maria',
    salesmen: [{ value: 2, text: 'Rui' }],
    defaultPriceLineId: 1,
    defaultPriceLine: 'Normal',
    priceLines: [{ value: 2, text: 'Esplanada' }],
    finalCustomerId: 1,
    terminalPosDocumentId: 30,
    terminalDocumentSerieId: 300,
    terminalPosDocumentNature: DocumentNature.simplified_invoice,
    reservationId: 71,
    internalConsumptionId: 72,
    getSerieOfflineByNature: () => null,
    formats,
    // The time has no zone, so it is noon on the clock of the machine that runs the test, and each
    // call gives a new Date.
    now: () => new Date('2025-03-14T12:00:00'),
    ...change,
  };
}
