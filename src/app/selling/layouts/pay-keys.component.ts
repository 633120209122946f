import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { ListActionsComponent } from '../../components/actions/list-actions.component';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SaleBarsService } from '../actions/sale-bars.service';
import { SalePageActionsService } from '../actions/sale-page-actions.service';

/** The ways to pay. In a window as small as a phone they stay in sight at its lower edge, beside the total. */
@Component({
  selector: 'component-pay-keys',
  imports: [ListActionsComponent],
  template: `
    <button type="button" class="tk-readout" (click)="totalClick.emit()">
      <span class="tk-label">Total</span>
      <output class="tk-figure" [style.--chars]="total().length">{{ total() }}</output>
    </button>
    <component-list-actions
      [auto]="fills()"
      [actions]="payments()"
      (actionClick)="actions.onSaleActionClick($event)"
    />
  `,
  styleUrl: './pay-keys.component.scss',
  host: { '[class.has-two]': 'payments().length > 1', '[class.is-checkout]': 'fills()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PayKeysComponent {
  protected readonly actions = inject(SalePageActionsService);
  private readonly bars = inject(SaleBarsService);
  private readonly state = inject(OpenSale);

  /** At the checkout the keys take all the room there is. */
  readonly fills = input(false);
  readonly totalClick = output();

  protected readonly payments = computed(() => this.bars.bars().payments);
  protected readonly total = computed(() => this.state.shown()?._total_amount ?? '');
}
