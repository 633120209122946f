import { computed, effect, inject, Injectable, type Signal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ImagesService } from '../../core/images/images.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { LibraryProduct } from '../../core/records/product.model';
import { RecordChanges } from '../../core/session/record-changes.service';
import { Settings } from '../../core/session/settings';
import type { ProductLookup } from '../lines/extra-products.rules';
import { familiesTabs, type LibrarySettings, productsPerFamilies } from './families.rules';
import { indexProducts, pictureOf } from './products.rules';
import { type TouchDimensions, touchDimensions, type TouchGrid } from './touch-dimensions.rules';

const PICTURES_AT_A_TIME = 6;
/** The operator sees the next screen first. */
const PICTURES_COME_AFTER = 1000;

/**
 * The products of the touch grid. They stand in the user record, and all that is known of them follows from it, so
 * that there is nothing to fill, to rebuild or to clear.
 */
@Injectable({ providedIn: 'root' })
export class LibraryService implements ProductLookup {
  private readonly settings = inject(Settings);
  private readonly imagesService = inject(ImagesService);
  private readonly platform = inject(PlatformService);

  readonly library = computed(() => this.settings.terminalMobileProductsLibrary);
  private readonly index = computed(() => indexProducts(this.library()));

  // Most changes of the user record leave the grid as it is, and arranging a large library takes a while.
  private readonly grid = computed<LibrarySettings>(
    () => ({
      terminalMobileProductsLibrary: this.library(),
      families: this.settings.families,
      terminalPosHideSubFamiliesAllBtn: this.settings.terminalPosHideSubFamiliesAllBtn,
      terminalMobileShowFavourites: this.settings.terminalMobileShowFavourites,
      terminalMobileFavourites: this.settings.terminalMobileFavourites,
      terminalMobileFavouritesLabel: this.settings.terminalMobileFavouritesLabel,
      terminalMobileShowProductTopSales: this.settings.terminalMobileShowProductTopSales,
      terminalMobileProductTopSales: this.settings.terminalMobileProductTopSales,
      terminalMobileProductTopSalesLabel: this.settings.terminalMobileProductTopSalesLabel,
    }),
    { equal: hasSameValues },
  );
  readonly productsPerFamilies = computed(() => productsPerFamilies(this.grid()));
  readonly familiesTabs = computed(() => familiesTabs(this.grid()));
  /** A family that is shown has sub-families to choose from. */
  readonly useSubFamilies = computed(() =>
    [...this.productsPerFamilies().values()].some((family) => family.size > 1),
  );

  /** Small copies of the products' pictures by their address. They arrive one by one, always in the same map. */
  private readonly photos = signal(new Map<string, string>(), { equal: () => false });
  readonly photosLibrary: Signal<ReadonlyMap<string, string>> = this.photos.asReadonly();

  constructor() {
    effect((onCleanup) => {
      const loadsPictures = this.settings.terminalMobileProductsLoadLibraryImages;
      const addresses = new Set(loadsPictures ? this.library().map(pictureOf).filter(Boolean) : []);
      const stopped = new AbortController();
      const timer = setTimeout(() => void this.loadPictures(addresses, stopped.signal), PICTURES_COME_AFTER);
      onCleanup(() => {
        clearTimeout(timer);
        stopped.abort();
      });
    });
    // Another picture may stand under the same address by now.
    inject(RecordChanges)
      .of('products')
      .pipe(takeUntilDestroyed())
      .subscribe(({ id }) => {
        const changed = id === undefined ? null : this.getProductLibraryById(id);
        if (!changed) return;
        this.photos.update(
          (photos) => new Map([...photos].filter(([address]) => address !== pictureOf(changed))),
        );
      });
  }

  getProductLibrary(code: string): LibraryProduct | null {
    return this.index().byCode.get(String(code)) ?? null;
  }

  /** The product of a line: one that the cloud service has found for the scanner has what was scanned as its code. */
  getSoldProduct(code: string): LibraryProduct | null {
    return this.getProductLibrary(code) ?? this.index().byOtherName.get(code.toUpperCase()) ?? null;
  }

  getProductLibraryById(id: number | string): LibraryProduct | null {
    return this.index().byId.get(String(id)) ?? null;
  }

  /** By what somebody typed or scanned. */
  getProductLibraryBySearch(text: string): LibraryProduct | null {
    return this.index().bySearch.get(text) ?? null;
  }

  /** Rows and columns of a grid of touch keys on the screen as it is now. */
  getTouchDimensions(grid: TouchGrid): TouchDimensions {
    const { isWeb, isMobile, forceDesktopView } = this.platform;
    return touchDimensions(grid, {
      width: document.body.clientWidth,
      height: document.body.clientHeight,
      isPortrait: !forceDesktopView && this.platform.isDevicePortrait(),
      device: isWeb || forceDesktopView ? null : isMobile ? 'phone' : 'tablet',
    });
  }

  private async loadPictures(addresses: ReadonlySet<string>, stopped: AbortSignal): Promise<void> {
    this.photos.update((photos) => new Map([...photos].filter(([address]) => addresses.has(address))));
    const missing = [...addresses].filter((address) => !this.photos().has(address)).values();
    const loadInTurn = async () => {
      for (const address of missing) {
        const photo = await this.imagesService.loadImageBase64(address);
        if (stopped.aborted) return;
        if (photo) this.photos.update((photos) => photos.set(address, photo));
      }
    };
    await Promise.all(Array.from({ length: PICTURES_AT_A_TIME }, loadInTurn));
  }
}

function hasSameValues<T extends object>(a: T, b: T): boolean {
  return (Object.keys(a) as (keyof T)[]).every((key) => a[key] === b[key]);
}
