/*
 * Adds to the common sale page what this layout needs: the footer keys split in two groups, the
 * total as text, and a jump between the two ends of the page. The state and the actions come from
 * the base class, and the providers are listed on the component, so each instance of the page has
 * its own. Keys and total are computed signals and follow the footer bar and the sale by
 * themselves.
 */
import { ChangeDetectionStrategy, Component, computed, ElementRef, inject } from '@angular/core';
import type { ActionButton } from '../../components/actions/action-button';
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
export class SalePosComponent extends SalePage {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * Both groups come from the same footer and the same test, so a key lands in exactly one of them
   * and keeps its place among its neighbours.
   */
  protected readonly keys = computed(() => {
    const { footer } = this.actions.bars();
    return { others: footer.filter((key) => !pays(key)), payments: footer.filter(pays) };
  });
  protected readonly total = computed(() => this.state.sale()?._total_amount ?? '');

  protected showSale(): void {
    // A toggle: at 0 it goes to the bottom, from any other position, even a few pixels down, back
    // to the top. The browser limits `scrollHeight` to the furthest position it can reach.
    this.host.scrollTo({ top: this.host.scrollTop ? 0 : this.host.scrollHeight });
  }
}

const pays = ({ id }: ActionButton) => id === 'finalize-sale' || id === 'finalize-sale-with-cash';
