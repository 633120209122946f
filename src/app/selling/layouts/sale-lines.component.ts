/*
 * Ties the list of lines to the services of the page. OpenSale and SalePageState supply what is
 * shown, and the events of the list go back to the service in charge: changes of a line to
 * LineChangesService, reprints to ReprintService, other keys to the page's actions. Add, subtract
 * and delete share one method, stepDetail, called with 1, -1 or 'delete'.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { LineChangesService } from '../../sale-view/line-changes/line-changes.service';
import { ReprintService } from '../../sale-view/line-changes/reprint.service';
import { SaleDetailsPosComponent } from '../../sale-view/lines/sale-details-pos.component';
import { SalePageActionsService } from '../actions/sale-page-actions.service';
import { OpenSale } from '../../sale-view/open-sale/open-sale';
import { SalePageState } from '../opening/sale-page-state';

/** The lines of the open sale with all that can be done to them. What is put inside stands beside the scroll keys. */
@Component({
  selector: 'component-sale-lines',
  imports: [SaleDetailsPosComponent],
  template: `
    <component-sale-details-pos
      [sale]="state.sale()"
      [extended]="!state.sale()?.is_partial"
      [isSimple]="page.isSimple"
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
      (actionClick)="actions.onSaleActionClick($event)"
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
  protected readonly actions = inject(SalePageActionsService);
  protected readonly lines = inject(LineChangesService);
  protected readonly reprint = inject(ReprintService);
  protected readonly page = inject(SalePageState);
  protected readonly state = inject(OpenSale);

  /** Only the lines that the kitchen has, or only those that it has not; all of them when absent. */
  readonly order = input<boolean>();
  /**
   * Goes to scrollDetail beside the direction, -1 for up and 1 for down, to say which list is
   * meant. With posUseOrders on, a list whose order is false passes false; with it off, undefined
   * goes along whatever the input says. Keep undefined apart from false, which names a list of its
   * own. The template may fall back to false for the list only because filterByOrder is off in
   * that case.
   */
  protected readonly scrolled = computed(() => (this.state.posUseOrders() ? this.order() : undefined));
}
