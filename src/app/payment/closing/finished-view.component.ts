import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { listenToKeys } from '../../core/keys/key-router.service';

export interface FinishedRow {
  label: string;
  value: string;
  color?: string;
}

/** What the operator reads while a sale is being closed and afterwards: most of all, the change. */
export interface FinishedSale {
  isClosing: boolean;
  title: string;
  rows: readonly FinishedRow[];
  /** The figure that the cashier still needs. */
  figure: FinishedRow | null;
  canReprint: boolean;
  canEmail: boolean;
}

@Component({
  selector: 'component-sale-finished',
  imports: [IconComponent],
  templateUrl: './finished-view.component.html',
  styleUrl: './finished-view.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FinishedViewComponent {
  readonly view = input.required<FinishedSale>();

  readonly print = output();
  readonly email = output();
  readonly dismiss = output();
  /** A code was scanned: the next customer is there already, maybe before the sale is closed. */
  readonly scan = output<string>();

  protected readonly hasActions = computed(() => this.view().canReprint || this.view().canEmail);

  constructor() {
    listenToKeys({ scan: (code) => this.scan.emit(code) });
  }
}
