import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { MarkupDirective } from '../../core/formats/markup.directive';
import type { SaleDetail } from '../../core/records/sale.model';
import { LineSettingsService } from './line-settings.service';
import { lineView } from './line-view.rules';

/** One line of a sale, with the items of a menu below it. */
@Component({
  selector: 'component-sale-detail-pos',
  imports: [IconComponent, MarkupDirective],
  templateUrl: './sale-detail-pos.component.html',
  styleUrl: './sale-detail-pos.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleDetailPosComponent {
  readonly detail = input.required<SaleDetail>();
  readonly odd = input(false);
  readonly isValued = input(false);
  readonly selected = input(false);
  /** Shows the selection and what is being annulled. */
  readonly extended = input(false);
  readonly isSimple = input(false);
  /** A menu's item that can't be changed any more. */
  readonly inert = input(false);

  /** The line, or the item of its menu that was touched. */
  readonly detailClick = output<SaleDetail>();

  protected readonly settings = inject(LineSettingsService).current;
  protected readonly view = computed(() => lineView(this.detail(), this.isValued(), this.settings()));
  protected readonly items = computed(() => (this.detail().is_menu && this.detail().menu_items) || []);
}
