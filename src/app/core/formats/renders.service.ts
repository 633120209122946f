import { inject, Injectable } from '@angular/core';
import { Settings } from '../session/settings';
import {
  formatNumber,
  readAmount,
  readMoney,
  readNumber,
  roundQuantity,
  roundValue,
  type Separators,
  separators,
} from './numbers.rules';

/** Reads, rounds and writes amounts, quantities and discounts with the company's separators and decimals. */
@Injectable({ providedIn: 'root' })
export class RendersService {
  private readonly settings = inject(Settings);

  private get separators(): Separators {
    return separators(this.settings.decimalSeparator, this.settings.thousandsSeparator);
  }

  get decimalSign(): string {
    return this.separators.decimal;
  }

  private get priceDecimals(): number {
    return Math.max(this.settings.currencyNumDecimalsStk, this.settings.currencyNumDecimals);
  }

  /** The number that somebody typed; with `decimals` its rounded text, with "." as decimal point. */
  getFloat(value: unknown): number;
  getFloat(value: unknown, decimals: number): string;
  getFloat(value: unknown, decimals?: number): number | string {
    const number = readNumber(value, this.separators);
    return decimals === undefined
      ? number
      : decimals > 0
        ? roundValue(number, decimals).toFixed(decimals)
        : String(number);
  }

  getMoney(value: unknown): number {
    return readMoney(value, this.separators, this.settings.currencyNumDecimals);
  }
  /** A unit price may have cents where money has none. */
  getPrice(value: unknown): number {
    return readMoney(value, this.separators, this.priceDecimals);
  }
  /** As the cloud service writes it. With digits and points alone it may be a plain number, whose 1.650 is less than 2. */
  readAmount(text: string): number {
    return /^-?[\d.]+$/.test(text) ? this.getMoney(text) : readAmount(text, this.separators);
  }

  roundValue(value: number, decimals: number): number {
    return roundValue(value, decimals);
  }
  round2Currency(value: number): number {
    return roundValue(value, this.settings.currencyNumDecimals);
  }
  /** With as many decimals as unit prices need. */
  round2Price(value: number): number {
    return roundValue(value, this.priceDecimals);
  }
  round2Quantity(value: number): number {
    return roundQuantity(value, this.settings.numDecimalsQuantity);
  }

  renderFormat(value: number | string): string {
    return formatNumber(value, this.separators);
  }
  /** Without decimals given, as many as unit prices need. */
  renderFormatCurrency(
    value: unknown,
    options: { noSymbol?: boolean; decimals?: number; extraDecimals?: boolean } = {},
  ): string {
    const { extraDecimalsDisplay, currencySymbol } = this.settings;
    const decimals =
      (options.decimals || this.priceDecimals) + (options.extraDecimals ? extraDecimalsDisplay : 0);
    // A tax or a discounted line is worked out unrounded: without this, a currency that has no cents shows ten digits of it.
    const amount = decimals > 0 ? value : roundValue(this.getFloat(value), 0);
    const text = this.render(amount, decimals);
    return options.noSymbol || !currencySymbol ? text : `${text} ${currencySymbol}`;
  }
  renderFormatQuantity(value: unknown, decimals?: number): string {
    return this.render(value, decimals || this.settings.numDecimalsQuantity);
  }
  renderFormatDiscounts(value: unknown, decimals?: number): string {
    return this.render(value, decimals || this.settings.numDecimalsDiscounts);
  }

  /** With 0 decimals the value is shown as it is. */
  private render(value: unknown, decimals: number): string {
    return this.renderFormat(decimals > 0 ? this.getFloat(value, decimals) : this.getFloat(value));
  }
}
