import type { ExtraKeys } from '../chrome/extra-keys';
import type { PageHeaderOptions } from '../chrome/page-header-options';
import type { FormAction, FormChangeEndpoint, FormSection, FormTab, FormValues } from './form.model';

/** The fields of a form and the keys below them. */
export interface FormOptions extends ExtraKeys {
  fields: readonly FormSection[];
  /** Starting values by field name; they win over the records' own. */
  data?: FormValues;
  tabs?: readonly FormTab[];
  /** The tab that is shown first. */
  tab?: string;
  link?: { text: string; color?: string; isFilled?: boolean };
}

/**
 * What leaves a form when it is confirmed:
 * - `all`: every value as it stands there. For forms of the till's own.
 * - `record`: the same, but one that nobody has touched with all its decimals, or as others have changed it since.
 * - `touched`: only what the operator has changed, and what the cloud service has made of other fields because of that.
 *   For settings, where a form shows what follows from others: sending that along would store it for the whole company.
 */
export type SentValues = 'all' | 'record' | 'touched';

/** A form with a header and its confirm key. */
export interface FormDialogOptions extends PageHeaderOptions, FormOptions {
  /** The field that the cursor stands in when the dialog opens. */
  focusField?: string;
  /** There is nothing to confirm. */
  isReadOnly?: boolean;
  /** Default "all". */
  sends?: SentValues;
  formButtonText?: string;
  formButtonColor?: string;
  cancelText?: string;
  cancelIcon?: string;
  actions?: readonly FormAction[];
  /** A page of its own: nothing closes it. */
  isRoute?: boolean;

  /** The fields whose change the cloud service is asked about; true for all of them. */
  onChange?: boolean | readonly string[];
  onChangeEndpoints?: Record<string, FormChangeEndpoint>;
  /** Where fields without an endpoint of their own are asked about: endpoint, record, subendpoint. */
  endpoint?: string;
  pk?: string | number | null;
  subendpoint?: string;
  /** Such a question tells the changed field only, not the whole form. */
  onChangeSingle?: boolean;
}
