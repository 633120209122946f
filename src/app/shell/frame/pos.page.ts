import { ChangeDetectionStrategy, Component, effect, inject, signal } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { lockWhenIdle } from '../../salesman/lock-when-idle';
import { PosSidebarComponent } from '../../salesman/pos-sidebar.component';
import { injectLater } from '../../core/later';
import { AuthService } from '../../core/session/auth.service';
import { StationService } from '../../devices/station.service';
import { LibraryService } from '../../sale/library/library.service';
import { fetchNotices } from '../notices/fetch-notices';

/** Frames every screen of a signed-in session. */
@Component({
  selector: 'app-pos',
  imports: [IonRouterOutlet, PosSidebarComponent],
  template: `
    @if (useSidebar) {
      <component-pos-sidebar />
    }
    <main class="screen"><ion-router-outlet [animated]="false" /></main>
  `,
  host: { class: 'ion-page' },
  styles: `
    :host {
      flex-direction: row;
      background: var(--tk-ground);
    }
    /* The bar and the screens' own margin share one joint. */
    component-pos-sidebar {
      margin-inline-end: calc(-1 * var(--tk-gap));
    }
    .screen {
      position: relative;
      flex: 1;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PosPage {
  private readonly authService = inject(AuthService);
  private readonly devices = inject(StationService);
  private readonly alerts = injectLater(fetchNotices);

  protected readonly useSidebar =
    !this.authService.terminalPosUseLayoutTabs && !this.authService.terminalPosUseLayoutOrdersOffline;
  private readonly isMaster = signal(false);

  constructor() {
    // From now on it fetches the products' pictures, so that they are there when somebody sells.
    inject(LibraryService);
    lockWhenIdle();
    void this.devices.isPosMaster().then((isMaster) => this.isMaster.set(isMaster));
    effect((onCleanup) => {
      if (!this.isMaster() || !this.authService.hasAlerts || !this.isSomebodyHere()) return;
      const timer = setTimeout(async () => (await this.alerts()).showAlerts(), 500);
      onCleanup(() => clearTimeout(timer));
    });
  }

  /** Where salesmen identify themselves, a notice above the lock would be followed by nobody in particular. */
  private isSomebodyHere(): boolean {
    const { posUseSalesmanAuthentication, terminalPosUseLayoutKds, activeSalesmanId } = this.authService;
    return !posUseSalesmanAuthentication || terminalPosUseLayoutKds || activeSalesmanId > 0;
  }
}
