/*
 * Takes the open sale to payment and decides by the outcome what the page shows next. A paid sale
 * is cleared, and then either a new one is begun or the tables come; otherwise the sale is
 * reloaded, reopened or left. Codes that came in with the payment's result are passed on only once
 * the next sale is settled.
 */
import { inject, Injectable } from '@angular/core';
import { KeyRouter } from '../../core/keys/key-router.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import type { ClosedSale, PaymentOutcome } from '../../payment/payment-outcome.model';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { SaleChangesService } from './sale-changes.service';
import { SaleLeavingService } from './sale-leaving.service';
import { SaleOpeningService } from './sale-opening.service';
import { SalePageState } from './sale-page-state';
import { WorkingCopiesService } from '../../sale/working-copies.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SalePeripheralsService } from '../../sale-view/open-sale/sale-peripherals.service';

/** Has the sale paid, and goes on to what comes after it. */
@Injectable()
export class SaleClosingService {
  private readonly activeSalesman = inject(ActiveSalesmanService);
  private readonly changes = inject(SaleChangesService);
  private readonly copies = inject(WorkingCopiesService);
  private readonly settings = inject(Settings);
  private readonly keys = inject(KeyRouter);
  private readonly leaving = inject(SaleLeavingService);
  private readonly opening = inject(SaleOpeningService);
  private readonly page = inject(SalePageState);
  private readonly peripherals = inject(SalePeripheralsService);
  private readonly state = inject(OpenSale);

  /** Gives the action that comes next, where the operator has to do something first. */
  async close(pay: (sale: PosSale) => Promise<PaymentOutcome>): Promise<'open-party-actions' | void> {
    // Payment needs the sale with its pending changes done, and without a sale there is nothing to
    // pay.
    const held = await this.state.settled();
    if (!held) return;
    // A working copy is put back first, so that `pay` gets the sale that this returns. `held` is
    // kept because the cases below ask whether it was such a copy.
    const sale = await this.copies.putBack(held);
    this.state.update(sale);
    const outcome = await pay(sale);
    switch (outcome.is) {
      case 'finalized':
        // Cleared before going on: leaving for the tables would otherwise treat the paid sale as
        // one still to be ordered, put back and released.
        this.state.clearSale();
        return this.goOn(outcome);
      case 'tables':
        await this.leaving.gotoTables();
        // The number is set only after the way to the tables is done.
        return this.page.tableToSplit.set(sale.number);
      case 'cancelled':
        // A waiter's copy is left for the tables; a sale held otherwise stays open and is read
        // anew.
        if (held.is_active) return this.leaving.gotoTables();
        await this.changes.reload();
        return this.peripherals.displayWelcome();
      case 'customer-wanted':
        await (held.is_active ? this.opening.gotoSale(sale) : this.changes.reload());
        return 'open-party-actions';
    }
  }

  private async goOn({ sale, seen }: ClosedSale): Promise<void> {
    // The next sale opens only after these codes are known, so they can't slip into it before it
    // has been looked at.
    const codes = await seen;
    await this.openNext(sale);
    if (!codes.length) return;
    // What another customer has left waiting there is not to be mixed with it unseen. Where tables come next, no sale is open.
    if (this.state.sale()?.details.length === 0) this.keys.handOver(...codes);
    else this.keys.refuse(...codes);
  }

  private async openNext({ is_internal_consumption, number }: PosSale): Promise<void> {
    const { posUseSalesmanAuthentication, posUnbindSalesmanAfterSale, activeSalesmanId } = this.settings;
    if (!is_internal_consumption) {
      // With nobody active there is nobody to keep, so this counts as a release as well.
      const releases = posUnbindSalesmanAfterSale || !activeSalesmanId;
      // Where salesmen identify themselves and this one is released, the tables follow even for
      // the terminal's own sale. Otherwise a terminal whose default is 4 begins anew after selling
      // number 4, but goes to the tables after number 7. Internal consumption skips both and leads
      // to the tables.
      if (posUseSalesmanAuthentication && releases) await this.activeSalesman.clearActiveSalesman();
      else if (isSameId(this.settings.terminalPosDefaultSale, number)) return this.opening.retryNewSale();
    }
    await this.leaving.gotoTables();
  }
}
