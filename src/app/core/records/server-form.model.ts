/** Values by field name, as the cloud service sends and takes them. */
export type FormValues = Record<string, unknown>;

export interface FieldChoice {
  value: string | number | boolean | null;
  text: string;
}

/** What the cloud service says about one field; a key that is absent says nothing. */
export interface FieldMetadata {
  label?: string;
  choices?: FieldChoice[] | null;
  initial?: unknown;
  required?: boolean;
  disabled?: boolean;
  read_only?: boolean;
  visible?: unknown;
  display?: unknown;
  value?: unknown;
}

export type FormMetadata = Record<string, FieldMetadata>;

/** The cloud service's answer to "give me this form" and to "this field changed". */
export interface ServerForm {
  /** Its key `__triggers__` is no field but a list of fields that must be asked about next. */
  form?: FormMetadata;
  /** A reference may come twice: under its name as text, and with `_id`. */
  instance?: FormValues;
}
