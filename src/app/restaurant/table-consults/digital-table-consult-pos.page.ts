/*
 * Leads a customer through his bill in steps: accept or reject it, choose a payment method, name
 * the one to be invoiced, then finish. Accepting and rejecting are stored at once through
 * BillRequestsService, while payment and customer data gather in a signal and are written together
 * at the end. The answers shown are those stored in the sale, overlaid with what was given on this
 * screen. Finishing and giving up both end at the PIN, and only the right one emits leave.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  type OnInit,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { FormFieldsComponent } from '../../components/forms/form-fields.component';
import type { FormField, FormSection } from '../../components/forms/form.model';
import type { FormOptions } from '../../components/forms/form-options';
import { NumpadService } from '../../components/numpad/numpad.service';
import { DigitalTableConsultStatus, DigitalTableConsultStep } from '../../core/enums/sale';
import { RendersService } from '../../core/formats/renders.service';
import { IconComponent } from '../../core/icons/icon.component';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import type { PaymentMethod } from '../../core/records/payment.model';
import { Settings } from '../../core/session/settings';
import { delay } from '../../core/utils';
import { findByField } from '../../core/utils/values.rules';
import { validateFiscalNumber } from '../../master-data/customers/tax-number.rules';
import { getSaleBillingName } from '../../sale/store/sale-names.rules';
import { answersOf, type BillAnswers, pauseAfter } from './bill-request.rules';
import { BillRequestsService } from './bill-requests.service';
import { hasDigitalTableConsult } from './table-consults.rules';

const { accepted, pending, rejected } = DigitalTableConsultStatus;
const Step = DigitalTableConsultStep;

/**
 * Handed to the customer on the waiter's device: he checks his bill, says how he pays and whom the invoice names. Only
 * the PIN of the staff leads out.
 */
@Component({
  selector: 'app-digital-table-consult-pos',
  imports: [FormFieldsComponent, IconComponent],
  templateUrl: './digital-table-consult-pos.page.html',
  styleUrl: './digital-table-consult-pos.page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DigitalTableConsultPosPage implements OnInit {
  private readonly loaders = inject(LoadersService);
  private readonly numpad = inject(NumpadService);
  private readonly renders = inject(RendersService);
  private readonly requests = inject(BillRequestsService);
  private readonly settings = inject(Settings);

  /**
   * What the writes give back isn't put here, so this is the sale as the opener passed it. For the
   * writes that is enough: they go by its guid and request id and change the newest stored sale.
   */
  readonly sale = input.required<PosSale>();
  readonly leave = output();

  protected readonly Step = Step;
  protected readonly year = new Date().getFullYear();
  protected readonly step = signal(Step.accept);
  /** The request is over, or its answers could not be stored. */
  protected readonly hasFailed = signal(false);
  protected readonly isFinished = signal(false);
  protected readonly isAccepted = signal(false);

  protected readonly billingName = computed(() => getSaleBillingName(this.sale(), this.settings));
  /**
   * Sorts a copy, because sort works in place and would reorder the list in the settings. With
   * numeric on, code 2 comes before code 10.
   */
  protected readonly methods = [...this.settings.posPaymentMethods].sort((a, b) =>
    String(a.code).localeCompare(String(b.code), 'pt', { numeric: true }),
  );

  private readonly home = findByField(this.settings.countries, 'code', this.settings.ptCode);
  /**
   * Holds only what was answered on this screen. A null in here counts as an answer: it hides the
   * payment method stored in the sale, which is how choose(null) clears it.
   */
  private readonly given = signal<Partial<BillAnswers>>({});
  protected readonly answers = computed<BillAnswers>(() => ({
    ...answersOf(this.sale(), this.home),
    ...this.given(),
  }));

  // The bill

  async ngOnInit(): Promise<void> {
    // A sale without a request can't be answered at all. One that was accepted or rejected earlier
    // goes back to pending, so the customer starts again at the bill; one already pending needs no
    // write.
    if (!hasDigitalTableConsult(this.sale())) this.hasFailed.set(true);
    else if (this.sale().digital_table_consult_status !== pending) await this.setStatus(pending, Step.accept);
  }

  protected units({ base_qty }: { base_qty: number }): string {
    return this.renders.renderFormat(base_qty);
  }

  protected accept(): Promise<void> {
    return this.setStatus(accepted, Step.payment);
  }

  /**
   * Goes straight to the resume step, past payment and customer.
   */
  protected reject(): Promise<void> {
    return this.setStatus(rejected, Step.resume);
  }

  protected backToBill(): Promise<void> {
    return this.setStatus(pending, Step.accept);
  }

  /** One answer at a time: a second finger on the other key would answer twice. */
  private async setStatus(status: DigitalTableConsultStatus, next: DigitalTableConsultStep): Promise<void> {
    await this.once(async () => {
      // Null means the request is over, so the screen fails and the step stays. An error while
      // storing only shows a message: the step stays too, and he can tap again.
      if (!(await this.requests.setStatus(this.sale(), status))) return this.hasFailed.set(true);
      this.isAccepted.set(status === accepted);
      this.step.set(next);
    }).catch((error: unknown) => this.loaders.handleLoadingMessageError('Gravar Resposta', error));
  }

  /**
   * Set while an answer is being stored. A call that comes meanwhile is dropped, not queued, and
   * its promise resolves as if it had run.
   */
  protected readonly isBusy = signal(false);
  private async once(work: () => Promise<void>): Promise<void> {
    if (this.isBusy()) return;
    // Nothing is awaited between the check and this line, so two quick taps can't both get
    // through.
    this.isBusy.set(true);
    try {
      await this.loaders.showWhenSlow('A Gravar...<br>Por Favor Aguarde.', work);
    } finally {
      // Also reached when the work rejects, otherwise the screen would stay blocked. The error
      // goes on to the caller, who shows it.
      this.isBusy.set(false);
    }
  }

  // How he pays

  protected choose(method: PaymentMethod | null): void {
    // The id and the description are kept together, so that the two never name different methods.
    // With null the id becomes null and the description empty.
    this.answer({
      digital_table_consult_payment_method: method?.id ?? null,
      _digital_table_consult_payment_method: method?.description ?? '',
    });
  }

  /**
   * The form is read first, so that what was typed isn't lost when the step changes.
   */
  protected changeMethod(): void {
    this.keepCustomer();
    this.choose(null);
    this.step.set(Step.payment);
  }

  // Whom the invoice names

  private readonly form = viewChild(FormFieldsComponent);
  protected readonly formOptions = computed<FormOptions>(() => ({ fields: this.customerFields() }));
  /**
   * Built from the answers, so each kept answer gives new field definitions with the current
   * values, and the number field changes its type when the country does.
   */
  private readonly customerFields = computed<FormSection[]>(() => {
    const answers = this.answers();
    return [
      {
        fields: [
          {
            id: 'country',
            type: 'select',
            label: 'País',
            placeholder: 'País Fiscal do Cliente',
            required: true,
            options: this.settings.countries.map(({ id, country_name }) => ({
              value: id,
              text: country_name,
            })),
            value: answers.digital_table_consult_customer_fiscal_country,
          },
          {
            id: 'number',
            type: this.isHome() ? 'tel' : 'text',
            label: 'Contribuinte *',
            placeholder: 'NIF do Cliente',
            value: answers.digital_table_consult_customer_nif,
          },
          {
            id: 'name',
            type: 'text',
            label: 'Nome (Opcional)',
            placeholder: 'Nome do Cliente',
            // Customers that the shop knows keep their name.
            disabled: this.settings.getCustomer(answers.digital_table_consult_customer_id) !== null,
            visible: true,
            value: answers.digital_table_consult_customer_name,
          },
        ],
      },
    ];
  });

  /**
   * A number belongs to its country, so another country empties it. Typing a name skips
   * findCustomer, which would overwrite it. keepCustomer comes last and copies the form, with all
   * that was just written into it, to the answers.
   */
  protected changeCustomer({ id }: FormField): void {
    if (id === 'country') this.writeCustomer({ number: '' });
    if (id !== 'name') this.findCustomer();
    this.keepCustomer();
  }

  /** Whoever it named before is not whom this number names. */
  private findCustomer(): void {
    const number = String(this.form()?.getFormFieldValue('number') ?? '').trim();
    // An empty number is allowed. The country comes from the answers, not from the form: after a
    // change of country they still hold the old one here, which does no harm because the number
    // was just emptied, and keepCustomer stores the new one before the next number is checked.
    const isValid = !number || validateFiscalNumber(number, this.country()?.code);
    // An invalid number is not looked up, so the link to a known customer and his name are both
    // dropped below.
    const customer = isValid ? this.settings.getCustomerByFiscalNumber(number) : null;
    this.answer({ digital_table_consult_customer_id: customer?.id ?? null });
    this.writeCustomer({ name: customer?.customer_name ?? '' });
    if (!isValid)
      void this.loaders.showAlert(
        this.isHome() ? 'NIF-PT Inválido!' : 'NIF Inválido',
        'Por favor insira um Nº de Contribuinte válido.',
      );
  }

  /**
   * The form is emptied first, because findCustomer reads the number from it and would otherwise
   * find the old customer again.
   */
  protected clearCustomer(): void {
    this.writeCustomer({ country: this.home?.id ?? null, number: '' });
    this.findCustomer();
    this.keepCustomer();
  }

  private writeCustomer(values: Record<string, unknown>): void {
    this.form()?.setFormData(values);
  }

  /**
   * Leaves the id of the customer alone; only findCustomer sets that. The texts are stored without
   * spaces around them.
   */
  private keepCustomer(): void {
    const { country, number, name } = this.form()?.getFormData() ?? {};
    this.answer({
      digital_table_consult_customer_fiscal_country: country as number | null,
      digital_table_consult_customer_nif: String(number ?? '').trim(),
      digital_table_consult_customer_name: String(name ?? '').trim(),
    });
  }

  /**
   * The form has to be read before the step changes, while it still holds what he typed.
   */
  protected goFromCustomerTo(step: DigitalTableConsultStep): void {
    this.form()?.closeKeyboard();
    this.keepCustomer();
    this.step.set(step);
  }

  private country() {
    return findByField(
      this.settings.countries,
      'id',
      this.answers().digital_table_consult_customer_fiscal_country,
    );
  }

  private isHome(): boolean {
    return this.settings.isPortugal(this.country());
  }

  /**
   * Merges into what was given before, so a change names only the fields it sets.
   */
  private answer(change: Partial<BillAnswers>): void {
    this.given.update((given) => ({ ...given, ...change }));
  }

  // The way out

  protected async finish(): Promise<void> {
    // Once stored, the table is free for the others: only the PIN is missing.
    if (!this.isFinished()) {
      // Runs at most once with success: storing clears the request id, so a second write would
      // find no open request and look like a failure. When another answer is still being stored,
      // this does nothing and the PIN isn't asked for.
      await this.once(async () => {
        const stored = await this.requests.finishDigitalTableConsult(this.sale(), this.answers());
        if (stored) this.isFinished.set(true);
        else this.hasFailed.set(true);
      }).catch((error: unknown) => {
        this.loaders.handleLoadingMessageError('Gravar Dados para Facturação', error);
        this.hasFailed.set(true);
      });
    }
    // After a wrong PIN, the next call comes straight here and asks again without storing.
    if (this.isFinished()) await this.askPin();
  }

  /**
   * Stores nothing: payment and customer data are dropped with the screen, and the request stays
   * open in the stored sale.
   */
  protected async giveUp(): Promise<void> {
    const isSure = await this.loaders.confirmActionAlert(
      'Tem a certeza que pretende sair?',
      'Ao confirmar, irá sair da consulta de mesa.',
      { confirmText: 'Sim, Quero Sair' },
    );
    if (isSure) await this.askPin();
  }

  /**
   * Counts wrong PINs from finishing and giving up alike, for as long as this screen lives. It
   * doesn't go back to 0 after a pause.
   */
  private failures = 0;

  private async askPin(): Promise<void> {
    const { confirmation_pin: typed } = await this.numpad.open({
      options: [{ field: 'confirmation_pin', type: 'text', text: 'Insira PIN' }],
      formButtonText: 'Confirmar',
      usePin: true,
      useDismiss: false,
    });
    const pin = String(this.settings.terminalPosLayoutAccountsPin);
    // Compared as text, so 0012 typed is not the same as 12.
    if (pin && String(typed ?? '') === pin) return this.leave.emit();
    this.failures++;
    await this.loaders.showAlert('Pin Errado!', 'Por favor aguarde e solicite ajuda de um empregado.');
    // The first two mistakes cost nothing, the third 5 seconds, the fourth 10, the eighth 160;
    // from the ninth on it is 300. The numpad doesn't come back by itself afterwards: he has to
    // finish or give up again.
    const pause = pauseAfter(this.failures);
    if (pause)
      await this.loaders.showWhile('PIN Errado Várias Vezes!<br>Por Favor Aguarde.', () => delay(pause), {
        noDismiss: true,
      });
  }
}
