import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { dropRestOfDoubleTap } from '../../core/overlays/double-tap';
import type { PosSale } from '../../core/records/sale.model';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SaleAlertsService } from '../../sale/store/sale-alerts.service';
import { AddProductService } from '../../sale-view/adding/add-product.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SaleLeavingService } from '../opening/sale-leaving.service';
import { SalePageState } from '../opening/sale-page-state';
import { type Beforehand, beforehand, COUNTS_EVERY_PRESS, ENDS_SALE } from './before-actions.rules';
import { type SaleActionId, saleActions } from './sale-actions';

/** Runs the actions of the sale page, whatever key, menu or card asks for them. */
@Injectable()
export class SalePageActionsService {
  private readonly alerts = inject(SaleAlertsService);
  private readonly leaving = inject(SaleLeavingService);
  private readonly orders = inject(SaleOrdersService);
  private readonly page = inject(SalePageState);
  private readonly products = inject(AddProductService);
  private readonly state = inject(OpenSale);

  private readonly actions: Record<
    SaleActionId,
    /** `seen`: the sale after every touch before the key. */
    (seen: PosSale | null) => SaleActionId | void | Promise<SaleActionId | void>
  > = saleActions();
  private readonly running = new Set<SaleActionId>();
  /** Ends with the order that "Pedir" sends, whether the kitchen gets it or not. */
  private ordering: Promise<unknown> | null = null;

  /** Runs an action once, however often its key is pressed while it runs, and the one that it leads on to. */
  async onSaleActionClick(id: SaleActionId): Promise<void> {
    const { running } = this;
    if (running.has(id) || [...running].some((one) => ENDS_SALE.has(one))) return;
    if (COUNTS_EVERY_PRESS.has(id)) return void (await this.actions[id](this.state.sale()));
    // Once the order is sent, the second half of a double tap would ask for a message to the kitchen.
    if (id === 'order-details') dropRestOfDoubleTap();
    running.add(id);
    const bringsScreen = id === 'finalize-sale';
    if (bringsScreen) this.page.isPaying.set(true);
    let next: SaleActionId | void;
    try {
      if (this.ordering && !(await this.staysAfterOrder())) return;
      const run = this.run(id);
      if (id === 'order-details') this.ordering = Promise.allSettled([run]);
      next = await run;
    } finally {
      running.delete(id);
      if (id === 'order-details') this.ordering = null;
      if (bringsScreen) this.page.isPaying.set(false);
    }
    if (next) await this.onSaleActionClick(next);
  }

  /**
   * Who touches "Mesas" just after "Pedir" leaves once the order is stored: sooner, he would be asked what is to become of
   * the dishes. False when the order has led away from the sale that he meant.
   */
  private async staysAfterOrder(): Promise<boolean> {
    const guid = this.state.sale()?.guid;
    await this.ordering;
    return this.state.sale()?.guid === guid;
  }

  private async run(id: SaleActionId): Promise<SaleActionId | void> {
    return this.actions[id](await this.prepare(beforehand(id, this.page.layout)));
  }

  private async prepare({ awaitsProducts, pendingOrders, checksCopy }: Beforehand): Promise<PosSale | null> {
    if (awaitsProducts) await this.products.settled();
    const seen = await this.state.settled();
    // He reads that a touch before the key was not stored: the customer would pay for less than he has got.
    if (this.alerts.isLeaving) throw new Cancelled();
    if (checksCopy && !(await this.leaving.holdsCopy())) {
      this.state.clearSale();
      await this.leaving.gotoTables();
      throw new Cancelled();
    }
    const sale = this.state.sale();
    if (!sale) return seen;
    const isOrderedNow = this.orders.isOrderedOnLeaving(sale);
    if (pendingOrders === 'sent' && isOrderedNow)
      this.state.update(await this.orders.processSaleOrders(sale));
    if (pendingOrders === 'settled-by-operator' && (checksCopy ? isOrderedNow : this.state.offersOrdering()))
      this.state.update((await this.orders.handleHasPendingSaleOrders(sale)) ?? sale);
    return seen;
  }
}
