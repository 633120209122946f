import { computed, signal, type Signal } from '@angular/core';
import { FormControl, FormGroup, type ValidationErrors, type ValidatorFn, Validators } from '@angular/forms';
import { isSameId } from '../../core/utils/values.rules';
import {
  acceptedValue,
  fieldName,
  isDisabled,
  isNumber,
  isValueless,
  readValue,
  remainingChoice,
  startingValue,
  valuesToWrite,
  withTheirs,
  writeValue,
} from './field-values.rules';
import { redescribeField } from './form-metadata.rules';
import { type FieldNumbers, readTypedNumber, unrounded } from './field-numbers.rules';
import type { FormField, FormMetadata, FormOption, FormSection, FormValues } from './form.model';
import type { SentValues } from './form-options';
import { WriteLog } from './write-log.rules';

/** The field records and values of one form, without its looks. */
export class FormState {
  readonly form = new FormGroup<Record<string, FormControl<unknown>>>({});
  /** The records as they are drawn: those given, with what has changed since. */
  readonly sections: Signal<readonly FormSection[]>;
  readonly fields: Signal<ReadonlyMap<string, FormField>>;
  /** All values as they leave the form. */
  readonly values = computed(() => {
    this.version();
    return this.getFormData();
  });

  private readonly changes = signal<ReadonlyMap<string, Partial<FormField>>>(new Map());
  private readonly version = signal(0);
  private readonly writes = new WriteLog();
  /** The value of each field that the host has seen last. Only another one is reported as a change. */
  private readonly known = new Map<string, unknown>();
  /** What was given and the operator has not touched since, with all its decimals: 0.125 where the field shows 0,13. */
  private readonly untouched = new Map<string, unknown>();
  /** Fields that the operator has edited, and those that a reply has changed because of that. */
  private readonly changed = new Set<string>();
  /** What the operator has decided on here, with all that goes with it: nobody else's change may come in between. */
  private readonly decided = new Set<string>();

  constructor(
    given: Signal<readonly FormSection[]>,
    private readonly data: FormValues,
    readonly numbers: Signal<FieldNumbers>,
  ) {
    this.sections = computed(() =>
      given().map((section) => ({
        ...section,
        fields: section.fields.map((field) => this.asChanged(field)),
      })),
    );
    this.fields = computed(
      () =>
        new Map(
          this.sections().flatMap(({ fields }) => fields.map((field) => [fieldName(field), field] as const)),
        ),
    );
    for (const [name, field] of this.fields()) {
      const control = new FormControl(startingValue(field, data, numbers()), validatorsOf(field, numbers));
      control.events.subscribe(() => this.version.update((version) => version + 1));
      this.form.addControl(name, control);
      this.known.set(name, control.value);
      this.untouched.set(name, startingValue(field, data, unrounded(numbers())));
    }
  }

  /** Leaving now would lose something. */
  get isChanged(): boolean {
    return this.changed.size > 0;
  }

  isAsGiven(name: string): boolean {
    return this.untouched.has(name);
  }

  valueOf(name: string): unknown {
    this.version();
    return this.form.controls[name]?.value;
  }

  /** What the operator must be told: nothing before the field was left for the first time. */
  errorsOf(name: string): ValidationErrors | null {
    this.version();
    const control = this.form.controls[name];
    return control?.touched ? control.errors : null;
  }

  getFormData(): FormValues {
    return Object.fromEntries(
      Object.entries(this.form.controls).map(([name, control]) => [
        name,
        readValue(this.fields().get(name), control.value, this.numbers()),
      ]),
    );
  }

  /**
   * The values that the cloud service gets; help texts are none. `newest`: the same fields as they would be given now,
   * where others may have changed the record since. Theirs is what nobody has decided on here.
   */
  getSentData(sent: SentValues, newest: readonly FormSection[] = []): FormValues {
    const read = this.getFormData();
    if (sent === 'all') return read;
    const exact = unrounded(this.numbers());
    const given = (field: FormField) => readValue(field, startingValue(field, this.data, exact), exact);
    const values: FormValues = {};
    const now = new Map(newest.flatMap(({ fields }) => fields).map((field) => [fieldName(field), field]));
    for (const [name, field] of this.fields()) {
      if (isValueless(field)) continue;
      // A value without an `id` was put there by the screen to be sent.
      if (sent === 'touched' && field.id !== undefined && !this.changed.has(name)) continue;
      const own = this.untouched.has(name) ? readValue(field, this.untouched.get(name), exact) : read[name];
      const theirs = now.get(name);
      values[name] = theirs ? withTheirs(own, this.decided.has(name), given(field), given(theirs)) : own;
    }
    return values;
  }

  /** With `askedAt`, the moment of the question that the values answer, fields written since are left alone. */
  setFormData(given: FormValues, askedAt = this.writes.now()): void {
    const current = this.getFormData();
    for (const [name, value] of Object.entries(valuesToWrite(given ?? {}, this.fields()))) {
      if (this.writes.isNewer(name, askedAt)) continue;
      this.writes.note(name, askedAt);
      const before = this.valueOf(name);
      if (value !== current[name]) this.write(name, value);
      if (!isSameId(this.valueOf(name), before)) this.changed.add(name);
      this.untouched.set(name, acceptedValue(this.fields().get(name)!, value));
      this.known.set(name, this.form.controls[name]?.value);
      this.decided.add(name);
    }
  }

  /** The cloud service was told these values, and its answer builds on them. */
  keep(names: readonly string[]): void {
    for (const name of names) this.decided.add(name);
  }

  /** `instance`: the values that came with the description; they win over its own. */
  setFormMetadata(metadata: FormMetadata, askedAt = this.writes.now(), instance: FormValues = {}): void {
    const changes = new Map(this.changes());
    const values: FormValues = {};
    const choicesBefore = new Map<string, FormOption[] | undefined>();
    for (const [name, field] of this.fields()) {
      const entry = field.id === undefined ? undefined : metadata[field.id];
      if (!entry) continue;
      const effect = redescribeField(field, entry);
      changes.set(name, { ...changes.get(name), ...effect.changes });
      if (effect.changes.options) choicesBefore.set(name, field.options);
      if ('value' in effect) values[name] = effect.value;
    }
    this.changes.set(changes);
    this.setFormData({ ...values, ...instance }, askedAt);
    for (const [name, before] of choicesBefore) this.dropLostChoice(name, before);
  }

  /** Whoever has chosen what is no longer offered must choose anew, also if he did so since the question. */
  private dropLostChoice(name: string, before: FormOption[] | undefined): void {
    const control = this.form.controls[name];
    const value = remainingChoice(control?.value, before, this.fields().get(name)?.options);
    if (!control || value === control.value) return;
    this.setFormData({ [name]: value });
    control.markAsTouched();
  }

  changeField(name: string, change: Partial<FormField>): void {
    this.changes.update((changes) => new Map(changes).set(name, { ...changes.get(name), ...change }));
  }

  /** The moment of a question whose reply will be written into this form. */
  now(): number {
    return this.writes.now();
  }

  /** The operator is typing or has chosen. */
  edit(name: string, value: unknown): void {
    this.noteEdit(name);
    this.form.controls[name]?.setValue(value);
  }

  /** As `edit`, but an emptied field falls back to its default. */
  enter(name: string, value: unknown): void {
    this.noteEdit(name);
    this.write(name, value);
  }

  /** The operator has left the field: true when its value is news to the host. */
  settle(name: string): boolean {
    const control = this.form.controls[name];
    const field = this.fields().get(name);
    if (!control || !field) return false;
    if (field.format && control.value !== '' && !this.untouched.has(name))
      control.setValue(readValue(field, control.value, this.numbers()));
    control.markAsTouched();
    if (isSameId(control.value, this.known.get(name))) return false;
    this.known.set(name, control.value);
    return true;
  }

  clear(): void {
    for (const [name, control] of Object.entries(this.form.controls)) {
      control.reset(null);
      this.known.set(name, null);
      this.noteEdit(name);
    }
  }

  private noteEdit(name: string): void {
    this.writes.note(name);
    this.untouched.delete(name);
    this.changed.add(name);
    this.decided.add(name);
  }

  private write(name: string, value: unknown): void {
    const field = this.fields().get(name);
    if (field) this.form.controls[name]?.setValue(writeValue(field, value, this.numbers()));
  }

  private asChanged(field: FormField): FormField {
    const changed = { ...field, ...this.changes().get(fieldName(field)) };
    return { ...changed, disabled: isDisabled(changed) };
  }
}

function validatorsOf(field: FormField, numbers: Signal<FieldNumbers>): ValidatorFn[] {
  return [
    field.required && Validators.required,
    field.requiredTrue && Validators.requiredTrue,
    (field.email || field.type === 'email') && Validators.email,
    field.minLength && Validators.minLength(field.minLength),
    field.maxLength && Validators.maxLength(field.maxLength),
    field.pattern && Validators.pattern(field.pattern),
    isNumber(field) && numberValidator(numbers),
  ].filter((validator): validator is ValidatorFn => !!validator);
}

function numberValidator(numbers: Signal<FieldNumbers>): ValidatorFn {
  return ({ value }) =>
    typeof value === 'string' && value !== '' && Number.isNaN(readTypedNumber(value, numbers()))
      ? { number: true }
      : null;
}
