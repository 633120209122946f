/*
 * Offers the ways out of the till: closing the session or the day first, going back to the
 * backoffice, or leaving with everything kept open. Opening the page already starts a full
 * synchronisation, so that sales held here reach the cloud service before the figures are looked
 * at. The closing keys only lead to a tab of the tills. Leaving asks for confirmation, with a
 * sterner text when there is no connection, and then hands over to LeavingService.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import { NavService } from '../../core/navigation/nav.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import { PlatformService } from '../../core/platform/platform.service';
import { PermissionsService } from '../../core/rights/permissions.service';
import { Settings } from '../../core/session/settings';
import { TokensService } from '../../core/session/tokens.service';
import { injectSync } from '../../offline/fetch-sync';
import { LeavingService } from '../leaving/leaving.service';

/** Where an operator leaves the till, with or without closing it. */
@Component({
  selector: 'app-logout-pos',
  imports: [IconComponent, PageHeaderComponent],
  templateUrl: './logout.page.html',
  styleUrl: './logout.page.scss',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LogoutPosPage {
  private readonly settings = inject(Settings);
  private readonly leaving = inject(LeavingService);
  private readonly loaders = inject(LoadersService);
  private readonly navService = inject(NavService);
  private readonly network = inject(NetworkService);
  private readonly permissions = inject(PermissionsService);
  private readonly platform = inject(PlatformService);
  private readonly tokens = inject(TokensService);

  /**
   * Each way of closing has its own right, so the list holds two keys, one or none. The tab is
   * what openTill passes on.
   */
  protected readonly closing = computed(() =>
    [
      {
        tab: 'current_session',
        title: 'Fechar Caixa',
        isShown: this.permissions.hasPermissionCloseSession(),
      },
      { tab: 'current_daily', title: 'Fechar Dia', isShown: this.permissions.hasPermissionCloseDay() },
    ].filter(({ isShown }) => isShown),
  );
  /**
   * Needs all three: the web, access to the backoffice, and a session that doesn't work with a
   * token.
   */
  protected readonly canOpenBackoffice = computed(
    () => this.platform.isWeb && this.settings.hasAccessBackoffice && !this.tokens.use_token,
  );

  /**
   * injectSync is called here because injection works only while the page is being made. Neither
   * call is awaited, so the page can be used while the synchronisation is still running.
   */
  constructor() {
    void this.network.resetNetworkStatus();
    // The figures at the end of the day are those of the cloud service.
    void injectSync()((engine) => engine.syncAllUntilCompleted());
  }

  protected openTill(tab: string): void {
    void this.navService.gotoPosTab(null, 'tills', tab);
  }

  protected async leave(toBackoffice = false): Promise<void> {
    // Read once, so that the text and the colour of the question describe the same state.
    const isOnline = this.network.isNetworkConnected;
    const isConfirmed = await this.loaders.confirmActionAlert(
      'Confirma Sair do POS?',
      isOnline
        ? 'Ao sair da aplicação sem fechar caixa / dia, todas as sessões e vendas serão mantidas e poderá voltar a usá-las até à hora de fecho da empresa.'
        : 'Não tem ligação à Internet: depois de sair, <b>ninguém pode voltar a entrar nem vender neste posto</b> até a ligação voltar.<br><br>Todas as sessões e vendas serão mantidas.',
      isOnline ? {} : { color: 'danger' },
    );
    // Up to here nothing has changed, so a refusal simply leaves the operator on this page.
    if (!isConfirmed) return;
    // The way to the backoffice replaces the page in this window. The other way ends at the
    // cloud's logout page or at the till's own sign-in screen, depending on the platform and the
    // token.
    if (toBackoffice) this.leaving.backToBackoffice();
    else await this.leaving.leaveApp();
  }
}
