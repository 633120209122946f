import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled, dropCancelled, isCancelled } from '../../core/cancelled';
import { DocumentNature, DocumentStatus, SaleAction, SaleErrorType } from '../../core/enums';
import {
  type Failure,
  failureCode,
  isRefused,
  isExplained,
  isUnanswered,
} from '../../core/http/failure.rules';
import { injectLater } from '../../core/later';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { NewDocument } from '../../core/records/document.model';
import type { PrintOptions } from '../../core/records/print-options.model';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { generateGuid } from '../../core/utils';
import { BluetoothPrintersService } from '../../devices/bluetooth/bluetooth-printers.service';
import { DevicesService } from '../../devices/devices.service';
import { fetchOfflineSales } from '../../offline/fetch-offline-sales';
import { deviceMoney, devicePayments } from '../../sale/device-money/device-money.rules';
import { DeviceMoneyService } from '../../sale/device-money/device-money.service';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { LibraryService } from '../../sale/library/library.service';
import { hasSameLines } from '../../sale/lines/lines.rules';
import { getSaleData } from '../../sale/document/payload.rules';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { SaleService } from '../../sale/sale.service';
import { MasterConnectionService } from '../../sale/store/master-connection.service';
import { SaleAlertsService } from '../../sale/store/sale-alerts.service';
import { getSaleTitle } from '../../sale/store/sale-names.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { withTotals } from '../../sale/totals.rules';
import type { ClosedSale } from '../payment-outcome.model';
import { canFinalize, findPayment, isPaidAtClose } from '../payments.rules';
import { AfterDocumentService } from './after-document.service';
import type { Closing } from './closing';
import { EarlierAttemptService } from './earlier-attempt.service';
import { FinishedSaleService } from './finished-sale.service';
import {
  CANNOT_FINALIZE,
  CHANGED_MEANWHILE,
  CONNECTION_LOST,
  DOCUMENT_WITHOUT_PAYMENTS,
  NO_DOCUMENT,
  offlineFailure,
  SWITCH_TO_INVOICE_RECEIPT,
  UNANSWERED,
} from './failure-texts.rules';

/** A reading of the network that is this young (ms) needs no other before a sale is sent. */
const NETWORK_KNOWN_FOR = 5000;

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
  private readonly alerts = inject(SaleAlertsService);
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly settings = inject(Settings);
  private readonly bluetooth = inject(BluetoothPrintersService);
  private readonly deviceMoney = inject(DeviceMoneyService);
  private readonly devices = inject(DevicesService);
  private readonly earlier = inject(EarlierAttemptService);
  private readonly finished = inject(FinishedSaleService);
  private readonly library = inject(LibraryService);
  private readonly loaders = inject(LoadersService);
  private readonly master = inject(MasterConnectionService);
  private readonly network = inject(NetworkService);
  private readonly offlineSales = injectLater(fetchOfflineSales);
  private readonly orders = inject(SaleOrdersService);
  private readonly platform = inject(PlatformService);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly storage = inject(SaleStorageService);

  /** Null when there is no document; the operator has read why. */
  async finalizeSale(closing: Closing, given: PosSale, request: FinalizeRequest): Promise<ClosedSale | null> {
    // The cloud service may have its document, made of what was sent then: it is asked for that, not for another one.
    const earlier = await this.storage.sentPosSale(given);
    const sale = earlier ? { ...earlier, updated: given.updated } : given;
    const usesDrawer =
      this.platform.isWeb &&
      !sale.is_internal_consumption &&
      this.settings.terminalReceiptPrinterUseCashDrawer;
    const opensAtEnd = this.settings.terminalReceiptPrinterUseCashDrawerAtEnd;
    const view = this.finished.begin(sale, request.print);
    let reply: NewDocument | undefined;
    let isRepeated = earlier !== null;
    let isOffline = false;
    try {
      const closed = await closing.run(sale, {
        check: async (open) => {
          if (usesDrawer && !opensAtEnd) void this.devices.openPrinterCashDrawer();
          isOffline = await (await this.offlineSales()).takesOver(open);
          const checked = await this.check(open, request, isOffline);
          return isRepeated ? checked : this.withOrders(checked, request);
        },
        send: async (open) => {
          view.progress(open);
          if (!isRepeated) await this.checkNothingSoldMeanwhile(open);
          if (isOffline) return this.makeOffline(open, given, { ...request, isRepeated });
          // One that a station was to make by itself is sent for the first time.
          const isFirst = !isRepeated || Boolean(open.offline_guid);
          if (isFirst) await this.storage.rememberSentPosSale({ ...open, offline_guid: undefined });
          reply = await this.send(open, request).then(finalized, async (error: unknown) => {
            if (isFirst || !isExplained(error)) throw error;
            await view.leave();
            if (await this.earlier.hasDocument()) return undefined;
            throw { ...error, kind: 'refused' };
          });
          if (isRepeated) await this.earlier.keepUnsold(open, given);
          // Before all else: whatever happens now, this sale is never charged again. A full storage can't undo it.
          await this.storage.rememberFinalizedPosSale(open.guid).catch(() => undefined);
          return withDocument(open, reply);
        },
        explain: async (error, open) => {
          void view.leave();
          if (isOffline) {
            const offline = await this.offlineSales();
            if (await offline.isWithoutDocument(open)) {
              await this.storage.forgetSentPosSale(open).catch(dropCancelled);
              isOffline = !(await offline.isBetterSentOnline(error, open));
              if (!isOffline) return open;
            }
            return this.showFailure(open, isCancelled(error) ? error : offlineFailure(error));
          }
          if (isRefused(error)) {
            isRepeated = false;
            await this.storage.forgetSentPosSale(open).catch(dropCancelled);
          }
          return this.explain(error, open, request);
        },
      });
      if (!closed) return null;
      if (isRepeated) this.earlier.compareWithDocument(given, closed);
      const stored = this.after.settle(closed, reply, {
        ...request,
        opensDrawer: usesDrawer && opensAtEnd,
      });
      return { sale: closed, seen: Promise.all([view.finish(closed), stored]).then(([code]) => code) };
    } catch (error) {
      await view.leave();
      if (!isCancelled(error)) this.showFailure(sale, error);
      return null;
    }
  }

  /** Whichever till goes on with the sale finds its document by the guid that is stored first. */
  private async makeOffline(
    open: PosSale,
    given: PosSale,
    request: FinalizeRequest & { isRepeated: boolean },
  ): Promise<PosSale> {
    const sale = { ...open, offline_guid: open.offline_guid ?? generateGuid() };
    if (!request.isRepeated) await this.storage.rememberSentPosSale(sale);
    const closed = await (await this.offlineSales()).generateOfflineSale(sale, request);
    if (request.isRepeated) await this.earlier.keepUnsold(open, given);
    return closed;
  }

  private async check(open: PosSale, { print }: FinalizeRequest, isOffline: boolean): Promise<PosSale> {
    if (await this.storage.isFinalizedPosSale(open.guid)) {
      await this.alerts.finalizedSaleStays(open);
      throw new Cancelled();
    }
    const sale = withTotals(open, this.saleSettings.current());
    if (!canFinalize(sale)) {
      return this.loaders.refuse(CANNOT_FINALIZE.title, CANNOT_FINALIZE.text);
    }
    if (!isPaidAtClose(sale) && devicePayments(sale, this.settings).length) {
      return this.loaders.refuse(DOCUMENT_WITHOUT_PAYMENTS.title, DOCUMENT_WITHOUT_PAYMENTS.text);
    }
    await this.deviceMoney.refuseAsChange(sale);
    // Without it nothing is sold, with or without the internet: he should look for the fault here first.
    if (!(await this.master.checkServerConnection())) throw new Cancelled();
    if (!isOffline) await this.network.requireNetwork(NETWORK_KNOWN_FOR);
    await this.checkNothingTakenMeanwhile(sale);
    if (print) await this.testMobilePrinter();
    return sale;
  }

  private async withOrders(sale: PosSale, { changed }: FinalizeRequest): Promise<PosSale> {
    // Other tables have ordered before they pay.
    if (!sale.is_pre_payment && !sale.is_take_away) return sale;
    const ordered = await this.orders.processSaleOrders(sale);
    changed?.(ordered);
    return { ...ordered, payments: sale.payments };
  }

  /**
   * At another till, or in another window, the sale may have been closed, or a device may have taken money that this
   * copy knows nothing of: the customer would pay twice.
   */
  private async checkNothingTakenMeanwhile(sale: PosSale): Promise<void> {
    const stored = await this.storage.getPosSale(sale).catch(() => undefined);
    if (stored === undefined) return;
    const claimed = stored && (await this.claim({ ...stored, updated: sale.updated }));
    const knowsAll =
      claimed &&
      deviceMoney(claimed, this.settings).every(({ payment_method }) => findPayment(sale, payment_method));
    if (knowsAll) return;
    await this.storage.errorPosSaleOutOfDate(sale);
    throw new Cancelled();
  }

  /** Two tills may come this far in the same moment: both store the sale as it is, and the store refuses the later one. */
  private claim(sale: PosSale): Promise<PosSale> {
    return this.storage.changeWithoutTotals(sale, (newest) => ({ ...newest }));
  }

  /**
   * "Pagar Dinheiro" leaves the products in reach until the checks have ended: one touched by then would go with the
   * sale, unpaid.
   */
  private async checkNothingSoldMeanwhile(sale: PosSale): Promise<void> {
    if (hasSameLines((await this.storage.newestPosSale(sale)).details, sale.details)) return;
    void this.loaders.showAlert(CHANGED_MEANWHILE.title, CHANGED_MEANWHILE.text);
    throw new Cancelled();
  }

  /** One that prints copy by copy must not be found off when the document exists. */
  private async testMobilePrinter(): Promise<void> {
    const { settings, platform } = this;
    if (platform.isWeb || settings.useWebPrint || settings.isSibsTablet) return;
    if (!settings.terminalPosTerminalHasMobilePrinter || !settings.terminalMobilePrinterCopyByCopy) return;
    await this.bluetooth.printBluetooth(' \n', { isQuiet: true });
  }

  private send(sale: PosSale, { print, options }: FinalizeRequest): Promise<NewDocument> {
    const printing = { ...options, use_rest_printer: Boolean(sale.table), rest_zone_id: sale.table_zone };
    const payload = getSaleData(
      sale,
      { finalize: true, print: print ? printing : null },
      this.saleSettings.current(),
      this.library,
    );
    return this.apiRoutes.newSale(payload);
  }

  private async explain(error: unknown, sale: PosSale, request: FinalizeRequest): Promise<PosSale | null> {
    if (isCancelled(error)) return null;
    if (failureCode(error) === SaleErrorType.total_amount_exceeded) {
      return this.askSwitchToInvoiceReceipt(sale, request);
    }
    if (isUnanswered(error)) {
      // Said at once, it takes the place of what is said of any request without an answer.
      if (this.network.isNetworkConnected) {
        this.loaders.handleLoadingMessageError(UNANSWERED.title, UNANSWERED.text, { rawTitle: true });
        return null;
      }
    } else this.showFailure(sale, error);

    if (!(await this.network.checkNetworkStatus())) {
      await this.loaders.confirmActionAlert('Atenção!', CONNECTION_LOST);
    }
    return null;
  }

  private async askSwitchToInvoiceReceipt(
    sale: PosSale,
    { changed }: FinalizeRequest,
  ): Promise<PosSale | null> {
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
    changed?.(switched);
    // A quick payment stands on the copy in hand only.
    return withTotals({ ...switched, payments: sale.payments }, this.saleSettings.current());
  }

  private showFailure(sale: PosSale, error: unknown): null {
    this.loaders.handleLoadingMessageError(`Finalizar ${getSaleTitle(sale)}`, error);
    return null;
  }
}

/** The reply, once it is sure to name a document that is complete. */
function finalized(reply: NewDocument): NewDocument {
  if (!reply?.id) throw NO_DOCUMENT;
  if (!reply.is_status_finalized) throw { kind: 'refused', message: NO_DOCUMENT } satisfies Failure;
  return reply;
}

/** Without a `reply` only the operator has seen the document. */
function withDocument(sale: PosSale, reply?: NewDocument): PosSale {
  return {
    ...sale,
    id: reply?.id ?? null,
    document_status: DocumentStatus.finalized,
    ...((reply?.total_amount_currency ?? null) !== null && {
      total_amount: reply!.total_amount_currency,
      _total_amount: reply!._total_amount_currency,
    }),
  };
}
