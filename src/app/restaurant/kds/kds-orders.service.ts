import { inject, Injectable } from '@angular/core';
import { KdsOrderStatus, type SaleAction } from '../../core/enums';
import type { KdsOrder } from '../../core/records/kds-order.model';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { InTurn } from '../../core/utils/in-turn';
import { ClosedOrdersService } from '../../sale/store/closed-orders.service';
import { savedBy } from '../../sale/store/locks.rules';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { againWhenOvertaken, type SaleStore } from '../../sale/store/sale-store';
import { SaleStores } from '../../sale/store/sale-stores.service';
import { isSameOrder, type PlacedOrder } from './orders.rules';

interface Place extends PlacedOrder {
  store: SaleStore;
  isClosed: boolean;
}

/** The orders that displays show: those of open sales, and what is still to be prepared of closed ones. */
@Injectable({ providedIn: 'root' })
export class KdsOrdersService {
  private readonly closedOrders = inject(ClosedOrdersService);
  private readonly locks = inject(SaleLocksService);
  private readonly settings = inject(Settings);
  private readonly storage = inject(SaleStorageService);
  private readonly stores = inject(SaleStores);
  private readonly inTurn = new InTurn();

  /** Rejects when the master station does not answer. */
  async sales(): Promise<PosSale[]> {
    // In this order: a sale that is closed in between is then found twice, not missed.
    const open = await this.storage.getPosSales();
    const closed = await this.closedOrders.all();
    const guids = new Set(open.map(({ guid }) => guid));
    return [...open, ...closed.filter(({ guid }) => !guids.has(guid))];
  }

  /** Null when it has gone, or a terminal works on its table: the cook has read which. */
  async newest(shown: PlacedOrder): Promise<KdsOrder | null> {
    const place = await this.find(shown);
    return place && (await this.isFree(place)) ? place.order : null;
  }

  /** Changes the newest copy of the order, whatever the card still shows. Gives its sale, or null where it has gone. */
  change(
    shown: PlacedOrder,
    change: (order: KdsOrder) => KdsOrder,
    action: SaleAction,
  ): Promise<PosSale | null> {
    const attempt = async () => {
      const place = await this.find(shown);
      if (!place || !(await this.isFree(place))) return null;
      const { sale, order } = place;
      const changed = change(order);
      if (changed === order) return sale;
      const orders_kds = sale.orders_kds!.map((one) => (one === order ? changed : one));
      return this.write(place, { ...sale, orders_kds, ...savedBy(this.settings) }, action);
    };
    return this.inTurn.run(shown.sale.guid, () => againWhenOvertaken(attempt));
  }

  /** Of a closed sale nothing stays once the kitchen has finished it. */
  private async write({ store, isClosed }: Place, sale: PosSale, action: SaleAction): Promise<PosSale> {
    const isPreparing = sale.orders_kds!.some(({ status }) => status === KdsOrderStatus.in_preparation);
    if (!isClosed || isPreparing) return store.write(sale, action);
    await store.remove(sale.guid, action);
    return { ...sale, orders_kds: [] };
  }

  private async find({ sale: { guid }, order }: PlacedOrder): Promise<Place | null> {
    const { open, kitchen } = this.stores;
    for (const store of [open, kitchen]) {
      const sale = await store.read(guid);
      const stored = sale?.orders_kds?.find((one) => isSameOrder(one, order));
      if (sale && stored) return { store, isClosed: store === kitchen, sale, order: stored };
    }
    return null;
  }

  private async isFree({ sale }: Place): Promise<boolean> {
    if (this.locks.canAcquirePosSale(sale)) return true;
    await this.locks.errorPosSaleAlreadyLocked(sale);
    return false;
  }
}
