import {
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  type OnInit,
  output,
  viewChild,
  viewChildren,
} from '@angular/core';
import type { AbstractControl, FormGroup } from '@angular/forms';
import { IconComponent } from '../../core/icons/icon.component';
import { MarkupDirective } from '../../core/formats/markup.directive';
import { html } from '../../core/formats/markup.rules';
import { separators } from '../../core/formats/numbers.rules';
import { Settings } from '../../core/session/settings';
import { SegmentComponent } from '../pickers/segment.component';
import type { SegmentValue } from '../pickers/segment.rules';
import type { FieldNumbers } from './field-numbers.rules';
import { isShown } from './field-values.rules';
import type { FormField, FormMetadata, FormSection, FormValues } from './form.model';
import type { FormOptions, SentValues } from './form-options';
import { FormFieldComponent } from './form-field.component';
import { FormKeyboard } from './form-keyboard';
import { FormState } from './form-state';
import { markedTabs } from './tabs.rules';

/**
 * Draws sections of fields from records, keeps their values and hands them back. It knows nothing of
 * the cloud service, and has no confirm button of its own.
 */
@Component({
  selector: 'component-form-fields',
  imports: [FormFieldComponent, IconComponent, MarkupDirective, SegmentComponent],
  templateUrl: './form-fields.component.html',
  styleUrl: './form-fields.component.scss',
  host: { '[style.min-height.px]': 'keyboard.formHeight()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldsComponent implements OnInit {
  readonly options = input.required<FormOptions>();

  readonly formReady = output<FormFieldsComponent>();
  readonly formFieldChange = output<FormField>();
  readonly fieldButtonClick = output<string>();
  readonly linkClick = output<FormGroup>();
  readonly extraButtonClick = output<FormGroup>();
  readonly formButtonClick = output<{ form: FormGroup; toggleOn: boolean }>();

  private readonly settings = inject(Settings);
  private readonly numbers = computed((): FieldNumbers => {
    const { settings } = this;
    return {
      separators: separators(settings.decimalSeparator, settings.thousandsSeparator),
      decimals: {
        discount: settings.numDecimalsDiscounts,
        percentage: settings.numDecimalsDiscounts,
        currency: Math.max(settings.currencyNumDecimals, settings.currencyNumDecimalsStk),
        price: Math.max(settings.currencyNumDecimals, settings.currencyNumDecimalsStk),
        quantity: settings.numDecimalsQuantity,
      },
      leastPriceDecimals: settings.currencyNumDecimals,
    };
  });

  private readonly rows = viewChildren(FormFieldComponent);
  private readonly scroller = viewChild<ElementRef<HTMLElement>>('scroller');
  /** The element that scrolls the fields. */
  readonly content = computed(() => this.scroller()?.nativeElement);
  protected readonly keyboard = new FormKeyboard(this.content);

  private readonly tabs = computed(() => this.options().tabs ?? []);
  private readonly firstTab = computed(() => this.options().tab || this.tabs()[0]?.value || '');
  readonly currentTab = linkedSignal(() => this.firstTab());
  private readonly givenToggle = computed(() => this.options().toggleButton?.on ?? false);
  readonly toggleOn = linkedSignal(() => this.givenToggle());
  protected readonly tabItems = computed(() =>
    markedTabs(this.tabs(), this.state.sections(), this.state.values()).map(
      ({ value, text, required, invalid }) => ({
        value,
        text: html`${text}${required ? ' *' : ''}`,
        color: invalid ? 'danger' : null,
      }),
    ),
  );
  protected readonly shownSections = computed(() =>
    this.state.sections().filter(({ tab }) => !tab || !this.tabs().length || tab === this.currentTab()),
  );

  protected state!: FormState;

  get form(): FormGroup {
    return this.state.form;
  }

  ngOnInit(): void {
    const fields = computed(() => this.options().fields);
    this.state = new FormState(fields, this.options().data ?? {}, this.numbers);
    this.formReady.emit(this);
  }

  closeKeyboard(): void {
    this.keyboard.accept();
  }

  protected changeTab(tab: SegmentValue): void {
    this.closeKeyboard();
    this.currentTab.set(String(tab));
    this.scroller()?.nativeElement.scrollTo(0, 0);
  }

  getFormData(): FormValues {
    return this.state.getFormData();
  }

  /** The values that the cloud service gets; with the `newest` fields, also what others have changed since. */
  getSentData(sent: SentValues, newest?: readonly FormSection[]): FormValues {
    return this.state.getSentData(sent, newest);
  }

  /** These values were told with a question, whose answer builds on them. */
  keep(names: readonly string[]): void {
    this.state.keep(names);
  }

  /** Leaving now would lose something. */
  get isChanged(): boolean {
    return this.state.isChanged;
  }

  /** With `askedAt`, from `now()`, fields that were written since are left alone. */
  setFormData(values: FormValues, askedAt?: number): void {
    this.state.setFormData(values, askedAt);
  }

  /** With the `instance` that came with the description. */
  setFormMetadata(metadata: FormMetadata, askedAt?: number, instance?: FormValues): void {
    this.state.setFormMetadata(metadata, askedAt, instance);
  }

  /** The moment of a question whose reply will be written into this form. */
  now(): number {
    return this.state.now();
  }

  getFormField(name: string): AbstractControl | null {
    return this.form.controls[name] ?? null;
  }

  getFormFieldValue(name: string): unknown {
    const control = this.getFormField(name);
    return control ? control.value : '';
  }

  getField(name: string): FormField | undefined {
    return this.state.fields().get(name);
  }

  /** Changes what a field looks like or offers while the form is open. */
  changeField(name: string, change: Partial<FormField>): void {
    this.state.changeField(name, change);
  }

  clearForm(): void {
    this.state.clear();
  }

  focusField(name: string): void {
    this.rows()
      .find((row) => row.field().id === name)
      ?.focus();
  }

  /** The host's own confirm button calls this. */
  onFormButtonClick(): void {
    this.closeKeyboard();
    this.formButtonClick.emit({ form: this.form, toggleOn: this.toggleOn() });
  }

  toggleButton(): void {
    if (this.options().toggleButton?.onText) this.toggleOn.update((isOn) => !isOn);
  }

  protected shownFields(section: FormSection): FormField[] {
    // The form's values are made once, at the start: a field that is added later has none and can't be edited.
    return section.fields.filter((field) => !!this.getFormField(field.id ?? '') && isShown(field));
  }
}
