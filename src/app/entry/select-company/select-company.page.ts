import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular';
import { FormFieldsComponent } from '../../components/forms/form-fields.component';
import type { FormField, FormSection, FormValues } from '../../components/forms/form.model';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { NavService } from '../../core/navigation/nav.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { CompanyEntry } from '../../core/records/company.model';
import { AuthService } from '../../core/session/auth.service';
import { Settings } from '../../core/session/settings';
import type { AuthUser } from '../../core/session/user-record.rules';
import { EntryFrameComponent } from '../frame/entry-frame.component';
import { EntryService } from '../frame/entry.service';
import { companiesFrom, companyOptions, tillOptions, tillToChoose } from './companies.rules';

/**
 * Chooses the company and the terminal that this device works as, or the training company. Who may not sell in any of
 * them leaves the till to somebody else.
 */
@Component({
  selector: 'app-select-company',
  imports: [EntryFrameComponent, FormFieldsComponent],
  templateUrl: './select-company.page.html',
  styleUrl: './select-company.page.scss',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectCompanyPage implements ViewWillEnter {
  private readonly apiRoutes = inject(ApiRoutesService);
  protected readonly auth = inject(AuthService);
  protected readonly settings = inject(Settings);
  private readonly destroyRef = inject(DestroyRef);
  private readonly entry = inject(EntryService);
  private readonly loaders = inject(LoadersService);
  private readonly navService = inject(NavService);

  private readonly form = viewChild(FormFieldsComponent);
  /** Null until the list has come. */
  protected readonly companies = signal<readonly CompanyEntry[] | null>(null);
  private readonly submitting = signal(false);
  private workstation = async () => '';

  protected readonly sections = computed<FormSection[]>(() => {
    const companies = this.companies() ?? [];
    const current = this.currentCompany();
    return [
      {
        title: 'Escolha a Empresa / Terminal:',
        fields: [
          {
            id: 'company',
            type: 'select',
            label: 'Empresa',
            required: true,
            options: companyOptions(companies),
          },
          { id: 'till', type: 'select', label: 'Terminal', required: true, ...tillsOf(current) },
        ],
      },
    ];
  });
  protected readonly startingValues = computed<FormValues>(() => ({
    company: this.currentCompany()?.code ?? null,
    till: tillToChoose(this.currentCompany(), this.settings.tillId),
  }));
  private readonly currentCompany = computed(() =>
    this.companies()?.find(({ code }) => code === this.settings.companyCode),
  );

  async ionViewWillEnter(): Promise<void> {
    this.companies.set(null);
    await this.entry.clearWorkplace();
    this.workstation = this.entry.workstation();
    await this.loadCompanies();
  }

  protected async loadCompanies(): Promise<void> {
    try {
      const companies = await this.loaders.showWhile(
        'A Carregar Empresas...<br>Por Favor Aguarde.',
        async () => this.apiRoutes.companies(await this.workstation()),
        { goesOn: true },
      );
      this.companies.set(companiesFrom(companies));
    } catch (error) {
      // Whoever has gone back to the till meanwhile isn't interested any more.
      if (!this.destroyRef.destroyed) this.loaders.handleLoadingMessageError('Carregar Empresas', error);
    }
  }

  protected onFieldChange(field: FormField): void {
    const form = this.form();
    if (!form || field.id !== 'company') return;
    const company = this.companies()?.find(({ code }) => code === form.getFormData()['company']);
    form.changeField('till', tillsOf(company));
    form.setFormData({ till: tillToChoose(company, company?.last_till_id) });
  }

  protected selectCompany(): Promise<void> {
    return this.enter('A Entrar na Empresa...', true, async () => {
      const { company, till } = this.form()?.getFormData() ?? {};
      const workstation = await this.workstation();
      return this.apiRoutes.selectCompany({
        company_code: company,
        till_code: till,
        ...(workstation && { terminal_mac_address: workstation }),
      });
    });
  }

  protected enterTraining(): Promise<void> {
    return this.enter('A Entrar em Modo de Formação...', false, () => this.apiRoutes.changeToDemo());
  }

  private async enter(
    busyText: string,
    noDismiss: boolean,
    ask: () => Promise<Partial<AuthUser>>,
  ): Promise<void> {
    if (this.submitting()) return;
    this.submitting.set(true);
    try {
      await this.loaders.showWhile(`${busyText}<br>Por Favor Aguarde.`, () => this.auth.enterSession(ask), {
        noDismiss,
        goesOn: true,
      });
      if (this.settings.hasAccessPos) this.navService.gotoPos();
      else await this.auth.alertNoAccess();
    } catch (error) {
      this.loaders.handleLoadingMessageError('Seleccionar Empresa', error);
    } finally {
      this.submitting.set(false);
    }
  }
}

/** Whoever comes from the training mode has no company yet: a list without any till would open as an empty strip. */
const tillsOf = (company: CompanyEntry | undefined) => ({
  options: tillOptions(company),
  disabled: !company,
  visible: true,
});
