/*
 * Makes the checkout page out of SalePage and a set of sale services of its own, which
 * salePage('checkout') provides. The opening of the sale begins in the inherited constructor. A
 * search that is entered gets its product from the library and goes to AddProductService, by the
 * same method that a touched product takes in SaleProductsComponent.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ListActionsComponent } from '../../components/actions/list-actions.component';
import { NumpadModalComponent } from '../../components/numpad/numpad-modal.component';
import { LibraryService } from '../../sale/library/library.service';
import { AddProductService } from '../../sale-view/adding/add-product.service';
import {
  type QuickInsertQuery,
  SaleQuickInsertPosComponent,
} from '../../sale-view/quick-insert/sale-quick-insert-pos.component';
import { CheckoutService } from '../actions/checkout.service';
import { NoSaleComponent } from './no-sale.component';
import { PayKeysComponent } from './pay-keys.component';
import { SaleHeaderComponent } from './sale-header.component';
import { SaleLinesComponent } from '../../sale-view/lines/sale-lines.component';
import { salePage, SalePage } from './sale-page';

/** For counters with a barcode scanner: no tiles, but a keypad and every key in reach. */
@Component({
  selector: 'component-sale-checkout-pos',
  imports: [
    ListActionsComponent,
    NoSaleComponent,
    NumpadModalComponent,
    PayKeysComponent,
    SaleHeaderComponent,
    SaleLinesComponent,
    SaleQuickInsertPosComponent,
  ],
  providers: salePage('checkout'),
  templateUrl: './sale-checkout-pos.component.html',
  styleUrl: './sale-checkout-pos.component.scss',
  host: { class: 'ion-page tk-page', '[class.is-left]': 'isPanelLeft()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleCheckoutPosComponent extends SalePage {
  private readonly products = inject(AddProductService);
  protected readonly checkout = inject(CheckoutService);
  private readonly library = inject(LibraryService);

  /**
   * Goes on only with a search that is not empty and has use_barcode set; otherwise nothing
   * happens. A search of '1234' with search_qty 3 is handed over as code '1234' and base_qty 3,
   * beside whatever the library finds for it. The result is not awaited.
   */
  protected onSearchEnter({ search, search_qty, use_barcode }: QuickInsertQuery): void {
    if (!search || !use_barcode) return;
    void this.products.onTouchProductClick({
      code: search,
      base_qty: search_qty,
      product: this.library.getProductLibraryBySearch(search),
    });
  }
}
