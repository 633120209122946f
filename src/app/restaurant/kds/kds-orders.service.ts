import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { Cancelled } from '../../core/cancelled';
import { KdsOrderStatus, SaleAction } from '../../core/enums';
import { isFailure, isUnanswered } from '../../core/http/failure.rules';
import type { KdsOrder } from '../../core/records/kds-order.model';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { UserRecordStore } from '../../core/session/user-record.store';
import { delay, generateGuid } from '../../core/utils';
import { InTurn } from '../../core/utils/in-turn';
import { ClosedOrdersService } from '../../sale/store/closed-orders.service';
import { savedBy } from '../../sale/store/locks.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { againWhenOvertaken, isWorthLater } from '../../sale/store/sale-store';
import { SaleStores } from '../../sale/store/sale-stores.service';
import { UnfinishedWorksService } from '../../sale/store/unfinished-works.service';
import {
  type Deed,
  isSameOrder,
  ordersOf,
  type PlacedOrder,
  placesOf,
  type Touch,
  withChangedOrder,
  withDeed,
  withTouches,
} from './kds-orders.rules';

/** How often a table is looked at that a waiter has open, or a master station that is away. */
const LOOKS_AGAIN_AFTER = 2000;

const ACTIONS: Record<Deed['is'], SaleAction> = {
  dish: SaleAction.update_kds_order_detail,
  order: SaleAction.update_kds_order,
  priority: SaleAction.update_kds_order_prioritize,
};

const LATER = Symbol('later');

/** Wet hands close no alerts: what others or the network keep from being stored is stored later. */
function laterWhenPossible(error: unknown): typeof LATER {
  if (isWorthLater(error)) return LATER;
  throw error;
}

interface Place extends PlacedOrder {
  /** Its guests have paid already. */
  isClosed: boolean;
}

/** The orders that displays show: those of open sales, and what is still to be prepared of closed ones. */
@Injectable({ providedIn: 'root' })
export class KdsOrdersService {
  private readonly closedOrders = inject(ClosedOrdersService);
  private readonly records = inject(UserRecordStore);
  private readonly settings = inject(Settings);
  private readonly storage = inject(SaleStorageService);
  private readonly stores = inject(SaleStores);
  private readonly inTurn = new InTurn();
  /** Somebody may pull the display's plug while a waiter is at the table. */
  private readonly unfinished = inject(UnfinishedWorksService).of<Touch>('kitchen', async (touch) => {
    void this.carryOut(touch);
  });

  /** What cooks have done here and is not stored yet. */
  readonly touches = this.records.perSession<readonly Touch[]>([]);

  /** Emits the sale of each touch once that is stored, or null where its order has gone. */
  readonly changed = new Subject<PosSale | null>();

  /** Rejects when the master station does not answer. */
  async sales(): Promise<PosSale[]> {
    const { open, closed } = await this.read();
    return [...open, ...closed];
  }

  /** As the cook has left it; null when it has gone. */
  async newest(shown: PlacedOrder): Promise<KdsOrder | null> {
    // What is stored while the order is read may be missing there, and is no touch any more.
    const before = this.touches();
    // Without the master station the card has to do.
    const places = await this.placesOf(shown).catch((error: unknown) => {
      if (isUnanswered(error)) return [shown];
      throw error;
    });
    return withTouches(places, [...before, ...this.touches()])[0]?.order ?? null;
  }

  /**
   * Changes the newest copy of the order, whatever the card still shows. While a waiter has its table open that waits,
   * and `touches` has displays show it meanwhile. Gives the stored sale, or null where the order has gone.
   */
  change({ sale, order }: PlacedOrder, deed: Deed): Promise<PosSale | null> {
    const { number, printer_type, created } = order;
    const place = { sale: { guid: sale.guid }, order: { number, printer_type, created } };
    // What is left of them is done in the order of their names: a dish that was ticked by mistake is open in the end.
    const id = `${Date.now()}-${generateGuid()}`;
    return this.carryOut({ id, ...place, deed, isHeld: false });
  }

  private async carryOut(touch: Touch): Promise<PosSale | null> {
    const isHeld = this.touches().some((one) => one.isHeld && one.sale.guid === touch.sale.guid);
    this.touches.update((touches) => [...touches, { ...touch, isHeld }]);
    // A terminal that can remember nothing stores it all the same.
    const noted = this.unfinished.note(touch).catch(() => undefined);
    const forget = () => this.unfinished.forget(touch).catch(() => undefined);
    let stored: PosSale | null = null;
    try {
      stored = await this.inTurn.run(touch.sale.guid, () => noted.then(() => this.store(touch)));
      await forget();
      return stored;
    } catch (error) {
      // The cook reads it, and does it again himself.
      if (isFailure(error)) await forget();
      throw error;
    } finally {
      this.touches.update((touches) => touches.filter(({ id }) => id !== touch.id));
      this.changed.next(stored);
    }
  }

  private async store(touch: Touch): Promise<PosSale | null> {
    const session = this.records.session();
    for (;;) {
      const stored = await this.attempt(touch).catch(laterWhenPossible);
      if (stored !== LATER) return stored;
      // With all that the cook has done at that table since.
      this.touches.update((touches) =>
        touches.map((one) => (one.sale.guid === touch.sale.guid ? { ...one, isHeld: true } : one)),
      );
      await delay(LOOKS_AGAIN_AFTER);
      if (session.aborted) throw new Cancelled();
    }
  }

  private async attempt(touch: Touch): Promise<PosSale | null> {
    const action = ACTIONS[touch.deed.is];
    let stored: PosSale | null = null;
    for (const { sale, order, isClosed } of await this.placesOf(touch)) {
      const change = (newest: PosSale) => withChangedOrder(newest, order, (one) => withDeed(one, touch.deed));
      stored = isClosed
        ? await this.changeClosed(sale, change, action)
        : await this.storage.changeQuietly(sale.guid, change, action);
      // A waiter has carried it to another table in this moment, or closed its own.
      if (!isClosed && !ordersOf(stored ? [stored] : [], '').some((one) => isSameOrder(one.order, order)))
        return this.attempt(touch);
    }
    return stored;
  }

  /** Of a closed sale nothing stays once the kitchen has finished it. */
  private changeClosed(
    { guid }: PosSale,
    change: (stored: PosSale) => PosSale,
    action: SaleAction,
  ): Promise<PosSale | null> {
    const { kitchen } = this.stores;
    return againWhenOvertaken(async () => {
      const stored = await kitchen.read(guid);
      const changed = stored && change(stored);
      if (!changed || changed === stored) return stored;
      if (changed.orders_kds!.some(({ status }) => status === KdsOrderStatus.in_preparation))
        return kitchen.write({ ...changed, ...savedBy(this.settings) }, action);
      await kitchen.remove(guid, action);
      return { ...changed, orders_kds: [] };
    });
  }

  private async placesOf(shown: Parameters<typeof placesOf>[0]): Promise<Place[]> {
    const { open, closed } = await this.read();
    const placed = (sales: readonly PosSale[], isClosed: boolean) =>
      ordersOf(sales, '').map((place) => ({ ...place, isClosed }));
    return placesOf(shown, [...placed(open, false), ...placed(closed, true)]);
  }

  private async read(): Promise<{ open: PosSale[]; closed: PosSale[] }> {
    // In this order: a sale that is closed in between is then found twice, not missed.
    const open = await this.storage.getPosSales();
    const closed = await this.closedOrders.all();
    const guids = new Set(open.map(({ guid }) => guid));
    return { open, closed: closed.filter(({ guid }) => !guids.has(guid)) };
  }
}
