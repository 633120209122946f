import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { CloudRequests } from '../../core/api-routes/cloud-requests';
import type { QueryValues } from '../../core/http/query.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import { whenSized } from '../../core/overlays/when-shown';
import { PlatformService } from '../../core/platform/platform.service';
import { FooterScrollerPosComponent } from '../chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../chrome/page-header.component';
import type { FormChangeEndpoint, FormField, FormValues, ServerForm } from './form.model';
import type { FormDialogOptions } from './form-options';
import { FormFieldsComponent } from './form-fields.component';
import { nextTriggers, onChangeQuery } from './on-change.rules';

const PROCESSING = 'A Processar Dados...<br>Por Favor Aguarde.';

/** A form in a dialog: asks the cloud service again when a watched field changes, and hands the values back. */
@Component({
  selector: 'component-list-form-fields-modal',
  imports: [FooterScrollerPosComponent, FormFieldsComponent, IconComponent, PageHeaderComponent],
  templateUrl: './list-form-fields-modal.component.html',
  styleUrl: './list-form-fields-modal.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListFormFieldsModalComponent {
  readonly options = input.required<FormDialogOptions>();

  /** Also emitted when fields are wrong: the service's answer decides. The opener closes the dialog. */
  readonly formButtonClick = output<{ data: FormValues; form: FormFieldsComponent }>();
  readonly formFieldChange = output<{ field: FormField; data: FormValues; form: FormFieldsComponent }>();
  readonly fieldButtonClick = output<{ id: string; form: FormFieldsComponent }>();
  readonly actionClick = output<string>();
  readonly extraButtonClick = output<FormFieldsComponent>();

  /** The operator wants to leave without saving. */
  readonly dismiss = output<void>();

  private readonly cloud = inject(CloudRequests);
  private readonly loaders = inject(LoadersService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly isWeb = inject(PlatformService).isWeb;

  protected readonly canLeave = computed(() => {
    const { useDismiss = true, isRoute } = this.options();
    return useDismiss && !isRoute;
  });
  protected readonly header = computed(() => ({
    subTitleColor: 'white',
    ...this.options(),
    useDismiss: this.canLeave(),
  }));

  protected readonly engine = viewChild.required(FormFieldsComponent);
  /** When each field was last asked about: an older reply is out of date. */
  private readonly askedAt = new Map<string, number>();
  /** Questions to the cloud service that have no answer yet. */
  private readonly questions = new Set<Promise<void>>();

  constructor() {
    // Browsers focus only what is visible, and the dialog is made before it is shown.
    whenSized(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement, () => {
      const { focusField } = this.options();
      if (focusField) this.engine().focusField(focusField);
    });
  }

  protected async submit(): Promise<void> {
    const engine = this.engine();
    engine.closeKeyboard();
    engine.form.markAllAsTouched();
    if (this.questions.size && !(await this.isAnswered())) return;
    const toggleOn = this.options().toggleButton?.onText ? { toggleOn: engine.toggleOn() } : {};
    const data = { ...engine.getSentData(this.options().sends ?? 'all'), ...toggleOn };
    this.formButtonClick.emit({ data, form: engine });
  }

  /** A family that was chosen last brings its tax: without the answer, the product would be sold with another one. */
  private isAnswered(): Promise<boolean> {
    const questions = [...this.questions];
    // Whoever does not wait for them, and confirms once more, has the form sent as it stands.
    this.questions.clear();
    return this.loaders.showWhile(PROCESSING, async () => {
      await Promise.all(questions);
      return !this.destroyRef.destroyed && !this.loaders.alerts.hasError();
    });
  }

  protected onFieldChange(field: FormField): void {
    const form = this.engine();
    this.formFieldChange.emit({ field, data: form.getFormData(), form });
    const watched = this.options().onChange;
    if (watched !== true && !(watched && watched.includes(field.id ?? ''))) return;
    const question = this.ask(field.id ?? '').finally(() => this.questions.delete(question));
    this.questions.add(question);
  }

  /** Asks the cloud service what the field's new value means for the others. */
  private async ask(id: string, chain: readonly string[] = []): Promise<void> {
    const engine = this.engine();
    const field = engine.getField(id);
    const { onChangeEndpoints = {}, endpoint } = this.options();
    const hook = onChangeEndpoints[id];
    if (!field?.id || !(hook || endpoint)) return;
    const askedAt = engine.now();
    const isOutdated = () => this.destroyRef.destroyed || this.askedAt.get(id) !== askedAt;
    this.askedAt.set(id, askedAt);
    const wait = hook ? undefined : this.loaders.presentLoadingMessage(PROCESSING, true);
    try {
      const query = this.query(field, hook);
      engine.keep(Object.keys(query));
      const reply = await this.cloud.get<ServerForm | null>(this.path(hook), query);
      if (isOutdated()) return;
      const form = reply?.form ?? {};
      const { [id]: _own, ...others } = reply?.instance ?? {};
      engine.setFormMetadata(form, askedAt, others);
      const asked = [...chain, id];
      // One after the other: each builds on what the one before has brought.
      for (const next of nextTriggers(form, asked)) await this.ask(next, asked);
    } catch (error) {
      if (!isOutdated()) this.loaders.handleLoadingMessageError('Processar Dados', error);
    } finally {
      wait?.hide();
    }
  }

  private path(hook: FormChangeEndpoint | undefined): string {
    const { endpoint, pk, subendpoint } = this.options();
    const namesRecord = hook ? !!hook.pk && !!pk : Number(pk) > 0;
    const record = namesRecord ? [encodeURIComponent(pk!), subendpoint] : [];
    return [hook?.url ?? endpoint, ...record].filter(Boolean).join('/');
  }

  private query(field: FormField, hook: FormChangeEndpoint | undefined): QueryValues {
    const { fields, pk, onChangeSingle } = this.options();
    return onChangeQuery({
      field,
      hook,
      values: this.engine().getFormData(),
      fields: fields.flatMap((section) => section.fields),
      isCreate: !pk,
      onlyChanged: onChangeSingle,
    }) as QueryValues;
  }
}
