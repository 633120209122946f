import { ChangeDetectionStrategy, Component, inject, type OnDestroy } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { PosSidebarComponent } from '../../components/chrome/pos-sidebar.component';
import { injectLater } from '../../core/inject-later';
import { AuthService } from '../../core/session/auth.service';
import { DevicesService } from '../../devices/devices.service';
import { LibraryService } from '../../sale/library/library.service';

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
export class PosPage implements OnDestroy {
  private readonly authService = inject(AuthService);
  private readonly devices = inject(DevicesService);
  private readonly menuPos = injectLater(() =>
    import('../menus/menu-pos.service').then((file) => file.MenuPosService),
  );

  protected readonly useSidebar =
    !this.authService.terminalPosUseLayoutTabs && !this.authService.terminalPosUseLayoutOrdersOffline;
  private alertsTimer?: ReturnType<typeof setTimeout>;
  private isDestroyed = false;

  constructor() {
    // From now on it fetches the products' pictures, so that they are there when somebody sells.
    inject(LibraryService);
    void this.showAlerts();
  }

  ngOnDestroy(): void {
    this.isDestroyed = true;
    clearTimeout(this.alertsTimer);
  }

  private async showAlerts(): Promise<void> {
    const isMaster = await this.devices.isPosMaster();
    if (!isMaster || this.isDestroyed || !this.authService.hasAlerts) return;
    this.alertsTimer = setTimeout(async () => (await this.menuPos()).showAlerts(), 500);
  }
}
