import type { Signal } from '@angular/core';
import type { FieldNumbers } from '../field-numbers.rules';
import type { FormField } from '../form.model';

/** How the editors in a form's row (text, date, switch …) reach the field that they edit. */
export abstract class FieldContext {
  /** The id for the editor's input: the row's label belongs to it. */
  abstract readonly editorId: string;
  abstract readonly labelId: string;
  abstract readonly field: Signal<FormField>;
  /** The value inside the form: a number, a code, also a text that is no number yet. */
  abstract readonly value: Signal<unknown>;
  /** The value as the cloud service gets it. */
  abstract readonly read: Signal<unknown>;
  abstract readonly isWrong: Signal<boolean>;
  /** The on-screen keyboard writes into this field. */
  abstract readonly isServed: Signal<boolean>;
  /** The id of the lines below the editor. */
  abstract readonly notesId: string;
  abstract readonly numbers: Signal<FieldNumbers>;

  /** The operator has not touched the value since it was put there. */
  abstract isAsGiven(): boolean;
  /** Takes over what is being typed; nobody is told yet. */
  abstract edit(value: unknown): void;
  /** Removes the value: the field's default comes back. */
  abstract empty(): void;
  /** The operator is done with this field: it is checked, and the host hears of the change. */
  abstract settle(): void;

  /** For switches and lists, where one touch is the whole edit. */
  choose(value: unknown): void {
    this.edit(value);
    this.settle();
  }
}
