import { inject, Injectable } from '@angular/core';
import { environment } from '../../core/environment';
import { NavService } from '../../core/navigation/nav.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import { Settings } from '../../core/session/settings';
import { TokensService } from '../../core/session/tokens.service';

/** The ways out of the till. */
@Injectable({ providedIn: 'root' })
export class LeavingService {
  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly navService = inject(NavService);
  private readonly platform = inject(PlatformService);
  private readonly tokens = inject(TokensService);

  async leaveApp(): Promise<void> {
    const wait = this.loaders.presentLoadingMessage('A Sair da Aplicação...<br>Por Favor Aguarde.', true);
    // The indicator stands until the other page has taken the place of this one.
    if (this.platform.isWeb && !(await this.tokens.useToken())) return this.openCloud('/accounts/logout/');
    wait.hide();
    this.navService.gotoLogin({ quits: true });
  }

  backToBackoffice(): void {
    this.loaders.presentLoadingMessage('A Voltar ao BackOffice...<br>Por Favor Aguarde.', true);
    const query = new URLSearchParams({
      company_code: this.settings.companyCode,
      terminal_mac_address: '-1',
      next_mode: 'backoffice',
    });
    this.openCloud(`/select_company/company_auto_login/?${query}`);
  }

  /** The desktop shell has a page of its own for each company. */
  backToDesktop(): void {
    const { companyCode } = this.settings;
    const isDesktop = this.platform.isDesktopShell;
    this.openCloud(isDesktop ? `/${encodeURIComponent(companyCode)}/desktop/` : '/accounts/logout/');
  }

  /** In this window: a page of the cloud service takes the place of the till. */
  private openCloud(path: string): void {
    location.assign(environment.BASE_URL + path);
  }
}
