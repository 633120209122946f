/*
 * Edits text of several lines. Each keystroke goes into the form through `edit`, unconverted,
 * while checking and telling the host wait for `settle` when the focus leaves. A null or undefined
 * value shows as an empty box, and the box has 10 rows unless the field says otherwise.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FieldContext } from './field-context';

@Component({
  selector: 'component-textarea-editor',
  template: `
    <textarea
      #lines
      class="tk-field"
      [id]="context.editorId"
      [class.is-active]="context.isServed()"
      [class.is-wrong]="context.isWrong()"
      [disabled]="!!field().disabled"
      [placeholder]="field().placeholder ?? ''"
      [rows]="field().rows ?? 10"
      [attr.aria-required]="field().required || null"
      [attr.aria-invalid]="context.isWrong() || null"
      [attr.aria-describedby]="context.notesId"
      [value]="context.value() ?? ''"
      (input)="context.edit(lines.value)"
      (blur)="context.settle()"
    ></textarea>
  `,
  styles: `
    textarea {
      padding-right: calc(14px + var(--field-end, 0px));
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextareaEditorComponent {
  protected readonly context = inject(FieldContext);
  protected readonly field = this.context.field;
}
