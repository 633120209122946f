import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { fetchWhatWaits } from './core/later';
import { focusFirstKeyOfPages } from './core/navigation/focus-first-key';
import { drawOverlays } from './core/overlays/draw-overlays';
import { NetworkService } from './core/platform/network.service';
import { PlatformService } from './core/platform/platform.service';
import { AuthService } from './core/session/auth.service';
import { UserRecordStore } from './core/session/user-record.store';
import { AnalyticsService } from './core/utils/analytics.service';

/** Until then the network belongs to the screen that the operator waits for. */
const FIRST_SCREEN_MS = 1000;

@Component({
  selector: 'app-root',
  imports: [IonApp, IonRouterOutlet],
  template: `<ion-app><ion-router-outlet [animated]="false" /></ion-app>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppComponent {
  private readonly networkService = inject(NetworkService);
  private readonly platformService = inject(PlatformService);
  private readonly record = inject(UserRecordStore);

  constructor() {
    drawOverlays();
    focusFirstKeyOfPages();
    const { flags, isWeb, isTablet, isProduction } = this.platformService;
    // For whoever looks into a shop's till from afar.
    console.info('Device:', flags);
    const classes = { 'is-pos': true, 'is-web': isWeb, 'is-mobile': !isWeb, 'is-tablet': isTablet };
    Object.entries(classes).forEach(([name, isSet]) => document.body.classList.toggle(name, isSet));

    // The intro waits for the record. Only a page opened directly while developing has none before it.
    if (location.pathname === '/') void inject(AuthService).askAhead();
    else if (!isProduction && location.pathname.startsWith('/pos')) void inject(AuthService).loadUser();

    inject(AnalyticsService).setupAnalytics();
    void this.networkService.setupNetworkListener();
    inject(DestroyRef).onDestroy(() => this.networkService.networkListener.clear());
    setTimeout(fetchWhatWaits, FIRST_SCREEN_MS);
    addEventListener('pageshow', ({ persisted }) => persisted && this.startAnew());
  }

  /**
   * The browser's back button has brought back a whole page as it was left: with the operator of that time and his
   * token, whoever has signed in since.
   */
  private startAnew(): void {
    document.body.hidden = true;
    this.record.beginSession();
    this.record.token.set('');
    location.reload();
  }
}
