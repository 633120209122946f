import {
  ApplicationRef,
  ChangeDetectionStrategy,
  Component,
  createComponent,
  DestroyRef,
  EnvironmentInjector,
  inject,
} from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { fetchWhatWaits } from './core/later';
import { DialogRoom } from './core/overlays/dialog-room';
import { OverlaysComponent } from './core/overlays/overlays.component';
import { NetworkService } from './core/platform/network.service';
import { PlatformService } from './core/platform/platform.service';
import { AuthService } from './core/session/auth.service';
import { UserRecordStore } from './core/session/user-record.store';
import { AnalyticsService } from './core/utils/analytics.service';

/** Until then the network belongs to the screen that the operator waits for. */
const FIRST_SCREEN_MS = 1000;

/** What throws while it is drawn stops all that comes after it: so alerts come first, then dialogs, then the pages. */
function drawApart(): void {
  const overlays = createComponent(OverlaysComponent, { environmentInjector: inject(EnvironmentInjector) });
  document.body.append(overlays.location.nativeElement as Node);
  inject(ApplicationRef).attachView(overlays.hostView);
  inject(DialogRoom);
}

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
    drawApart();
    const { isWeb, isTablet, isProduction } = this.platformService;
    const classes = { 'is-pos': true, 'is-web': isWeb, 'is-mobile': !isWeb, 'is-tablet': isTablet };
    Object.entries(classes).forEach(([name, isSet]) => document.body.classList.toggle(name, isSet));

    // Only a page opened directly while developing has no intro before it.
    if (!isProduction && location.pathname.startsWith('/pos')) void inject(AuthService).loadUser();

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
