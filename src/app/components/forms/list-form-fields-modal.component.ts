import { ChangeDetectionStrategy, Component, input, output, viewChild } from '@angular/core';
import type {
  FormAction,
  FormChangeEndpoint,
  FormField,
  FormSection,
  FormTab,
  FormValues,
} from './form.model';
import { FormFieldsComponent } from './form-fields.component';

/** A form in a dialog: asks the cloud service again when a watched field changes, and hands the values back. */
@Component({
  selector: 'component-list-form-fields-modal',
  imports: [FormFieldsComponent],
  templateUrl: './list-form-fields-modal.component.html',
  styleUrl: './list-form-fields-modal.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListFormFieldsModalComponent {
  readonly title = input('');
  readonly useHeader = input(true);
  readonly titleAlign = input('left');
  readonly useSubTitle = input(false);
  readonly subTitle = input('');
  readonly subTitleColor = input('white');

  readonly fields = input<readonly FormSection[]>([]);
  readonly tabs = input<readonly FormTab[]>([]);
  readonly tab = input('');
  /** The field that the cursor stands in when the dialog opens. */
  readonly focusField = input('');

  /** Where changes without an endpoint of their own are asked about. */
  readonly endpoint = input('');
  readonly subendpoint = input('');
  readonly pk = input<string | number | null>(null);
  /** The watched fields; true for all of them. */
  readonly onChange = input<boolean | readonly string[]>(false);
  readonly onChangeSingle = input(false);
  readonly onChangeEndpoints = input<Record<string, FormChangeEndpoint>>({});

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

  readonly formButtonText = input('Confirmar');
  readonly formButtonColor = input('primary');
  readonly useActions = input(false);
  readonly actions = input<readonly FormAction[]>([]);
  readonly useDismiss = input(true);
  readonly cancelText = input('Cancelar');
  readonly cancelIcon = input('close-outline');
  /** A page of its own: nothing closes it. */
  readonly isRoute = input(false);

  /** Also emitted when fields are wrong: the service's answer decides. The opener closes the dialog. */
  readonly formButtonClick = output<FormValues>();
  readonly formFieldChange = output<{ field: FormField; data: FormValues }>();
  readonly fieldButtonClick = output<string>();
  readonly actionClick = output<string>();
  readonly extraButtonClick = output<FormFieldsComponent>();

  private readonly engine = viewChild.required(FormFieldsComponent);
}
