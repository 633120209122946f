import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ListActionsComponent } from '../../components/actions/list-actions.component';
import { TablesPosComponent } from '../../restaurant/tables/tables-pos.component';
import { SessionHeaderPosComponent } from '../../header/session-header-pos.component';
import { ClosedSaleComponent } from './closed-sale.component';
import { QuantityKeysComponent } from './quantity-keys.component';
import { SaleLinesComponent } from './sale-lines.component';
import { SaleProductsComponent } from './sale-products.component';
import { salePage, SalePage } from './sale-page';

/** The products beside the sale: shops, bars and restaurants at a desk. */
@Component({
  selector: 'component-sale-pos',
  imports: [
    ClosedSaleComponent,
    ListActionsComponent,
    QuantityKeysComponent,
    SaleLinesComponent,
    SaleProductsComponent,
    SessionHeaderPosComponent,
    TablesPosComponent,
  ],
  providers: salePage('normal'),
  templateUrl: './sale-pos.component.html',
  styleUrl: './sale-pos.component.scss',
  host: {
    class: 'ion-page tk-page',
    '[class.is-device]': '!isWeb',
    '[class.is-left]': 'isPanelLeft()',
    '[class.shows-tables]': 'state.showTables()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SalePosComponent extends SalePage {}
