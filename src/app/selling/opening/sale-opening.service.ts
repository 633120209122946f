import { DestroyRef, inject, Injectable } from '@angular/core';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { isSomebodyHere } from '../../salesman/salesman.rules';
import { Cancelled, isCancelled } from '../../core/cancelled';
import { HandlersService } from '../../core/events/handlers.service';
import { NavService } from '../../core/navigation/nav.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { AuthService } from '../../core/session/auth.service';
import { Settings } from '../../core/session/settings';
import { AnalyticsService } from '../../core/utils/analytics.service';
import { isSameId } from '../../core/utils/values.rules';
import { hasDigitalTableConsult } from '../../restaurant/table-consults/table-consults.rules';
import { injectSync } from '../../offline/fetch-sync';
import { NextSale } from '../../sale/next-sale';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SaleRightsService } from '../../sale/sale-rights.service';
import { SaleService } from '../../sale/sale.service';
import { LastSaleService } from '../../sale/store/last-sale.service';
import { MasterConnectionService } from '../../sale/store/master-connection.service';
import { SaleAlertsService } from '../../sale/store/sale-alerts.service';
import { WorkingCopiesService } from '../../sale/working-copies.service';
import { SaleLocksService } from '../../sale/store/sale-locks.service';
import { saleWord } from '../../sale/store/sale-names.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import type { SaleScreen } from '../../sale-view/open-sale/sale-screen';
import { type Opening, saleNumberToOpen, saleToGoOnWith } from './opening.rules';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SalePageState } from './sale-page-state';
import { SalePeripheralsService } from '../../sale-view/open-sale/sale-peripherals.service';

/** Opens and leaves the sale of the page, and says what comes next. */
@Injectable()
export class SaleOpeningService implements SaleScreen {
  private readonly activeSalesman = inject(ActiveSalesmanService);
  private readonly alerts = inject(SaleAlertsService);
  private readonly analytics = inject(AnalyticsService);
  private readonly auth = inject(AuthService);
  private readonly copies = inject(WorkingCopiesService);
  private readonly settings = inject(Settings);
  private readonly handlers = inject(HandlersService);
  private readonly lastSales = inject(LastSaleService);
  private readonly loaders = inject(LoadersService);
  private readonly locks = inject(SaleLocksService);
  private readonly master = inject(MasterConnectionService);
  private readonly navService = inject(NavService);
  private readonly next = inject(NextSale);
  private readonly orders = inject(SaleOrdersService);
  private readonly peripherals = inject(SalePeripheralsService);
  private readonly rights = inject(SaleRightsService);
  private readonly saleService = inject(SaleService);
  private readonly page = inject(SalePageState);
  private readonly state = inject(OpenSale);
  private readonly storage = inject(SaleStorageService);
  private readonly sync = injectSync();

  /** Each opening has a number: what an earlier one finds after a later one has begun is dropped. */
  private openings = 0;

  constructor() {
    const subscriptions = [
      this.handlers.activeSalesmanSubject.subscribe((salesman) => this.onSalesman(salesman)),
      this.handlers.gotoTablesSubject.subscribe(() => void this.gotoTables()),
    ];
    inject(DestroyRef).onDestroy(() => {
      subscriptions.forEach((subscription) => subscription.unsubscribe());
      this.openings++;
      // A waiter finds his table as he left it when he comes back.
      if (this.state.sale()?.is_active) return;
      void this.leaveSale()
        .then(() => this.sync((engine) => engine.addSyncTablesStatus()))
        .catch(() => undefined);
    });
  }

  /** The page has come up. */
  async start(): Promise<void> {
    if (await this.auth.isOpeningValueMissing()) return this.navService.gotoTill(true);
    await this.retryNewSale();
  }

  /** Opens the sale that is next, or shows where the operator chooses one. */
  retryNewSale(): Promise<void> {
    return this.open(() => this.nextSale());
  }

  gotoSale(sale: PosSale): Promise<void> {
    return this.open(() => Promise.resolve(sale));
  }

  /** Leaves the sale for the tables. Without tables, the sale that is next takes its place. */
  gotoTables(): Promise<void> {
    // What the operator reads when nothing could be stored leads to the tables, whatever the kitchen has not heard of.
    const mustLeave = this.alerts.isLeaving;
    return this.goOn(async () => {
      await this.leaveSale(mustLeave);
      await this.openNext();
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
      void this.goOn(() => removed.then(() => this.openNext(), stay));
    });
    await removed;
    await this.way;
  }

  /** To the tables or the next sale: whoever wants to go there meanwhile comes along. */
  private way: Promise<void> | null = null;
  private goOn(go: () => Promise<void>): Promise<void> {
    return (this.way ??= go().finally(() => (this.way = null)));
  }

  private async openNext(): Promise<void> {
    if (this.page.useTables()) this.showTables();
    else await this.retryNewSale();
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
    const asks = !mustLeave && isSomebodyHere(this.settings);
    if (isOurs && asks && this.state.posUseOrders() && !sale.is_take_away)
      this.state.update((await this.orders.handleHasPendingSaleOrders(this.state.sale())) ?? sale);
    const held = this.state.sale();
    const left = held && isOurs ? await this.copies.putBack(held) : held;
    // Before it is removed: what is touched from now on would go with it.
    this.state.clearSale();
    if (isOurs && !this.state.isAwaitingProducts)
      await this.saleService.clearEmptyActiveSale(left).catch(() => false);
    this.peripherals.displayWelcome();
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

  /** Reads the sale anew, after somebody else has changed it. One that is gone makes room for the next. */
  async reload(): Promise<void> {
    const held = this.state.sale();
    if (!held) return;
    const isHere = held.is_offline || held.is_active;
    const stored = isHere
      ? await this.storage.newestPosSale(held)
      : await this.storage.getPosSale(held).catch(() => this.storage.newestPosSale(held));
    if (this.state.sale()?.guid !== held.guid) return;
    if (stored && !hasDigitalTableConsult(stored)) this.state.setSale(stored);
    else {
      this.state.clearSale();
      await this.gotoTables();
    }
  }

  /** Shows what a change stores. When nothing is stored, the copy on the screen may be out of date. */
  async showStored(change: Promise<PosSale>): Promise<void> {
    try {
      this.state.update(await change);
    } catch (error) {
      await this.reload();
      throw error;
    }
  }

  /** Has an action change the open sale, and shows what it has stored. */
  async change(action: (sale: PosSale) => Promise<PosSale>): Promise<void> {
    const sale = this.state.sale();
    if (!sale) return;
    await this.showStored(action(sale));
    // The customer reads the new total below what he bought last.
    if (this.state.sale()?.total_amount !== sale.total_amount) this.peripherals.displayWelcome();
  }

  async resetLastSale(): Promise<void> {
    this.page.lastSale.set(await this.lastSales.getPosLastSale());
  }

  private async open(find: () => Promise<PosSale | null>): Promise<void> {
    const number = ++this.openings;
    this.page.isWaiting.set(false);
    const opening = await this.tryToOpen(find);
    if (number !== this.openings) return;
    switch (opening.is) {
      case 'sale':
        return this.showSale(opening.sale);
      case 'tables':
        return this.showTables();
      case 'home':
        return this.navService.gotoHome();
      case 'waiting':
        this.state.clearSale();
        return this.page.isWaiting.set(true);
    }
  }

  private async tryToOpen(find: () => Promise<PosSale | null>): Promise<Opening> {
    const elsewhere: Opening = this.page.useTables() ? { is: 'tables' } : { is: 'home' };
    try {
      // Before anything is read: without the master station nobody knows which sales are open.
      if (!(await this.master.checkServerConnection())) return { is: 'waiting' };
      const sale = await find();
      if (!sale?.guid) return elsewhere;
      if (!isSomebodyHere(this.settings)) return await this.askWhoIsHere(sale);
      if (hasDigitalTableConsult(sale)) return elsewhere;
      await this.saleService.takeUp(sale);
      return { is: 'sale', sale: await this.copies.take(sale) };
    } catch (error) {
      if (isCancelled(error)) return elsewhere;
      this.loaders.handleLoadingMessageError('Abrir Venda', error);
      return { is: 'waiting' };
    }
  }

  private async nextSale(): Promise<PosSale | null> {
    const chosen = this.next.take();
    if (chosen) return this.storage.getPosSaleByNumber(chosen);
    if (this.page.layout === 'waiter') return this.interruptedSale();
    const useTables = this.page.useTables();
    const number = saleNumberToOpen(this.settings, {
      useTables,
      startsAtTables: this.settings.terminalPosLayoutModeIsRestaurant && this.settings.posUseOrders,
      loaded: this.page.loaded(),
      forceTableNumber: this.page.forceTableNumber(),
    });
    if (!number) return null;
    const sales = await this.storage.getPosSales();
    const isTaken = sales.some((sale) => isSameId(sale.number, number));
    if (isTaken && useTables) return null;
    const own = useTables ? null : saleToGoOnWith(sales, number, this.settings, this.state.sale());
    // What another till sells under this number is not for the customer here.
    const free = isTaken ? null : number;
    return own ?? this.saleService.newPosSale({ number: free, save: true, skipSeats: true, acquire: true });
  }

  /** A colleague may have been at his table when this device was switched off: it goes back with all that it holds. */
  private async interruptedSale(): Promise<PosSale | null> {
    const copy = await this.copies.interrupted();
    if (!copy || this.rights.mayEnter(copy)) return copy;
    await this.copies.putBack(copy);
    return null;
  }

  private async askWhoIsHere({ is_active }: PosSale): Promise<Opening> {
    // The tables would free the one that a waiter was at when his terminal was switched off.
    if (!this.page.useTables() || is_active) {
      void this.activeSalesman.openScreenSaverPos(true);
      return { is: 'waiting' };
    }
    await this.loaders.showAlert(
      'Não tem Vendedor Seleccionado!',
      'Deve seleccionar um vendedor para iniciar vendas.',
    );
    return { is: 'tables' };
  }

  private showSale(sale: PosSale): void {
    if (sale.guid !== this.state.sale()?.guid) {
      this.state.select(null);
      // It was chosen for another customer.
      this.state.detailQty.set(1);
    }
    this.state.setSale(sale);
    this.page.showTables.set(false);
    this.page.showsOnlyLines.set(false);
    this.page.loaded.set(true);
    void this.resetLastSale();
    this.peripherals.displayWelcomeSoon();
    this.analytics.sendViewAnalytics('pos/sale/');
  }

  private showTables(): void {
    this.state.clearSale();
    this.page.showTables.set(true);
  }

  private onSalesman(salesman: number | null): void {
    // Whoever has gone had chosen the quantity of the next product for his own customer.
    if (!salesman) this.state.detailQty.set(1);
    // With tables he goes on by choosing one.
    const goesOn = !this.page.useTables() || this.page.isWaiting();
    if (salesman && goesOn && !this.state.sale()) void this.retryNewSale();
  }

  /** One step towards home. */
  async goBack(): Promise<void> {
    if (this.page.useTables() && !this.page.showTables()) return this.gotoTables();
    if (this.settings.posUseSalesmanAuthentication) return this.activeSalesman.clearActiveSalesman(true);
    this.navService.gotoHome();
  }
}
