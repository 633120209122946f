/*
 * Draws three keys and sends each touch as an action id to SalePageActionsService; nothing is
 * counted here. The new quantity comes back through OpenSale: a change of detailQty redraws the
 * middle key, which keeps its second colour as long as the quantity is not 1. In a container
 * narrower than 180px each key gets a third of the width left by the two gaps, and the middle one
 * puts its label above the figure.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { RendersService } from '../../core/formats/renders.service';
import { SalePageActionsService } from '../actions/sale-page-actions.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';

/** One less, one more, and how many of the next product. */
@Component({
  selector: 'component-quantity-keys',
  imports: [IconComponent],
  template: `
    <button
      type="button"
      class="tk-key"
      aria-label="Menos uma unidade"
      [attr.data-about]="state.selectedDetail()"
      (click)="actions.onSaleActionClick('detail-decrement-qty')"
    >
      <tk-icon class="ink-danger" name="remove-outline" aria-hidden="true" />
    </button>
    <button
      type="button"
      class="tk-key quantity"
      [class.color-secondary]="state.detailQty() !== 1"
      (click)="actions.onSaleActionClick('new-detail-edit-qty')"
    >
      Qtd <span class="t-title">{{ quantity() }}</span>
    </button>
    <button
      type="button"
      class="tk-key"
      aria-label="Mais uma unidade"
      (click)="actions.onSaleActionClick('detail-increment-qty')"
    >
      <tk-icon class="ink-success" name="add-outline" aria-hidden="true" />
    </button>
  `,
  styles: `
    :host {
      display: grid;
      flex: 1;
      grid-template-columns: 1fr 1.27fr 1fr;
      gap: var(--tk-gap);
      container-type: inline-size;
    }
    .quantity {
      justify-content: space-between;
      padding-inline: 12px;
    }
    @container (width < 180px) {
      .tk-key {
        width: calc((100cqi - 2 * var(--tk-gap)) / 3);
        min-width: 0;
      }
      .quantity {
        flex-direction: column;
        justify-content: center;
        gap: 0;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuantityKeysComponent {
  protected readonly actions = inject(SalePageActionsService);
  protected readonly state = inject(OpenSale);
  private readonly renders = inject(RendersService);

  /**
   * Only the text on the key. The template compares the raw detailQty with 1, so the colour does
   * not depend on how renderFormat writes a number.
   */
  protected readonly quantity = computed(() => this.renders.renderFormat(this.state.detailQty()));
}
