import { inject, Injectable } from '@angular/core';
import type { Id, QueryValues } from '../../core/api-routes/cloud-requests';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { html } from '../../core/formats/markup.rules';
import { failureCode, isRefused, isUnanswered } from '../../core/http/failure.rules';
import { dialogAnswer } from '../../core/overlays/dialog-answer';
import type { DialogHandle } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { lackingRight } from '../../core/rights/lacking-right.rules';
import { RecordChanges } from '../../core/session/record-changes.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { isValueless } from '../forms/field-values.rules';
import type { FormField, FormSection } from '../forms/form.model';
import type { FormFieldsComponent } from '../forms/form-fields.component';
import { FormsService, type ServerFormRequest } from '../forms/forms.service';
import { ListsService } from '../lists/lists.service';
import type { RecordChange, RecordKind, RecordRights } from './record-kind';

type Step = () => Promise<unknown>;
type Deed = 'create' | 'change' | 'remove';
type Described = Pick<RecordKind<unknown>, 'rights' | 'tells'>;

/**
 * The dialogs of the records that are kept on the cloud service: a list, a form, a question before one is deleted. What
 * differs from kind to kind stands in its `RecordKind`. Each rejects with `Cancelled` when it is left or fails, which
 * the operator has read.
 */
@Injectable({ providedIn: 'root' })
export class RecordsService {
  private readonly changes = inject(RecordChanges);
  private readonly forms = inject(FormsService);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly record = inject(UserRecordStore);

  /** Gives the new record as it was saved. */
  async create<T>(kind: RecordKind<T>, prefill?: QueryValues): Promise<T> {
    await this.demand('create', kind.rights);
    const { get, post, ...words } = kind.create!;
    return this.openForm(kind, {
      ...words,
      get: () => get(prefill),
      post: (values) => this.telling(kind, () => post(values)),
    });
  }

  /** Gives the record as it was saved. */
  async edit<T>(kind: RecordKind<T>, id: Id, tab?: string): Promise<T> {
    const { get, post, ...words } = kind.edit!;
    const { text, field, when, open } = kind.leadsTo ?? {};
    const tellIfGone = (error: unknown) => {
      if (isGone(error)) this.readAgain(kind, id);
      throw error;
    };
    let isLeftForMore = false;
    const leave = async (form: FormFieldsComponent, dialog: DialogHandle) => {
      if (!(await this.mayLeave(form))) return;
      isLeftForMore = true;
      await dialog.close();
    };
    try {
      return await this.openForm(kind, {
        ...words,
        pk: id,
        tab,
        get: () => get(id).catch(tellIfGone),
        post: (values) => this.telling(kind, () => post(id, values), id),
        extraKeys: (instance) =>
          text && (when?.(instance) ?? true) ? { extraButton: { text, color: 'primary' } } : {},
        extraButtonClick: (form, dialog) => void leave(form, dialog),
        fieldButtonClick: (button, dialog, form) => void (button === field && leave(form, dialog)),
      });
    } catch (error) {
      if (isLeftForMore) await open?.(id);
      throw error;
    }
  }

  async remove<T>(kind: RecordKind<T>, id: Id): Promise<true> {
    await this.demand('remove', kind.rights);
    return this.send(kind, id, kind.remove!);
  }

  /** What else can be done to a record without a form. */
  async change(kind: Described, id: Id, change: RecordChange): Promise<true> {
    await this.demand('change', kind.rights);
    return this.send(kind, id, change);
  }

  private async send(kind: Described, id: Id, change: RecordChange): Promise<true> {
    const { ask, action, doing = html`A ${action}`, send, refusal, otherwise } = change;
    if (ask && !(await this.loaders.confirmActionAlert(ask.title, ask.text, ask))) throw new Cancelled();
    try {
      const work = () => this.telling(kind, () => send(id), id);
      await this.loaders.showWhile(`${doing}...<br>Por Favor Aguarde.`, work, { noDismiss: true });
      return true;
    } catch (error) {
      const isInUse = isRefused(error) && !isGone(error);
      if (isInUse && otherwise && isAllowed('change', kind.rights)) return this.send(kind, id, otherwise);
      if (!isInUse || typeof refusal !== 'object')
        return this.loaders.fail(action, (isInUse && refusal) || error);
      await this.loaders.confirmActionAlert(refusal.title, refusal.text, refusal);
      throw new Cancelled();
    }
  }

  /** The record that is touched. One that is deleted instead is no choice: that ends in `Cancelled`, too. */
  async choose<T>(kind: RecordKind<T>): Promise<number> {
    let chosen: Id | undefined;
    const next = await this.ask(kind, async (id) => (chosen = id));
    await next();
    if (chosen === undefined) throw new Cancelled();
    return Number(chosen);
  }

  /**
   * Keeps records that belong to another one, such as the levels of a menu. A form takes the place of the list; after it
   * the list is read and shown again, until the operator leaves it or the till, or a record stays that he wanted to delete.
   */
  async manage<T>(kind: RecordKind<T>): Promise<void> {
    const open = kind.edit && ((id: Id) => this.edit(kind, id).catch(dropCancelled));
    const isStillHere = this.record.rememberOperator();
    while (isStillHere()) {
      const next = await this.ask(kind, open).catch(dropCancelled);
      if (!next) return;
      await next();
    }
  }

  private async ask<T>(kind: RecordKind<T>, open?: (id: Id) => Promise<unknown>): Promise<Step> {
    const { title, reading, rows, cssClass, addText, addHelp } = kind.list!;
    const records = await this.loaders
      .showWhile(`A ${reading}...<br>Por Favor Aguarde.`, rows)
      .catch(this.loaders.explain(reading));
    const items = isAllowed('remove', kind.rights)
      ? records
      : records.map((row) => ({ ...row, delete: false }));
    return dialogAnswer<Step>(
      (answer) =>
        this.lists.open({
          title,
          cssClass,
          hideSearch: !!addText,
          tappable: !!open,
          items,
          ...(addText &&
            isAllowed('create', kind.rights) && {
              extraButton: { text: addText, color: 'primary', helpTexts: addHelp },
            }),
          extraButtonClick: () => answer(() => this.create(kind).catch(dropCancelled)),
          itemClick: ({ item }) => open && answer(() => open(item as Id)),
          itemDelete: ({ item }) => answer(() => this.remove(kind, item as Id)),
        }),
      { atOnce: true },
    );
  }

  private openForm<T>(
    { rights, sections, tabs, focusField, watched }: RecordKind<T>,
    form: Omit<ServerFormRequest<T>, 'sections'>,
  ): Promise<T> {
    const isNew = !form.pk;
    const endpoints = watched?.(isNew) ?? {};
    const mayChange = isNew || isAllowed('change', rights);
    return this.forms.openServerForm({
      ...form,
      tabs,
      focusField,
      ...(!mayChange && { sends: 'touched' }),
      // He may have lost the right since the form was opened.
      post: async (values) => {
        if (mayChange) await this.demand(isNew ? 'create' : 'change', rights);
        return form.post(values);
      },
      sections: (instance) => {
        const built = sections!(instance, isNew);
        return mayChange ? built : built.map(toBeRead);
      },
      onChange: Object.keys(endpoints).filter((id) => !endpoints[id]!.isFollowUp),
      onChangeEndpoints: endpoints,
    });
  }

  private async demand(deed: Deed, rights?: RecordRights): Promise<void> {
    if (!rights || isAllowed(deed, rights)) return;
    const { records, newOnes } = rights;
    const what = { create: `criar ${newOnes}`, change: `alterar ${records}`, remove: `apagar ${records}` }[
      deed
    ];
    return this.loaders.refuse(...lackingRight(what));
  }

  private async mayLeave(form: FormFieldsComponent): Promise<boolean> {
    return (
      !form.isChanged ||
      this.loaders.confirmActionAlert('Sair sem Gravar?', 'As alterações que fez nesta ficha serão perdidas.')
    );
  }

  private async telling<T>(kind: Pick<RecordKind<T>, 'tells'>, change: Step, id?: Id): Promise<T> {
    try {
      const reply = (await change()) as T;
      const told = kind.tells?.((reply as { id?: Id } | null)?.id ?? id);
      if (told) void this.changes.tell(...told);
      return reply;
    } catch (error) {
      if (isUnanswered(error) || isGone(error)) this.readAgain(kind, id);
      throw error;
    }
  }

  /** It may have been changed, here or by somebody else. */
  private readAgain({ tells }: Described, id?: Id): void {
    const told = tells?.(id);
    if (told) void this.changes.readAgain(...told);
  }
}

const isAllowed = (deed: Deed, rights?: RecordRights): boolean => rights?.[deed]?.() ?? true;

/** The section for somebody who may look at the record only. What the cloud service doesn't name stays hidden. */
const toBeRead = (section: FormSection): FormSection =>
  section.staysOpen ? section : { ...section, fields: section.fields.map(asText) };

const asText = (field: FormField): FormField =>
  isValueless(field) ? field : { visible: !field.hidden, ...field, readonly: true };

/** Somebody else has deleted it meanwhile. */
const isGone = (error: unknown): boolean => failureCode(error) === 404;
