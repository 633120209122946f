import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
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
  private readonly lines = inject(LineChangesService);
  protected readonly nav = inject(NavService);

  protected async openMessages(): Promise<void> {
    const line = this.state.selectedLine();
    if (line && !line.order && !line.is_menu) await this.lines.openEditDetailOrderMessages(line);
  }
}
