/*
 * Makes the desk page out of SalePage and the services of salePage('normal'). The class adds a
 * single flag; state, actions and the start of the opening are inherited. The host classes hand
 * the state on to the stylesheet: the side of the panel, the tables being shown, and the app
 * running elsewhere than on the web.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ListActionsComponent } from '../../components/actions/list-actions.component';
import { PlatformService } from '../../core/platform/platform.service';
import { NoSaleComponent } from './no-sale.component';
import { SaleHeaderComponent } from './sale-header.component';
import { PayKeysComponent } from './pay-keys.component';
import { QuantityKeysComponent } from './quantity-keys.component';
import { SaleLinesComponent } from '../../sale-view/lines/sale-lines.component';
import { SaleProductsComponent } from '../../sale-view/product-grid/sale-products.component';
import { salePage, SalePage } from './sale-page';

/** The products beside the sale: shops, bars and restaurants at a desk. */
@Component({
  selector: 'component-sale-pos',
  imports: [
    ListActionsComponent,
    NoSaleComponent,
    PayKeysComponent,
    QuantityKeysComponent,
    SaleHeaderComponent,
    SaleLinesComponent,
    SaleProductsComponent,
  ],
  providers: salePage('normal'),
  templateUrl: './sale-pos.component.html',
  styleUrl: './sale-pos.component.scss',
  host: {
    class: 'ion-page tk-page',
    '[class.is-device]': '!isWeb',
    '[class.is-left]': 'isPanelLeft()',
    '[class.shows-tables]': 'page.showTables()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SalePosComponent extends SalePage {
  /**
   * Taken once, when the page is constructed. The host binding turns it round to set is-device.
   */
  protected readonly isWeb = inject(PlatformService).isWeb;
}
