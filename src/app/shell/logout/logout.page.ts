import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import { NavService } from '../../core/navigation/nav.service';
import { PlatformService } from '../../core/platform/platform.service';
import { AuthService } from '../../core/session/auth.service';
import { TokensService } from '../../core/session/tokens.service';
import { MenuPosService } from '../menus/menu-pos.service';

/** Where an operator leaves the till, with or without closing it. */
@Component({
  selector: 'app-logout-pos',
  imports: [IonIcon, PageHeaderComponent],
  templateUrl: './logout.page.html',
  styleUrl: './logout.page.scss',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LogoutPosPage {
  private readonly authService = inject(AuthService);
  private readonly menuPos = inject(MenuPosService);
  private readonly navService = inject(NavService);
  private readonly platform = inject(PlatformService);
  private readonly tokens = inject(TokensService);

  protected readonly closing = computed(() =>
    [
      { tab: 'current_session', title: 'Fechar Caixa', isShown: this.menuPos.hasPermissionCloseSession() },
      { tab: 'current_daily', title: 'Fechar Dia', isShown: this.menuPos.hasPermissionCloseDay() },
    ].filter(({ isShown }) => isShown),
  );
  protected readonly canOpenBackoffice = computed(
    () => this.platform.isWeb && this.authService.hasAccessBackoffice && !this.tokens.use_token,
  );

  protected openTill(tab: string): void {
    void this.navService.gotoPosTab(null, 'tills', tab);
  }

  protected leave(toBackoffice = false): void {
    void this.menuPos.leaveApp(toBackoffice);
  }
}
