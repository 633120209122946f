import { ChangeDetectionStrategy, Component, output } from '@angular/core';

const KEYS = [...'123456789', 'C', '0', '.'];
const SPOKEN: Record<string, string> = { C: 'Limpar', '.': 'Ponto' };

/** The twelve keys under which numbers and PINs are typed. Those that two hands touch count in that order, not as they are let go. */
@Component({
  selector: 'component-keypad',
  template: `
    @for (key of keys; track key) {
      <button
        type="button"
        class="tk-key is-digit"
        [class.is-clear-key]="key === 'C'"
        [attr.aria-label]="spoken[key]"
        (pressed)="keyPress.emit(key)"
        (mousedown)="$event.preventDefault()"
        (click)="press($event, key)"
      >
        {{ key }}
      </button>
    }
  `,
  styleUrl: './keypad.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KeypadComponent {
  readonly keyPress = output<string>();

  protected readonly keys = KEYS;
  protected readonly spoken = SPOKEN;

  /** Only the keyboard and screen readers click without touching. */
  protected press(event: MouseEvent, key: string): void {
    if (event.detail === 0) this.keyPress.emit(key);
  }
}
