/*
 * Ties the product grid to the open sale. Prices, tax and the leave to open the drawer come from
 * OpenSale, the last total from SalePageState; a touched product goes to AddProductService, the
 * drawer key straight to SalePeripheralsService. The host makes no box of its own, so the grid
 * takes part directly in the layout around it.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { AddProductService } from '../../sale-view/adding/add-product.service';
import { SaleTouchPosComponent } from '../../sale-view/product-grid/sale-touch-pos.component';
import { SalePageActionsService } from '../actions/sale-page-actions.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SalePageState } from '../opening/sale-page-state';
import { SalePeripheralsService } from '../../sale-view/open-sale/sale-peripherals.service';

/** The products to touch, sold into the open sale. */
@Component({
  selector: 'component-sale-products',
  imports: [SaleTouchPosComponent],
  template: `
    <component-sale-touch-pos
      [isSimple]="page.isSimple"
      [priceLineId]="state.priceLineId()"
      [activePriceLine]="state.activePriceLine()"
      [isTaxIncluded]="state.isTaxIncluded()"
      [isValued]="state.isValued()"
      [canOpenDrawer]="state.canOpenDrawer()"
      [lastSaleAmount]="page.lastSale()?.total ?? ''"
      (productClick)="products.onTouchProductClick($event)"
      (openDrawerClick)="peripherals.openCashDrawer()"
      (actionClick)="actions.onSaleActionClick($event)"
    />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleProductsComponent {
  protected readonly actions = inject(SalePageActionsService);
  protected readonly peripherals = inject(SalePeripheralsService);
  protected readonly products = inject(AddProductService);
  protected readonly page = inject(SalePageState);
  /**
   * The same OpenSale that the page holds, since this component declares no providers. With one of
   * its own it would show the prices of another sale.
   */
  protected readonly state = inject(OpenSale);
}
