import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { deployment } from '../environment';
import { NetworkService } from '../platform/network.service';
import { PlatformService } from '../platform/platform.service';
import { AuthService } from '../session/auth.service';
import { Settings } from '../session/settings';
import { pageViewPath } from './page-view.rules';

/** The command function of the web-analytics service, which the installation's `settings.js` brings along. */
type AnalyticsCommand = (command: string, ...details: string[]) => void;
const page = globalThis as { analytics?: AnalyticsCommand };

/** Reports page views to an outside service; nothing leaves the till while the installation names none. */
@Injectable({ providedIn: 'root' })
export class AnalyticsService {
  private readonly router = inject(Router);
  private readonly auth = inject(AuthService);
  private readonly settings = inject(Settings);
  private readonly networkService = inject(NetworkService);
  private readonly platformService = inject(PlatformService);

  setupAnalytics(): void {
    if (!deployment.analyticsId) return;
    command('create', deployment.analyticsId, 'auto');
    if (!this.platformService.isProduction) return;
    this.router.events
      .pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe((event) => this.sendViewAnalytics(event.urlAfterRedirects));
  }

  /** Also for steps that have no address of their own. */
  sendViewAnalytics(address: string): void {
    const { isProduction, isWeb } = this.platformService;
    if (!deployment.analyticsId || !isProduction || !isWeb || !this.networkService.isNetworkConnected) return;
    this.auth.resetDocumentTitle();
    const path = pageViewPath({
      companyCode: this.settings.companyCode,
      menuLayout: this.settings.terminalPosMenuLayout,
      layoutMode: this.settings.terminalPosLayoutModeDescription,
      version: this.settings.versionNum,
      address,
    });
    command('send', 'pageview', path);
  }
}

/** The till works on when the outside service fails. */
function command(...details: Parameters<AnalyticsCommand>): void {
  try {
    page.analytics?.(...details);
  } catch {
    // This page view is lost.
  }
}
