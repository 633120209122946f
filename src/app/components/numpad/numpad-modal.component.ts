import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { NumpadData, NumpadOption } from './numpad.rules';

@Component({
  selector: 'component-numpad-modal',
  template: ``,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NumpadModalComponent {
  readonly options = input<readonly NumpadOption[]>([]);
  readonly option = input<string>();
  readonly data = input<NumpadData>({});
  readonly usePin = input(false);
  readonly useDismiss = input(true);
  readonly formButtonText = input('Guardar');
  readonly useButton = input(false);
  readonly buttonText = input('');
  readonly buttonIcon = input('ellipsis-horizontal');
  readonly buttonColor = input<string>();
  readonly buttonDisabled = input(false);
  readonly forceEnableKeyboard = input(false);
  /** Embedded in a page: one field, no footer, no keys of the keyboard. */
  readonly simple = input(false);
  readonly reset = input(false);

  readonly formButtonClick = output<{ data: NumpadData }>();
  readonly buttonClick = output<object>();
  readonly inputChange = output<string>();
  readonly dismiss = output<void>();
}
