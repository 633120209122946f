import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { LogoComponent } from '../../components/chrome/logo.component';
import { salesmanWords } from '../../salesman/salesman.rules';
import { injectLater } from '../../core/later';
import { NavService } from '../../core/navigation/nav.service';
import { PlatformService } from '../../core/platform/platform.service';
import { AuthService } from '../../core/session/auth.service';
import { TokensService } from '../../core/session/tokens.service';
import { SessionHeaderPosComponent } from '../../header/session-header-pos.component';
import { fetchNotices } from '../notices/fetch-notices';

/** The terminal's welcome: who works where, and the ways on. */
@Component({
  selector: 'app-intro-pos',
  imports: [IonIcon, LogoComponent, SessionHeaderPosComponent, TranslatePipe],
  templateUrl: './home.page.html',
  styleUrl: './home.page.scss',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IntroPosPage {
  protected readonly authService = inject(AuthService);
  private readonly alerts = injectLater(fetchNotices);
  protected readonly navService = inject(NavService);
  private readonly platform = inject(PlatformService);
  private readonly tokens = inject(TokensService);
  private readonly translate = inject(TranslateService);

  protected readonly year = new Date().getFullYear();
  protected readonly canChangeCompany = computed(() => !this.platform.isWeb || this.tokens.use_token);
  protected readonly operatorTags = computed(() => {
    const { isStaff, isSalesman, terminalPosLayoutModeIsRestaurant: isRestaurant } = this.authService;
    const tags = [
      isStaff && this.translate.instant('COMMON.STAFF'),
      isSalesman && salesmanWords(isRestaurant).one,
      !isStaff && !isSalesman && this.translate.instant('COMMON.USER'),
    ];
    // No line breaks inside the brackets.
    return tags
      .filter(Boolean)
      .map((tag) => `[\u00a0${tag}\u00a0]`)
      .join(' ');
  });
  protected readonly target = computed(() => {
    if (this.authService.terminalPosUseLayoutKds) return 'INTRO.Monitor KDS';
    return this.authService.isPosBillingSystemTables ? 'INTRO.Mesas' : 'INTRO.Vendas';
  });

  protected async openAlerts(): Promise<void> {
    this.authService.shownAlerts = false;
    await (await this.alerts()).showAlerts();
  }

  /** Before the first sale of a session the till's opening value is asked for. */
  protected goOn(): void {
    if (this.authService.appAskSessionTillOpenValue) void this.navService.gotoTill(true);
    else this.authService.gotoPosSale();
  }
}
