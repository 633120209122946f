import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import type { ViewWillEnter } from '@ionic/angular';
import { IconComponent } from '../../core/icons/icon.component';
import { FormFieldsComponent } from '../../components/forms/form-fields.component';
import type { FormSection, FormValues } from '../../components/forms/form.model';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { type Leaving, NavService } from '../../core/navigation/nav.service';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import { PlatformService } from '../../core/platform/platform.service';
import { AuthService } from '../../core/session/auth.service';
import { Settings } from '../../core/session/settings';
import { TokensService } from '../../core/session/tokens.service';
import { Texts } from '../../core/translations/texts.service';
import { StationService } from '../../devices/station.service';
import { EntryFrameComponent } from '../frame/entry-frame.component';
import { EntryService } from '../frame/entry.service';
import { type Credentials, CredentialsService } from './credentials.service';
import { EmailHistoryComponent } from './email-history.component';

/** Signs an operator in. Coming here ends the session that this device had. */
@Component({
  selector: 'app-login',
  imports: [EntryFrameComponent, FormFieldsComponent, IconComponent],
  templateUrl: './login.page.html',
  styleUrl: './login.page.scss',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginPage implements ViewWillEnter {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly auth = inject(AuthService);
  private readonly settings = inject(Settings);
  private readonly credentials = inject(CredentialsService);
  private readonly devices = inject(StationService);
  private readonly dialogs = inject(Dialogs);
  private readonly entry = inject(EntryService);
  private readonly loaders = inject(LoadersService);
  private readonly navService = inject(NavService);
  private readonly network = inject(NetworkService);
  private readonly platform = inject(PlatformService);
  private readonly tokens = inject(TokensService);
  protected readonly text = inject(Texts).get;

  private readonly leaving = inject(Router).currentNavigation()?.extras.info as Leaving | undefined;
  private readonly form = viewChild(FormFieldsComponent);
  protected readonly isWeb = this.platform.isWeb;
  protected readonly history = signal<readonly string[]>([]);
  /** The saved credentials; the form stands once they are known. */
  protected readonly saved = signal<FormValues | null>(null);
  private readonly submitting = signal(false);
  /** The operator has closed the busy indicator, or it has closed itself, and the answer is still to come. */
  protected readonly isWaiting = computed(() => this.submitting() && !this.loaders.indicator.busy());
  private workstation = async () => '';

  protected readonly sections = computed<FormSection[]>(() => [
    {
      fields: [
        { id: 'username', type: 'text', label: this.text('LOGIN.FORM.E-mail'), required: true },
        {
          id: 'password',
          type: 'password',
          label: this.text('LOGIN.FORM.Palavra-Passe'),
          required: true,
          toggle: true,
        },
        { id: 'save_credentials', type: 'checkbox', label: this.text('LOGIN.FORM.Guardar Credenciais') },
      ],
    },
  ]);

  constructor() {
    // Who leaves a company's till signs in again in its language.
    this.auth.setupTranslations();
  }

  async ionViewWillEnter(): Promise<void> {
    await this.entry.clearWorkplace();
    await this.auth.endSession();
    await this.tokens.setUseToken(false);
    this.workstation = this.entry.workstation();
    this.history.set(await this.credentials.readHistory());
    const { known, later } = await this.credentials.read();
    const values = formValues(known);
    this.saved.set(values);
    void later.then((kept) => {
      const typed = this.form()?.getFormData();
      const isTouched = typed?.['username'] !== known.username || typed['password'] !== known.password;
      if (kept && this.saved() === values && !isTouched) this.form()?.setFormData(formValues(kept));
    });
    if (this.leaving?.quits && this.platform.isDesktop && this.platform.isProduction) this.devices.closeApp();
  }

  protected async login(): Promise<void> {
    const form = this.form();
    if (!form || this.submitting()) return;
    this.submitting.set(true);
    try {
      const isSignedIn = await this.loaders.showWhile(
        'A Iniciar Sessão...<br>Por Favor Aguarde.',
        () => this.signIn(form.getFormData()),
        { goesOn: true },
      );
      if (isSignedIn) await this.goOn();
    } catch (error) {
      this.loaders.handleLoadingMessageError('Entrar na Conta', error);
    } finally {
      this.submitting.set(false);
    }
  }

  private async signIn(values: FormValues): Promise<boolean> {
    if (!(await this.network.checkNetworkStatus())) return false;
    const workstation = await this.workstation();
    await this.auth.enterSession(() =>
      this.apiRoutes.signIn({
        ...values,
        ...(workstation && { terminal_mac_address: workstation }),
      }),
    );
    const { username } = this.auth.getAuthUser();
    await this.credentials.addToHistory(username);
    const password = values['save_credentials'] ? String(values['password']) : '';
    await this.credentials.save({ username, password });
    return true;
  }

  private async goOn(): Promise<void> {
    const { hasAccessPos, isDemo } = this.settings;
    if (!hasAccessPos) await this.auth.alertNoAccess('Não tem permissões para entrar em Modo POS.');
    await this.loaders.closeAllOverlays();
    this.form()?.clearForm();
    if (isDemo || !hasAccessPos) this.navService.gotoSelectCompany();
    else this.navService.gotoPos();
  }

  protected openHistory(): void {
    const chosen = signal('');
    const dialog = this.dialogs.open(EmailHistoryComponent, {
      label: 'Histórico de E-mails',
      inputs: { emails: this.history(), chosen },
      on: {
        pick: (email) => {
          chosen.set(email);
          this.form()?.setFormData({ username: email, password: '' });
        },
        dismiss: () => void dialog.close(),
      },
      cssClass: 'modal-extra-small',
    });
  }

  protected async clearHistory(): Promise<void> {
    const confirmed = await this.loaders.confirmActionAlert(
      'Confirma Limpar Histórico?',
      'Esta acção irá apagar todos os e-mails do histórico e não poderá recuperá-los.',
      { color: 'danger', confirmText: 'Sim, Apagar' },
    );
    if (!confirmed) return;
    await this.credentials.clear();
    this.form()?.clearForm();
    this.history.set([]);
  }

  protected backToMenu(): void {
    this.devices.backToHardware();
  }

  protected quit(): void {
    this.devices.closeApp();
  }
}

const formValues = ({ username, password }: Credentials): FormValues => ({
  username,
  password,
  save_credentials: password !== '',
});
