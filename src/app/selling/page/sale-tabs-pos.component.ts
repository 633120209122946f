import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TablesPosComponent } from '../../restaurant/tables/tables-pos.component';
import { SessionHeaderPosComponent } from '../../header/session-header-pos.component';
import { ClosedSaleComponent } from './closed-sale.component';
import { SaleLinesComponent } from './sale-lines.component';
import { SaleProductsComponent } from './sale-products.component';
import { salePage, SalePage } from './sale-page';

/** For phones, and tablets held upright: the products above the sale, the way to pay under the thumb. */
@Component({
  selector: 'component-sale-tabs-pos',
  imports: [
    ClosedSaleComponent,
    IonIcon,
    SaleLinesComponent,
    SaleProductsComponent,
    SessionHeaderPosComponent,
    TablesPosComponent,
  ],
  providers: salePage('tabs'),
  templateUrl: './sale-tabs-pos.component.html',
  styleUrl: './sale-tabs-pos.component.scss',
  host: { class: 'ion-page tk-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleTabsPosComponent extends SalePage {}
