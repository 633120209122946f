import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { NoSaleComponent } from './no-sale.component';
import { SaleHeaderComponent } from './sale-header.component';
import { SaleLinesComponent } from '../../sale-view/lines/sale-lines.component';
import { SaleProductsComponent } from '../../sale-view/product-grid/sale-products.component';
import { salePage, SalePage } from './sale-page';

/** For phones, and tablets held upright: the products above the sale, the way to pay under the thumb. */
@Component({
  selector: 'component-sale-tabs-pos',
  imports: [IconComponent, NoSaleComponent, SaleHeaderComponent, SaleLinesComponent, SaleProductsComponent],
  providers: salePage('tabs'),
  templateUrl: './sale-tabs-pos.component.html',
  styleUrl: './sale-tabs-pos.component.scss',
  host: { class: 'ion-page tk-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleTabsPosComponent extends SalePage {}
