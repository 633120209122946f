/*
 * Draws a radio button for each option under a title and emits one value when the confirm key is
 * clicked. A change of radio only stores its value in a signal; nothing leaves the component until
 * the confirmation. The dismiss key, drawn only while it is allowed, emits its own event without a
 * value. Closing is left to whoever listens to the two outputs.
 */
import { ChangeDetectionStrategy, Component, input, output, signal } from '@angular/core';
import { MarkupDirective } from '../../core/formats/markup.directive';
import type { GridOption, OptionValue } from './select-option';

/** A few choices on a small screen: one is marked, then confirmed. */
@Component({
  selector: 'component-radio-select',
  imports: [MarkupDirective],
  template: `
    <h2 class="tk-title">{{ title() }}</h2>
    @if (subTitle()) {
      <p class="tk-second">{{ subTitle() }}</p>
    }
    <div class="tk-rows tk-scroll" role="radiogroup" [attr.aria-label]="title()">
      @for (option of options(); track $index) {
        <label class="tk-row is-low">
          <input
            type="radio"
            name="radio-select"
            [id]="'radio-select-' + option.value"
            [disabled]="option.disabled"
            (change)="chosen.set(option.value)"
          />
          <span class="tk-main" [markup]="option.text"></span>
        </label>
      }
    </div>
    <div class="tk-footer">
      @if (useDismiss()) {
        <button type="button" class="tk-key" (click)="dismiss.emit()">Fechar</button>
      }
      <button type="button" class="tk-key color-primary" (click)="confirm()">Confirmar</button>
    </div>
  `,
  styles: `
    .tk-title,
    .tk-second {
      margin: 0;
      padding: 8px 8px 0;
    }
    .tk-rows {
      max-height: 55vh;
    }
    input {
      flex: none;
      width: 24px;
      height: 24px;
      margin: 0;
      accent-color: var(--tk-primary);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RadioSelectComponent {
  readonly title = input('');
  readonly subTitle = input('');
  readonly options = input<readonly GridOption[]>([]);
  readonly useDismiss = input(true);
  readonly optionClick = output<OptionValue>();
  readonly dismiss = output();

  /**
   * Null means that nothing is marked yet. The options' `active` flag isn't read here, so no row
   * starts out chosen.
   */
  protected readonly chosen = signal<OptionValue | null>(null);

  protected confirm(): void {
    const chosen = this.chosen();
    // Compared with null rather than tested for truth, so 0 or an empty text would still count as
    // a choice. With nothing marked, the click emits nothing.
    if (chosen !== null) this.optionClick.emit(chosen);
  }
}
