import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { filter, map } from 'rxjs';
import { fetchActiveSalesman } from '../../salesman/fetch-lock';
import { lockWhenIdle } from '../../salesman/lock-when-idle';
import { PosSidebarComponent } from '../../salesman/pos-sidebar.component';
import { injectLater, later } from '../../core/later';
import { Settings } from '../../core/session/settings';
import { StationService } from '../../devices/station.service';
import { fetchNotices } from '../notices/fetch-notices';
import { startUp } from './start-up';
import { ShellTabsComponent } from './shell-tabs.component';

const fetchShellStart = later(() => import('./shell-start.service').then((file) => file.ShellStartService));

/** Frames every screen of a signed-in session. */
@Component({
  selector: 'app-pos',
  imports: [IonRouterOutlet, PosSidebarComponent, ShellTabsComponent],
  template: `
    @if (useSidebar()) {
      <component-pos-sidebar />
    }
    <main class="screen"><ion-router-outlet [animated]="false" /></main>
    @if (showTabs()) {
      <app-shell-tabs />
    }
  `,
  host: {
    class: 'ion-page',
    '[class.has-tabs]': 'useTabs()',
    '[class.is-closed]': 'isClosed()',
  },
  styles: `
    :host {
      flex-direction: row;
      background: var(--tk-ground);
    }
    :host(.has-tabs) {
      flex-direction: column;
    }
    :host(.is-closed) {
      visibility: hidden;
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
  private readonly settings = inject(Settings);
  private readonly devices = inject(StationService);
  private readonly alerts = injectLater(fetchNotices);

  protected readonly useTabs = computed(() => this.settings.terminalPosUseLayoutTabs);
  protected readonly useSidebar = computed(
    () => !this.useTabs() && !this.settings.terminalPosUseLayoutOrdersOffline,
  );
  private readonly address = toSignal(
    inject(Router).events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map((event) => event.urlAfterRedirects),
    ),
    { initialValue: inject(Router).url },
  );
  /** Orders and sales need the whole screen. */
  protected readonly showTabs = computed(() => this.useTabs() && !/pos\/(orders|sale)/.test(this.address()));
  /** Nothing is seen or touched before the lock stands. */
  protected readonly isClosed = signal(false);
  private readonly isMaster = signal(false);
  private readonly shellStart = injectLater(fetchShellStart);
  /** Aborted when the shell is left. */
  private readonly shell = new AbortController();

  constructor() {
    lockWhenIdle();
    inject(DestroyRef).onDestroy(() => this.shell.abort());
    this.askWhoIsHere();
    void this.devices.isPosMasterOnceKnown(this.shell.signal).then((isMaster) => this.isMaster.set(isMaster));
    effect((onCleanup) => {
      // Elsewhere somebody is at work, perhaps with a customer.
      const isAtHome = this.address().startsWith('/pos/home');
      if (!isAtHome || !this.isMaster() || !this.settings.hasAlerts || !this.settings.isSomebodyHere) return;
      const timer = setTimeout(async () => (await this.alerts()).showAlerts(), 500);
      onCleanup(() => clearTimeout(timer));
    });
  }

  /** Called by the outlet when the first screen can be touched: what runs beside the screens must not hold it up. */
  ionViewDidEnter(): void {
    const run = async (left: AbortSignal) => (await this.shellStart()).start(left);
    void startUp([{ name: 'everything', run }], this.shell.signal);
  }

  /**
   * Selling has questions of its own for whoever comes; every other screen is for somebody who has said who he is,
   * whichever way led there.
   */
  private askWhoIsHere(): void {
    const salesmen = injectLater(fetchActiveSalesman);
    effect(() => {
      const isOpenToAll = !/\/pos\/(?!sale|orders|logout)/.test(this.address());
      if (isOpenToAll || this.settings.isSomebodyHere) return;
      this.isClosed.set(true);
      void salesmen()
        .then((service) => service.openScreenSaverPos(true))
        .finally(() => this.isClosed.set(false));
    });
  }
}
