/*
 * Shows the document, salesman, price line, discount and total of a sale below its lines, with the
 * number of lines and units. Everything displayed comes from the `sale` input, and the unit count
 * is derived from it. The keys change nothing themselves: each emits the name of an action, and a
 * new `sale` from the parent brings the result back to the screen.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { RendersService } from '../../core/formats/renders.service';
import type { PosSale } from '../../core/records/sale.model';
import type { LinesAction } from './sale-cards.rules';

/** Below the lines of the checkout: what the sale is, and its total. Scroll keys stand inside. */
@Component({
  selector: 'component-checkout-foot',
  imports: [IconComponent],
  template: `
    <div class="row">
      <button type="button" class="tk-key is-low" (click)="actionClick.emit('change-document')">
        <tk-icon name="swap-horizontal-outline" aria-hidden="true" />
        <span class="tk-cut">{{ sale().document_name }}</span>
      </button>
      <span class="count">{{ sale().details.length }} Linhas / {{ units() }} Uni</span>
      <button type="button" class="tk-key is-low" (click)="actionClick.emit('change-salesman')">
        <tk-icon name="swap-horizontal-outline" aria-hidden="true" />
        @if (sale().salesman) {
          <span class="tk-cut">{{ sale()._salesman }}</span>
        } @else {
          <span class="tk-cut ink-danger">Vendedor ?</span>
        }
      </button>
      <ng-content />
    </div>
    <div class="row">
      <button type="button" class="choice" (click)="actionClick.emit('change-price-line')">
        <span class="tk-cut">Linha de Preço</span>
        <tk-icon class="ink-primary" name="create-outline" aria-hidden="true" />
        <b class="tk-lines-2" [style.--chars]="sale()._price_line?.length">{{ sale()._price_line }}</b>
      </button>
      <button
        type="button"
        class="choice"
        [disabled]="!canChangeGlobalDiscount()"
        (click)="actionClick.emit('change-global-discount1')"
      >
        <span class="tk-cut">Descontos</span>
        @if (canChangeGlobalDiscount()) {
          <tk-icon class="ink-primary" name="create-outline" aria-hidden="true" />
        }
        <b [class.ink-danger]="(sale().global_discount1 ?? 0) > 0">{{ sale()._global_discount1 }} %</b>
      </button>
      <div class="tk-readout">
        <span class="tk-label">Total</span>
        <output class="tk-figure" [style.--chars]="sale()._total_amount?.length">{{
          sale()._total_amount
        }}</output>
      </div>
    </div>
  `,
  styleUrl: './checkout-foot.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckoutFootComponent {
  private readonly renders = inject(RendersService);

  /**
   * Has to be replaced by a new object when something changes. Altering its lines in place does
   * not notify the signal, and `units` would keep its old count.
   */
  readonly sale = input.required<PosSale>();
  /**
   * Off unless the parent grants it: the discount key is then disabled and loses its pencil, but
   * still shows the percentage.
   */
  readonly canChangeGlobalDiscount = input(false);

  /**
   * The names must belong to `LinesAction`, which ties the strings in the template to what the
   * parent handles.
   */
  readonly actionClick = output<LinesAction>();

  /**
   * Counts units, not lines: quantities of 2 and 0.5 show as 2 lines and 2.5 units, and a negative
   * quantity lowers the sum. A sale without lines gives 0.
   */
  protected readonly units = computed(() => {
    const units = this.sale().details.reduce((sum, { base_qty }) => sum + base_qty, 0);
    // Rounded before it is formatted, because adding fractions leaves a remainder: 0.1 + 0.2 is
    // 0.30000000000000004.
    return this.renders.renderFormat(this.renders.round2Quantity(units));
  });
}
