/*
 * Sends a sale's total and change to the terminal's customer display. Without a display nothing
 * happens; a digital one gets the sale itself, another kind gets two text lines made by `line`.
 * The device calls are not awaited, so `showTotal` returns before they end.
 */
import { inject, Injectable } from '@angular/core';
import { RendersService } from '../../core/formats/renders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { DevicesService } from '../../devices/devices.service';

/** Shows the customer what he has to pay and gets back. A display that fails never keeps a sale from going on. */
@Injectable({ providedIn: 'root' })
export class TotalDisplayService {
  private readonly settings = inject(Settings);
  private readonly devices = inject(DevicesService);
  private readonly renders = inject(RendersService);

  showTotal(sale: PosSale): void {
    if (!this.settings.terminalHasCustomerDisplay) return;
    if (this.settings.terminalCustomerDisplayIsDigital) {
      void this.devices.displayDigitalLines(sale, { onFinalize: true });
      return;
    }
    void this.devices.displayLines(
      this.line('TOTAL:', sale.total_amount),
      this.line('TROCO:', sale.amount_cash_change),
    );
  }

  /**
   * The label replaces as many leading characters of the right-aligned text as it has itself: in a
   * line of 20, 'TOTAL:' takes 6 and 14 remain. Negative amounts are shown as zero.
   */
  private line(label: string, amount: number): string {
    const decimals = this.settings.currencyNumDecimals;
    const text = this.renders.renderFormatCurrency(Math.max(amount, 0), { decimals });
    return label + this.devices.getDisplayLine(text, 'right').slice(label.length);
  }
}
