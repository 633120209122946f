import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { Dialogs } from './core/overlays/dialogs.service';
import { LAZY_SCREENS } from './core/overlays/lazy-screens';
import { OverlaysComponent } from './core/overlays/overlays.component';
import { NetworkService } from './core/platform/network.service';
import { PlatformService } from './core/platform/platform.service';
import { AuthService } from './core/session/auth.service';
import { AnalyticsService } from './core/utils/analytics.service';
import { FIRST_SCREEN_MS, fetchedLater } from './fetched-later';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonRouterOutlet, OverlaysComponent],
  template: `
    <ion-app><ion-router-outlet [animated]="false" /></ion-app>
    <app-overlays />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppComponent {
  private readonly networkService = inject(NetworkService);
  private readonly platformService = inject(PlatformService);
  private readonly dialogs = inject(Dialogs);
  private readonly screens = inject(LAZY_SCREENS);

  constructor() {
    const { isWeb, isTablet, isProduction } = this.platformService;
    const classes = { 'is-pos': true, 'is-web': isWeb, 'is-mobile': !isWeb, 'is-tablet': isTablet };
    Object.entries(classes).forEach(([name, isSet]) => document.body.classList.toggle(name, isSet));

    // Only a page opened directly while developing has no intro before it.
    if (!isProduction && location.pathname.startsWith('/pos')) void inject(AuthService).loadUser();

    inject(AnalyticsService).setupAnalytics();
    void this.networkService.setupNetworkListener();
    inject(DestroyRef).onDestroy(() => this.networkService.networkListener.clear());
    setTimeout(() => void this.fetchTheRest(), FIRST_SCREEN_MS);
  }

  private async fetchTheRest(): Promise<void> {
    await Promise.allSettled([
      this.dialogs.prepare(),
      ...[...fetchedLater, ...Object.values(this.screens)].map((fetch) => fetch()),
    ]);
  }
}
