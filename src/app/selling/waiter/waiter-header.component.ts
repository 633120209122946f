/*
 * Puts the name of the table's sale into the waiter bar as its title and shows there whether the
 * master is connected. The bar's two keys become the action ids `tables` and `open-waiter-menu`
 * for `SalePageActionsService`, so the header itself decides nothing.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { WaiterBarComponent } from '../../restaurant/waiter-bar.component';
import { MasterConnectionService } from '../../sale/store/master-connection.service';
import { SalePageState } from '../opening/sale-page-state';
import { SalePageActionsService } from '../actions/sale-page-actions.service';

/** Above a waiter's table: which one it is. */
@Component({
  selector: 'component-waiter-header',
  imports: [WaiterBarComponent],
  template: `
    <component-waiter-bar
      back="Mesas"
      [isConnected]="master.isConnected()"
      (backClick)="actions.onSaleActionClick('tables')"
      (menuClick)="actions.onSaleActionClick('open-waiter-menu')"
    >
      <h1 class="t-title tk-cut">{{ page.billingName() }}:</h1>
    </component-waiter-bar>
  `,
  styles: `
    h1 {
      flex: 1;
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WaiterHeaderComponent {
  /**
   * Protected, not private, because the template reads all three and Angular's templates cannot
   * reach private members.
   */
  protected readonly actions = inject(SalePageActionsService);
  protected readonly master = inject(MasterConnectionService);
  protected readonly page = inject(SalePageState);
}
