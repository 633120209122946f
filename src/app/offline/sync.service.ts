import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { SyncLoaderModalPage, type SyncProgress } from '../components/screens/sync-loader-modal.page';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { isCancelled } from '../core/cancelled';
import { SyncActionType, SyncingStatus } from '../core/enums';
import { DatesService } from '../core/formats/dates.service';
import { failureText } from '../core/http/failure.rules';
import { NavService } from '../core/navigation/nav.service';
import { type DialogHandle, Dialogs } from '../core/overlays/dialogs.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { NetworkService } from '../core/platform/network.service';
import { PlatformService } from '../core/platform/platform.service';
import { Settings } from '../core/session/settings';
import { delay } from '../core/utils';
import { DevicesService } from '../devices/devices.service';
import { SaleStorageService } from '../sale/store/sale-storage.service';
import { SyncState } from './sync-state';
import { tablesStatusRecord } from './tables-status.rules';

const RUNS_EVERY = 1_800_000;
const ATTEMPTS = 3;
const TRIES_AGAIN_AFTER = 2000;
/** Long enough to read how it ended. */
const END_SHOWN_FOR = 1000;

/**
 * Sends what the master station has written down about its salesmen to the cloud service: at the start, every half
 * hour, and when somebody asks for it. What did not arrive goes again with the next run.
 */
@Injectable({ providedIn: 'root' })
export class SyncService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly settings = inject(Settings);
  private readonly dates = inject(DatesService);
  private readonly devices = inject(DevicesService);
  private readonly dialogs = inject(Dialogs);
  private readonly loaders = inject(LoadersService);
  private readonly nav = inject(NavService);
  private readonly network = inject(NetworkService);
  private readonly platform = inject(PlatformService);
  private readonly sales = inject(SaleStorageService);
  private readonly state = inject(SyncState);

  private isRunning = false;
  private progress: { dialog: DialogHandle; steps: Subject<SyncProgress> } | null = null;

  /** Begins where this station is the one to do it; `left` ends it. */
  async start(left: AbortSignal): Promise<void> {
    const canStart = await this.canStart();
    if (left.aborted || !canStart) return;
    this.state.canStart.set(true);
    const timer = setInterval(() => void this.syncAll({ quiet: true }), RUNS_EVERY);
    left.addEventListener('abort', () => {
      clearInterval(timer);
      this.state.canStart.set(false);
      this.closeProgress();
    });
    // Nobody who opens the till waits for a run that has nothing to do.
    await this.syncAll({ quiet: !(await this.hasDataToSync()) });
  }

  /** Tells the header when something has been written down since the last run. */
  async noteWhatWaits(): Promise<void> {
    if (this.state.status() === SyncingStatus.running && (await this.hasDataToSync().catch(() => false)))
      this.state.status.set(SyncingStatus.pending);
  }

  /** Before figures are shown. Resolves also when it failed: the operator has read why. */
  async syncWhatWaits(): Promise<void> {
    if (await this.hasDataToSync().catch(() => false)) await this.syncAll();
  }

  /** Sends everything that waits. The operator reads how it ended; a `quiet` run speaks up only when it fails. */
  async syncAll({ quiet = false } = {}): Promise<void> {
    if (!this.state.canStart() || !(await this.takeTurn())) return;
    try {
      if (!(await this.isAllowed())) {
        this.closeProgress();
        await this.loaders.showAlert(
          'Sincronização Não Está Disponível!',
          'Neste momento não é possível sincronizar com o Serviço Tessaro.<br><br> Caso o erro persista, por favor contacte o nosso suporte através dos canais disponíveis.',
        );
        return;
      }
      const show = (progress: number, message: string) => quiet || this.showProgress({ progress, message });
      show(0.2, 'A Iniciar Sincronização...<br>Por Favor Aguarde!');
      if (this.settings.posSaveTablesStatus) await this.addSyncTablesStatus().catch(() => undefined);
      if (await this.hasDataToSync()) {
        show(0.35, 'Sincronização de Dados em Curso...<br>Por Favor Aguarde!');
        await this.sendData();
      }
      this.state.status.set(SyncingStatus.running);
      show(1, 'Sincronização Concluída!');
      if (!quiet) await delay(END_SHOWN_FOR);
    } catch (error) {
      // Whoever signed out meanwhile leaves the rest to the next run.
      if (isCancelled(error)) return;
      this.state.status.set(SyncingStatus.has_errors);
      this.closeProgress();
      await this.loaders.confirmActionAlert('Erro ao Concluir Sincronização!', failureText(error), {
        color: 'danger',
      });
    } finally {
      this.isRunning = false;
      this.closeProgress();
    }
  }

  private async canStart(): Promise<boolean> {
    const { posSaveSalesmanActions, posSaveTablesStatus } = this.settings;
    if (!this.platform.isWeb || !(posSaveSalesmanActions || posSaveTablesStatus)) return false;
    return (
      (await this.devices.isPosMaster()) &&
      !!(await this.devices.getStatus()).useSync &&
      (await this.devices.syncStatus())
    );
  }

  /** Not over a payment, an alert that wants to be read, or another run. */
  private async takeTurn(): Promise<boolean> {
    for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
      const isOnline = await this.network.checkNetworkStatus(true);
      const isFree = !this.isRunning && !this.nav.isFinalizeOpen() && !this.loaders.alerts.current();
      // At once: another run may be asking in the same moment, and would send everything again.
      if (isOnline && isFree) return (this.isRunning = true);
      await delay(TRIES_AGAIN_AFTER);
      if (!this.state.canStart()) return false;
    }
    return false;
  }

  private async isAllowed(): Promise<boolean> {
    const { syncKey, syncSalesKey } = this.settings;
    try {
      const status = await this.apiRoutes.posStatusSync({ sync_key: syncKey, sync_sales_key: syncSalesKey });
      return status.can_sync ?? false;
    } catch (error) {
      if (isCancelled(error)) throw error;
      return false;
    }
  }

  private async hasDataToSync(): Promise<boolean> {
    return (await this.devices.syncList({ synced: false }, { limit: 1 })).length > 0;
  }

  /** Only the newest state of the tables is of use. */
  private async addSyncTablesStatus(): Promise<void> {
    const { syncKey, locationId, terminalId, appSessionUserId: userId, restZones } = this.settings;
    const moment = this.dates.getLocalDateTimeStr(true);
    const facts = { syncKey, locationId, terminalId, userId, moment };
    const record = tablesStatusRecord(restZones, await this.sales.getPosSales(), facts);
    await this.forgetTablesStatus().catch(() => undefined);
    await this.devices.syncAdd([record]);
  }

  private async forgetTablesStatus(): Promise<void> {
    const former = await this.devices.syncList({ type: SyncActionType.tables_status }, { limit: 9999 });
    for (const { guid } of former) await this.devices.syncDelete(guid);
  }

  private async sendData(): Promise<void> {
    const { syncKey, companyCode, locationId } = this.settings;
    try {
      const records = await this.devices.syncStart();
      await this.apiRoutes.posBulkDataSync({
        sync_key: syncKey,
        company: companyCode,
        location: locationId,
        records,
      });
      await this.devices.syncOnSuccess();
    } catch (error) {
      await this.devices.syncOnError().catch(() => undefined);
      throw error;
    }
  }

  private showProgress(step: SyncProgress): void {
    if (this.progress) return this.progress.steps.next(step);
    const steps = new Subject<SyncProgress>();
    const dialog = this.dialogs.aboveLock(() =>
      this.dialogs.open(SyncLoaderModalPage, {
        label: 'Sincronização',
        cssClass: 'sync-loader modal-status-wide',
        backdropDismiss: false,
        inputs: { ...step, onReset: steps },
      }),
    );
    this.progress = { dialog, steps };
    void dialog.closed.then(() => {
      if (this.progress?.dialog === dialog) this.progress = null;
    });
  }

  private closeProgress(): void {
    void this.progress?.dialog.close();
    this.progress = null;
  }
}
