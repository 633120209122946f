import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { LineChangesService } from '../line-changes/line-changes.service';
import { ReprintService } from '../line-changes/reprint.service';
import type { LinesAction } from './sale-cards.rules';
import { SaleDetailsPosComponent } from './sale-details-pos.component';
import { OpenSale } from '../open-sale/open-sale';

/** The lines of the open sale with all that can be done to them. What is put inside stands beside the scroll keys. */
@Component({
  selector: 'component-sale-lines',
  imports: [SaleDetailsPosComponent],
  template: `
    <component-sale-details-pos
      [sale]="state.shown()"
      [extended]="!state.sale()?.is_partial"
      [isSimple]="isSimple()"
      [filterByOrder]="order() !== undefined"
      [order]="order() ?? false"
      [selected]="state.selectedDetail()"
      [selectedEditMode]="state.selectedDetailEditMode()"
      [canChangeGlobalDiscount]="state.canChangeGlobalDiscount()"
      (detailClick)="lines.onDetailClick($event)"
      (detailDelete)="lines.stepDetail($event, 'delete')"
      (detailEdit)="lines.openEditDetail($event)"
      (detailAdd)="lines.stepDetail($event, 1)"
      (detailSubtract)="lines.stepDetail($event, -1)"
      (detailOrders)="lines.openEditDetailOrderMessages($event)"
      (detailOrderReprint)="reprint.onDetailOrderReprint($event)"
      (orderGroupReprint)="reprint.onOrderGroupReprint($event)"
      (detailScrollUp)="lines.scrollDetail(-1, scrolled())"
      (detailScrollDown)="lines.scrollDetail(1, scrolled())"
      (actionClick)="actionClick.emit($event)"
    >
      <ng-content />
    </component-sale-details-pos>
  `,
  styles: `
    :host {
      display: grid;
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleLinesComponent {
  protected readonly lines = inject(LineChangesService);
  protected readonly reprint = inject(ReprintService);
  protected readonly state = inject(OpenSale);

  readonly isSimple = input(false);
  /** Only the lines that the kitchen has, or only those that it has not; all of them when absent. */
  readonly order = input<boolean>();
  /** A card or key that concerns the sale as a whole. */
  readonly actionClick = output<LinesAction>();

  protected readonly scrolled = computed(() => (this.state.offersOrdering() ? this.order() : undefined));
}
