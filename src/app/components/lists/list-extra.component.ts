import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { MarkupPipe } from '../../core/formats/markup.pipe';

const INKS = ['danger', 'warning', 'success', 'secondary', 'primary'];

/** A few lines of help below a list, and the key that they speak of. */
@Component({
  selector: 'component-list-extra',
  imports: [IonIcon, MarkupPipe],
  template: `
    @if (lines().length) {
      <div class="help">
        @if (icon()) {
          <ion-icon [name]="icon()" aria-hidden="true" />
        }
        <p>
          @for (line of lines(); track $index) {
            <span [innerHTML]="line | markup"></span>
          }
        </p>
      </div>
    }
    @if (useButton()) {
      <button type="button" class="tk-key is-secondary color-{{ keyColor() }}" (click)="press.emit()">
        @if (icon() && !lines().length) {
          <ion-icon [name]="icon()" [class]="ink()" aria-hidden="true" />
        }
        <span [class]="ink()">{{ text() }}</span>
      </button>
    }
  `,
  styleUrl: './list-extra.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListExtraComponent {
  readonly useButton = input(false);
  readonly text = input('');
  readonly icon = input('');
  readonly color = input('');
  readonly keyColor = input('tertiary');
  /** Markup. */
  readonly help = input<readonly string[]>([]);
  readonly press = output();

  protected readonly lines = computed(() => this.help().filter(Boolean));
  protected readonly ink = computed(() => (INKS.includes(this.color()) ? `ink-${this.color()}` : ''));
}
