import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../api-routes/api-routes.service';
import { Cancelled, isCancelled } from '../cancelled';
import { ErrorNetworkType, UserInfoSection } from '../enums';
import { environment } from '../environment';
import { brokenReply, failureCode, failureText, recordWith } from '../http/failure.rules';
import type { Manner } from '../http/manner';
import { type Leaving, NavService } from '../navigation/nav.service';
import { Dialogs } from '../overlays/dialogs.service';
import { LoadersService } from '../overlays/loaders.service';
import { PlatformService } from '../platform/platform.service';
import { DEFAULT_LANGUAGE } from '../translations/dictionary.rules';
import { Texts } from '../translations/texts.service';
import { delay } from '../utils';
import { SaleScreen, saleScreen, skinClasses } from './layout.rules';
import { Settings } from './settings';
import { TokensService } from './tokens.service';
import { AuthUser, userRecordFrom } from './user-record.rules';
import { UserRecordStore } from './user-record.store';
import { isNewerVersion } from './version.rules';

interface Refresh {
  /** Holds the whole record, of so many characters, back until nothing is in hand that it would change. */
  mayChange?: (length: number) => Promise<void>;
  /** Somebody has pressed a key for it, and hears of it when the session was refused. */
  isPressed?: boolean;
}

const quietly = ({ isPressed }: Refresh): Manner => ({ quiet: isPressed ? 'asked-again' : true });

/** The session: signing in and out, loading the user record. What the record says is read from `Settings`. */
@Injectable({ providedIn: 'root' })
export class AuthService {
  private readonly settings = inject(Settings);
  private readonly store = inject(UserRecordStore);
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly loaders = inject(LoadersService);
  private readonly dialogs = inject(Dialogs);
  private readonly tokens = inject(TokensService);
  private readonly navService = inject(NavService);
  private readonly platformService = inject(PlatformService);
  private readonly texts = inject(Texts);
  private readonly alertsShown = this.store.perSession(false);
  /** The sign-out under way: a second press, on a line that hangs, must not reach the next operator's session. */
  private signingOut: Promise<void> | null = null;

  /** The record that was asked for before anybody waited for it. */
  private readonly askedAhead = this.store.perSession<Promise<Partial<AuthUser>> | null>(null);

  /** When the cloud service was last asked for the whole record, by this device's clock. */
  readAt = 0;

  /** The notices of the cloud service were shown in this session. */
  get shownAlerts(): boolean {
    return this.alertsShown();
  }
  set shownAlerts(areShown: boolean) {
    this.alertsShown.set(areShown);
  }

  getAuthUser(): AuthUser {
    return this.store.record();
  }

  getEmptyUser(): AuthUser {
    return userRecordFrom({});
  }

  /**
   * Signs in, chooses a company or the training mode: `ask` sends that request. The former session ends before it is
   * sent, because its token may be refused from then on.
   */
  async enterSession(ask: () => Promise<Partial<AuthUser>>): Promise<void> {
    this.store.leaveSession();
    const reply = recordWith(await ask());
    if (!reply.token) throw brokenReply();
    this.store.beginSession(reply);
    await Promise.all([this.tokens.setToken(this.store.record().token), this.tokens.setUseToken(true)]);
    this.applyRecord();
  }

  /** Forgets the session on this device; the cloud service is not asked. */
  async endSession(): Promise<void> {
    this.store.beginSession();
    await this.tokens.removeToken();
  }

  /**
   * Has the record on its way while the first page is still being made: the next `loadUser` takes it, and says what
   * went wrong.
   */
  async askAhead(): Promise<void> {
    await this.tokens.restore();
    if (this.tokens.use_token && !this.tokens.token) return;
    const record = this.apiRoutes.info();
    record.catch(() => undefined);
    this.askedAhead.set(record);
  }

  /** Loads the record, or one section of it. Resolves whether the terminal may sell; where not, the operator has been told. */
  async loadUser(silent = false, section: UserInfoSection = UserInfoSection.all): Promise<boolean> {
    if (silent) return this.loadRecord(section);
    const wait = this.loaders.presentLoadingMessage('Ponto de Venda');
    // A record that takes long does not keep the operator from what is on the screen.
    const limit = setTimeout(() => wait.hide(), 3000);
    try {
      return await this.loadRecord(section);
    } finally {
      clearTimeout(limit);
      wait.hide();
    }
  }

  /**
   * Takes over what was changed on the cloud service, in one section or in the whole record, while somebody works on.
   * Rejects when it can't be read: the till keeps what it has, and nothing covers the screen.
   */
  async refresh(section: UserInfoSection = UserInfoSection.all, how: Refresh = {}): Promise<void> {
    if (!section) return this.refreshAll(how);
    this.store.merge(recordWith(await this.apiRoutes.info(section, quietly(how))));
    this.applyRecord(section);
  }

  private async refreshAll(how: Refresh): Promise<void> {
    const [before, session, askedAt] = [this.store.record(), this.store.session(), Date.now()];
    const text = await this.apiRoutes.infoText(quietly(how));
    await how.mayChange?.(text.length);
    if (session.aborted) throw new Cancelled();
    // What the till, or its operator, has changed meanwhile may be missing in it.
    if (this.store.record() !== before) return this.refreshAll(how);
    // Anything else in place of the record would sign out whoever is selling.
    const reply = recordWith(JSON.parse(text) as Partial<AuthUser>, 'company_code');
    // The till itself knows whether it has started the card terminal.
    const { terminal__tpa_payment_system_asked_start } = before;
    this.store.replace({ ...reply, terminal__tpa_payment_system_asked_start });
    this.applyRecord(UserInfoSection.all, askedAt);
    // The terminal was given another till or none, or the browser another company: what is on the screen belongs to neither.
    if (session.aborted) this.platformService.reload();
  }

  /** What the location's own documents are numbered and signed with, and nothing else: somebody is being charged. */
  async refreshOfflineSeries(): Promise<void> {
    const whole = this.apiRoutes.info(UserInfoSection.all, { quiet: true });
    const { offline_info } = recordWith(await whole, 'offline_info');
    this.store.merge({ offline_info });
  }

  private async loadRecord(section: UserInfoSection): Promise<boolean> {
    await this.tokens.restore();
    if (this.tokens.use_token && !this.tokens.token) {
      await this.onLogout();
      return false;
    }

    let reply: Partial<AuthUser>;
    try {
      const asked = (!section && this.askedAhead()) || this.apiRoutes.info(section);
      if (!section) this.askedAhead.set(null);
      reply = recordWith(await asked);
    } catch (error) {
      // Signed out, refused or in another company meanwhile: somebody else leads on.
      if (!isCancelled(error)) this.showLoadFailure(error);
      return false;
    }
    if (section) this.store.merge(reply);
    else this.store.replace(reply);
    this.applyRecord(section);
    if (!(await this.maySell(reply.today_str))) return false;
    if (!section && !this.platformService.isWeb) void this.checkVersionPosApp();
    return true;
  }

  /**
   * Whether the till still waits for its opening value, which another window or terminal may have given meanwhile: where
   * nobody can say, it does. Rejects with `Cancelled` when the till may not sell any more; the operator has been told.
   */
  async isOpeningValueMissing(): Promise<boolean> {
    if (!this.settings.appAskSessionTillOpenValue) return false;
    try {
      const session = recordWith(
        await this.apiRoutes.info(UserInfoSection.app_session, { quiet: 'asked-again' }),
      );
      this.store.merge(session);
      if (!(await this.maySell(session.today_str))) throw new Cancelled();
    } catch (error) {
      if (isCancelled(error)) throw error;
    }
    return this.settings.appAskSessionTillOpenValue;
  }

  logout(): Promise<void> {
    return (this.signingOut ??= this.signOut().finally(() => (this.signingOut = null)));
  }

  /** Signs out on this device and leads to the sign-in. */
  async onLogout(leaving?: Leaving): Promise<void> {
    await this.endSession();
    void this.dialogs.closeEverything();
    if (this.tokens.use_token) this.navService.gotoLogin(leaving);
    else this.navService.gotoAccountsLogin();
  }

  /** Chooses the terminal's language; the default one while no company is known. */
  setupTranslations(): void {
    this.texts.language.set(this.settings.companyCode ? this.settings.terminalPosLang : DEFAULT_LANGUAGE);
  }

  gotoPosSale(): void {
    const screens: Record<SaleScreen, () => void> = {
      kds: () => this.navService.gotoKds(),
      'orders-offline': () => this.navService.gotoOrders(),
      tabs: () => this.navService.gotoSaleTabs(),
      checkout: () => this.navService.gotoSaleCheckout(),
      simple: () => this.navService.gotoSaleSimple(),
      sale: () => this.navService.gotoSale(),
    };
    const screen = saleScreen(this.settings);
    screens[screen]();
  }

  resetLayoutSkin(): void {
    Object.entries(skinClasses(this.settings)).forEach(([name, isSet]) =>
      document.body.classList.toggle(name, isSet),
    );

    const fontSize = this.settings.terminalPosFontSize > 0 ? `${this.settings.terminalPosFontSize}px` : '';
    document.documentElement.style.fontSize = fontSize;
    document.body.style.fontSize = fontSize;
  }

  resetDocumentTitle(): void {
    const company = this.settings.companyName || 'Tessaro';
    const version = this.settings.terminalPosMenuLayout === 'bottom' ? 'V2' : '';
    document.title = `${company} | POS - ${this.settings.terminalPosLayoutModeDescription} ${version}`;
  }

  async alertNoAccess(message = 'Não tem Permissões para entrar em Modo POS.'): Promise<void> {
    await this.loaders.confirmActionAlert('Sem Permissões de Acesso!', message, {
      hideCancel: true,
      confirmText: 'Ok, Compreendi',
    });
  }

  async checkVersionPosApp(): Promise<void> {
    const isOutdated = isNewerVersion(this.store.record().version_app, environment.VERSION);
    if (!isOutdated || !this.platformService.posStore) return;
    await delay(2000);
    await this.dialogs.unlocked();
    const wantsUpdate = await this.loaders.confirmActionAlert(
      'Nova Versão Disponível',
      'Está disponível uma versão actualizada da sua app.<br> Clique para actualizar!',
      { confirmText: 'Actualizar' },
    );
    if (!wantsUpdate) return;
    if (this.platformService.isIos) this.platformService.openIosPosApp();
    else this.platformService.openAndroidPosApp();
  }

  private async signOut(): Promise<void> {
    await this.loaders.closeAllOverlays();
    try {
      await this.loaders.showWhile(
        'A Terminar Sessão...<br>Por Favor Aguarde.',
        () => this.apiRoutes.logout(),
        { goesOn: true },
      );
    } catch (error) {
      // A refused session has a screen of its own, which leads to the sign-in.
      if (isCancelled(error)) return;
    }
    await this.onLogout();
  }

  private applyRecord(section: UserInfoSection = UserInfoSection.all, askedAt = Date.now()): void {
    if (!section) {
      this.readAt = askedAt;
      this.platformService.forceDesktopView = this.settings.terminalPosForceDesktopView;
    }
    this.setupTranslations();
    this.resetDocumentTitle();
    this.resetLayoutSkin();
  }

  /** Tells the operator why not. `today` is the working day of the cloud service, where its reply has named it. */
  private async maySell(today?: string): Promise<boolean> {
    const { company_code, till_id, app_session_id } = this.store.record();
    if (!company_code || !till_id) {
      void this.onLogout();
      return false;
    }
    // A new session would be refused by the same wrong clock.
    if (
      app_session_id &&
      this.settings.appSessionIsExpired &&
      today === this.settings.appSessionSessionDate
    ) {
      const [date = '', time = ''] = this.settings.companyNow.split(' ');
      const shown = `${date.split('-').reverse().join('/')}, ${time.slice(0, 5)}`;
      await this.loaders.showErrorNetworkModal(
        `O Relógio deste Posto não está Certo!<br>Marca ${shown}. Acerte a data e a hora e tente novamente.`,
      );
      return false;
    }
    if (!app_session_id || this.settings.appSessionIsExpired) {
      await this.loaders.showErrorNetworkModal(ErrorNetworkType.denied, true);
      return false;
    }
    if (!this.settings.hasAccessPos) {
      await this.alertNoAccess();
      this.navService.gotoSelectCompany();
      return false;
    }
    return true;
  }

  private showLoadFailure(error: unknown): void {
    void this.loaders.showErrorNetworkModal(
      failureCode(error) ? ErrorNetworkType.server : failureText(error),
    );
  }
}
