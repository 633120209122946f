import { DestroyRef, inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { isCancelled } from '../../core/cancelled';
import { HandlersService } from '../../core/events/handlers.service';
import { NavService } from '../../core/navigation/nav.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { AuthService } from '../../core/session/auth.service';
import { Settings } from '../../core/session/settings';
import { AnalyticsService } from '../../core/utils/analytics.service';
import { hasDigitalTableConsult } from '../../restaurant/table-consults/table-consults.rules';
import { SaleService } from '../../sale/sale.service';
import { MasterConnectionService } from '../../sale/store/master-connection.service';
import { WorkingCopiesService } from '../../sale/working-copies.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SalePeripheralsService } from '../../sale-view/open-sale/sale-peripherals.service';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import type { Opening } from './opening.rules';
import { SalePageState } from './sale-page-state';
import { SaleToOpen } from './sale-to-open';

/** Opens a sale on the page or, where none can be opened, shows how the operator goes on. */
@Injectable()
export class SaleOpeningService {
  private readonly activeSalesman = inject(ActiveSalesmanService);
  private readonly analytics = inject(AnalyticsService);
  private readonly auth = inject(AuthService);
  private readonly copies = inject(WorkingCopiesService);
  private readonly loaders = inject(LoadersService);
  private readonly master = inject(MasterConnectionService);
  private readonly navService = inject(NavService);
  private readonly page = inject(SalePageState);
  private readonly peripherals = inject(SalePeripheralsService);
  private readonly saleService = inject(SaleService);
  private readonly settings = inject(Settings);
  private readonly state = inject(OpenSale);
  private readonly toOpen = inject(SaleToOpen);

  /** Each opening has a number: what an earlier one finds after a later one has begun is dropped. */
  private openings = 0;
  private latest: Promise<void> | null = null;

  constructor() {
    inject(HandlersService)
      .activeSalesmanSubject.pipe(takeUntilDestroyed())
      .subscribe((salesman) => this.onSalesman(salesman));
    inject(DestroyRef).onDestroy(() => {
      this.openings++;
      this.latest = null;
    });
  }

  /** The page has come up. */
  async start(): Promise<void> {
    if (await this.auth.isOpeningValueMissing()) return this.navService.gotoTill(true);
    await this.retryNewSale();
  }

  /** Opens the sale that is next, or shows where the operator chooses one. */
  retryNewSale(): Promise<void> {
    return this.open(() => this.toOpen.find());
  }

  gotoSale(sale: PosSale): Promise<void> {
    return this.open(() => Promise.resolve(sale));
  }

  /** After a sale: shows the tables or, without them, opens the sale that is next. */
  async openNext(): Promise<void> {
    if (this.page.useTables()) this.showTables();
    else await this.retryNewSale();
  }

  private open(find: () => Promise<PosSale | null>): Promise<void> {
    return (this.latest = this.openAs(++this.openings, find));
  }

  private async openAs(number: number, find: () => Promise<PosSale | null>): Promise<void> {
    this.page.isWaiting.set(false);
    const opening = await this.tryToOpen(find);
    // Whoever waits has goods in his hand: he gets the sale that opens instead.
    if (number !== this.openings) return this.latest ?? undefined;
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
      // Nobody would work on the sale that it takes, and a table would be kept from the colleagues.
      if (!this.page.useTables() && !this.settings.isSomebodyHere) return this.lock();
      const sale = await find();
      if (!sale?.guid) return elsewhere;
      if (!this.settings.isSomebodyHere) return await this.askWhoIsHere(sale);
      if (hasDigitalTableConsult(sale)) return elsewhere;
      await this.saleService.takeUp(sale);
      return { is: 'sale', sale: await this.copies.take(sale) };
    } catch (error) {
      if (isCancelled(error)) return elsewhere;
      this.loaders.handleLoadingMessageError('Abrir Venda', error);
      return { is: 'waiting' };
    }
  }

  private async askWhoIsHere({ is_active }: PosSale): Promise<Opening> {
    // The tables would free the one that a waiter was at when his terminal was switched off.
    if (!this.page.useTables() || is_active) return this.lock();
    await this.loaders.showAlert(
      'Não tem Vendedor Seleccionado!',
      'Deve seleccionar um vendedor para iniciar vendas.',
    );
    return { is: 'tables' };
  }

  private lock(): Opening {
    void this.activeSalesman.openScreenSaverPos(true);
    return { is: 'waiting' };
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
    void this.page.resetLastSale();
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
}
