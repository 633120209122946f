import { computed, effect, inject, Injectable, InjectionToken, signal } from '@angular/core';
import { NavService } from '../../core/navigation/nav.service';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { PlatformService } from '../../core/platform/platform.service';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import { askPaymentOnClose } from '../../sale/document/document-nature.rules';
import { type LastSale, LastSaleService } from '../../sale/store/last-sale.service';
import { getSaleBillingName } from '../../sale/store/sale-names.rules';
import { OpenSale } from '../../sale-view/open-sale/open-sale';

/** Which arrangement of the sale page is on screen. */
export type SaleLayout = 'normal' | 'simple' | 'tabs' | 'checkout' | 'waiter';
export const SALE_LAYOUT = new InjectionToken<SaleLayout>('SALE_LAYOUT');

/** What the sale page has in front, the sale or the tables, and which of its keys are there. */
@Injectable()
export class SalePageState {
  private readonly dialogs = inject(Dialogs);
  private readonly lastSales = inject(LastSaleService);
  private readonly open = inject(OpenSale);
  private readonly platform = inject(PlatformService);
  private readonly settings = inject(Settings);

  readonly layout = inject(SALE_LAYOUT);

  /** The first sale has been opened: there is something to draw. */
  readonly loaded = signal(false);
  readonly showTables = signal(false);
  /** The tables begin with this one: its guests want to share the bill that they were about to pay. */
  readonly tableToSplit = signal<number | null>(null);
  /** No sale could be opened: the operator has something to do first. */
  readonly isWaiting = signal(false);
  /** Between two sales the screen stays as it is. */
  readonly isOpen = computed(() => this.loaded() && !this.showTables() && !this.isWaiting());

  /** From "Pagar" until the sale is paid, or is not. */
  readonly isPaying = signal(false);
  /**
   * The payment screen is on its way: who is quick touches it already, and would sell the product that lies below. What
   * is asked meanwhile stands above the page.
   */
  readonly awaitsPayment = computed(() => this.isPaying() && !this.dialogs.isAnyOpen());

  /** The lines take the room of the products too, on a screen where they stand below them. */
  readonly showsOnlyLines = signal(false);
  readonly lastSale = signal<LastSale | null>(null);
  /** The sale that is opened where the terminal has no number of its own: 1 or, in the lite version, 2. */
  readonly forceTableNumber = signal(1);

  readonly isSimple = this.layout === 'simple';
  readonly useTables = computed(
    () =>
      this.layout === 'waiter' ||
      (!this.settings.terminalPosUseLiteVersion &&
        !this.settings.terminalPosLayoutModeIsCheckout &&
        (this.settings.terminalPosNoTables || this.settings.isPosBillingSystemTables)),
  );
  readonly billingName = computed(() => getSaleBillingName(this.open.sale(), this.settings));
  readonly askPaymentOnClose = computed(() => {
    const sale = this.open.sale();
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

  constructor() {
    const nav = inject(NavService);
    effect((onCleanup) => {
      const sale = this.open.sale();
      // An empty one that opens by itself is there all day.
      const isChosen = this.useTables() && !isSameId(sale?.number, this.settings.terminalPosDefaultSale);
      nav.isSaleOpen.set(!!sale && (isChosen || sale.details.length > 0));
      onCleanup(() => nav.isSaleOpen.set(false));
    });
  }

  async resetLastSale(): Promise<void> {
    this.lastSale.set(await this.lastSales.getPosLastSale());
  }
}
