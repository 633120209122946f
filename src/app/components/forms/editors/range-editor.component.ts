/*
 * Edits a number by dragging. While the slider moves, each `input` event writes the number into
 * the form, so the output above follows; `change` comes on release and settles the field once.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FieldContext } from './field-context';

/** A slider between two bounds, with its value above it. */
@Component({
  selector: 'component-range-editor',
  template: `
    <output [attr.for]="context.editorId">{{ value() }}</output>
    <span class="tk-hint">{{ min() }}</span>
    <input
      #slider
      type="range"
      [id]="context.editorId"
      [disabled]="!!field().disabled"
      [min]="min()"
      [max]="max()"
      [step]="field().step ?? 1"
      [value]="value()"
      (input)="context.edit(slider.valueAsNumber)"
      (change)="context.settle()"
    />
    <span class="tk-hint">{{ max() }}</span>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: auto 1fr auto;
      align-items: center;
      gap: 0 12px;
    }
    output {
      grid-column: 1 / -1;
      justify-self: end;
      font-weight: var(--tk-weight-strong);
    }
    input {
      height: 48px;
      margin: 0;
      accent-color: var(--tk-primary);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RangeEditorComponent {
  protected readonly context = inject(FieldContext);
  protected readonly field = this.context.field;
  /**
   * Without bounds of its own the field runs from 0 to 100, in steps of 1.
   */
  protected readonly min = computed(() => this.field().min ?? 0);
  protected readonly max = computed(() => this.field().max ?? 100);
  /**
   * An empty value is shown at the lower bound, but only shown: the form keeps it empty until the
   * slider is moved.
   */
  protected readonly value = computed(() => this.context.value() || this.min());
}
