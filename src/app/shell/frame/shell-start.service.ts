/*
 * Keeps the side work of a signed-in session going: fresh settings, unfinished jobs,
 * synchronisation, turnstile passes and the master's address. Calling `start` hands the list of
 * steps to `startUp` together with a signal, and what a step leaves running is tied to that
 * signal. The service is provided in root and outlives the shell, so nothing here ends by itself
 * when somebody signs out: aborting the signal does it. A later sign-in calls `start` on the same
 * instance with a fresh signal.
 */
import { computed, effect, inject, Injectable, Injector, untracked } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { BrandingPlace } from '../../core/enums';
import { injectLater, later } from '../../core/later';
import { NavService } from '../../core/navigation/nav.service';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import { ExpiredSessionService } from '../../core/session/expired-session.service';
import { AuthService } from '../../core/session/auth.service';
import { FreshRecordService } from '../../core/session/fresh-record.service';
import { Settings } from '../../core/session/settings';
import { SettingsSender } from '../../core/session/settings-sender.service';
import { delay } from '../../core/utils';
import { AudioService } from '../../core/utils/audio.service';
import { StationService } from '../../devices/station.service';
import { fetchTickets } from '../../devices/turnstiles/fetch-tickets';
import { fetchFinishWorks } from '../../sale/fetch-finish-works';
import { LibraryService } from '../../sale/library/library.service';
import { fetchOfflineSales } from '../../offline/fetch-offline-sales';
import { fetchSync } from '../../offline/fetch-sync';
import { BrandingService } from '../../devices/branding/branding.service';
import { startUp, type StartUpStep } from './start-up';

const fetchLeftBehind = later(() =>
  import('../../offline/left-behind.service').then((file) => file.LeftBehindService),
);

/**
 * In milliseconds, as setInterval takes them: 60 × 60 × 1000, one hour.
 */
const PASSES_GO_UP_EVERY = 3_600_000;
const LOOKS_FOR_PAUSE_EVERY = 1000;

/** What runs beside the screens for as long as somebody is signed in. */
@Injectable({ providedIn: 'root' })
export class ShellStartService {
  private readonly audio = inject(AudioService);
  private readonly auth = inject(AuthService);
  private readonly sender = inject(SettingsSender);
  private readonly settings = inject(Settings);
  private readonly branding = inject(BrandingService);
  private readonly dialogs = inject(Dialogs);
  private readonly expired = inject(ExpiredSessionService);
  private readonly finishWorks = injectLater(fetchFinishWorks);
  /**
   * The effects below are created in methods that run long after construction, outside any
   * injection context, where `effect` throws unless it is given an injector.
   */
  private readonly injector = inject(Injector);
  private readonly leftBehind = injectLater(fetchLeftBehind);
  private readonly loaders = inject(LoadersService);
  private readonly nav = inject(NavService);
  private readonly offlineSales = injectLater(fetchOfflineSales);
  private readonly platform = inject(PlatformService);
  private readonly record = inject(FreshRecordService);
  private readonly router = inject(Router);
  private readonly station = inject(StationService);
  private readonly sync = injectLater(fetchSync);
  private readonly tickets = injectLater(fetchTickets);

  /** What needs no device agent comes first: one that is silent holds up the rest. */
  private readonly steps: readonly StartUpStep[] = [
    { name: 'a record that stays up to date', run: (left) => this.record.watch(left) },
    { name: 'watch over the session', run: (left) => this.watchSession(left) },
    {
      name: 'documents that the till was making offline when it was closed',
      // A function rather than a value: the list is built once with the service, while the
      // settings may differ by the next start.
      when: () => this.settings.locationPosMultiStationOffline,
      // It asks nobody unless there are some. They may have paid for a sale that still looks open.
      run: async () => (await this.offlineSales()).finishInterrupted(),
    },
    {
      name: 'what an order, a transfer or a payment had still to do when the till was closed',
      // One of the three is enough; with none of them, the part that finishes such works is not
      // fetched by this step.
      when: () =>
        this.settings.posUseOrders ||
        this.settings.isPosBillingSystemTables ||
        this.settings.useAlicePaymentSystem,
      run: async () => (await this.finishWorks()).begin(),
    },
    { name: 'orientation', when: () => !this.platform.isWeb, run: () => this.lockOrientation() },
    { name: 'layout', run: (left) => this.followLayout(left) },
    {
      name: 'beeps',
      // The setting is read at every click, so a change counts at once. The signal takes the
      // listener off the window; without it, signing in again would add a second beep.
      run: (left) =>
        window.addEventListener('click', () => this.settings.posConfirmationBeep && this.audio.beep(), {
          signal: left,
        }),
    },
    {
      name: 'branding',
      when: () => this.platform.isWeb || this.settings.locationPosUseMultiStation,
      run: () => this.branding.applyPosBranding(BrandingPlace.body),
    },
    {
      name: 'passes of the turnstiles',
      when: () => this.settings.useTickets,
      run: (left) => this.sendPasses(left),
    },
    { name: 'synchronisation', run: (left) => this.synchronise(left) },
    {
      name: 'address of the master station',
      // `void` lets the step count as done at once, and `catch` keeps a failed or aborted wait for
      // the agent from surfacing as an unhandled rejection.
      when: () => this.settings.locationPosUseMultiStation,
      // It waits for this station's agent, and until somebody has identified himself: nothing else waits for that.
      run: (left) => void this.checkMasterAddress(left).catch(() => undefined),
    },
  ];

  constructor() {
    // From now on it fetches the products' pictures, so that they are there when somebody sells.
    inject(LibraryService);
  }

  /**
   * Abort the signal of one start before the next: two live ones would have every watcher twice.
   */
  start(left: AbortSignal): Promise<void> {
    return startUp(this.steps, left);
  }

  /**
   * Looks at the session after each finished navigation within the till, with the settings as they
   * are at that moment. Router events outlive the shell, hence the unsubscribing on abort.
   */
  private watchSession(left: AbortSignal): void {
    const watch = this.router.events.subscribe((event) => {
      if (!(event instanceof NavigationEnd) || !event.urlAfterRedirects.includes('pos')) return;
      const { locationPosMultiStationOffline, appSessionIsExpired } = this.settings;
      if (locationPosMultiStationOffline && appSessionIsExpired) void this.expired.remind();
    });
    left.addEventListener('abort', () => watch.unsubscribe());
  }

  /**
   * Begins anew when the back office has decided otherwise on what is kept, or on which station keeps it. Where nothing is
   * kept any more, documents from before may still wait here.
   */
  private synchronise(left: AbortSignal): void {
    // Reads the decision when it runs, not when it is defined, so `decision` may be declared below
    // it.
    const run = async (end: AbortSignal) => {
      if (decision()) await (await this.sync()).start(end);
      else (await this.leftBehind()).watch(false, end);
    };
    // A computed value tells its readers only when it differs by Object.is. A joined string stays
    // equal while its parts do; an array would be new at each change of the settings and restart
    // the sending. With salesman actions kept, no table status, a null series, no offline selling
    // and several stations, it reads 'true,false,,false,true,' followed by address and MAC. If
    // none of the first three is set, it is empty whatever the rest says, so a new master address
    // then restarts nothing.
    const decision = computed(() => {
      const { posSaveSalesmanActions, posSaveTablesStatus, serieOfflineId } = this.settings;
      const { locationPosMultiStationOffline, locationPosUseMultiStation } = this.settings;
      const { locationPosMasterStationIp, locationPosMasterStationMac } = this.settings;
      const keeps = [posSaveSalesmanActions, posSaveTablesStatus, serieOfflineId];
      const where = [locationPosUseMultiStation, locationPosMasterStationIp, locationPosMasterStationMac];
      return keeps.some(Boolean) ? [...keeps, locationPosMultiStationOffline, ...where].join() : '';
    });
    const watch = effect(
      (onCleanup) => {
        // Read here for the dependency alone: `run` reads it inside `untracked`, which does not
        // count, and the effect would never run again.
        decision();
        const isDecidedAnew = new AbortController();
        onCleanup(() => isDecidedAnew.abort());
        // Ends the sending on whichever comes first, leaving the shell or a new decision. The
        // cleanup runs before the effect's next run, so the old sending is told to stop before the
        // new one begins.
        const end = AbortSignal.any([left, isDecidedAnew.signal]);
        untracked(() => void startUp([{ name: 'sending', run }], end));
      },
      { injector: this.injector },
    );
    // The effect hangs on the root injector and would otherwise live as long as the application.
    left.addEventListener('abort', () => watch.destroy());
  }

  /** Who stands at the products when the back office gives his terminal another screen for them is led there. */
  private followLayout(left: AbortSignal): void {
    const decision = computed(() => {
      const { terminalPosLayoutMode, terminalPosMenuLayout, terminalPosUseLiteVersion } = this.settings;
      const { terminalPosUseLayoutTabs, terminalPosUseLayoutKds, terminalPosUseLayoutOrders } = this.settings;
      const screens = [terminalPosUseLayoutTabs, terminalPosUseLayoutKds, terminalPosUseLayoutOrders];
      return [terminalPosLayoutMode, terminalPosMenuLayout, terminalPosUseLiteVersion, ...screens].join();
    });
    // An effect runs once in any case. Taking the present layout as followed keeps that first run
    // from leading anybody away.
    let followed = decision();
    const watch = effect(
      () => {
        if (decision() === followed) return;
        followed = decision();
        // Elsewhere the new layout is merely noted: a change during /pos/home leads nobody, not
        // even once he reaches the products. `untracked` keeps signals read by `gotoPosSale` from
        // becoming triggers of this effect.
        if (/pos\/(sale|orders|kds)/.test(this.router.url)) untracked(() => this.auth.gotoPosSale());
      },
      { injector: this.injector },
    );
    left.addEventListener('abort', () => watch.destroy());
  }

  private async sendPasses(left: AbortSignal): Promise<void> {
    const tickets = await this.tickets();
    // The shell may be left while the part is being fetched. A signal that is already aborted
    // fires no further event, so the timer set below would never be cleared.
    if (left.aborted) return;
    const send = () => void tickets.startTicketLogsSync(left);
    // The interval fires for the first time after an hour; this sends what is waiting now.
    send();
    const timer = setInterval(send, PASSES_GO_UP_EVERY);
    left.addEventListener('abort', () => clearInterval(timer));
  }

  /**
   * Landscape wins if both are set. With neither, the device is unlocked, so that it does not keep
   * an orientation from an earlier start.
   */
  private lockOrientation(): Promise<void> {
    if (this.settings.terminalPosForceLandscapeView) return this.platform.setDeviceLandscape();
    if (this.settings.terminalPosForcePortraitView) return this.platform.setDevicePortrait();
    return this.platform.unlockDeviceOrientation();
  }

  /** The other stations look for the master under the address that the location names: an empty one would lose it. */
  private async checkMasterAddress(left: AbortSignal): Promise<void> {
    if (!(await this.station.isPosMasterOnceKnown(left))) return;
    const { ip } = await this.station.getAddresses();
    if (!ip || ip === this.settings.locationPosMasterStationIp) return;
    await this.dialogs.unlocked();
    // The agent may have started in the middle of a payment, and the till starts anew with the new address.
    while (this.nav.isCustomerBusy()) await delay(LOOKS_FOR_PAUSE_EVERY);
    // The waits above can outlast the shell, and the question belongs to the session that began
    // them. The answer may take as long, so the signal is looked at again after it.
    if (left.aborted) return;
    const isConfirmed = await this.loaders.confirmActionAlert(
      'IP do Posto Principal Foi Alterado!',
      'Ao confirmar, iremos actualizar o ip do seu posto principal para que todos os periféricos (tablets e outros terminais) possam comunicar com este.',
    );
    if (!isConfirmed || left.aborted) return;
    try {
      await this.loaders.showWhile(
        'A Actualizar IP do Posto Principal...<br>Por Favor Aguarde.',
        () => this.sender.send('location', { pos_master_station_ip: ip }),
        { noDismiss: true },
      );
      // Reached only once the address has been sent; a failure goes to the message below and the
      // till carries on as it was.
      this.platform.reload();
    } catch (error) {
      this.loaders.handleLoadingMessageError('Actualizar Posto Principal', error);
    }
  }
}
