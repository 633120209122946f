/*
 * Shows one card that has been worked out beforehand and reports presses on its lines and its key
 * to the parent; it changes no order itself. The text and look of the key are derived from the
 * card's `action`, so they follow whenever a new card comes in.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import type { KdsOrderDetail } from '../../core/records/kds-order.model';
import { IconComponent } from '../../core/icons/icon.component';
import { PlatformService } from '../../core/platform/platform.service';
import type { OrderCard } from './cards.rules';

/** One order for the kitchen: its dishes, how old it is, and the one thing that can be done with it now. */
@Component({
  selector: 'component-kds-card',
  imports: [IconComponent],
  templateUrl: './kds-card.component.html',
  styleUrl: './kds-card.component.scss',
  host: { class: 'tk-paper' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KdsCardComponent {
  readonly card = input.required<OrderCard>();

  readonly lineClick = output<KdsOrderDetail>();
  readonly actionClick = output();

  protected readonly hasScrollKeys = inject(PlatformService).isWeb;
  /**
   * For `prioritize` the order decides as well: an urgent one shows its present state in the
   * danger colour, others a quiet offer.
   */
  protected readonly key = computed(() => {
    const { action, order } = this.card();
    if (action === 'complete') return { text: 'Marcar como Concluído!', look: 'color-success' };
    if (action === 'reopen') return { text: 'Reabrir Pedido!', look: 'color-warning' };
    return order.prioritize
      ? { text: 'Prioritário', look: 'color-danger' }
      : { text: 'Definir Prioritário', look: 'is-quiet' };
  });

  /**
   * `top` is a distance from the present position: 100 goes down, -100 goes up, and the browser
   * stops at either end.
   */
  protected scroll(lines: HTMLElement, top: number): void {
    lines.scrollBy({ top, behavior: 'instant' });
  }
}
