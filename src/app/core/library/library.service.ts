import { computed, inject, Injectable, signal } from '@angular/core';
import { ImagesService } from '../images/images.service';
import type { Family, LibraryProduct } from '../session/user-record.types';
import {
  FamilyTab,
  familiesTabs,
  LibrarySettings,
  pictureOf,
  ProductsPerFamilies,
  productsPerFamilies,
} from './library.rules';

const PICTURES_AT_A_TIME = 6;
/** The operator sees the next screen first. */
const PICTURES_COME_AFTER = 1000;

/** The products of the touch grid, as the terminal's settings arrange them. `AuthService` writes the settings. */
@Injectable({ providedIn: 'root' })
export class LibraryService implements LibrarySettings {
  private readonly imagesService = inject(ImagesService);

  library: LibraryProduct[] = [];
  loadLibraryImages = false;
  loadLibraryPerFamilies = false;
  hideSubFamiliesAllBtn = false;
  families: Family[] = [];
  showFavourites = false;
  favourites: string[] = [];
  favouritesLabel = '';
  showTopSales = false;
  topSales: string[] = [];
  topSalesLabel = '';
  useLaundryOptions = false;
  isPosBillingSystemTables = false;
  posUseOrders = false;

  readonly productsPerFamilies = signal<ProductsPerFamilies>(new Map());
  readonly familiesTabs = signal<FamilyTab[]>([]);
  readonly useSubFamilies = computed(() =>
    [...this.productsPerFamilies().values()].some((family) => family.size > 1),
  );

  /** Small copies of the products' pictures by their address. They arrive one by one, always in the same map. */
  readonly photosLibrary = signal(new Map<string, string>(), { equal: () => false });

  private pictureLoads = 0;
  private picturesTimer?: ReturnType<typeof setTimeout>;

  loadPicturesSoon(): void {
    clearTimeout(this.picturesTimer);
    this.picturesTimer = setTimeout(() => void this.loadProductsLibraryImages(), PICTURES_COME_AFTER);
  }

  /** Resolves when every picture was tried; the grid does not wait for that. */
  async loadProductsLibraryImages(): Promise<true> {
    if (!this.loadLibraryImages) return true;
    const load = ++this.pictureLoads;
    this.photosLibrary.set(new Map());
    const addresses = new Set(this.library.map(pictureOf).filter(Boolean)).values();
    const loadInTurn = async () => {
      for (const address of addresses) {
        const photo = await this.imagesService.loadImageBase64(address);
        if (load !== this.pictureLoads) return;
        if (photo) this.photosLibrary.update((photos) => photos.set(address, photo));
      }
    };
    await Promise.all(Array.from({ length: PICTURES_AT_A_TIME }, loadInTurn));
    return true;
  }

  resetProductsLibraryPerFamilies(): void {
    this.productsPerFamilies.set(productsPerFamilies(this));
    this.familiesTabs.set(familiesTabs(this));
  }

  clearLibrary(): void {
    clearTimeout(this.picturesTimer);
    this.pictureLoads++;
    this.photosLibrary.set(new Map());
    this.productsPerFamilies.set(new Map());
  }
}
