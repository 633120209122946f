import { computed, effect, inject, Injectable, signal } from '@angular/core';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import { InTurn } from '../../core/utils/in-turn';
import { ARRIVING_PRODUCTS } from '../../sale/arriving-products';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import type { LinesChange } from '../../sale/lines/lines.rules';
import { SaleDetailsService } from '../../sale/lines/sale-details.service';
import { SaleService } from '../../sale/sale.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';

/**
 * The sale that a page shows, its selected line, and all that follows from them, from the settings and from the rights
 * of whoever works here. It lives as long as the page.
 */
@Injectable()
export class OpenSale {
  private readonly settings = inject(Settings);
  private readonly permissions = inject(PermissionsService);
  private readonly details = inject(SaleDetailsService);
  private readonly orders = inject(SaleOrdersService);
  private readonly saleService = inject(SaleService);
  private readonly storage = inject(SaleStorageService);

  private readonly held = signal<PosSale | null>(null);
  /** As it is stored: what is paid, ordered or allowed follows from this one. */
  readonly sale = this.held.asReadonly();
  /** What was touched and is not stored yet, in the order of the touches. */
  private readonly coming = signal<readonly { guid: string; change: LinesChange }[]>([]);
  /** With every touch until now, for the eye only: a master station may take a third of a second to store each. */
  readonly shown = computed(() => {
    const sale = this.sale();
    const changes = this.coming().flatMap(({ guid, change }) => (guid === sale?.guid ? change : []));
    return sale && this.details.foresee(sale, changes);
  });

  /** How many of the next product are wanted. */
  readonly detailQty = signal(1);
  /** What changes a line depends on what the touch before has left of it. */
  private readonly turns = new InTurn();
  inTurn<T>(work: () => Promise<T>): Promise<T> {
    return this.turns.run('', work);
  }

  /**
   * The same for a change of a sale's lines that is known before: the screen shows it at once. `store` ends as soon as the
   * stored sale is on the screen, or the change would show twice.
   */
  async changeInTurn({ guid }: PosSale, change: LinesChange, store: () => Promise<void>): Promise<void> {
    const coming = { guid, change };
    this.coming.update((all) => [...all, coming]);
    try {
      await this.inTurn(store);
    } finally {
      this.coming.update((all) => all.filter((one) => one !== coming));
    }
  }

  /** The sale after every touch until now, as it is stored: a discount given just before may still be on its way. */
  settled(): Promise<PosSale | null> {
    return this.inTurn(async () => {
      const sale = this.sale();
      return sale && this.storage.newestPosSale(sale);
    });
  }

  private readonly arriving = inject(ARRIVING_PRODUCTS);
  /** The sale is not as empty as it looks. */
  get isAwaitingProducts(): boolean {
    return this.arriving.size > 0;
  }
  async awaitProduct(bring: () => Promise<void>): Promise<void> {
    const arrival = bring();
    this.arriving.add(arrival);
    try {
      await arrival;
    } finally {
      this.arriving.delete(arrival);
    }
  }
  async productsArrived(): Promise<void> {
    await Promise.allSettled(this.arriving);
  }

  // What is selected

  private readonly selection = signal({ hash: '', editing: false });
  readonly selectedLine = computed<SaleDetail | null>(() => {
    const lines = this.shown()?.details ?? [];
    const last = lines.at(-1) ?? null;
    // What the kitchen has, a waiter takes back only when he has chosen it.
    const byItself = this.settings.terminalPosUseLayoutOrdersOffline && last?.order ? null : last;
    return lines.find(({ hash }) => hash === this.selection().hash) ?? byItself;
  });
  readonly selectedDetail = computed(() => this.selectedLine()?.hash ?? '');
  /** The selected line when the screen was last drawn. */
  private drawn = '';
  /** The operator can't have seen yet that this line has gone. */
  isStillSeen(hash: string): boolean {
    return hash === this.drawn && !this.shown()?.details.some((line) => line.hash === hash);
  }
  readonly selectedDetailEditMode = computed(
    () => this.selection().editing && this.selection().hash === this.selectedDetail(),
  );

  // What follows from the settings

  readonly isCheckout = computed(() => this.settings.terminalPosLayoutModeIsCheckout);
  readonly takesPayments = computed(() => this.settings.terminalPosTakesPayments);
  readonly canOpenDrawer = computed(
    () =>
      this.takesPayments() &&
      this.settings.terminalReceiptPrinterUseCashDrawer &&
      this.permissions.hasPermissionPosCanOpenDrawer(),
  );
  readonly canChangeGlobalDiscount = computed(
    () =>
      this.takesPayments() &&
      this.permissions.hasPermissionPosChangeGlobalDiscount() &&
      this.permissions.hasPermissionAllowChangeGlobalDiscount(),
  );

  // What follows from the sale

  readonly isValued = computed(() => this.sale()?.is_valued ?? true);
  readonly isTaxIncluded = computed(() => this.sale()?.is_tax_included ?? !this.settings.isVatExempt);
  readonly priceLineId = computed(() => this.sale()?.price_line ?? this.settings.defaultPriceLineId);
  readonly activePriceLine = computed(() =>
    this.saleService.getSaleActivePriceLine(this.priceLineId(), this.isTaxIncluded()),
  );
  readonly offersOrdering = computed(() => this.orders.offersOrdering(this.sale()));
  /** For the names of keys: they wait for what is shown already. */
  readonly hasPendingPosOrders = computed(
    () => this.offersOrdering() && this.orders.hasPendingSaleOrders(this.shown()),
  );

  constructor() {
    effect(() => {
      this.drawn = this.selectedDetail();
    });
  }

  /** Holds another sale, or the next copy of this one. */
  setSale(sale: PosSale | null): void {
    this.held.set(sale?.guid ? sale : null);
  }

  /** Takes over what a change has stored. The operator may have gone on to another sale meanwhile. */
  update(saved: PosSale): void {
    if (isSameId(saved.guid, this.sale()?.guid)) this.held.set(saved);
  }

  clearSale(): void {
    this.held.set(null);
    this.select(null);
  }

  select(line: Pick<SaleDetail, 'hash'> | null, editing = false): void {
    this.selection.set({ hash: line?.hash ?? '', editing });
  }
}
