/*
 * Turns the terminal's settings, the size of the window and the operator's touches into one grid
 * of products, and asks the parent to sell what is picked. The chosen family and the text filter
 * are the writable state; the open family, page size, products, prices and bottom keys are
 * computed from these, the inputs and the library. A search takes the place of the family from its
 * first answer on, and clearing the text returns to the families. The page position belongs to the
 * product grid, which the bottom keys read and turn through a view child.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { ListActionsComponent } from '../../components/actions/list-actions.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import { LongPressDirective } from '../../components/press/long-press.directive';
import { ProductLibraryType } from '../../core/enums';
import { listenToKeys } from '../../core/keys/key-router.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { LibraryProduct, PriceField } from '../../core/records/product.model';
import { Settings } from '../../core/session/settings';
import { AudioService } from '../../core/utils/audio.service';
import { windowResized } from '../../core/utils/window-resized';
import { ProductsService } from '../../master-data/products/products.service';
import { LibraryService } from '../../sale/library/library.service';
import type { ProductRequest } from '../adding/product-line.rules';
import {
  type QuickInsertQuery,
  SaleQuickInsertPosComponent,
} from '../quick-insert/sale-quick-insert-pos.component';
import { bottomBar, type GridAction, type GridKey } from './bottom-bar.rules';
import {
  type ChosenFamily,
  keysPerPage,
  openFamily,
  productsOfFamily,
  subFamiliesToChoose,
} from './families-bar.rules';
import { pageSize, type PagingSettings, withoutEmptyRows } from './product-page.rules';
import { ProductSearch } from './product-search';
import { SaleTouchFamiliesComponent } from './sale-touch-families.component';
import { SaleTouchProductsComponent } from './sale-touch-products.component';
import { type Held, TouchMasterDataService } from './touch-master-data.service';
import { showsPrices } from './tile-prices.rules';

/**
 * Key of the whole library at both levels of the map: under this family, and under this sub-family
 * within it.
 */
const ALL = ProductLibraryType.all_id as number;
/**
 * State of the arrows while no product grid is rendered: neither way is open.
 */
const NO_PAGES = { canGoBack: false, canGoOn: false };

/** The products to sell by touch: families, their products, and the keys below them. */
@Component({
  selector: 'component-sale-touch-pos, component-sale-touch-simple-pos',
  imports: [
    ListActionsComponent,
    LongPressDirective,
    PageHeaderComponent,
    SaleQuickInsertPosComponent,
    SaleTouchFamiliesComponent,
    SaleTouchProductsComponent,
  ],
  providers: [TouchMasterDataService],
  templateUrl: './sale-touch-pos.component.html',
  styleUrl: './sale-touch-pos.component.scss',
  host: { '[class.is-simple]': 'isSimple()', '[class.is-modal]': 'isModal()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleTouchPosComponent {
  private readonly audio = inject(AudioService);
  private readonly settings = inject(Settings);
  private readonly library = inject(LibraryService);
  private readonly loaders = inject(LoadersService);
  private readonly platform = inject(PlatformService);
  private readonly productsService = inject(ProductsService);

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
  /** The text that the dialog starts with. */
  readonly search = input('');

  readonly productClick = output<ProductRequest>();
  readonly actionClick = output<GridAction>();
  readonly openDrawerClick = output<boolean>();
  /** The operator leaves the dialog without a product. */
  readonly dismiss = output<void>();

  private readonly resized = windowResized();
  private readonly grid = computed(() => {
    // Read only to depend on it, so that the dimensions are asked for again after the window
    // changes size.
    this.resized();
    return this.library.getTouchDimensions(this.isSimple() ? 'simple' : 'products');
  });
  private readonly familyColumns = computed(() => {
    this.resized();
    // A setting of 0 or none leaves the number of columns to the library.
    return this.settings.terminalPosLayoutFamiliesNumCols || this.library.getTouchDimensions('families').cols;
  });

  protected readonly usesTabs = computed(() => {
    this.resized();
    return this.settings.terminalPosShowsTabs;
  });

  // Search and scanner

  protected readonly hasSearchBar = computed(() => this.settings.posUseSearchBar && !this.isSimple());
  protected readonly canUseBarcode = computed(
    () =>
      !this.isModal() &&
      this.settings.terminalPosAllowInsertBarcode &&
      !this.settings.terminalPosLayoutModeIsCheckout,
  );
  /** The text that narrows the products; empty while codes are typed. */
  protected readonly filter = linkedSignal(() => (this.hasSearchBar() ? this.search() : ''));
  /**
   * Must stay below the filter, which is passed here by value and would still be undefined further
   * up. It also has to be created while the component is, because it injects a service.
   */
  protected readonly productSearch = new ProductSearch(this.filter, this.priceLineId);

  private readonly searchBar = viewChild(SaleQuickInsertPosComponent);

  constructor() {
    // Also in the layouts without a search bar, where somebody may have a scanner all the same.
    listenToKeys({ scan: (code) => this.scan(code) });
  }

  /**
   * A search bar gets the code first. Without one, the code is requested directly where barcodes
   * are allowed; elsewhere the operator hears and reads that nothing was entered.
   */
  private scan(code: string): void {
    const bar = this.searchBar();
    if (bar) bar.scan(code);
    else if (this.canUseBarcode()) this.onSearchEnter({ use_barcode: true, search: code, search_qty: '' });
    else {
      this.audio.errorBeep();
      this.loaders.showErrorMessage('Código Não Lançado', 'Aqui os artigos escolhem-se por toque.');
    }
  }

  protected onSearch({ use_barcode, search }: QuickInsertQuery): void {
    // Taken before the filter changes. Going from "ca" to an empty text resets the family, while
    // going from empty to empty keeps the one that is open.
    const wasFiltered = this.filter() !== '';
    this.filter.set(use_barcode ? '' : search);
    // The families are gone while a text filters, and begin anew after it.
    if (wasFiltered && !this.filter()) this.chosen.set(null);
  }

  /**
   * Enter on a text only filters. Enter on a code makes a request even if the library doesn't know
   * it: the product is then null, and the parent gets the bare code.
   */
  protected onSearchEnter(query: QuickInsertQuery): void {
    if (!query.use_barcode) return this.onSearch(query);
    const { search: code, search_qty } = query;
    this.request(code, this.library.getProductLibraryBySearch(code), search_qty);
  }

  // Families

  private readonly chosen = signal<ChosenFamily | null>(null);
  protected readonly tabs = this.library.familiesTabs;
  /**
   * Computed from the touch and the present tabs together, so it follows when the tabs change.
   * Before any touch, chosen is null and openFamily settles which family is open.
   */
  protected readonly open = computed(() => openFamily(this.tabs(), this.chosen(), this.useSubFamilies()));
  /** Without their row, a family shows all its products. */
  private readonly useSubFamilies = computed(
    () => this.library.useSubFamilies() && !this.settings.terminalPosLayoutFamiliesHideSubfamilies,
  );
  /** Their place stays in every family, or the tiles would move under the finger. Favourites never have any. */
  protected readonly hasSubFamiliesRow = computed(() => this.useSubFamilies() && this.open().tab.value > 0);
  protected readonly subFamilies = computed(() =>
    subFamiliesToChoose(this.open(), this.settings.terminalPosHideSubFamiliesAllBtn),
  );
  protected readonly familiesPerPage = computed(() => keysPerPage(this.familyColumns(), this.tabs().length));
  /**
   * Counts the sub-families of every tab, not just the open one, so the number of keys per page
   * stays the same from family to family.
   */
  protected readonly subFamiliesPerPage = computed(() =>
    keysPerPage(this.familyColumns(), ...this.tabs().map((tab) => tab.sub_families.length)),
  );

  protected openFamily(family: number): void {
    // A new object at each touch, so touching the open family again also counts as a change and
    // brings its first page back. Leaving out the sub-family drops the previous one.
    this.chosen.set({ family });
  }

  protected openSubFamily(subFamily: number): void {
    // Takes the family from open, since chosen is still null when the family was opened without a
    // touch.
    this.chosen.set({ family: this.open().tab.value, subFamily });
  }

  // Products

  private readonly productGrid = viewChild(SaleTouchProductsComponent);
  protected readonly paging = computed<PagingSettings>(() => {
    const scrolls =
      this.settings.terminalPosLayoutProductsUseScroll && !this.platform.isWeb && !this.isModal();
    // The dialog and the tabs layout have no bottom bar, so their arrows stand among the tiles. A
    // list that scrolls needs none, and the dialog never scrolls.
    return {
      scrolls,
      hasArrows: this.isModal() || (this.usesTabs() && !scrolls),
      autoSize: this.settings.terminalPosLayoutProductsAutoSize,
    };
  });
  /**
   * With a grid of 5 by 5, a search bar and no numbers set by the shop, one row goes to the bar: 4
   * rows of 5 make a limit of 20, or 18 when the arrows take two places.
   */
  protected readonly size = computed(() =>
    pageSize(this.grid(), this.settings, this.hasSearchBar(), this.paging()),
  );
  protected readonly products = computed(() => {
    const families = this.library.productsPerFamilies();
    // Searches the whole library, not just the open family. After a failed search there are no
    // ids, and narrow returns the full list.
    if (this.productSearch.isFiltering()) return this.productSearch.narrow(families.get(ALL)?.get(ALL) ?? []);
    const products = productsOfFamily(families, this.open());
    // The best sellers are those of one page.
    return this.open().tab.value === ProductLibraryType.top_sales_id
      ? products.slice(0, this.size().limit)
      : products;
  });
  /** A shop arranges its favourites once: only they keep their place in larger tiles. */
  protected readonly shownSize = computed(() => {
    const isArranged =
      this.open().tab.value === ProductLibraryType.favourites_id && !this.productSearch.isFiltering();
    const isOwnChoice = this.settings.terminalPosLayoutProductNumRows > 0;
    const { hasArrows, scrolls } = this.paging();
    // In a grid of 6 rows by 5, 12 favourites would fill 3 rows but get 4, the fewest allowed, and
    // 23 get 5. The limit stays at 30, so the division into pages doesn't change.
    return isArranged && !isOwnChoice && !hasArrows && !scrolls
      ? withoutEmptyRows(this.size(), this.products().length)
      : this.size();
  });
  /** What the grid shows the products of. */
  protected readonly shown = computed(() =>
    this.productSearch.isFiltering() ? this.productSearch.found() : this.chosen(),
  );
  /**
   * The nearest colour wins: sub-family, family, then terminal. An empty string is passed over
   * like a missing one.
   */
  protected readonly defaultColor = computed(
    () =>
      this.open().subFamily?.background ||
      this.open().tab.background ||
      this.settings.terminalPosDefaultColor,
  );
  protected readonly price = computed(() => {
    const isShown = showsPrices(this.settings, {
      isSimple: this.isSimple(),
      usesTabs: this.usesTabs() && !this.isModal(),
      forcesDesktop: this.platform.forceDesktopView,
    });
    // Null leaves the tiles without prices. That also happens without a price line, or when the
    // sale isn't valued.
    return isShown && this.priceLineId() && this.isValued() ? this.activePriceLine() : null;
  });

  /**
   * Unlike a scanned code, a touched one that the library no longer has is dropped silently.
   */
  protected sell(code: string): void {
    const product = this.library.getProductLibrary(code);
    if (product) this.request(code, product);
  }

  /**
   * Touches, codes entered here and picked items all leave through this one place. The quantity is
   * undefined unless the code came from a query.
   */
  private request(code: string, product: LibraryProduct | null, base_qty?: string): void {
    this.productClick.emit({ code, product, base_qty, active_price_line: this.activePriceLine() });
  }

  // Master data

  protected readonly masterData = inject(TouchMasterDataService);

  protected async onLongPress(held: Element): Promise<void> {
    // The cast isn't checked at run time, so the data-area values in the template must match those
    // of Held. A press outside any area does nothing; one between the tiles has an area but no id.
    const area = held.closest<HTMLElement>('[data-area]')?.dataset['area'] as Held['area'] | undefined;
    const id = held.closest<HTMLElement>('[data-id]')?.dataset['id'];
    if (area) await this.masterData.change({ area, id }, this.open());
  }

  // The keys below

  protected readonly hasBottomBar = computed(() => !this.isModal() && !this.usesTabs());
  /**
   * The arrows are null in a list that scrolls. Otherwise they follow the page of the product
   * grid, and the bar is computed again when that page turns.
   */
  protected readonly bottomBar = computed(() =>
    bottomBar(this.settings, {
      isSimple: this.isSimple(),
      isWeb: this.platform.isWeb,
      forcesDesktop: this.platform.forceDesktopView,
      canOpenDrawer: this.canOpenDrawer(),
      lastSaleAmount: this.lastSaleAmount(),
      columns: this.grid().cols,
      arrows: this.paging().scrolls ? null : (this.productGrid()?.page() ?? NO_PAGES),
    }),
  );

  protected onBottomAction(id: GridKey): void {
    const grid = this.productGrid();
    // The Record type makes the compiler demand a handler for each GridKey. Building the table
    // runs none of them; only the one of the pressed key is called below.
    const keys: Record<GridKey, () => unknown> = {
      tables: () => this.actionClick.emit('tables'),
      'open-other-actions': () => this.actionClick.emit('open-other-actions'),
      'consult-sales': () => this.actionClick.emit('consult-sales'),
      // The grid itself checks whether there is a page that way, so a press at either end changes
      // nothing.
      back: () => grid?.turn(-1),
      next: () => grid?.turn(1),
      'open-cash-drawer': () => this.openDrawerClick.emit(true),
      'search-item': () =>
        this.pick(async () => {
          const { _item } = await this.productsService.openProductsModal(
            this.isTaxIncluded(),
            this.priceLineId(),
          );
          return _item.code;
        }),
      'search-item-offline': () =>
        this.pick(async () => {
          const { item } = await this.productsService.selectFromProductsLibrary(this.activePriceLine());
          return item;
        }),
    };
    keys[id]();
  }

  private async pick(choose: () => Promise<string>): Promise<void> {
    // The request waits for the choice; if choosing fails, none is made.
    const code = await choose();
    // The list is the company's: it also has products that are not on this terminal.
    this.request(code, this.library.getProductLibrary(code));
  }
}
