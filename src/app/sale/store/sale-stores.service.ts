import { inject, Injectable } from '@angular/core';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { DevicesService } from '../../devices/devices.service';
import { SaleSettingsService } from '../sale-settings.service';
import { MasterConnectionService } from './master-connection.service';
import { RememberedSales } from './remembered-sales';
import { SaleAlertsService } from './sale-alerts.service';
import { saleKeys } from './sale-keys';
import { OwnSaleStore, type SaleStore, type SeenSales, SharedSaleStore } from './sale-store';
import { hasLostLines, soundSale } from './sound-sale.rules';

/** Where this till's sales are kept: on this station, or on the master station when several work together. */
@Injectable({ providedIn: 'root' })
export class SaleStores {
  private readonly alerts = inject(SaleAlertsService);
  private readonly devices = inject(DevicesService);
  private readonly master = inject(MasterConnectionService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly settings = inject(Settings);
  private readonly seen: SeenSales = new Map();
  private readonly told = new Set<string>();

  get open(): SaleStore {
    return this.under(saleKeys.openSales(this.settings));
  }

  /** What the kitchen still has to prepare of sales that were closed. */
  get kitchen(): SaleStore {
    return this.under(saleKeys.kitchenSales(this.settings));
  }

  /** Orders that wait for their kitchen printer. */
  get lateTickets(): SaleStore {
    return this.under(saleKeys.lateTickets(this.settings));
  }

  /** Other programs write there too: a record that is damaged keeps nobody from the others. */
  private under(prefix: string): SaleStore {
    const store = this.settings.locationPosUseMultiStation
      ? new SharedSaleStore(prefix, this.devices, () => this.master.isBack(), this.seen)
      : new OwnSaleStore(prefix);
    return {
      all: async () => (await store.all()).flatMap((stored) => this.sound(stored) ?? []),
      read: async (guid) => {
        const stored = await store.read(guid);
        return stored && this.sound(stored);
      },
      write: (sale, action) => store.write(sale, action),
      remove: (guid, action) => store.remove(guid, action),
    };
  }

  /** What was read, as a sale to work with; where lines were lost the operator reads so, once. */
  sound(stored: PosSale): PosSale | null {
    const sale = soundSale(stored, this.saleSettings.current);
    if (sale !== stored && hasLostLines(stored, sale)) void this.tellOnce(stored);
    return sale;
  }

  private async tellOnce(stored: Partial<PosSale> | null): Promise<void> {
    const name = stored?.guid || '?';
    if (this.told.has(name)) return;
    this.told.add(name);
    const remembered = new RememberedSales(saleKeys.damagedSales(this.settings));
    if (await remembered.has(name)) return;
    await remembered.add(name);
    await this.alerts.saleIsDamaged(stored);
  }
}
