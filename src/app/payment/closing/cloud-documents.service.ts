import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { isCancelled } from '../../core/cancelled';
import { DocumentNature, SaleAction, SaleErrorType } from '../../core/enums';
import { type Failure, failureCode, isUnanswered, recordWith } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import type { NewDocument } from '../../core/records/document.model';
import type { PrintOptions } from '../../core/records/print-options.model';
import type { PosSale } from '../../core/records/sale.model';
import { getSaleData } from '../../sale/document/payload.rules';
import { LibraryService } from '../../sale/library/library.service';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { SaleService } from '../../sale/sale.service';
import { getSaleTitle } from '../../sale/store/sale-names.rules';
import { withTotals } from '../../sale/totals.rules';
import {
  connectionLost,
  mayBeIssued,
  NO_DOCUMENT,
  SWITCH_TO_INVOICE_RECEIPT,
  UNANSWERED,
} from './failure-texts.rules';

interface Printing {
  print: boolean;
  options: PrintOptions;
}

/** Has the cloud service make the document of a sale, and explains why there is none. */
@Injectable({ providedIn: 'root' })
export class CloudDocumentsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly library = inject(LibraryService);
  private readonly loaders = inject(LoadersService);
  private readonly network = inject(NetworkService);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);

  async issue(sale: PosSale, { print, options }: Printing): Promise<NewDocument> {
    const printing = { ...options, use_rest_printer: Boolean(sale.table), rest_zone_id: sale.table_zone };
    const payload = getSaleData(
      sale,
      { finalize: true, print: print ? printing : null },
      this.saleSettings.current(),
      this.library,
    );
    return finalized(await this.apiRoutes.newSale(payload));
  }

  /** Gives the sale when the operator has changed it so that it may work now. */
  async explain(error: unknown, sale: PosSale): Promise<PosSale | null> {
    if (isCancelled(error)) return null;
    if (failureCode(error) === SaleErrorType.total_amount_exceeded)
      return this.askSwitchToInvoiceReceipt(sale);

    const action = `Finalizar ${getSaleTitle(sale)}`;
    if (!isUnanswered(error)) this.loaders.handleLoadingMessageError(action, error);
    else if (error.isExplained)
      this.loaders.handleLoadingMessageError(action, error.message + mayBeIssued(sale));
    else if (this.network.isNetworkConnected) {
      // Said at once, it takes the place of what is said of any request without an answer.
      this.loaders.handleLoadingMessageError(UNANSWERED.title, UNANSWERED.text, { rawTitle: true });
      return null;
    }
    if (!(await this.network.checkNetworkStatus())) {
      await this.loaders.confirmActionAlert('Atenção!', connectionLost(sale));
    }
    return null;
  }

  private async askSwitchToInvoiceReceipt(sale: PosSale): Promise<PosSale | null> {
    const isWanted = await this.loaders.confirmActionAlert(
      `Valor Máximo de ${getSaleTitle(sale)} Excedido!`,
      SWITCH_TO_INVOICE_RECEIPT,
      { confirmText: 'Alterar para Factura-Recibo' },
    );
    if (!isWanted) return null;
    const switched = await this.saleService.changePosSale(
      sale,
      (newest) => ({ ...newest, document_nature: DocumentNature.invoice_receipt }),
      SaleAction.change_to_invoice_receipt,
    );
    // A quick payment stands on the copy in hand only.
    return withTotals({ ...switched, payments: sale.payments }, this.saleSettings.current());
  }
}

/** The reply, once it is sure to name a document that is complete. */
function finalized(reply: NewDocument): NewDocument {
  // One with an id that doesn't say whether it is complete is a broken reply, and no refusal: the till looks for that
  // document before it has another one made.
  if (reply.id && recordWith(reply, 'is_status_finalized').is_status_finalized) return reply;
  throw { kind: 'refused', message: NO_DOCUMENT } satisfies Failure;
}
