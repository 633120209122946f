/*
 * Shows the product library as families, sub-families and product tiles, and passes on what the
 * operator touches. Nearly all state is derived: `chosen` holds the last family touched, `open`
 * settles which one is really open, and products, colour and page size follow from that and from
 * the terminal's settings. The rules themselves are plain functions in the neighbouring files, fed
 * here with signals and settings. Nothing is sold here: a touch leaves as `productClick`, and a
 * key that the component does not handle itself as `actionClick`.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { debounceTime, fromEvent } from 'rxjs';
import { ListActionsComponent } from '../../components/actions/list-actions.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import { ProductLibraryType } from '../../core/enums';
import { PlatformService } from '../../core/platform/platform.service';
import type { LibraryProduct, PriceField } from '../../core/records/product.model';
import { AuthService } from '../../core/session/auth.service';
import { LibraryService } from '../../sale/library/library.service';
import { bottomBar } from './bottom-bar.rules';
import {
  type ChosenFamily,
  keysPerPage,
  openFamily,
  productsOfFamily,
  subFamiliesToChoose,
} from './families-bar.rules';
import { pageSize, type PagingSettings } from './product-page.rules';
import { SaleTouchFamiliesComponent } from './sale-touch-families.component';
import { SaleTouchProductsComponent } from './sale-touch-products.component';
import { showsPrices } from './tile-prices.rules';

/**
 * Milliseconds without a further resize event before the grid is measured again, so dragging a
 * window edge does not lay out the tiles at each step.
 */
const RESIZED_AFTER = 500;
/**
 * Stands in for the arrows' state as long as the product grid is not rendered and has no page to
 * report.
 */
const NO_PAGES = { canGoBack: false, canGoOn: false };

/** A product that somebody touched, typed or scanned, for the open sale. */
export interface ProductRequest {
  code: string;
  /** Null for a typed code that this terminal does not know. */
  product: LibraryProduct | null;
  base_qty: number;
  active_price_line: PriceField | null;
}

/** The products to sell by touch: families, their products, and the keys below them. */
@Component({
  selector: 'component-sale-touch-pos, component-sale-touch-simple-pos',
  imports: [
    ListActionsComponent,
    PageHeaderComponent,
    SaleTouchFamiliesComponent,
    SaleTouchProductsComponent,
  ],
  templateUrl: './sale-touch-pos.component.html',
  styleUrl: './sale-touch-pos.component.scss',
  host: { '[class.is-simple]': 'isSimple()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleTouchPosComponent {
  private readonly auth = inject(AuthService);
  private readonly library = inject(LibraryService);
  private readonly platform = inject(PlatformService);

  /** Shown as a dialog, to pick one product. */
  readonly isModal = input(false);
  /** The layout with the sale below the products. */
  readonly isSimple = input(false);
  readonly priceLineId = input<number | null>();
  readonly activePriceLine = input<PriceField | null>(null);
  readonly isTaxIncluded = input(true);
  readonly isValued = input(true);
  readonly canOpenDrawer = input(false);
  readonly lastSaleAmount = input('');

  readonly productClick = output<ProductRequest>();
  readonly actionClick = output<string>();
  readonly openDrawerClick = output<boolean>();
  /** The operator leaves the dialog without a product. */
  readonly dismiss = output<void>();

  /**
   * Nobody uses the value: `grid` and `familyColumns` read it just to be computed again after a
   * resize. With `equal` returning false, each settled resize counts as a change.
   */
  private readonly resized = toSignal(fromEvent(window, 'resize').pipe(debounceTime(RESIZED_AFTER)), {
    equal: () => false,
  });
  private readonly grid = computed(() => {
    this.resized();
    return this.library.getTouchDimensions(this.isSimple() ? 'simple' : 'products');
  });
  /**
   * A column count set for the terminal wins; 0 or an empty setting falls back to the library's
   * own dimensions.
   */
  private readonly familyColumns = computed(() => {
    this.resized();
    return this.auth.terminalPosLayoutFamiliesNumCols || this.library.getTouchDimensions('families').cols;
  });

  // Families

  private readonly chosen = signal<ChosenFamily | null>(null);
  protected readonly tabs = this.library.familiesTabs;
  /**
   * Calls the imported function, not the method of the same name below, which would need `this`.
   * `bottomBar` further down does likewise.
   */
  protected readonly open = computed(() =>
    openFamily(this.tabs(), this.chosen(), this.library.useSubFamilies()),
  );
  protected readonly useSubFamilies = this.library.useSubFamilies;
  protected readonly subFamilies = computed(() =>
    subFamiliesToChoose(this.open(), this.auth.terminalPosHideSubFamiliesAllBtn),
  );
  protected readonly familiesPerPage = computed(() => keysPerPage(this.familyColumns(), this.tabs().length));
  /**
   * Counts the sub-families of all tabs, not just of the open one, so the keys per page don't
   * change when another family is opened.
   */
  protected readonly subFamiliesPerPage = computed(() =>
    keysPerPage(this.familyColumns(), ...this.tabs().map((tab) => tab.sub_families.length)),
  );

  /**
   * Sets the family alone, which drops any sub-family chosen before.
   */
  protected openFamily(family: number): void {
    this.chosen.set({ family });
  }

  protected openSubFamily(subFamily: number): void {
    // Takes the family from `open`, since `chosen` is still null when the operator touches a
    // sub-family before any family.
    this.chosen.set({ family: this.open().tab.value, subFamily });
  }

  // Products

  private readonly productGrid = viewChild(SaleTouchProductsComponent);
  /**
   * Scrolling and arrows exclude each other. With the scroll setting and tabs on, the app outside
   * a browser scrolls and has no arrows; the same terminal's product dialog does not scroll and
   * has them.
   */
  protected readonly paging = computed<PagingSettings>(() => {
    const scrolls = this.auth.terminalPosLayoutProductsUseScroll && !this.platform.isWeb && !this.isModal();
    return {
      scrolls,
      hasArrows: this.isModal() || (this.auth.terminalPosUseLayoutTabs && !scrolls),
      autoSize: this.auth.terminalPosLayoutProductsAutoSize,
    };
  });
  protected readonly size = computed(() =>
    pageSize(
      this.grid(),
      {
        usesSearchBar: this.auth.posUseSearchBar,
        rows: this.auth.terminalPosLayoutProductNumRows,
        cols: this.auth.terminalPosLayoutProductNumCols,
      },
      this.paging(),
    ),
  );
  protected readonly products = computed(() => {
    const products = productsOfFamily(this.library.productsPerFamilies(), this.open());
    // The best sellers are those of one page.
    return this.open().tab.value === ProductLibraryType.top_sales_id
      ? products.slice(0, this.size().limit)
      : products;
  });
  /**
   * Family and sub-family as one text, such as "5 12", or "5 " without a sub-family. Equal texts
   * count as unchanged, so a new but equal `open` does not pass for another choice.
   */
  protected readonly shown = computed(() => `${this.open().tab.value} ${this.open().subFamily?.value ?? ''}`);
  /**
   * The nearest colour wins: sub-family, then family, then the terminal's default. An empty one is
   * passed over too.
   */
  protected readonly defaultColor = computed(
    () =>
      this.open().subFamily?.background || this.open().tab.background || this.auth.terminalPosDefaultColor,
  );
  /**
   * Null means tiles without prices: no price line id, a sale that is not valued, or a layout that
   * `showsPrices` rules out.
   */
  protected readonly price = computed(() =>
    this.priceLineId() && this.isValued() && this.showsPrices() ? this.activePriceLine() : null,
  );
  private readonly showsPrices = computed(() =>
    showsPrices(this.auth.terminalPosShowSalePrices, {
      isSimple: this.isSimple(),
      usesTabs: this.auth.terminalPosUseLayoutTabs && !this.isModal(),
      forcesDesktop: this.platform.forceDesktopView,
    }),
  );

  /**
   * Emits nothing for a code that the library does not know, so a request from here always carries
   * its product.
   */
  protected sell(code: string): void {
    const product = this.library.getProductLibrary(code);
    if (!product) return;
    this.productClick.emit({ code, product, base_qty: 1, active_price_line: this.activePriceLine() });
  }

  // The keys below

  protected readonly hasBottomBar = computed(() => !this.isModal() && !this.auth.terminalPosUseLayoutTabs);
  /**
   * Null for the arrows says that there are none, because the grid scrolls; `NO_PAGES` says that
   * they exist but cannot turn yet. Reading the grid's `page` here updates the keys whenever a
   * page is turned.
   */
  protected readonly bottomBar = computed(() =>
    bottomBar({
      isSimple: this.isSimple(),
      isWeb: this.platform.isWeb,
      forcesDesktop: this.platform.forceDesktopView,
      billsTables: this.auth.isPosBillingSystemTables,
      canOpenDrawer: this.canOpenDrawer(),
      isTouchMode: this.auth.terminalPosLayoutModeIsTouch,
      isRestaurantMode: this.auth.terminalPosLayoutModeIsRestaurant,
      usesSearchBar: this.auth.posUseSearchBar,
      isLite: this.auth.terminalPosUseLiteVersion,
      takesOrdersOnly: this.auth.terminalPosUseLayoutOrders,
      lastSaleAmount: this.lastSaleAmount(),
      columns: this.grid().cols,
      arrows: this.paging().scrolls ? null : (this.productGrid()?.page() ?? NO_PAGES),
    }),
  );

  /**
   * Turning pages and the cash drawer are handled here; any other id goes to the parent as text.
   * Without a rendered grid the arrows do nothing.
   */
  protected onBottomAction(id: string | number): void {
    const grid = this.productGrid();
    const own: Record<string, () => void> = {
      back: () => grid?.turn(-1),
      next: () => grid?.turn(1),
      'open-cash-drawer': () => this.openDrawerClick.emit(true),
    };
    if (own[id]) own[id]();
    else this.actionClick.emit(String(id));
  }
}
