import { computed, inject, type Signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { of, switchMap } from 'rxjs';
import type { LibraryProduct } from '../../core/records/product.model';
import { ProductsService } from '../../master-data/products/products.service';

interface Found {
  text: string;
  /** Null after a failure, which the operator has read: all products. */
  ids: ReadonlySet<number> | null;
}

/** Narrows the products to those that the cloud service finds for a text. An empty text searches for nothing. */
export class ProductSearch {
  private readonly products = inject(ProductsService);

  /** Null until the first answer. One that comes after the next question counts no more. */
  readonly found: Signal<Found | null>;

  constructor(
    private readonly text: Signal<string>,
    priceLineId: Signal<number | null | undefined>,
  ) {
    const question = computed(() => ({ text: text(), priceLineId: priceLineId() }));
    this.found = toSignal(
      toObservable(question).pipe(
        switchMap(({ text, priceLineId }) =>
          text
            ? this.products.getProducts(priceLineId, text).then(
                (ids): Found => ({ text, ids: new Set(ids) }),
                (): Found => ({ text, ids: null }),
              )
            : of(null),
        ),
      ),
      { initialValue: null },
    );
  }

  /** The open family stays in sight until the first answer. */
  readonly isFiltering = computed(() => this.text() !== '' && this.found() !== null);

  /** What is shown answers an earlier text. */
  readonly isBehind = computed(() => this.text() !== '' && this.text() !== this.found()?.text);

  narrow(products: readonly LibraryProduct[]): readonly LibraryProduct[] {
    const ids = this.found()?.ids;
    return ids ? products.filter(({ id }) => ids.has(Number(id))) : products;
  }
}
