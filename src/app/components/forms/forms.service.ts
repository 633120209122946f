import { inject, Injectable } from '@angular/core';
import { html } from '../../core/formats/markup.rules';
import { explainSilence } from '../../core/http/failure.rules';
import { type Confirm, dialogAnswer } from '../../core/overlays/dialog-answer';
import { type DialogHandle, Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { ExtraKeys } from '../chrome/extra-keys';
import type { FormField, FormMetadata, FormSection, FormValues, ServerForm } from './form.model';
import type { FormFieldsComponent } from './form-fields.component';
import { fieldName, isValueless } from './field-values.rules';
import type { FormDialogOptions } from './form-options';
import { canBeFilledIn, describeField, fillInitialValues } from './form-metadata.rules';
import { ListFormFieldsModalComponent } from './list-form-fields-modal.component';

/** What the form shows, and what happens when its keys are touched. */
interface FormRequest extends FormDialogOptions {
  title: string;
  /** Size of the dialog (default "modal-form"). */
  cssClass?: string;
  /** Tests or sends the values while the form is dead to touches. */
  confirm?: (values: FormValues, form?: FormFieldsComponent) => ReturnType<Confirm<FormValues>>;
  formFieldChange?: (change: { field: FormField; data: FormValues; form: FormFieldsComponent }) => void;
  fieldButtonClick?: (id: string, dialog: DialogHandle, form: FormFieldsComponent) => void;
  actionClick?: (id: string, dialog: DialogHandle) => void;
  extraButtonClick?: (form: FormFieldsComponent, dialog: DialogHandle) => void;
}

/** A record that the cloud service describes, and takes back on the path that it was read from. */
export interface ServerFormRequest<T> extends Omit<FormRequest, 'fields' | 'confirm' | 'cssClass'> {
  /** Names the wait and the failure: "Preparar Ficha de Cliente". */
  preparing: string;
  /** Names the failure, where that has another name. */
  reading?: string;
  get: () => Promise<ServerForm>;
  sections: (instance: FormValues) => FormSection[];
  /** Keys below the fields that depend on the record. */
  extraKeys?: (instance: FormValues) => ExtraKeys;
  /** Names the wait and the failure: "Criar Novo Cliente". */
  saving: string;
  post: (values: FormValues) => Promise<T>;
}

const INCOMPLETE = 'O Tessaro não enviou a ficha completa. Por favor tente novamente.';
const MAY_BE_SAVED =
  'O registo pode ter ficado gravado, apesar de não haver resposta. Procure-o na lista antes de gravar outra vez.';

/** Whether rows may come and go while it is filled in, or lie on other tabs: the form then keeps its full height. */
function needsRoom(
  sections: readonly FormSection[],
  { tabs, onChange }: Pick<FormDialogOptions, 'tabs' | 'onChange'>,
): boolean {
  const names = sections.flatMap(({ fields }) => fields.map(fieldName));
  const isWatched = (name: string) => onChange === true || (!!onChange && onChange.includes(name));
  return !!tabs || (names.length > 1 && names.some(isWatched));
}

const isOnlyRead = (field: FormField) => !!field.readonly || isValueless(field);

@Injectable({ providedIn: 'root' })
export class FormsService {
  private readonly dialogs = inject(Dialogs);
  private readonly loaders = inject(LoadersService);

  /** Changes the records in place, before their dialog opens. Without a description they stay as they are. */
  applyFormMetadata(metadata: FormMetadata | undefined, fields: FormField[]): void {
    if (!metadata) return;
    for (const field of fields) Object.assign(field, describeField(field, metadata[field.id ?? '']));
  }

  /** Fills the missing values of the given record and returns it. */
  setFormInitial(metadata: FormMetadata | undefined, values: FormValues): FormValues {
    return fillInitialValues(metadata ?? {}, values);
  }

  /** Asks for the values of a form; rejects with `Cancelled` when the operator leaves without confirming. */
  async open(request: FormRequest): Promise<FormValues> {
    const { cssClass = 'modal-form', confirm, ...options } = request;
    const { data } = await dialogAnswer<{ data: FormValues; form: FormFieldsComponent }>(
      (answer) => {
        const dialog = this.dialogs.open(ListFormFieldsModalComponent, {
          label: request.title,
          inputs: { options },
          cssClass,
          backdropDismiss: false,
          on: {
            formButtonClick: answer,
            formFieldChange: (change) => request.formFieldChange?.(change),
            fieldButtonClick: ({ id, form }) => request.fieldButtonClick?.(id, dialog, form),
            actionClick: (id) => request.actionClick?.(id, dialog),
            extraButtonClick: (form) => request.extraButtonClick?.(form, dialog),
            dismiss: () => void dialog.close({ cancel: true }),
          },
        });
        return dialog;
      },
      { confirm: ({ data, form }) => confirm?.(data, form) },
    );
    return data;
  }

  /**
   * The whole road of a create or edit dialog: read the form, let the operator fill it in, save it.
   * Resolves with the reply to the save; a refused save leaves the form open as it was.
   */
  async openServerForm<T>(request: ServerFormRequest<T>): Promise<T> {
    const {
      preparing,
      reading = preparing,
      get,
      sections: build,
      extraKeys,
      saving,
      post,
      ...form
    } = request;
    const { sends = 'record' } = form;
    // Settings have no key of their own, but are always there.
    const isNew = !form.pk && sends !== 'touched';
    const read = async () => {
      const reply = await get();
      // What is sent in part, or is the till's own, doesn't come from the reply.
      if (sends !== 'all' && !canBeFilledIn(reply, !isNew && sends === 'record')) throw INCOMPLETE;
      const instance = reply?.instance ?? {};
      const fields = build(instance);
      for (const section of fields) if (!section.isOwn) this.applyFormMetadata(reply?.form, section.fields);
      return { fields, instance };
    };
    const { fields, instance } = await this.working(preparing, read, { failure: reading });
    const isReadOnly = fields.every((section) => section.fields.every(isOnlyRead));
    const saved: T[] = [];
    let mayBeSaved = false;
    const warn = () => {
      mayBeSaved = true;
      return MAY_BE_SAVED;
    };
    const save = async (values: FormValues, filled?: FormFieldsComponent) => {
      // Saving a change twice does no harm, creating a record twice does.
      if (isNew) return explainSilence(post(values), warn);
      const isOnlyOurs = sends === 'touched' && !Object.values(values).some(Array.isArray);
      if (isOnlyOurs) return post(values);
      // A colleague may have changed the rest of it since the form was opened.
      const newest = (await read()).fields;
      return post({ ...values, ...filled?.getSentData(sends, newest) });
    };
    await this.open({
      isReadOnly,
      cssClass: needsRoom(fields, form) ? 'modal-form' : 'modal-form modal-auto',
      ...form,
      sends,
      ...extraKeys?.(instance),
      fields,
      confirm: async (values, filled) => {
        if (mayBeSaved && !(await this.loaders.confirmActionAlert('Gravar Outra Vez?', MAY_BE_SAVED)))
          return false;
        saved.push(await this.working(saving, () => save(values, filled), { isSaving: true }));
        return true;
      },
    });
    return saved[0]!;
  }

  /** Shows the wait and, should it fail, the failure: nobody has to say anything more. */
  private working<T>(
    action: string,
    work: () => Promise<T>,
    { failure = action, isSaving = false } = {},
  ): Promise<T> {
    return this.loaders
      .showWhile(html`A ${action}...<br />Por Favor Aguarde.`, work, { noDismiss: isSaving })
      .catch(this.loaders.explain(failure));
  }
}
