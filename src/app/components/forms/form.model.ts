export type {
  FieldMetadata,
  FormMetadata,
  FormValues,
  ServerForm,
} from '../../core/records/server-form.model';

/** A `price` shows the currency's decimals, and more where it has more: 1,50 but 0,125. */
export type FieldFormat = 'discount' | 'percentage' | 'currency' | 'price' | 'quantity';

type FieldType =
  | 'text'
  | 'number'
  | 'tel'
  | 'email'
  | 'password'
  | 'textarea'
  | 'label'
  | 'checkbox'
  | 'select'
  | 'radio'
  | 'range'
  | 'date'
  | 'time'
  | 'datetime'
  | 'button';

export interface FormOption {
  value: string | number | boolean | null;
  text: string;
  disabled?: boolean;
  /** Before the choice of a `radio`. */
  icon?: string;
  iconColor?: string;
  /** Colour name of a `radio`'s caption. */
  color?: string;
}

/** One field of a form: everything but its name and type may be absent. */
export interface FormField {
  id?: string;
  /** The name of a value that is sent along with the form and never shown. Such a field has no `id`. */
  field?: string;
  /** A type that is not in the list keeps its value and has no editor. */
  type?: FieldType | (string & {});
  label?: string;
  value?: unknown;
  /** Takes the place of a missing value, and is sent; a `placeholder` is only shown. */
  default?: unknown;
  placeholder?: string;
  /** A sentence under the field. */
  help_text?: string;

  required?: boolean;
  requiredTrue?: boolean;
  email?: boolean;
  minLength?: number;
  maxLength?: number;
  pattern?: string | RegExp;

  disabled?: boolean;
  /** As `disabled`, and no reply of the cloud service changes it. With `visible`, the value is shown to be read. */
  readonly?: boolean;
  hidden?: boolean;
  /** Shows the field although it is hidden or disabled. */
  visible?: boolean;

  /** The value is a number, drawn in the company's number format. */
  format?: FieldFormat;
  options?: FormOption[];
  multiple?: boolean;
  /** `select`: the caption of "no value". `radio`: the taken choice can be cleared by touching it again. */
  empty?: string | boolean;
  /** The option value that stands for "no value". */
  emptyValue?: string | number | boolean;

  min?: number | string;
  max?: number | string;
  step?: number;
  rows?: number;
  /** An eye beside the input shows and hides what is typed. */
  toggle?: boolean;
  disable_keyboard?: boolean;

  /** Of a `button`; names `radio` choices that have no label for who can't see the heading above them. */
  title?: string;
  icon?: string;
  color?: string;
}

export interface FormSection {
  title?: string;
  titleColor?: string;
  /** Width in twelfths of the row. */
  size?: number | string;
  /** The tab that shows the section; without one, every tab does. */
  tab?: string;
  /** The cloud service's form does not know these fields: its description leaves them as they are. */
  isOwn?: boolean;
  /** Can be changed also by somebody who may only read the rest of the record. */
  staysOpen?: boolean;
  fields: FormField[];
}

export interface FormTab {
  value: string;
  text: string;
  required?: boolean;
  invalid?: boolean;
}

/** Where the cloud service is asked when one field changes, and what it is told besides the field. */
export interface FormChangeEndpoint {
  url: string;
  /** Names of other fields, "$$is_create", or a fixed value under a name. */
  dependencies?: (string | { field: string; value: unknown })[];
  /** The address ends with the edited record's key. */
  pk?: boolean;
  /** Asked only when the reply to another question wants it. */
  isFollowUp?: boolean;
}

export interface FormAction {
  id: string;
  text?: string;
  icon?: string;
  color?: string;
  /** Width in twelfths of the row. */
  size?: number | string;
}
