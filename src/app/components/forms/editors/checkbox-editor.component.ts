/*
 * Shows the field's value as a switch, on for any truthy value. A flip goes through `choose` as
 * true or false, which stores and settles it in one step.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FieldContext } from './field-context';

@Component({
  selector: 'component-checkbox-editor',
  template: `
    <input
      #box
      class="tk-switch"
      type="checkbox"
      role="switch"
      [id]="context.editorId"
      [disabled]="!!context.field().disabled"
      [attr.aria-describedby]="context.notesId"
      [checked]="!!context.value()"
      (change)="context.choose(box.checked)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckboxEditorComponent {
  protected readonly context = inject(FieldContext);
}
