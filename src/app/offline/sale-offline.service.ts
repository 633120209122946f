import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../core/cancelled';
import { SaleErrorType } from '../core/enums';
import { deployment } from '../core/environment';
import { failureCode } from '../core/http/failure.rules';
import { LoadersService } from '../core/overlays/loaders.service';
import { NetworkService } from '../core/platform/network.service';
import type { DocumentNumberRecord } from '../core/records/document-number.model';
import type { OfflineDocument, ValuedSale } from '../core/records/offline-document.model';
import type { OfflineSeries } from '../core/records/offline.model';
import type { PrintOptions } from '../core/records/print-options.model';
import type { PosSale } from '../core/records/sale.model';
import { AuthService } from '../core/session/auth.service';
import { ExpiredSessionService } from '../core/session/expired-session.service';
import { Settings } from '../core/session/settings';
import { delay, generateGuid, succeeds } from '../core/utils';
import { DevicesService } from '../devices/devices.service';
import { withDocumentInfo } from '../sale/document/document-nature.rules';
import { LibraryService } from '../sale/library/library.service';
import { billPrinter } from '../sale/printing/print-options.rules';
import { SalePrintsService } from '../sale/printing/sale-prints.service';
import { SaleSettingsService } from '../sale/sale-settings.service';
import { SaleAlertsService } from '../sale/store/sale-alerts.service';
import { MasterConnectionService } from '../sale/store/master-connection.service';
import { SaleStorageService } from '../sale/store/sale-storage.service';
import { SentSalesService } from '../sale/store/sent-sales.service';
import { buildOfflineDocument } from './documents/build-document.rules';
import { valuedSale } from './documents/document-values.rules';
import { fiscalCodes, hashText } from './documents/fiscal-codes.rules';
import { issueMoment } from './documents/issue-moment.rules';
import { type Numbered, NumberingService } from './documents/numbering.service';
import { StoredDocumentsService } from './documents/stored-documents.service';
import { injectSync } from './fetch-sync';
import { OfflineConsultsService } from './offline-consults.service';
import {
  isMasterAtFault,
  isNotMadeHere,
  isUnnumbered,
  notMadeHere,
  offlineFailureText,
  refusal,
} from './offline-failure.rules';
import { OfflineModeService } from './offline-mode.service';
import { OfflineReceiptsService } from './receipts/offline-receipts.service';

/** The customer gets his receipt first. */
const SENT_AFTER = 500;

interface IssueOptions {
  print?: boolean;
  options?: PrintOptions;
  /** The sale was sent before, by whichever station: it may have its document. */
  isRepeated?: boolean;
}

/** Makes fiscal documents while the cloud service is out of reach. */
@Injectable({ providedIn: 'root' })
export class SaleOfflineService {
  private readonly alerts = inject(SaleAlertsService);
  private readonly auth = inject(AuthService);
  private readonly settings = inject(Settings);
  private readonly consults = inject(OfflineConsultsService);
  private readonly devices = inject(DevicesService);
  private readonly expired = inject(ExpiredSessionService);
  private readonly library = inject(LibraryService);
  private readonly loaders = inject(LoadersService);
  private readonly master = inject(MasterConnectionService);
  private readonly mode = inject(OfflineModeService);
  private readonly network = inject(NetworkService);
  private readonly numbering = inject(NumberingService);
  private readonly prints = inject(SalePrintsService);
  private readonly receipts = inject(OfflineReceiptsService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly sentSales = inject(SentSalesService);
  private readonly storage = inject(SaleStorageService);
  private readonly stored = inject(StoredDocumentsService);
  private readonly sync = injectSync();
  /** Ends when the cloud service has said whether the till is still open, or won't say so in time. */
  private session = Promise.resolve();

  finishInterrupted(): Promise<void> {
    return this.numbering.settle();
  }

  /** Whether the document of this sale is made here and now, not by the cloud service. */
  async takesOver(sale: PosSale): Promise<boolean> {
    await this.numbering.settle(sale);
    const isSentAtOnce = await this.isBetterSentAtOnce(sale);
    if (!isSentAtOnce && (await this.mode.canUseOfflineSale(sale))) {
      // Meanwhile the sale is checked, and orders go out.
      this.session = this.expired.askWhetherClosed();
      return true;
    }
    const sent = await this.sentSales.of(sale);
    if (sent?.offline_guid && (await this.numbering.find(sent.offline_guid))) return true;
    // The others of this location are still sold offline: nobody has thought of sending its bills.
    if (isSentAtOnce) await this.consults.sendUnsent(sale);
    await this.consults.refuseUnsent(sale);
    return false;
  }

  /**
   * A document of our own says nothing of goods that are put aside, or that the staff has eaten: it would arrive as any
   * internal document, with a value. Nor does it let anybody in: only the cloud service gives entrance tickets. While there
   * is a connection, it makes these documents.
   */
  private async isBetterSentAtOnce({ is_reservation, is_internal_consumption }: PosSale): Promise<boolean> {
    const isItsOwn = is_reservation || is_internal_consumption || this.settings.useTickets;
    return Boolean(isItsOwn) && this.network.isStillThere();
  }

  /** The sale with the key of its document. Rejects when there is none; a series that is broken ends the offline mode. */
  async generateOfflineSale(
    sale: PosSale,
    { print, options, isRepeated = false }: IssueOptions = {},
  ): Promise<PosSale> {
    if (sale.is_offline) throw refusal('Already offline sale');
    await this.session;
    await this.expired.requireSession();
    const document = await this.issue(sale, isRepeated).catch(async (error: unknown) => {
      if (failureCode(error) === SaleErrorType.corrupted_hash) await this.leaveOfflineMode(error);
      throw error;
    });
    void this.printPapers(document, { print, options });
    void this.sendSoon();
    return { ...sale, document_status: document.document_status, doc_key: document.doc_key };
  }

  /**
   * After a failure: whether the sale surely has no document, so that it may be changed and paid in another way. While
   * the master station is away, nobody can tell, nor write that down.
   */
  async isWithoutDocument(sale: PosSale): Promise<boolean> {
    if (!(await this.master.isThere()) || !(await succeeds(this.numbering.settle(sale)))) return false;
    return !(await this.storage.isFinalizedPosSale(sale.guid));
  }

  /**
   * After a failure: whether the cloud service makes the document, because only this station can't, the master station has
   * no room for it, or the location another series by now.
   */
  async isBetterSentOnline(error: unknown, sale: PosSale): Promise<boolean> {
    if (!(isNotMadeHere(error) || isUnnumbered(error) || isMasterAtFault(error))) return false;
    if (!(await this.network.checkNetworkStatus(true)) || !(await this.isWithoutDocument(sale))) return false;
    await this.consults.refuseUnsent(sale);
    return true;
  }

  private async sendSoon(): Promise<void> {
    await delay(SENT_AFTER);
    // Nothing else asks for the cloud service meanwhile, and the header tells whether it is there.
    await this.network.resetNetworkStatus();
    await this.sync((engine) => engine.syncAllIfMaxSalesExceeded());
  }

  /**
   * The master station keeps its documents for some time, also those that the cloud service has. Nobody waits for the
   * paper: what goes wrong is told wherever the operator is by then.
   */
  async printAgain(docKey: string, options: PrintOptions): Promise<void> {
    const tell = this.loaders.tellLater();
    try {
      await this.receipts.printSaleOffline(await this.stored.get(docKey), options, tell);
    } catch (error) {
      tell('Imprimir', error);
    }
  }

  /** The sale as one of the location's own series, if there is one for its kind of document. */
  switchToOfflineSale(sale: PosSale): PosSale {
    const nature = sale.document_nature;
    return withDocumentInfo(sale, this.saleSettings.current(), { nature, isOffline: true });
  }

  private async issue(sale: PosSale, isRepeated: boolean): Promise<OfflineDocument> {
    await this.numbering.settle();
    if (await this.storage.isFinalizedPosSale(sale.guid)) {
      await this.alerts.finalizedSaleStays(sale);
      throw new Cancelled();
    }
    const id = sale.offline_guid ?? generateGuid();
    const earlier = isRepeated ? await this.numbering.find(id) : null;
    if (earlier) {
      await this.storage.rememberFinalizedPosSale(sale.guid);
      return earlier;
    }
    return this.makeNumbered(sale, id, isRepeated).catch(async (error: unknown) => {
      // The location may have begun another series since this station has heard of the last one.
      if (!isUnnumbered(error) || !(await succeeds(this.auth.refreshOfflineSeries()))) throw error;
      return this.makeNumbered(sale, id, isRepeated);
    });
  }

  private async makeNumbered(sale: PosSale, id: string, mayExist: boolean): Promise<OfflineDocument> {
    const offline = { ...this.switchToOfflineSale(sale), guid: id };
    const series = this.settings.getSerieOfflineByNature(offline.document_nature);
    if (!offline.is_offline || !series)
      throw notMadeHere('Esta localização não tem uma série offline para este documento.');
    // Before anything is locked: products may be missing.
    const valued = valuedSale(offline, this.saleSettings.current(), this.settings, this.library);
    const { companyCode, locationId } = this.settings;
    const numbering = [companyCode, locationId, series.serie_code, series.document_code].join('-');
    return this.numbering.withNumberingLock(
      { id, sale, numbering },
      (last) => this.makeDocument(valued, series, last),
      { mayExist },
    );
  }

  private async makeDocument(
    sale: ValuedSale,
    series: OfflineSeries,
    last: DocumentNumberRecord,
  ): Promise<Numbered> {
    const { settings, devices } = this;
    // Only now, with the number in hand: another station may have made a document a moment ago.
    const { useSyncServerDate } = devices.lastStatus() ?? (await devices.getStatus());
    const agentDate = useSyncServerDate ? ((await devices.getServerDate()) ?? '') : undefined;
    const now = issueMoment(settings.companyZone, new Date(), agentDate);
    const customer = settings.getCustomer(sale.party_id);
    const unsigned = buildOfflineDocument(sale, last, series, customer, now, settings);
    const hashInfo = series.is_hash_signed ? hashText(unsigned) : '';
    const document = hashInfo
      ? {
          ...unsigned,
          ...fiscalCodes(unsigned, {
            signature: await devices.generateDocHash(last.guid, hashInfo),
            numbering: last,
            customerCountry: customer?.country__code || settings.ptCode,
            issuer: settings,
            siteUrl: deployment.support?.siteUrl ?? '',
          }),
        }
      : unsigned;
    return { document, record: this.stored.recordOf(document) };
  }

  private async leaveOfflineMode(error: unknown): Promise<void> {
    await this.loaders.closeAllOverlays();
    await this.mode.switchToOnlineMode(
      `${offlineFailureText(error)}<br><br>O modo offline será desligado e iremos activar o modo de funcionamento online.`,
    );
  }

  /** The document stands, with or without its paper. */
  private async printPapers(document: OfflineDocument, { print, options }: IssueOptions): Promise<void> {
    const { printTicket } = document.tpa_ticket ?? {};
    try {
      if (printTicket && this.settings.terminalTpaPrintTicket)
        await this.prints
          .onSendPrintSale('receipt_printer', printTicket, { ...billPrinter(document), noCashDrawer: true })
          .catch(() => undefined);
      if (print) await this.receipts.printSaleOffline(document, options);
    } catch (error) {
      console.warn('-Failed to Print Sale Offline:', error);
    }
  }
}
