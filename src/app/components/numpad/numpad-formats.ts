/*
 * Adapts the renders service and the settings to the plain object that the numpad rules take as a
 * parameter.
 */
import type { RendersService } from '../../core/formats/renders.service';
import type { Settings } from '../../core/session/settings';
import type { NumpadFormats } from './numpad.rules';

export function numpadFormats(renders: RendersService, settings: Settings): NumpadFormats {
  // Both signs are read once, when the object is built; the functions go to the renders service on
  // each call.
  return {
    currencySymbol: settings.currencySymbol,
    decimalSign: renders.decimalSign,
    read: (text) => renders.getFloat(text),
    // A single coffee is "1", not "1,000".
    quantity: (value) => renders.renderFormat(renders.round2Quantity(renders.getFloat(value))),
    currency: (value, decimals) => renders.renderFormatCurrency(value, { decimals }),
    percentage: (value) => renders.renderFormatDiscounts(value),
  };
}
