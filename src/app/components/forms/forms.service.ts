import { Injectable } from '@angular/core';
import type { FormField, FormMetadata, FormValues } from './form.model';
import { describeField, fillInitialValues } from './form-metadata.rules';

/** Brings together the field records of a screen and the cloud service's description of its form. */
@Injectable({ providedIn: 'root' })
export class FormsService {
  /** Changes the records in place, before their dialog opens. */
  applyFormMetadata(metadata: FormMetadata | undefined, fields: FormField[]): void {
    for (const field of fields) Object.assign(field, describeField(field, metadata?.[field.id ?? '']));
  }

  /** Fills the missing values of the given record and returns it. */
  setFormInitial(metadata: FormMetadata | undefined, values: FormValues): FormValues {
    return fillInitialValues(metadata ?? {}, values);
  }
}
