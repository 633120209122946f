/*
 * Draws the header bar and keeps its clock, device buttons and connection key up to date. What is
 * shown is derived in computed signals from Settings, the network and SyncState, while
 * DeviceStates does the asking of the devices whose buttons are visible. Devices are asked when
 * the owning screen calls resetPosDevices(), and the card terminal again at each posTpaSubject
 * event. A touch on the connection key either explains a silent master station, starts a sync or
 * tests the network, in that order of precedence.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IconComponent } from '../core/icons/icon.component';
import { deployment } from '../core/environment';
import { HandlersService } from '../core/events/handlers.service';
import { injectLater, later } from '../core/later';
import { NavService } from '../core/navigation/nav.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { NetworkService } from '../core/platform/network.service';
import { PlatformService } from '../core/platform/platform.service';
import { Settings } from '../core/session/settings';
import { fetchSync } from '../offline/fetch-sync';
import { SyncState } from '../offline/sync-state';
import { clockTexts } from './clock.rules';
import { DEVICE_BUTTONS } from './device-buttons';
import { OFFLINE, ONLINE, SYNC_KEYS } from './connection-keys';
import { DeviceStates } from './device-states';
import { TurnstilesButtonComponent } from './turnstiles-button.component';

const fetchOfflineInfo = later(() =>
  import('../offline/offline-info.service').then((file) => file.OfflineInfoService),
);

/**
 * In milliseconds: the clock's text is renewed every 30 seconds, so it can lag the real time by
 * about that much.
 */
const CLOCK_TICKS = 30_000;

/** The bar above home and the sale screens: ways back, clock, devices, network and the way out. */
@Component({
  selector: 'component-session-header-pos',
  imports: [IconComponent, TurnstilesButtonComponent],
  templateUrl: './session-header-pos.component.html',
  styleUrl: './session-header-pos.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SessionHeaderPosComponent {
  /** Without the devices, as above a sale. */
  readonly simple = input(true);
  readonly showHome = input(false);
  readonly showHomeIcon = input(false);
  readonly showTables = input(false);
  readonly tablesClick = output();
  readonly showMore = input(false);
  readonly forceTime = input(false);

  // eslint-disable-next-line @angular-eslint/no-output-on-prefix -- the sale screens know them by these names
  readonly onMoreClick = output<Event>();
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix
  readonly onMore2Click = output<Event>();

  private readonly settings = inject(Settings);
  private readonly handlers = inject(HandlersService);
  private readonly loaders = inject(LoadersService);
  protected readonly navService = inject(NavService);
  private readonly network = inject(NetworkService);
  /**
   * This and sync are functions that give a promise of the service, hence the double await where
   * they are used.
   */
  private readonly offlineInfo = injectLater(fetchOfflineInfo);
  private readonly sync = injectLater(fetchSync);
  private readonly syncState = inject(SyncState);

  protected readonly isWeb = inject(PlatformService).isWeb;
  protected readonly devices = new DeviceStates();
  /**
   * Filled at once, since the first tick of the interval comes only after 30 seconds.
   */
  protected readonly clock = signal(clockTexts(this.settings.companyNow));
  protected readonly billingName = computed(() =>
    this.settings.isPosBillingSystemTables ? 'Mesas' : 'Vendas',
  );
  /** Until the first reading is there, nobody is alarmed. */
  protected readonly isOnline = computed(
    () => !this.network.networkStatus() || this.network.isNetworkConnected,
  );
  /** Where this station synchronises, the last key tells how that stands; without a network it tells that first. */
  protected readonly connectionKey = computed(() => {
    // Comes before the sync status, so a station without a network shows OFFLINE whatever its last
    // sync said.
    if (!this.isOnline()) return OFFLINE;
    const { canStart, isMasterSilent, status } = this.syncState;
    // A silent master counts as well as canStart(): with has_warnings as the status, the key then
    // tells that the master doesn't answer. A station with neither shows plain ONLINE.
    return canStart() || isMasterSilent() ? SYNC_KEYS[status()] : ONLINE;
  });
  /** Where this station sends what is sold offline: whether that is so at the moment. */
  protected readonly offlineMode = computed(() =>
    this.syncState.canStart() && this.settings.locationPosMultiStationOffline
      ? this.syncState.offline()
      : null,
  );
  protected readonly usesTabs = computed(() => this.settings.terminalPosUseLayoutTabs);
  /**
   * Empty above a sale and in the tabs layout. The device checks take their list from here, so a
   * device without a button is not asked either.
   */
  protected readonly deviceButtons = computed(() =>
    this.simple() || this.usesTabs()
      ? []
      : DEVICE_BUTTONS.filter(({ visible }) => visible(this.settings, this.isWeb)),
  );
  /**
   * Unlike the device buttons, this one does not depend on the tabs layout.
   */
  protected readonly showTurnstiles = computed(
    () => !this.simple() && this.isWeb && this.settings.useTickets,
  );

  constructor() {
    // The interval outlives the component unless it is cleared, and would go on setting a signal
    // that no one shows.
    const ticking = setInterval(() => this.clock.set(clockTexts(this.settings.companyNow)), CLOCK_TICKS);
    inject(DestroyRef).onDestroy(() => clearInterval(ticking));
    // Without an argument, takeUntilDestroyed() needs an injection context, so this has to stay in
    // the constructor.
    this.handlers.posTpaSubject.pipe(takeUntilDestroyed()).subscribe(() => {
      // Only the card terminal is asked again. If its button is not visible, the filter gives an
      // empty list.
      void this.devices.check(this.deviceButtons().filter(({ id }) => id === 'card-terminal'));
    });
  }

  /** Asks every device. A screen that shows them calls this each time it is entered. */
  resetPosDevices(): void {
    // Not awaited: the screen can go on while the devices answer.
    void this.devices.check(this.deviceButtons());
  }

  protected async onConnectionClick(): Promise<void> {
    // Stands before the canStart() test, so that the operator reads why nothing is sent instead of
    // getting a network test.
    if (this.isOnline() && this.syncState.isMasterSilent())
      return this.loaders.showErrorMessage(
        'O Posto Principal não Responde!',
        'As vendas offline só são enviadas quando estiver ligado.',
      );
    // Covers being offline and stations that don't synchronise: both get the network test, not a
    // sync.
    if (!this.isOnline() || !this.syncState.canStart()) return this.onNetworkConnectedClick();
    // The connection may have broken since: a run would end without a word.
    if (await this.network.checkNetworkStatus()) await (await this.sync()).syncAll();
  }

  protected async showOfflineMode(): Promise<void> {
    await (await this.offlineInfo()).open();
  }

  private async onNetworkConnectedClick(): Promise<void> {
    // Has to end before isNetworkConnected is read, or the message would tell the state from
    // before the touch.
    await this.network.resetNetworkStatus();
    if (!this.network.isNetworkConnected) {
      // Optional in the deployment: without it the sentence ends after "suporte" with a full stop.
      const support = deployment.support?.siteUrl;
      this.loaders.showErrorMessage(
        'Ligação à Internet: OFF',
        'Por favor verifique todas as ligações do seu terminal e tente novamente. Caso persista, por favor contacte o nosso suporte' +
          (support ? ` em ${support}.` : '.'),
      );
      return;
    }
    const { isNetworkWifi, isNetworkCellular } = this.network;
    // Wifi wins if both flags are set; with neither, as on a cable, the text says Normal.
    const kind = isNetworkWifi ? 'Wifi' : isNetworkCellular ? 'Celular' : 'Normal';
    this.loaders.showSuccessMessage('Ligação à Internet: ON', `Tipo de Ligação: ${kind}`);
    // Reached only with a connection, as the branch above returns.
    this.navService.reloadPos();
  }
}
