import type { Signal } from '@angular/core';
import type { FieldNumbers } from '../field-numbers.rules';
import type { FormField } from '../form.model';

/** What a row hands to the editor inside it, whatever its kind. */
export abstract class FieldContext {
  /** Of the element that takes the focus; the row's label is tied to it. */
  abstract readonly editorId: string;
  abstract readonly labelId: string;
  abstract readonly field: Signal<FormField>;
  /** As the form holds it. */
  abstract readonly value: Signal<unknown>;
  /** As it leaves the form. */
  abstract readonly read: Signal<unknown>;
  abstract readonly isWrong: Signal<boolean>;
  /** The on-screen keyboard writes into this field. */
  abstract readonly isServed: Signal<boolean>;
  /** The id of the lines below the editor. */
  abstract readonly notesId: string;
  abstract readonly numbers: Signal<FieldNumbers>;

  /** The operator is typing. */
  abstract edit(value: unknown): void;
  /** The operator has taken the value away: the field's default comes back. */
  abstract empty(): void;
  /** The operator has left the editor. */
  abstract settle(): void;

  /** A choice is typed and left in one. */
  choose(value: unknown): void {
    this.edit(value);
    this.settle();
  }
}
