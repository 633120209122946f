import { computed, inject, Injectable, InjectionToken, signal } from '@angular/core';
import { PlatformService } from '../../core/platform/platform.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import { InTurn } from '../../core/utils/in-turn';
import { askPaymentOnClose } from '../../sale/document-nature.rules';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SaleService } from '../../sale/sale.service';
import type { LastSale } from '../../sale/store/last-sale.service';
import { getSaleBillingName } from '../../sale/store/sale-names.rules';

/** Which of the four arrangements of the sale page is on screen. */
export type SaleLayout = 'normal' | 'simple' | 'tabs' | 'checkout';
export const SALE_LAYOUT = new InjectionToken<SaleLayout>('SALE_LAYOUT');

/**
 * What the sale page shows: one open sale, its selected line, and all that follows from them, from the settings and
 * from the rights of whoever works here. It lives as long as the page.
 */
@Injectable()
export class SalePageState {
  private readonly settings = inject(Settings);
  private readonly permissions = inject(PermissionsService);
  private readonly orders = inject(SaleOrdersService);
  private readonly platform = inject(PlatformService);
  private readonly saleService = inject(SaleService);

  readonly layout = inject(SALE_LAYOUT);

  private readonly held = signal<PosSale | null>(null);
  readonly sale = this.held.asReadonly();
  /** The first sale has been opened: there is something to draw. */
  readonly loaded = signal(false);
  readonly showTables = signal(false);
  /** No sale could be opened: the operator has something to do first. */
  readonly isWaiting = signal(false);
  readonly lastSale = signal<LastSale | null>(null);
  /** How many of the next product are wanted. */
  readonly detailQty = signal(1);
  /** The sale that is opened where the terminal has no number of its own: 1 or, in the lite version, 2. */
  readonly forceTableNumber = signal(1);

  /** What changes a line depends on what the touch before has left of it. */
  private readonly turns = new InTurn();
  inTurn<T>(work: () => Promise<T>): Promise<T> {
    return this.turns.run('', work);
  }

  /** The sale after every touch until now, as it is stored. */
  settled(): Promise<PosSale | null> {
    return this.inTurn(() => Promise.resolve(this.sale()));
  }

  /** Products on their way into the sale: it is not as empty as it looks. */
  private arriving = 0;
  get isAwaitingProducts(): boolean {
    return this.arriving > 0;
  }
  async awaitProduct(bring: () => Promise<void>): Promise<void> {
    this.arriving++;
    try {
      await bring();
    } finally {
      this.arriving--;
    }
  }

  /** Between two sales the screen stays as it is. */
  readonly isOpen = computed(() => this.loaded() && !this.showTables() && !this.isWaiting());

  // What is selected

  private readonly selection = signal({ hash: '', editing: false });
  readonly selectedLine = computed<SaleDetail | null>(() => {
    const lines = this.sale()?.details ?? [];
    return lines.find(({ hash }) => hash === this.selection().hash) ?? lines.at(-1) ?? null;
  });
  readonly selectedDetail = computed(() => this.selectedLine()?.hash ?? '');
  readonly selectedDetailEditMode = computed(
    () => this.selection().editing && this.selection().hash === this.selectedDetail(),
  );

  // What follows from the settings

  readonly isCheckout = computed(() => this.settings.terminalPosLayoutModeIsCheckout);
  readonly isSimple = this.layout === 'simple';
  readonly useTables = computed(
    () =>
      !this.settings.terminalPosUseLiteVersion &&
      !this.isCheckout() &&
      (this.settings.terminalPosNoTables || this.settings.isPosBillingSystemTables),
  );
  readonly takesPayments = computed(
    () => !this.settings.terminalPosUseLayoutOrders || this.settings.terminalPosLayoutOrdersAllowPayments,
  );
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

  readonly billingName = computed(() => getSaleBillingName(this.sale(), this.settings));
  readonly isValued = computed(() => this.sale()?.is_valued ?? true);
  readonly isTaxIncluded = computed(() => this.sale()?.is_tax_included ?? !this.settings.isVatExempt);
  readonly priceLineId = computed(() => this.sale()?.price_line ?? this.settings.defaultPriceLineId);
  readonly activePriceLine = computed(() =>
    this.saleService.getSaleActivePriceLine(this.priceLineId(), this.isTaxIncluded()),
  );
  readonly posUseOrders = computed(() => this.orders.usesOrders(this.sale()));
  readonly hasPendingPosOrders = computed(
    () => this.posUseOrders() && this.orders.hasPendingSaleOrders(this.sale()),
  );
  readonly askPaymentOnClose = computed(() => {
    const sale = this.sale();
    return !sale || askPaymentOnClose(sale);
  });
  readonly canAutoFinalize = computed(
    () =>
      this.askPaymentOnClose() &&
      this.settings.terminalPosAllowQuickFinalize &&
      Number(this.settings.posPaymentMethodCashId) > 0,
  );
  /** The minus, quantity and plus keys below the lines. */
  readonly showDetailActions = computed(
    () =>
      this.settings.terminalPosForceDesktopView ||
      (this.layout === 'normal' && this.platform.isWeb && !this.platform.isMobile && !this.platform.isTablet),
  );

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
