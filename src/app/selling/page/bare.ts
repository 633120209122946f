import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import type { LibraryProduct, PriceField } from '../../core/records/product.model';
import { LibraryService } from '../../sale/library/library.service';

@Component({
  selector: 'component-sale-touch-pos, component-sale-touch-simple-pos',
  template: `@for (product of library.library(); track product.id) {
    <button
      type="button"
      class="tk-tile"
      (click)="
        productClick.emit({ code: product.code, product, base_qty: 1, active_price_line: activePriceLine() })
      "
    >
      <span class="tk-name">{{ product.short_description }}</span>
    </button>
  }`,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(6, 1fr);
      grid-auto-rows: 100px;
      gap: 8px;
      overflow: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleTouchPosComponent {
  readonly library = inject(LibraryService);
  readonly isModal = input(false);
  readonly isSimple = input(false);
  readonly priceLineId = input<number | null>(null);
  readonly activePriceLine = input<PriceField | null>(null);
  readonly isTaxIncluded = input(true);
  readonly isValued = input(true);
  readonly canOpenDrawer = input(false);
  readonly lastSaleAmount = input('');
  readonly showHeader = input(false);
  readonly productClick = output<{
    code: string;
    product: LibraryProduct | null;
    base_qty: number;
    active_price_line: PriceField | null;
  }>();
  readonly actionClick = output<string>();
  readonly openDrawerClick = output<boolean>();
}

@Component({
  selector: 'component-session-header-pos',
  template: `<button type="button" class="tk-key is-clear">Início</button>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SessionHeaderPosComponent {
  readonly forceTime = input(false);
  readonly showHome = input(false);
  readonly showTables = input(false);
  readonly showMore = input(false);
  readonly moreClick = output<void>();
  readonly more2Click = output<void>();
}

@Component({
  selector: 'component-sale-quick-insert-pos',
  template: `<input class="tk-field" placeholder="Código de Produto" (keydown.enter)="enter($event)" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleQuickInsertPosComponent {
  readonly canToggleSearchBar = input(true);
  readonly useSearchQty = input(false);
  readonly inputSearch = input<unknown>();
  readonly enterSearch = output<{ use_barcode: boolean; search: string; search_qty: string }>();
  enter(event: Event) {
    const field = event.target as HTMLInputElement;
    this.enterSearch.emit({ use_barcode: true, search: field.value, search_qty: '' });
    field.value = '';
  }
}
