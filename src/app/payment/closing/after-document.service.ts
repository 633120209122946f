import { inject, Injectable } from '@angular/core';
import type { NewDocument } from '../../core/records/document.model';
import type { PrintOptions } from '../../core/records/print-options.model';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { AnalyticsService } from '../../core/utils/analytics.service';
import { DevicesService } from '../../devices/devices.service';
import { paidReceiptPrinter } from '../../sale/printing/print-options.rules';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { LastSaleService } from '../../sale/store/last-sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { SaleRestService } from '../../sale/tables/sale-rest.service';
import { SoldTicketsService } from './sold-tickets.service';

interface Afterwards {
  print: boolean;
  options: PrintOptions;
  opensDrawer: boolean;
}

/** What follows once a sale has become a document. Nothing here can take the document back, so nothing rejects. */
@Injectable({ providedIn: 'root' })
export class AfterDocumentService {
  private readonly analytics = inject(AnalyticsService);
  private readonly settings = inject(Settings);
  private readonly devices = inject(DevicesService);
  private readonly lastSale = inject(LastSaleService);
  private readonly prints = inject(SalePrintsService);
  private readonly rest = inject(SaleRestService);
  private readonly soldTickets = inject(SoldTicketsService);
  private readonly storage = inject(SaleStorageService);

  /**
   * Settles when the stored sales are as the document has left them; paper and drawer take their own time. Without a
   * `reply` the till made the document itself, and prints it.
   */
  async settle(
    sale: PosSale,
    reply: NewDocument | undefined,
    { print, options, opensDrawer }: Afterwards,
  ): Promise<void> {
    // Before anything that takes its time: from here on, a till that is started anew goes on with it.
    const table = sale.is_partial ? this.rest.takePaidPartOffTable(sale) : null;
    if (reply) void this.printPapers(sale, print ? reply : null, options);
    if (this.settings.useTickets && reply?.tickets) void this.soldTickets.hand(sale, reply, options);
    if (opensDrawer) void this.devices.openPrinterCashDrawer();
    this.analytics.sendViewAnalytics('pos/sale/finalize');
    const document = sale.id ? String(sale.id) : sale.doc_key && `$${sale.doc_key}`;
    if (document) await ignored(this.lastSale.setPosLastSale({ document, total: sale._total_amount ?? '' }));
    if (table) return table;
    await this.storage.removeFinalizedPosSale(sale);
    if (this.settings.isPosBillingSystemTables) await ignored(this.rest.deleteSalePartials(sale));
  }

  /** Whoever prints has told the operator what went wrong. */
  private async printPapers(
    sale: PosSale,
    reply: NewDocument | null,
    { print_mode }: PrintOptions,
  ): Promise<void> {
    const options = { ...paidReceiptPrinter(sale, this.settings), noCashDrawer: true };
    const { printTicket } = sale.tpa_ticket ?? {};
    if (printTicket && this.settings.terminalTpaPrintTicket)
      await ignored(this.prints.onSendPrintSale('receipt_printer', printTicket, options));
    if (reply) await ignored(this.prints.onSendPrintSale(print_mode, reply, options));
  }
}

const ignored = (work: Promise<unknown>): Promise<void> =>
  work.then(
    () => undefined,
    () => undefined,
  );
