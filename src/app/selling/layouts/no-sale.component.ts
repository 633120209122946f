import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TablesPosComponent } from '../../restaurant/tables/tables-pos.component';
import { SaleOpeningService } from '../opening/sale-opening.service';
import { SalePageState } from '../opening/sale-page-state';

/**
 * Stands in the sale's place while none is open: the tables to choose from or, where opening has failed (the master
 * station is out of reach, for example), the key to try again.
 */
@Component({
  selector: 'component-no-sale',
  imports: [TablesPosComponent],
  template: `
    @if (page.showTables()) {
      <app-tables-pos [(tableToSplit)]="page.tableToSplit" (saleClick)="opening.gotoSale($event)" />
    } @else if (page.isWaiting()) {
      <div class="retry">
        <p class="tk-empty">Não há nenhuma venda aberta.</p>
        <button type="button" class="tk-key is-main color-primary" (click)="opening.retryNewSale()">
          Abrir Venda
        </button>
      </div>
    }
  `,
  styles: `
    /* Everything below the header, however many rows the layout has. */
    :host {
      display: grid;
      grid-row: 2 / -1;
      grid-column: 1 / -1;
      grid-template: minmax(0, 1fr) / minmax(0, 1fr);
      min-height: 0;
    }
    .retry {
      display: grid;
      place-content: center;
      gap: var(--tk-gap-group);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoSaleComponent {
  protected readonly opening = inject(SaleOpeningService);
  protected readonly page = inject(SalePageState);
}
