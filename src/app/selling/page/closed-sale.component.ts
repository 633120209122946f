import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { SaleOpeningService } from './sale-opening.service';
import { SalePageState } from './sale-page-state';

/** Stands in the sale's place while none could be opened, for example because the master station is out of reach. */
@Component({
  selector: 'component-closed-sale',
  template: `
    @if (state.isWaiting()) {
      <p class="tk-empty">Não há nenhuma venda aberta.</p>
      <button type="button" class="tk-key is-main color-primary" (click)="opening.retryNewSale()">
        Abrir Venda
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-column: 1 / -1;
      grid-row: span 2;
      place-content: center;
      gap: var(--tk-gap-group);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ClosedSaleComponent {
  protected readonly opening = inject(SaleOpeningService);
  protected readonly state = inject(SalePageState);
}
