import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { NavService } from '../../core/navigation/nav.service';
import { LineChangesService } from '../../sale-view/line-changes/line-changes.service';
import { NoSaleComponent } from '../layouts/no-sale.component';
import { SaleLinesComponent } from '../../sale-view/lines/sale-lines.component';
import { SalePage, salePage } from '../layouts/sale-page';
import { SaleProductsComponent } from '../../sale-view/product-grid/sale-products.component';
import { WaiterHeaderComponent } from './waiter-header.component';

/** For waiters with a phone or tablet, who order at the tables that all stations share. */
@Component({
  selector: 'app-orders-offline-pos',
  imports: [IconComponent, NoSaleComponent, SaleLinesComponent, SaleProductsComponent, WaiterHeaderComponent],
  providers: salePage('waiter'),
  templateUrl: './orders-offline-pos.page.html',
  styleUrl: './orders-offline-pos.page.scss',
  host: { class: 'ion-page tk-page', '[class.shows-only-lines]': 'page.showsOnlyLines()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrdersOfflinePosPage extends SalePage {
  protected readonly lines = inject(LineChangesService);
  protected readonly nav = inject(NavService);

  /** The selected line, while it can take messages: the kitchen has none of it yet, and a menu's dishes have their own. */
  protected readonly unsentLine = computed(() => {
    const line = this.state.selectedLine();
    return line && !line.order && !line.is_menu ? line : null;
  });
}
