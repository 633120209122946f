/*
 * Turns an offline document into receipt text for the receipt printer, or into markup for a
 * preview. Both paths settle on a layout first, take that layout's template rows from the
 * settings, and bundle document, settings, paper and number formats into one `Receipt` for
 * `receiptText` to fill in. The service holds no state of its own, so settings are read afresh on
 * each call.
 */
import { inject, Injectable } from '@angular/core';
import { RendersService } from '../../core/formats/renders.service';
import type { TellFailure } from '../../core/overlays/loaders.service';
import type { OfflineDocument } from '../../core/records/offline-document.model';
import type { PrintOptions } from '../../core/records/print-options.model';
import { Settings } from '../../core/session/settings';
import { copyLabels, paidReceiptPrinter } from '../../sale/printing/print-options.rules';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import type { Receipt } from './receipt-data.rules';
import { previewRows, receiptText, toHtml } from './receipt.rules';

/** Receipts of offline documents. The cloud service has left its templates with the user record. */
@Injectable({ providedIn: 'root' })
export class OfflineReceiptsService {
  private readonly settings = inject(Settings);
  private readonly prints = inject(SalePrintsService);
  private readonly renders = inject(RendersService);

  /** Prints as many copies as `options` ask for; the cash drawer stays closed. */
  async printSaleOffline(
    document: OfflineDocument,
    options = this.prints.getPrintData(),
    tell?: TellFailure,
  ): Promise<void> {
    const receipt = this.receiptOf(document, options);
    // Each label yields one whole receipt; the texts are then joined and sent as a single job.
    const copies = copyLabels(options, this.settings.printPosPrintData).map((label) =>
      receiptText(receipt, this.templateOf(options), label),
    );
    // `noCashDrawer` and `tell` come after the spread, so they win over whatever the chosen
    // printer brings along.
    const printer = { ...paidReceiptPrinter(document, this.settings), noCashDrawer: true, tell };
    await this.prints.onSendPrintSale('receipt_printer', copies.join(''), printer);
    // Without ESC/POS, `plainLine` leaves out rows that hold `$qr_code` or `$at_cud`, so the codes
    // follow here as a second job, after the receipt text.
    if (receipt.paper.isEscPos || !document.qr_code_str) return;
    const codes = [
      { command: 'alignCenter' },
      { command: 'println', args: `ATCUD: ${document.at_cud}` },
      { command: 'printQR', args: document.qr_code_str, args2: { scale: 4.5 } },
      { command: 'printImage', args: 'qr_output.png' },
      { command: 'alignLeft' },
      { command: 'cut' },
    ];
    await this.prints.onSendPrintSale('receipt_printer', codes, { ...printer, raw: true });
  }

  /** The receipt as markup for the screen. */
  previewSaleOffline(document: OfflineDocument, options = this.prints.getPrintData()): string {
    // Only the first label is shown, so one copy is enough whatever the options ask for.
    const [label = ''] = copyLabels({ ...options, print_copies: 1 }, this.settings.printPosPrintData);
    return toHtml(
      receiptText(this.receiptOf(document, options), previewRows(this.templateOf(options)), label),
    );
  }

  /**
   * No template for the layout gives no rows rather than an error.
   */
  private templateOf(options: PrintOptions) {
    return this.settings.offlineInfo.print_info?.[this.layoutOf(options)] ?? [];
  }

  /** The cloud service alone can make whole pages: a terminal for those gets tickets too. */
  private layoutOf({ layout = 0 }: PrintOptions): number {
    const { offlineInfo, printPosPrintData } = this.settings;
    // With a template for layout 1 only and a ticket default of 1, asking for 3 gives 1; without a
    // default it stays 3.
    return offlineInfo.print_info?.[layout] ? layout : (printPosPrintData.layout_ticket_default ?? layout);
  }

  private receiptOf(document: OfflineDocument, options: PrintOptions): Receipt {
    const { settings } = this;
    const layout = this.layoutOf(options);
    // Measured on the same printer that `printSaleOffline` sends to, so that lines fit its paper.
    const { columns, isEscPos } = this.prints.paperOf(paidReceiptPrinter(document, settings));
    return {
      document,
      settings,
      paper: {
        columns: columns || 48,
        isEscPos,
        qrCode: {
          isSibsTablet: settings.isSibsTablet,
          hasMobilePrinter: settings.terminalPosTerminalHasMobilePrinter,
        },
      },
      layout: settings.getLayoutOfflineById(layout),
      layoutId: layout,
      // The default covers `undefined` only; `null` goes on to the formatter.
      amount: (value = 0) =>
        this.renders.renderFormatCurrency(value, { noSymbol: true, decimals: settings.currencyNumDecimals }),
      number: (value = 0) => this.renders.renderFormat(value),
    };
  }
}
