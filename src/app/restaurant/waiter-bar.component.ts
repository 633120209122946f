/*
 * Shows the bar and reports its keys to the parent, which decides what going back and the menu do.
 * The connection key is the exception: the bar asks the master station itself, tells the waiter
 * the result, and lets the parent know when it was reached.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { IconComponent } from '../core/icons/icon.component';
import { LoadersService } from '../core/overlays/loaders.service';
import { MasterConnectionService } from '../sale/store/master-connection.service';

/** The upper edge of a waiter's device: the way back, a menu, and whether the master station can be reached. */
@Component({
  selector: 'component-waiter-bar',
  imports: [IconComponent],
  template: `
    <button
      type="button"
      class="tk-key is-icon is-clear"
      [attr.aria-label]="back()"
      (click)="backClick.emit()"
    >
      <tk-icon name="arrow-back-outline" aria-hidden="true" />
    </button>
    <ng-content />
    <button type="button" class="tk-key is-icon is-clear" aria-label="Acções" (click)="menuClick.emit()">
      <tk-icon name="ellipsis-vertical-outline" aria-hidden="true" />
    </button>
    <button type="button" class="tk-key is-icon is-clear" aria-label="Ligação" (click)="checkConnection()">
      <tk-icon
        [class]="isConnected() ? 'ink-success' : 'ink-danger'"
        [name]="isConnected() ? 'wifi-outline' : 'cloud-offline-outline'"
        aria-hidden="true"
      />
    </button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--tk-gap);
      min-height: 50px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WaiterBarComponent {
  private readonly loaders = inject(LoadersService);
  private readonly master = inject(MasterConnectionService);

  /** Where the way back leads. */
  readonly back = input.required<string>();
  /**
   * Comes from the parent and is not changed by the check below, so the icon keeps its colour
   * until the parent passes a new value.
   */
  readonly isConnected = input.required<boolean>();
  readonly backClick = output();
  readonly menuClick = output();
  /** The master station has just answered. */
  readonly connected = output();

  protected async checkConnection(): Promise<void> {
    // A failed check ends here with the error message and without `connected`, so a parent may
    // take that event as proof of an answer. There is no event for failure.
    if (!(await this.master.checkServerConnection(true)))
      return this.loaders.showErrorMessage('Ligação ao Posto Principal falhou!', 'Estado: Offline');
    this.loaders.showSuccessMessage('Ligação ao Posto Principal efectuada com sucesso!', 'Estado: Online');
    this.connected.emit();
  }
}
