import { inject, Injectable } from '@angular/core';
import { Settings } from '../../core/session/settings';
import { DevicesService } from '../../devices/devices.service';
import { MasterConnectionService } from './master-connection.service';
import { saleKeys } from './sale-keys';
import { OwnSaleStore, type SaleStore, SharedSaleStore } from './sale-store';

/** Where this till's sales are kept: on this station, or on the master station when several work together. */
@Injectable({ providedIn: 'root' })
export class SaleStores {
  private readonly devices = inject(DevicesService);
  private readonly master = inject(MasterConnectionService);
  private readonly settings = inject(Settings);

  get open(): SaleStore {
    return this.under(saleKeys.openSales(this.settings));
  }

  /** What the kitchen still has to prepare of sales that were closed. */
  get kitchen(): SaleStore {
    return this.under(saleKeys.kitchenSales(this.settings));
  }

  private under(prefix: string): SaleStore {
    return this.settings.locationPosUseMultiStation
      ? new SharedSaleStore(prefix, this.devices, () => this.master.isBack())
      : new OwnSaleStore(prefix);
  }
}
