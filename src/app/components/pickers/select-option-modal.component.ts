import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import type { GridOption, OptionValue } from './select-option';

/** A few options as large keys. */
@Component({
  selector: 'component-select-option-modal',
  imports: [IonIcon],
  templateUrl: './select-option-modal.component.html',
  styleUrl: './select-option-modal.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectOptionModalComponent {
  readonly title = input('Seleccione uma Opção');
  readonly useSubTitle = input(false);
  readonly subTitle = input('');
  readonly options = input<readonly GridOption[]>([]);
  /** The current choice. */
  readonly option = input<OptionValue | null>(null);
  readonly useFooter = input(true);
  readonly useDismiss = input(true);
  readonly optionClick = output<OptionValue>();
}
