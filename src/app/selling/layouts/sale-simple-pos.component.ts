/*
 * Adds to SalePage a choice between two fixed sets of large keys. The keys are plain data, and
 * their ids name the actions to be done.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { ListActionsComponent } from '../../components/actions/list-actions.component';
import type { SaleKey } from '../actions/sale-bars.rules';
import { NoSaleComponent } from './no-sale.component';
import { SaleHeaderComponent } from './sale-header.component';
import { SaleLinesComponent } from '../../sale-view/lines/sale-lines.component';
import { SaleProductsComponent } from '../../sale-view/product-grid/sale-products.component';
import { salePage, SalePage } from './sale-page';

/**
 * Spread first in each key, so a property written after it wins.
 */
const large = { size: 12, main: true, font: 'large' };
const ORDER_KEYS: readonly SaleKey[] = [
  { ...large, id: 'order-details', icon: 'checkmark-outline', iconColor: 'success', label: 'Pedir' },
  { ...large, id: 'cancel-order-details', icon: 'trash-outline', iconColor: 'danger', label: 'Limpar' },
];
/**
 * The outer ids are those of QuantityKeysComponent, but the middle one is 'detail-edit-qty', not
 * 'new-detail-edit-qty'.
 */
const QUANTITY_KEYS: readonly SaleKey[] = [
  {
    ...large,
    id: 'detail-increment-qty',
    icon: 'add-outline',
    iconColor: 'success',
    label: 'Mais uma unidade',
  },
  { ...large, id: 'detail-edit-qty', text: 'Qtd' },
  {
    ...large,
    id: 'detail-decrement-qty',
    icon: 'remove-outline',
    iconColor: 'danger',
    label: 'Menos uma unidade',
  },
];

/** The products above the sale. What waits for the kitchen and what it has stand side by side. */
@Component({
  selector: 'component-sale-simple-pos',
  imports: [
    ListActionsComponent,
    NoSaleComponent,
    SaleHeaderComponent,
    SaleLinesComponent,
    SaleProductsComponent,
  ],
  providers: salePage('simple'),
  templateUrl: './sale-simple-pos.component.html',
  styleUrl: './sale-simple-pos.component.scss',
  host: { class: 'ion-page tk-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleSimplePosComponent extends SalePage {
  /**
   * Changes over as soon as offersOrdering() does. Both lists are constants, so working it out
   * again with the same answer yields the same array, and whatever reads the signal is not
   * notified.
   */
  protected readonly largeKeys = computed(() => (this.state.offersOrdering() ? ORDER_KEYS : QUANTITY_KEYS));
}
