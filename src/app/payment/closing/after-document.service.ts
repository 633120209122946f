import { inject, Injectable } from '@angular/core';
import { SaleDocumentKind } from '../../core/enums';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { NewDocument } from '../../core/records/document.model';
import type { PrintOptions } from '../../core/records/print-options.model';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { AnalyticsService } from '../../core/utils/analytics.service';
import { paidReceiptPrinter } from '../../sale/printing/print-options.rules';
import { SalePrintsService } from '../../sale/printing/sale-prints.service';
import { LastSaleService } from '../../sale/store/last-sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { SaleRestService } from '../../sale/tables/sale-rest.service';
import { DrawerService } from './drawer.service';
import { EarlierDocumentService } from './earlier-document.service';
import { notPrinted } from './failure-texts.rules';
import { SoldTicketsService } from './sold-tickets.service';

interface MadeByCloud {
  /** `found`: it was made at an earlier attempt, and what to print has to be asked for. */
  is: 'new' | 'found';
  sale: PosSale;
  reply: NewDocument;
}

/** A sale with its document. `seen`: only by the operator, who has to print it. `own`: the till has made and printed it. */
export type Issued = MadeByCloud | { is: 'seen' | 'own'; sale: PosSale };

interface Printing {
  print: boolean;
  options: PrintOptions;
}

/** What follows once a sale has become a document. Nothing here can take the document back, so nothing rejects. */
@Injectable({ providedIn: 'root' })
export class AfterDocumentService {
  private readonly analytics = inject(AnalyticsService);
  private readonly settings = inject(Settings);
  private readonly drawer = inject(DrawerService);
  private readonly earlier = inject(EarlierDocumentService);
  private readonly lastSale = inject(LastSaleService);
  private readonly loaders = inject(LoadersService);
  private readonly prints = inject(SalePrintsService);
  private readonly rest = inject(SaleRestService);
  private readonly soldTickets = inject(SoldTicketsService);
  private readonly storage = inject(SaleStorageService);

  /** Settles when the stored sales are as the document has left them; paper and drawer take their own time. */
  async settle(issued: Issued, { print, options }: Printing): Promise<void> {
    const { sale } = issued;
    // Before anything that takes its time: from here on, a till that is started anew goes on with it.
    const table = sale.is_partial ? this.rest.takePaidPartOffTable(sale) : null;
    if (issued.is === 'seen') this.tellToPrint(sale, print);
    if ('reply' in issued) {
      const { is, reply } = issued;
      void this.printPapers(issued, { print, options });
      if (this.settings.useTickets && reply.tickets)
        void this.soldTickets.hand(sale, reply, { options, isFound: is === 'found' });
    }
    this.drawer.open(sale, 'at the end');
    this.analytics.sendViewAnalytics('pos/sale/finalize');
    const document = sale.id ? String(sale.id) : sale.doc_key && `$${sale.doc_key}`;
    if (document) {
      await ignored(this.earlier.remember(document));
      await ignored(this.lastSale.setPosLastSale({ document, total: sale._total_amount ?? '' }));
    }
    if (table) return table;
    await this.storage.removeFinalizedPosSale(sale);
    if (this.settings.isPosBillingSystemTables) await ignored(this.rest.removeParts(sale));
  }

  /** Only the operator has seen the document. */
  private tellToPrint(sale: PosSale, print: boolean): void {
    const { useTickets } = this.settings;
    const { title, text } = notPrinted(sale, useTickets);
    if (print || useTickets) void this.loaders.showAlert(title, text, { color: 'warning' });
  }

  /** A printer that fails has told the operator so itself. */
  private async printPapers({ is, sale, reply }: MadeByCloud, { print, options }: Printing): Promise<void> {
    const printer = { ...paidReceiptPrinter(sale, this.settings), noCashDrawer: true };
    const { printTicket } = sale.tpa_ticket ?? {};
    if (printTicket && this.settings.terminalTpaPrintTicket)
      await ignored(this.prints.onSendPrintSale('receipt_printer', printTicket, printer));
    if (!print) return;
    if (is === 'new') return ignored(this.prints.onSendPrintSale(options.print_mode, reply, printer));
    await this.prints
      .sendPrintSale(
        SaleDocumentKind.pos,
        reply.id,
        { ...options, use_rest_printer: Boolean(sale.table), rest_zone_id: sale.table_zone },
        { ...printer, skipLoading: true },
      )
      .catch((error: unknown) => this.loaders.handleLoadingMessageError('Imprimir', error));
  }
}

const ignored = (work: Promise<unknown>): Promise<void> =>
  work.then(
    () => undefined,
    () => undefined,
  );
