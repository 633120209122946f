import { inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { BrandingPlace } from '../../core/enums';
import { injectLater } from '../../core/later';
import { Dialogs } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import { ExpiredSessionService } from '../../core/session/expired-session.service';
import { Settings } from '../../core/session/settings';
import { AudioService } from '../../core/utils/audio.service';
import { StationService } from '../../devices/station.service';
import { fetchTickets } from '../../devices/turnstiles/fetch-tickets';
import { fetchFinishWorks } from '../../sale/fetch-finish-works';
import { LibraryService } from '../../sale/library/library.service';
import { fetchOfflineSales } from '../../offline/fetch-offline-sales';
import { fetchSync } from '../../offline/fetch-sync';
import { BrandingService } from '../../devices/branding/branding.service';
import { startUp, type StartUpStep } from './start-up';

const PASSES_GO_UP_EVERY = 3_600_000;

/** What runs beside the screens for as long as somebody is signed in. */
@Injectable({ providedIn: 'root' })
export class ShellStartService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly audio = inject(AudioService);
  private readonly settings = inject(Settings);
  private readonly branding = inject(BrandingService);
  private readonly dialogs = inject(Dialogs);
  private readonly expired = inject(ExpiredSessionService);
  private readonly finishWorks = injectLater(fetchFinishWorks);
  private readonly loaders = inject(LoadersService);
  private readonly offlineSales = injectLater(fetchOfflineSales);
  private readonly platform = inject(PlatformService);
  private readonly router = inject(Router);
  private readonly station = inject(StationService);
  private readonly sync = injectLater(fetchSync);
  private readonly tickets = injectLater(fetchTickets);

  /** What needs no device agent comes first: one that is silent holds up the rest. */
  private readonly steps: readonly StartUpStep[] = [
    {
      name: 'watch over the session',
      when: () => this.settings.locationPosMultiStationOffline,
      run: (left) => this.watchSession(left),
    },
    {
      name: 'documents that the till was making offline when it was closed',
      when: () => this.settings.locationPosMultiStationOffline,
      // It asks nobody unless there are some. They may have paid for a sale that still looks open.
      run: async () => (await this.offlineSales()).finishInterrupted(),
    },
    {
      name: 'what an order, a transfer or a payment had still to do when the till was closed',
      when: () => this.settings.posUseOrders || this.settings.isPosBillingSystemTables,
      run: () => this.finishWorks(),
    },
    { name: 'orientation', when: () => !this.platform.isWeb, run: () => this.lockOrientation() },
    {
      name: 'beeps',
      when: () => this.settings.posConfirmationBeep,
      run: (left) => window.addEventListener('click', () => this.audio.beep(), { signal: left }),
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
    {
      name: 'synchronisation',
      when: () => {
        const { posSaveSalesmanActions, posSaveTablesStatus, serieOfflineId } = this.settings;
        return posSaveSalesmanActions || posSaveTablesStatus || !!serieOfflineId;
      },
      run: async (left) => (await this.sync()).start(left),
    },
    // The last one: it waits until somebody has identified himself.
    {
      name: 'address of the master station',
      when: () => this.settings.locationPosUseMultiStation,
      run: (left) => this.checkMasterAddress(left),
    },
  ];

  constructor() {
    // From now on it fetches the products' pictures, so that they are there when somebody sells.
    inject(LibraryService);
  }

  start(left: AbortSignal): Promise<void> {
    return startUp(this.steps, left);
  }

  private watchSession(left: AbortSignal): void {
    const watch = this.router.events.subscribe((event) => {
      if (!(event instanceof NavigationEnd) || !event.urlAfterRedirects.includes('pos')) return;
      if (this.settings.appSessionIsExpired) void this.expired.remind();
    });
    left.addEventListener('abort', () => watch.unsubscribe());
  }

  private async sendPasses(left: AbortSignal): Promise<void> {
    const tickets = await this.tickets();
    if (left.aborted) return;
    const send = () => void tickets.startTicketLogsSync(left);
    send();
    const timer = setInterval(send, PASSES_GO_UP_EVERY);
    left.addEventListener('abort', () => clearInterval(timer));
  }

  private lockOrientation(): Promise<void> {
    if (this.settings.terminalPosForceLandscapeView) return this.platform.setDeviceLandscape();
    if (this.settings.terminalPosForcePortraitView) return this.platform.setDevicePortrait();
    return this.platform.unlockDeviceOrientation();
  }

  /** The other stations look for the master under the address that the location names: an empty one would lose it. */
  private async checkMasterAddress(left: AbortSignal): Promise<void> {
    if (!(await this.station.isPosMaster())) return;
    const { ip } = await this.station.getAddresses();
    if (!ip || ip === this.settings.locationPosMasterStationIp) return;
    await this.dialogs.unlocked();
    if (left.aborted) return;
    const isConfirmed = await this.loaders.confirmActionAlert(
      'IP do Posto Principal Foi Alterado!',
      'Ao confirmar, iremos actualizar o ip do seu posto principal para que todos os periféricos (tablets e outros terminais) possam comunicar com este.',
    );
    if (!isConfirmed || left.aborted) return;
    try {
      await this.loaders.showWhile(
        'A Actualizar IP do Posto Principal...<br>Por Favor Aguarde.',
        () => this.apiRoutes.updateLocation({ pos_master_station_ip: ip }),
        { noDismiss: true },
      );
      this.platform.reload();
    } catch (error) {
      this.loaders.handleLoadingMessageError('Actualizar Posto Principal', error);
    }
  }
}
