import { DestroyRef, inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { HandlersService } from '../../core/events/handlers.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { injectSync } from '../../offline/fetch-sync';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SaleService } from '../../sale/sale.service';
import { MasterConnectionService } from '../../sale/store/master-connection.service';
import { SaleAlertsService } from '../../sale/store/sale-alerts.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { saleWord } from '../../sale/store/sale-names.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { WorkingCopiesService } from '../../sale/working-copies.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SalePeripheralsService } from '../../sale-view/open-sale/sale-peripherals.service';
import { SaleOpeningService } from './sale-opening.service';
import { SalePageState } from './sale-page-state';

/** Leaves the open sale as the others may find it: free, ordered, and gone when nothing was sold. */
@Injectable()
export class SaleLeavingService {
  private readonly alerts = inject(SaleAlertsService);
  private readonly copies = inject(WorkingCopiesService);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly master = inject(MasterConnectionService);
  private readonly opening = inject(SaleOpeningService);
  private readonly orders = inject(SaleOrdersService);
  private readonly page = inject(SalePageState);
  private readonly peripherals = inject(SalePeripheralsService);
  private readonly saleService = inject(SaleService);
  private readonly settings = inject(Settings);
  private readonly state = inject(OpenSale);
  private readonly storage = inject(SaleStorageService);
  private readonly sync = injectSync();

  constructor() {
    inject(HandlersService)
      .gotoTablesSubject.pipe(takeUntilDestroyed())
      .subscribe(() => void this.gotoTables());
    inject(DestroyRef).onDestroy(() => {
      // A waiter finds his table as he left it when he comes back.
      if (this.state.sale()?.is_active) return;
      void this.leaveSale()
        .then(() => this.sync((engine) => engine.addSyncTablesStatus()))
        .catch(() => undefined);
    });
  }

  /** Leaves the sale for the tables. Without tables, the sale that is next takes its place. */
  gotoTables(): Promise<void> {
    // What the operator reads when nothing could be stored leads to the tables, whatever the kitchen has not heard of.
    const mustLeave = this.alerts.isLeaving;
    return this.goOn(async () => {
      await this.leaveSale(mustLeave);
      await this.opening.openNext();
    });
  }

  /** Has the open sale deleted. Once that is certain, what is touched next goes into the sale after it. */
  async remove(deletion: (sale: PosSale, letGo: () => void) => Promise<void>): Promise<void> {
    const sale = this.state.sale();
    if (!sale) return;
    const removed = deletion(sale, () => {
      this.state.clearSale();
      this.peripherals.displayWelcome();
      const stay = () => this.state.setSale(sale);
      void this.goOn(() => removed.then(() => this.opening.openNext(), stay));
    });
    await removed;
    await this.way;
  }

  /** To the tables or the next sale: whoever wants to go there meanwhile comes along. */
  private way: Promise<void> | null = null;
  private goOn(go: () => Promise<void>): Promise<void> {
    return (this.way ??= go().finally(() => (this.way = null)));
  }

  /** Rejects with `Cancelled` when the sale may not be left yet; the operator has read why. */
  async leaveSale(mustLeave = false): Promise<void> {
    const sale = this.state.sale();
    if (!sale) return;
    // The copy in hand says already that another terminal has it: the operator has read so when he could not save.
    const isOurs = sale.is_active
      ? await this.holdsCopy(mustLeave)
      : this.locks.canAcquirePosSale(sale) &&
        (await this.locks.handleCanReleasePosSale(sale).catch(() => true));
    // Where the till lets go of who has left it, nobody answers: his table is not for whoever comes next.
    const asks = !mustLeave && this.settings.isSomebodyHere;
    if (isOurs && asks && this.orders.isOrderedOnLeaving(sale))
      this.state.update((await this.orders.handleHasPendingSaleOrders(this.state.sale())) ?? sale);
    const held = this.state.sale();
    const left = held && isOurs ? await this.copies.putBack(held) : held;
    // Before it is removed: what is touched from now on would go with it.
    this.state.clearSale();
    if (left && isOurs) await this.letGo(left);
    this.peripherals.displayWelcome();
  }

  /** Nobody works on it here any more: it goes when nothing was sold, and a table is free for the others. */
  async letGo(sale: PosSale): Promise<void> {
    const isGone =
      !this.state.isAwaitingProducts &&
      (await this.saleService.clearEmptyActiveSale(sale).catch(() => false));
    // Elsewhere the screen of tables, which comes next, lets go of it.
    if (sale.table && !isGone && !this.page.useTables())
      await this.locks.releasePosSale(sale).catch(dropCancelled);
  }

  /**
   * False when another terminal has the waiter's table now, which he reads. Rejects with `Cancelled` while the master
   * station can't tell: he goes on with his copy.
   */
  async holdsCopy(hasReadWhy = false): Promise<boolean> {
    const copy = this.state.sale();
    if (!copy?.is_active) return true;
    if (!hasReadWhy && !(await this.master.checkServerConnection())) throw new Cancelled();
    const current = await this.copies.current(copy).catch((error: unknown) => {
      if (!hasReadWhy) this.loaders.handleLoadingMessageError(`Verificar ${saleWord(this.settings)}`, error);
      throw new Cancelled();
    });
    if (current) {
      this.state.update(current);
      // A save has failed, but nothing is lost: he can try again.
      if (hasReadWhy) throw new Cancelled();
      return true;
    }
    await this.storage.removeActivePosSale();
    if (!hasReadWhy) void this.storage.errorPosSaleOutOfDate(copy);
    return false;
  }
}
