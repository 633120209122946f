import { inject, Injectable } from '@angular/core';
import { Preferences } from '@capacitor/preferences';
import { AuthService } from '../core/session/auth.service';
import { DevicesService } from '../devices/devices.service';
import { isActiveSale, StoredSale } from './active-sales.rules';
import { openSalesPrefix } from './sale-keys';

/** The open sales: on this station, or on the master station when several work together. */
@Injectable({ providedIn: 'root' })
export class SaleStorageService {
  private readonly authService = inject(AuthService);
  private readonly devicesService = inject(DevicesService);

  /** Rejects when the sales can't be read: "nobody knows" must not pass for "none". */
  async countActivePosSales(): Promise<number> {
    return (await this.readSales()).filter(isActiveSale).length;
  }

  private async readSales(): Promise<StoredSale[]> {
    const prefix = openSalesPrefix(this.authService);
    if (this.authService.locationPosUseMultiStation) {
      const sales = await this.devicesService.getPosSales();
      return Object.entries(sales).flatMap(([key, sale]) => (key.startsWith(prefix) ? [sale] : []));
    }
    const { keys } = await Preferences.keys();
    const stored = await Promise.all(
      keys.filter((key) => key.startsWith(prefix)).map((key) => Preferences.get({ key })),
    );
    return stored.flatMap(({ value }) => saleFrom(value));
  }
}

/** A text that is no sale is none. */
function saleFrom(text: string | null): StoredSale[] {
  try {
    const sale: unknown = JSON.parse(text ?? '');
    return sale && typeof sale === 'object' ? [sale] : [];
  } catch {
    return [];
  }
}
