import { computed, Injectable, signal } from '@angular/core';
import type { Family, LibraryProduct } from '../session/user-record.types';
import {
  FamilyTab,
  familiesTabs,
  LibrarySettings,
  ProductsPerFamilies,
  productsPerFamilies,
} from './library.rules';

/** The products of the touch grid, as the terminal's settings arrange them. `AuthService` writes the settings. */
@Injectable({ providedIn: 'root' })
export class LibraryService implements LibrarySettings {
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

  resetProductsLibraryPerFamilies(): void {
    this.productsPerFamilies.set(productsPerFamilies(this));
    this.familiesTabs.set(familiesTabs(this));
  }

  clearLibrary(): void {
    this.productsPerFamilies.set(new Map());
  }
}
