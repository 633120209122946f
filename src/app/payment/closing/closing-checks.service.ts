import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { BluetoothPrintersService } from '../../devices/bluetooth/bluetooth-printers.service';
import { deviceMoney, devicePayments } from '../../sale/device-money/device-money.rules';
import { DeviceMoneyService } from '../../sale/device-money/device-money.service';
import { hasSameLines } from '../../sale/lines/lines.rules';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { MasterConnectionService } from '../../sale/store/master-connection.service';
import { SaleAlertsService } from '../../sale/store/sale-alerts.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { withTotals } from '../../sale/totals.rules';
import { canFinalize, findPayment, isPaidAtClose } from '../payments.rules';
import { CANNOT_FINALIZE, CHANGED_MEANWHILE, DOCUMENT_WITHOUT_PAYMENTS } from './failure-texts.rules';

/** A reading of the network that is this young (ms) needs no other before a sale is sent. */
const NETWORK_KNOWN_FOR = 5000;

/** What must be right before a sale becomes a document. All reject with `Cancelled` once the operator has read what isn't. */
@Injectable({ providedIn: 'root' })
export class ClosingChecksService {
  private readonly alerts = inject(SaleAlertsService);
  private readonly bluetooth = inject(BluetoothPrintersService);
  private readonly deviceMoney = inject(DeviceMoneyService);
  private readonly loaders = inject(LoadersService);
  private readonly master = inject(MasterConnectionService);
  private readonly network = inject(NetworkService);
  private readonly platform = inject(PlatformService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly settings = inject(Settings);
  private readonly storage = inject(SaleStorageService);

  /** For whoever knows that a document is to follow soon: `requireNetwork` then has its answer. */
  lookAtNetwork(): void {
    void this.network.isConnectedSince(performance.now() - NETWORK_KNOWN_FOR);
  }

  requireNetwork(): Promise<void> {
    return this.network.requireNetwork(NETWORK_KNOWN_FOR);
  }

  /** Gives the sale with its totals. */
  async check(open: PosSale, { print }: { print: boolean }): Promise<PosSale> {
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
    await this.checkNothingTakenMeanwhile(sale);
    if (print) await this.testMobilePrinter();
    return sale;
  }

  /**
   * "Pagar Dinheiro" leaves the products in reach until the checks have ended: one touched by then would go with the
   * sale, unpaid.
   */
  async checkNothingSoldMeanwhile(sale: PosSale): Promise<void> {
    if (hasSameLines((await this.storage.newestPosSale(sale)).details, sale.details)) return;
    void this.loaders.showAlert(CHANGED_MEANWHILE.title, CHANGED_MEANWHILE.text);
    throw new Cancelled();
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

  /** One that prints copy by copy must not be found off when the document exists. */
  private async testMobilePrinter(): Promise<void> {
    const { settings, platform } = this;
    if (platform.isWeb || settings.useWebPrint || settings.isSibsTablet) return;
    if (!settings.terminalPosTerminalHasMobilePrinter || !settings.terminalMobilePrinterCopyByCopy) return;
    await this.bluetooth.printBluetooth(' \n', { isQuiet: true });
  }
}
