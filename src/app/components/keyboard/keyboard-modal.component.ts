import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

@Component({
  selector: 'component-keyboard-modal',
  template: ``,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KeyboardModalComponent {
  readonly input = input('');
  readonly numeric = input(false);
  readonly masked = input(false);

  readonly onEnter = output<string>();
  readonly dismiss = output<void>();
}
