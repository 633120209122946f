/*
 * Prints the field's own `value` as plain text. It reads `field().value`, not the context's
 * `value` signal, so it follows the field's definition, and it neither edits nor settles anything.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FieldContext } from './field-context';

/** A value that is only read. */
@Component({
  selector: 'component-label-editor',
  template: `<span [id]="context.editorId">{{ context.field().value }}</span>`,
  styles: `
    :host {
      display: block;
      color: var(--tk-muted);
      overflow-wrap: anywhere;
    }
    /* Level with its label. */
    @container form-fields (width >= 520px) {
      :host-context(.beside) {
        padding: 14px 0;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LabelEditorComponent {
  protected readonly context = inject(FieldContext);
}
