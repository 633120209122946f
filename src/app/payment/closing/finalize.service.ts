import { inject, Injectable } from '@angular/core';
import { Cancelled, dropCancelled, isCancelled } from '../../core/cancelled';
import { DocumentStatus } from '../../core/enums';
import { isRefused } from '../../core/http/failure.rules';
import { injectLater } from '../../core/later';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { NewDocument } from '../../core/records/document.model';
import type { PrintOptions } from '../../core/records/print-options.model';
import type { PosSale, SentSale } from '../../core/records/sale.model';
import { generateGuid } from '../../core/utils';
import { fetchOfflineSales } from '../../offline/fetch-offline-sales';
import { ARRIVING_PRODUCTS } from '../../sale/arriving-products';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { getSaleTitle } from '../../sale/store/sale-names.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { SentSalesService } from '../../sale/store/sent-sales.service';
import type { ClosedSale } from '../payment-outcome.model';
import { AfterDocumentService, type Issued } from './after-document.service';
import type { Closing } from './closing';
import { ClosingChecksService } from './closing-checks.service';
import { CloudDocumentsService } from './cloud-documents.service';
import { DrawerService } from './drawer.service';
import { compareWithDocument } from './earlier-attempt.rules';
import { EarlierDocumentService } from './earlier-document.service';
import { offlineFailure } from './failure-texts.rules';
import { type ClosingView, FinishedSaleService } from './finished-sale.service';

interface FinalizeRequest {
  print: boolean;
  options: PrintOptions;
  /** The sale was changed on the way: whoever shows it shows this one. */
  changed?: (sale: PosSale) => void;
}

/** Makes the document of a sale, and explains why there is none. */
@Injectable({ providedIn: 'root' })
export class FinalizeService {
  private readonly after = inject(AfterDocumentService);
  private readonly arrivingProducts = inject(ARRIVING_PRODUCTS);
  private readonly checks = inject(ClosingChecksService);
  private readonly cloud = inject(CloudDocumentsService);
  private readonly drawer = inject(DrawerService);
  private readonly earlierDocuments = inject(EarlierDocumentService);
  private readonly finished = inject(FinishedSaleService);
  private readonly loaders = inject(LoadersService);
  private readonly offlineSales = injectLater(fetchOfflineSales);
  private readonly orders = inject(SaleOrdersService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly sentSales = inject(SentSalesService);
  private readonly storage = inject(SaleStorageService);

  /** Null when there is no document; the operator has read why. */
  finalizeSale(closing: Closing, given: PosSale, request: FinalizeRequest): Promise<ClosedSale | null> {
    return closing.once(async () => {
      const view = this.finished.begin(given, request.print);
      try {
        const issued = await this.issue(given, request, view);
        // The operator has read why.
        if (!issued) throw new Cancelled();
        const { sale } = issued;
        // Before all else: whatever happens now, this sale is never charged again. A full storage can't undo it.
        await this.storage.rememberFinalizedPosSale(sale).catch(() => undefined);
        const stored = this.after.settle(issued, request);
        return { sale, seen: Promise.all([view.finish(sale), stored]).then(([codes]) => codes) };
      } catch (error) {
        await view.leave();
        this.showFailure(given, error);
        view.refuseCodes();
        return null;
      }
    });
  }

  private async issue(given: PosSale, request: FinalizeRequest, view: ClosingView): Promise<Issued | null> {
    const earlier = await this.earlierDocuments.find(given);
    if (!earlier) return this.make(given, request, view);
    // Its document lists what was sent then.
    const sale = { ...earlier.sale, updated: given.updated };
    const issued = await (earlier.document
      ? this.take(sale, earlier.document)
      : this.make(sale, request, view));
    if (!issued) return null;
    // What was added since stands in no document. It is also kept when the closed sale is removed, but that may take long:
    // until then its table would look free, with dishes that nobody has paid. Where it fails here, it is done there.
    await this.storage.keepUnsold(sale).catch(() => undefined);
    const compared = compareWithDocument(issued.sale, given, this.saleSettings.current());
    if (compared.warning) void this.loaders.showAlert('Atenção!', compared.warning);
    return { ...issued, sale: compared.sale };
  }

  /** Only the answer was lost, and the paper with it. */
  private async take(open: PosSale, { id, ...document }: Partial<NewDocument>): Promise<Issued> {
    const sale = await this.checks.check(open, { print: false });
    if (!id) return { is: 'seen', sale: withDocument(sale) };
    const reply = { id, ...document };
    return { is: 'found', sale: withDocument(sale, reply), reply };
  }

  private async make(open: PosSale, request: FinalizeRequest, view: ClosingView): Promise<Issued | null> {
    this.drawer.open(open, 'at the start');
    const isOffline = await (await this.offlineSales()).takesOver(open);
    if (!isOffline) this.checks.lookAtNetwork();
    const checked = await this.checks.check(open, request);
    if (!isOffline) await this.checks.requireNetwork();
    // A station was to make its document, and went dark: it is made as it stood then.
    if (open.offline_guid) return this.send(checked, isOffline, request, view);
    // What was scanned during the checks may ask the operator something: he could not answer below the progress.
    await Promise.allSettled(this.arrivingProducts);
    // From here on nothing can be touched beside it, at least on a large screen.
    view.progress(checked);
    await this.checks.checkNothingSoldMeanwhile(checked);
    const sale = await this.orders.orderPaid(checked);
    if (sale !== checked) {
      request.changed?.(sale);
      await this.checks.checkNothingSoldMeanwhile(sale);
    }
    return this.send(sale, isOffline, request, view);
  }

  private async send(
    sale: PosSale,
    isOffline: boolean,
    request: FinalizeRequest,
    view: ClosingView,
  ): Promise<Issued | null> {
    view.progress(sale);
    try {
      if (isOffline) return { is: 'own', sale: await this.makeOffline(sale, request) };
      await this.earlierDocuments.rememberSent(sale, request.print);
      const reply = await this.cloud.issue(sale, request);
      return { is: 'new', sale: withDocument(sale, reply), reply };
    } catch (error) {
      void view.leave();
      const better = isOffline
        ? await this.explainOffline(error, sale)
        : await this.explain(error, sale, request);
      return better && this.send(better, false, request, view);
    }
  }

  /** Whichever till goes on with the sale finds its document by the guid that is stored first. */
  private async makeOffline(open: PosSale, request: FinalizeRequest): Promise<PosSale> {
    const isRepeated = Boolean(open.offline_guid);
    const sale = { ...open, offline_guid: open.offline_guid ?? generateGuid() };
    const sent: SentSale = { ...sale, wants_paper: request.print };
    if (!isRepeated) await this.sentSales.remember(sent);
    return (await this.offlineSales()).generateOfflineSale(sale, { ...request, isRepeated });
  }

  /** Gives the sale that the cloud service may take now. Null when the operator has read why there is no document. */
  private async explain(
    error: unknown,
    sale: PosSale,
    { changed }: FinalizeRequest,
  ): Promise<PosSale | null> {
    if (isRefused(error)) await this.sentSales.forget(sale).catch(dropCancelled);
    const better = await this.cloud.explain(error, sale);
    if (better) changed?.(better);
    return better;
  }

  private async explainOffline(error: unknown, sale: PosSale): Promise<PosSale | null> {
    const offline = await this.offlineSales();
    if (await offline.isWithoutDocument(sale)) {
      await this.sentSales.forget(sale).catch(dropCancelled);
      if (await offline.isBetterSentOnline(error, sale)) return sale;
    }
    return this.showFailure(sale, isCancelled(error) ? error : offlineFailure(error));
  }

  private showFailure(sale: PosSale, error: unknown): null {
    this.loaders.handleLoadingMessageError(`Finalizar ${getSaleTitle(sale)}`, error);
    return null;
  }
}

/** Without a `reply` only the operator has seen the document. */
function withDocument(sale: PosSale, reply?: NewDocument): PosSale {
  return {
    ...sale,
    id: reply?.id ?? null,
    // That of a bill which the table was shown: taken for the document's, it would be opened and printed in its place.
    doc_key: undefined,
    document_status: DocumentStatus.finalized,
    ...((reply?.total_amount_currency ?? null) !== null && {
      total_amount: reply!.total_amount_currency,
      _total_amount: reply!._total_amount_currency,
    }),
  };
}
