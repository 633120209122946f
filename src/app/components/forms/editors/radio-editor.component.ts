/*
 * Lists the field's options as radio buttons, marking the one whose value matches the form's. A
 * touch goes through `take`, which either chooses the option or, where the field allows none,
 * clears it. The inputs share the editor's id as their name, so the browser treats them as one
 * group.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IconComponent } from '../../../core/icons/icon.component';
import { MarkupDirective } from '../../../core/formats/markup.directive';
import { isSameId } from '../../../core/utils/values.rules';
import type { FormOption } from '../form.model';
import { FieldContext } from './field-context';

/** All choices under each other, with the mark at the end of each row. */
@Component({
  selector: 'component-radio-editor',
  imports: [IconComponent, MarkupDirective],
  template: `
    <div
      role="radiogroup"
      [attr.aria-labelledby]="context.field().label ? context.labelId : null"
      [attr.aria-label]="context.field().title"
      [attr.aria-describedby]="context.notesId"
    >
      @for (option of context.field().options; track $index) {
        <label>
          @if (option.icon) {
            <tk-icon [name]="option.icon" [class]="'ink-' + option.iconColor" aria-hidden="true" />
          }
          <span [class]="'ink-' + option.color" [markup]="option.text"></span>
          <input
            type="radio"
            [name]="context.editorId"
            [disabled]="!!context.field().disabled || !!option.disabled"
            [checked]="isTaken(option)"
            (click)="take(option)"
          />
        </label>
      }
    </div>
  `,
  styles: `
    label {
      display: flex;
      align-items: center;
      gap: 12px;
      min-height: 48px;
      border-bottom: 1px solid var(--tk-line);
      cursor: pointer;
    }
    tk-icon {
      font-size: 24px;
    }
    span {
      flex: 1;
    }
    input {
      width: 24px;
      height: 24px;
      margin: 0;
      accent-color: var(--tk-primary);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RadioEditorComponent {
  protected readonly context = inject(FieldContext);

  protected isTaken(option: FormOption): boolean {
    return isSameId(option.value, this.context.value());
  }

  /**
   * Bound to click because a radio that is already checked fires no change event, and a second
   * touch must be able to clear it. With 2 chosen and `empty` set, touching 2 gives null; without
   * `empty` it gives 2 again. The old value has to be compared before `choose` replaces it.
   */
  protected take(option: FormOption): void {
    const isCleared = this.isTaken(option) && !!this.context.field().empty;
    this.context.choose(isCleared ? null : option.value);
  }
}
