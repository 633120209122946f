/*
 * Sends a sale's pending orders to the kitchen, or cancels them, and decides where the terminal
 * goes afterwards. Sending first waits for the settled sale and checks that this terminal may
 * still act on it, then processes the orders through the shared change service.
 */
import { inject } from '@angular/core';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { KitchenPrintingService } from '../../sale/kitchen/kitchen-printing.service';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { SaleChangesService } from '../opening/sale-changes.service';
import { SaleLeavingService } from '../opening/sale-leaving.service';

/** What the kitchen is told. */
export const kitchenActions = () => {
  const activeSalesman = inject(ActiveSalesmanService);
  const changes = inject(SaleChangesService);
  const settings = inject(Settings);
  const locks = inject(SaleLocksService);
  const leaving = inject(SaleLeavingService);
  const orders = inject(SaleOrdersService);
  const printing = inject(KitchenPrintingService);
  const state = inject(OpenSale);

  return {
    'order-details': async () => {
      // A sale with is_active set skips the lock check below. For others a refusal ends the
      // action, but a check that fails with an error counts as permission, so a fault there does
      // not stop the order.
      const sale = await state.settled();
      if (!sale) return;
      // Another terminal has the table now: the alert that says so leads back to the tables. For a waiter's copy that was
      // asked just before.
      if (!sale.is_active && !(await locks.handleCanReleasePosSale(sale).catch(() => true))) return;
      // With nothing pending, the same button prints a custom message for the kitchen instead.
      if (!orders.hasPendingSaleOrders(sale)) return printing.printCustomOrderMessage(sale);
      // Asked before the orders are processed, while the annulments are still pending.
      const hasAnnuls = orders.hasPendingSaleAnnuls(sale);
      await changes.change((held) => orders.processSaleOrders(held));
      state.select(null);
      // After an annulment the sale stays on screen whatever the setting says. Otherwise 'tables'
      // and 'salesmen' both lead to the tables, the latter clearing the salesman first if
      // authentication is on.
      const after = hasAnnuls ? '' : settings.terminalPosOrdersAfterAction;
      if (after === 'salesmen' && settings.posUseSalesmanAuthentication)
        await activeSalesman.clearActiveSalesman();
      if (after === 'salesmen' || after === 'tables') await leaving.gotoTables();
    },
    'cancel-order-details': (seen: PosSale | null) =>
      changes.change((sale) => orders.cancelSaleOrders(sale, seen)),
  };
};
