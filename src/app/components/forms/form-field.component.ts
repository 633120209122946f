/*
 * Draws one row of a form by choosing an editor component for the field's type and serving that
 * editor as its `FieldContext`. The row holds no value of its own: value, faults and number
 * settings are derived from the shared `FormState`, and `edit` and `enter` write back to it.
 * Neither of them announces anything; `settle` has to follow before `changed` can be emitted.
 * Editors for choices and dates are imported when a row first needs them and are then shared by
 * the rows.
 */
import { NgComponentOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  forwardRef,
  inject,
  input,
  output,
  signal,
  type Type,
} from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { later } from '../../core/later';
import { PlatformService } from '../../core/platform/platform.service';
import { CheckboxEditorComponent } from './editors/checkbox-editor.component';
import { missingChoices } from './editors/choices.rules';
import { FieldContext } from './editors/field-context';
import { LabelEditorComponent } from './editors/label-editor.component';
import { RadioEditorComponent } from './editors/radio-editor.component';
import { RangeEditorComponent } from './editors/range-editor.component';
import { TextEditorComponent } from './editors/text-editor.component';
import { TextareaEditorComponent } from './editors/textarea-editor.component';
import { typedValue } from './editors/typed-text.rules';
import { errorLines } from './error-lines.rules';
import { fieldName, readValue } from './field-values.rules';
import type { FormField } from './form.model';
import type { FormState } from './form-state';

/**
 * A type that is neither here nor in `fetchedTypes` gets no editor, and `hasEditor` is false for
 * it.
 */
const editors: Record<string, Type<unknown>> = {
  text: TextEditorComponent,
  number: TextEditorComponent,
  tel: TextEditorComponent,
  email: TextEditorComponent,
  password: TextEditorComponent,
  textarea: TextareaEditorComponent,
  label: LabelEditorComponent,
  checkbox: CheckboxEditorComponent,
  radio: RadioEditorComponent,
  range: RangeEditorComponent,
};
/** Calendars and lists weigh more than all the others together, and signing in needs neither. */
const fetchedEditors = signal<Record<string, Type<unknown>>>({});
/**
 * Keep these in step with the keys set in `fetchEditors`. A type listed here but not set there
 * would have `hasEditor` true while `editor` stays null.
 */
const fetchedTypes = ['select', 'date', 'time', 'datetime'];

const fetchEditors = later(async () => {
  const [{ SelectEditorComponent: select }, { DateEditorComponent: date }] = await Promise.all([
    import('./editors/select-editor.component'),
    import('./editors/date-editor.component'),
  ]);
  // Setting the signal makes `editor` recompute in the rows that wait for it, so they need no call
  // of their own. The three date kinds share one component.
  fetchedEditors.set({ select, date, time: date, datetime: date });
});
/** The on-screen keyboard can write into these. */
const typedEditors: readonly unknown[] = [TextEditorComponent, TextareaEditorComponent];

/**
 * Counts rows across all forms on the page, so that two forms with a field of the same name still
 * get different element ids.
 */
let rows = 0;

/** One row of a form: the label, the editor of its kind, and what is to be said about the value. */
@Component({
  selector: 'component-form-field',
  imports: [NgComponentOutlet, IconComponent],
  templateUrl: './form-field.component.html',
  styleUrl: './form-field.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [{ provide: FieldContext, useExisting: forwardRef(() => FormFieldComponent) }],
})
export class FormFieldComponent extends FieldContext {
  readonly field = input.required<FormField>();
  readonly state = input.required<FormState>();
  readonly useKeyboard = input(false);
  readonly isServed = input(false);

  /** The operator has given the field another value. */
  readonly changed = output<FormField>();
  readonly buttonClick = output<string>();
  readonly keyboardClick = output<Event>();

  protected readonly isWeb = inject(PlatformService).isWeb;
  readonly editorId = `form-field-${++rows}`;
  readonly labelId = `${this.editorId}-label`;
  readonly notesId = `${this.editorId}-notes`;

  private readonly name = computed(() => fieldName(this.field()));
  readonly numbers = computed(() => this.state().numbers());
  readonly value = computed(() => this.state().valueOf(this.name()));
  /**
   * The value as it would leave the form, which may differ from the held one: a select that holds
   * 0 reads as null.
   */
  readonly read = computed(() => readValue(this.field(), this.value(), this.numbers()));
  /** Nothing is wrong with what is still being typed on the on-screen keyboard. */
  private readonly faults = computed(() =>
    this.field().disabled || this.isServed() ? null : this.state().errorsOf(this.name()),
  );
  /**
   * This may be empty while `isWrong` is true, since a failed pattern has no sentence. Mark the
   * field by `isWrong`, not by the number of lines.
   */
  protected readonly errors = computed(() => errorLines(this.faults()));
  readonly isWrong = computed(() => this.faults() !== null);
  protected readonly missing = computed(() => missingChoices(this.field()));

  protected readonly editor = computed(() => {
    const { type = '' } = this.field();
    return editors[type] ?? fetchedEditors()[type] ?? null;
  });
  /**
   * Already true while the editor is still being imported, which tells a row that waits from one
   * whose type has no editor.
   */
  protected readonly hasEditor = computed(
    () => !!this.editor() || fetchedTypes.includes(this.field().type ?? ''),
  );
  /**
   * Compares the component, not the type, so the kinds that share the text editor are covered
   * together.
   */
  protected readonly hasKeyboard = computed(() => {
    const { disabled, disable_keyboard } = this.field();
    return this.useKeyboard() && typedEditors.includes(this.editor()) && !disabled && !disable_keyboard;
  });

  constructor() {
    super();
    // An effect, because a required input can't be read yet in the constructor, and the type may
    // change later. It runs again once the editor has arrived and then asks for nothing.
    effect(() => {
      if (fetchedTypes.includes(this.field().type ?? '') && !this.editor()) void fetchEditors();
    });
  }

  isAsGiven(): boolean {
    return this.state().isAsGiven(this.name());
  }

  edit(value: unknown): void {
    this.state().edit(this.name(), value);
  }

  /** What the on-screen keyboard has written; an emptied field falls back to its default. */
  enter(text: string): void {
    // In a `number` field "12,5" is entered as "12.5" under a decimal comma; a text that can't be
    // read goes in unchanged, so the operator can correct it.
    this.state().enter(this.name(), typedValue(text, this.field(), this.numbers()));
  }

  empty(): void {
    this.enter('');
  }

  /**
   * Call this after the value has been written, as `FormKeyboard` does after `enter`. The state
   * decides whether there is a change to tell.
   */
  settle(): void {
    if (this.state().settle(this.name())) this.changed.emit(this.field());
  }

  /**
   * The editor is created dynamically, so its element is looked up by id. Without such an element,
   * as before the import is done, nothing happens.
   */
  focus(): void {
    document.getElementById(this.editorId)?.focus();
  }

  scrollIntoView(): void {
    document.getElementById(this.editorId)?.scrollIntoView({ block: 'center' });
  }
}
