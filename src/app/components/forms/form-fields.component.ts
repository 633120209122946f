import { ChangeDetectionStrategy, Component, input, type OnInit, output, signal } from '@angular/core';
import type { AbstractControl, FormGroup } from '@angular/forms';
import type { NumberRules } from './field-values.rules';
import type { FormField, FormMetadata, FormSection, FormTab, FormValues } from './form.model';
import { FormState } from './form-state';

const PLAIN_NUMBERS: NumberRules = {
  read: Number,
  round: (value, decimals) => Number(value.toFixed(decimals)),
  decimals: { discount: 2, percentage: 2, currency: 2, quantity: 2 },
};

/**
 * Draws sections of fields from records, keeps their values and hands them back. It knows nothing of
 * the cloud service, and has no confirm button of its own.
 */
@Component({
  selector: 'component-form-fields',
  templateUrl: './form-fields.component.html',
  styleUrl: './form-fields.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldsComponent implements OnInit {
  readonly fields = input<readonly FormSection[]>([]);
  /** Starting values by field name; they win over the records' own. */
  readonly data = input<FormValues>({});
  readonly tabs = input<readonly FormTab[]>([]);
  readonly tab = input('');

  readonly useHeader = input(true);
  readonly title = input('');
  readonly titleAlign = input('left');
  readonly useSubTitle = input(false);
  readonly subTitle = input('');
  readonly subTitleColor = input('primary');
  readonly useDismiss = input(false);
  readonly dismissIcon = input('close');
  readonly dismissColor = input('white');

  readonly linkText = input('');
  readonly linkFill = input('clear');
  readonly linkColor = input('primary');

  readonly useToggleButton = input(false);
  readonly toggleOn = input(false);
  readonly toggleOnText = input('');
  readonly toggleOffText = input('');
  readonly toggleHelpText = input('');

  readonly useExtraButton = input(false);
  readonly extraButtonText = input('');
  readonly extraButtonIcon = input('');
  readonly extraButtonColor = input('primary');
  readonly extraButtonHelpText = input('');
  readonly extraButtonHelpText2 = input('');
  readonly extraButtonHelpText3 = input('');
  readonly extraButtonHelpText4 = input('');

  readonly formReady = output<FormFieldsComponent>();
  readonly formFieldChange = output<FormField>();
  readonly fieldButtonClick = output<string>();
  readonly linkClick = output<FormGroup>();
  readonly extraButtonClick = output<FormGroup>();
  readonly formButtonClick = output<{ form: FormGroup; toggleOn: boolean }>();

  private readonly numbers = signal<NumberRules>(PLAIN_NUMBERS);
  protected state!: FormState;

  get form(): FormGroup {
    return this.state.form;
  }

  ngOnInit(): void {
    this.state = new FormState(this.fields, this.data(), this.numbers);
    this.formReady.emit(this);
  }

  getFormData(): FormValues {
    return this.state.getFormData();
  }

  setFormData(values: FormValues): void {
    this.state.setFormData(values);
  }

  setFormMetadata(metadata: FormMetadata): void {
    this.state.setFormMetadata(metadata);
  }

  getFormField(name: string): AbstractControl | null {
    return this.form.get([name]);
  }

  getFormFieldValue(name: string): unknown {
    return this.getFormField(name)?.value ?? '';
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
}
