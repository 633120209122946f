import { inject, Injectable } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { DevicesService } from '../../devices/devices.service';

/** The cash drawer below a receipt printer opens once for each sale: when it is sent, or when it has its document. */
@Injectable({ providedIn: 'root' })
export class DrawerService {
  private readonly devices = inject(DevicesService);
  private readonly platform = inject(PlatformService);
  private readonly settings = inject(Settings);

  /** Nobody waits for it. */
  open(sale: PosSale, when: 'at the start' | 'at the end'): void {
    const { terminalReceiptPrinterUseCashDrawer, terminalReceiptPrinterUseCashDrawerAtEnd } = this.settings;
    if (!this.platform.isWeb || sale.is_internal_consumption || !terminalReceiptPrinterUseCashDrawer) return;
    if (terminalReceiptPrinterUseCashDrawerAtEnd === (when === 'at the end'))
      void this.devices.openPrinterCashDrawer();
  }
}
