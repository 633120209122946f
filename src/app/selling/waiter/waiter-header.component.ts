import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { IconComponent } from '../../core/icons/icon.component';
import { LoadersService } from '../../core/overlays/loaders.service';
import { MasterConnectionService } from '../../sale/store/master-connection.service';
import { SalePageState } from '../opening/sale-page-state';
import { SaleBarsService } from '../actions/sale-bars.service';
import { waiterMenu } from '../actions/sale-menus.rules';
import { SalePageActionsService } from '../actions/sale-page-actions.service';

/** Above a waiter's table: the way back, which table it is, its menu, and whether the master station can be reached. */
@Component({
  selector: 'component-waiter-header',
  imports: [IconComponent],
  template: `
    <button
      type="button"
      class="tk-key is-icon is-clear"
      aria-label="Mesas"
      (click)="actions.onSaleActionClick('tables')"
    >
      <tk-icon name="arrow-back-outline" aria-hidden="true" />
    </button>
    <h1 class="t-title tk-cut">{{ page.billingName() }}:</h1>
    <button type="button" class="tk-key is-icon is-clear" aria-label="Acções" (click)="openMenu()">
      <tk-icon name="ellipsis-vertical-outline" aria-hidden="true" />
    </button>
    <button type="button" class="tk-key is-icon is-clear" aria-label="Ligação" (click)="testConnection()">
      @if (master.isConnected()) {
        <tk-icon class="ink-success" name="wifi-outline" aria-hidden="true" />
      } @else {
        <tk-icon class="ink-danger" name="cloud-offline-outline" aria-hidden="true" />
      }
    </button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--tk-gap);
      min-height: 50px;
    }
    h1 {
      flex: 1;
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WaiterHeaderComponent {
  protected readonly actions = inject(SalePageActionsService);
  private readonly bars = inject(SaleBarsService);
  private readonly loaders = inject(LoadersService);
  protected readonly master = inject(MasterConnectionService);
  private readonly selectors = inject(SelectorsService);
  protected readonly page = inject(SalePageState);

  protected async openMenu(): Promise<void> {
    const options = waiterMenu(this.bars.facts());
    const chosen = await this.selectors.openSelectOptionModal(options, null, {
      title: 'Acções:',
      force: true,
    });
    await this.actions.onSaleActionClick(chosen);
  }

  protected async testConnection(): Promise<void> {
    if (await this.master.checkServerConnection(true))
      this.loaders.showSuccessMessage('Ligação ao Posto Principal efectuada com sucesso!', 'Estado: Online');
    else this.loaders.showErrorMessage('Ligação ao Posto Principal falhou!', 'Estado: Offline');
  }
}
