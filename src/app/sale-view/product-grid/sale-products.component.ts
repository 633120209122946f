/*
 * Connects the touch grid to the open sale and holds no state of its own. The signals of OpenSale
 * go down as inputs, a touched product goes to AddProductService, and the drawer key to
 * SalePeripheralsService. Only the remaining actions travel further up, emitted again unchanged
 * for the parent to handle. The host has no box of its own, so the grid is laid out directly by
 * the parent's layout.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { AddProductService } from '../adding/add-product.service';
import type { GridAction } from './bottom-bar.rules';
import { SaleTouchPosComponent } from './sale-touch-pos.component';
import { OpenSale } from '../open-sale/open-sale';
import { SalePeripheralsService } from '../open-sale/sale-peripherals.service';

/** The products to touch, sold into the open sale. */
@Component({
  selector: 'component-sale-products',
  imports: [SaleTouchPosComponent],
  template: `
    <component-sale-touch-pos
      [isSimple]="isSimple()"
      [priceLineId]="state.priceLineId()"
      [activePriceLine]="state.activePriceLine()"
      [isTaxIncluded]="state.isTaxIncluded()"
      [isValued]="state.isValued()"
      [canOpenDrawer]="state.canOpenDrawer()"
      [lastSaleAmount]="lastSaleAmount()"
      (productClick)="products.onTouchProductClick($event)"
      (openDrawerClick)="peripherals.openCashDrawer()"
      (actionClick)="actionClick.emit($event)"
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
  readonly isSimple = input(false);
  readonly lastSaleAmount = input('');
  readonly actionClick = output<GridAction>();

  /**
   * Protected rather than private, because the template reads them.
   */
  protected readonly peripherals = inject(SalePeripheralsService);
  protected readonly products = inject(AddProductService);
  protected readonly state = inject(OpenSale);
}
