/*
 * Draws the help lines and the single button that one options object describes, and leaves out
 * whichever of the two has no text. The icon stands beside the help lines when there are some and
 * moves into the button only when there are none. A touch on the button is just emitted, so the
 * parent decides what follows.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { MarkupDirective } from '../../core/formats/markup.directive';
import { escapeHtml } from '../../core/formats/markup.rules';
import type { ExtraButton } from '../chrome/extra-keys';

const INKS = ['danger', 'warning', 'success', 'secondary', 'primary'];

/** A few lines of help below a list, and the key that they speak of. */
@Component({
  selector: 'component-list-extra',
  imports: [IconComponent, MarkupDirective],
  template: `
    @let extra = options();
    @if (lines().length) {
      <div class="help">
        @if (extra.icon) {
          <tk-icon [name]="extra.icon" aria-hidden="true" />
        }
        <p>
          @for (line of lines(); track $index) {
            <span [markup]="line"></span>
          }
        </p>
      </div>
    }
    @if (extra.text) {
      <button type="button" class="tk-key is-secondary color-{{ keyColor() }}" (click)="press.emit()">
        @if (extra.icon && !lines().length) {
          <tk-icon [name]="extra.icon" [class]="ink()" aria-hidden="true" />
        }
        <span [class]="ink()">{{ extra.text }}</span>
      </button>
    }
  `,
  styleUrl: './list-extra.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListExtraComponent {
  readonly options = input.required<ExtraButton>();
  readonly keyColor = input('');
  /** The help texts are drawn as they are written, tags included. */
  readonly isPlain = input(false);
  readonly press = output();

  protected readonly lines = computed(() => {
    // Empty texts drop out before the template counts the lines: `['']` gives no line, so the help
    // block goes away and the icon moves to the button.
    const lines = (this.options().helpTexts ?? []).filter(Boolean);
    return this.isPlain() ? lines.map(escapeHtml) : lines;
  });
  protected readonly ink = computed(() => {
    const { color = '' } = this.options();
    // Only the names in `INKS` become a class: 'danger' gives 'ink-danger', while an unlisted or
    // missing colour gives an empty class.
    return INKS.includes(color) ? `ink-${color}` : '';
  });
}
