import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { isCancelled } from '../core/cancelled';
import { DocumentNature, SyncingStatus } from '../core/enums';
import { failureText } from '../core/http/failure.rules';
import { NavService } from '../core/navigation/nav.service';
import { LoadersService } from '../core/overlays/loaders.service';
import { NetworkService } from '../core/platform/network.service';
import { PlatformService } from '../core/platform/platform.service';
import type { StoredOfflineSale } from '../core/records/offline-sale.model';
import { Settings } from '../core/session/settings';
import { delay } from '../core/utils';
import { DevicesService } from '../devices/devices.service';
import { LateAnnulmentsService } from './documents/late-annulments.service';
import { documentOf } from './documents/sale-record.rules';
import { LeftBehindService } from './left-behind.service';
import { refusal } from './offline-failure.rules';
import { OfflineModeService } from './offline-mode.service';
import { OfflineStartService } from './offline-start.service';
import { SyncProgressService } from './sync-progress.service';
import { SyncState } from './sync-state';
import { TablesStatusService } from './tables-status.service';
import { SERIES_IN_USE, WaitingRecordsService } from './waiting-records.service';

const ASKS_WHAT_IS_ALLOWED_EVERY = 600_000;
const RUNS_EVERY = 1_800_000;
const LOOKS_WHAT_WAITS_EVERY = 60_000;
const ATTEMPTS = 3;
const TRIES_AGAIN_AFTER = 2000;
const ASKS_AT_LEAST_EVERY = 10_000;
/** All stations together hardly make more. */
const MADE_IN_A_MINUTE = 20;
/** So many documents that wait don't wait for the next run. */
const SYNC_PENDING_THRESHOLD = 5;
/** The cloud service works through what it was sent: a minute, then whoever waits goes on. */
const LOOKS_AT_CLOUD_SERVICE = 30;
/** Long enough to read how it ended. */
const END_SHOWN_FOR = 1000;

const DOCUMENTS_GO = 'Sincronização de Vendas em Curso...';
const NOT_AVAILABLE = refusal(
  'Neste momento não é possível sincronizar com o Serviço Tessaro.<br><br> Caso o erro persista, por favor contacte o nosso suporte através dos canais disponíveis.',
);
const TITLES = new Map<unknown, string>([
  [NOT_AVAILABLE, 'Sincronização Não Está Disponível!'],
  [SERIES_IN_USE, 'Série Offline encontra-se em Uso!'],
]);
const CRITICAL = {
  title: 'Erros Críticos na Sincronização!',
  text: 'Sincronização de Vendas com Erros Críticos!<br> A nossa equipa de suporte já foi notificada e já estamos a tentar resolver o problema.<br><br> Por favor contacte o nosso suporte através dos canais disponíveis.',
};

const isBill = (record: StoredOfflineSale): boolean =>
  documentOf(record).document_nature === DocumentNature.table_consult;

/** Asked each time before something would be shown. */
type IsQuiet = () => boolean;

interface Asked {
  /**
   * Somebody only wants to see figures. Records of what salesmen did may be refused for good: he would read so each time,
   * and who presses the header's button reads it too.
   */
  isForFigures?: boolean;
}

/**
 * Sends what the master station keeps to the cloud service: the documents that the location has made itself, and what
 * its salesmen did. At the start, every half hour, and when somebody asks for it; what did not arrive goes again with
 * the next run.
 */
@Injectable({ providedIn: 'root' })
export class SyncService {
  private readonly annulments = inject(LateAnnulmentsService);
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly devices = inject(DevicesService);
  private readonly leftBehind = inject(LeftBehindService);
  private readonly loaders = inject(LoadersService);
  private readonly mode = inject(OfflineModeService);
  private readonly nav = inject(NavService);
  private readonly network = inject(NetworkService);
  private readonly offlineStart = inject(OfflineStartService);
  private readonly platform = inject(PlatformService);
  private readonly progress = inject(SyncProgressService);
  private readonly router = inject(Router);
  private readonly settings = inject(Settings);
  private readonly state = inject(SyncState);
  private readonly tables = inject(TablesStatusService);
  private readonly waiting = inject(WaitingRecordsService);

  private current: Promise<boolean> | null = null;
  private untilCompleted: Promise<void> | null = null;

  /** Begins where this station is the one to do it; `left` ends it. */
  async start(left: AbortSignal): Promise<void> {
    const isMaster = await this.onceAnswered(left, () => this.isMaster());
    if (isMaster === undefined) return;
    this.leftBehind.watch(isMaster, left);
    if (isMaster) await this.onceAnswered(left, () => this.begin(left));
    if (!this.state.canStart()) return;
    // Nobody who opens the till waits for a run that has nothing to do. Who sells already would lose touches to its dialog.
    const isIdle = !(await this.mayWait());
    await this.syncAll({ quiet: () => isIdle || !this.isAtHome() });
    this.progress.close();
  }

  /**
   * The agent may come up later than the till, or an answer be lost: it is asked until it says. Undefined once the till
   * is left.
   */
  private async onceAnswered<T>(left: AbortSignal, ask: () => Promise<T>): Promise<T | undefined> {
    for (let wait = TRIES_AGAIN_AFTER; ; wait = Math.min(2 * wait, ASKS_AT_LEAST_EVERY)) {
      try {
        const answer = await ask();
        if (left.aborted) return undefined;
        if (this.state.status() === SyncingStatus.has_warnings) this.state.status.set(SyncingStatus.stopped);
        return answer;
      } catch (error) {
        if (left.aborted || isCancelled(error)) return undefined;
        await this.noteWhetherMasterIsSilent();
        await delay(wait);
        if (left.aborted) return undefined;
      }
    }
  }

  /**
   * A station whose own agent is off may be the master. Where another one answers as that, it isn't; else nobody sends
   * what is sold offline, and the header says so.
   */
  private async noteWhetherMasterIsSilent(): Promise<void> {
    const isSilent = this.settings.locationPosMultiStationOffline && !(await this.devices.isMasterThere());
    this.state.status.set(isSilent ? SyncingStatus.has_warnings : SyncingStatus.stopped);
  }

  private isAtHome(): boolean {
    return this.nav.isHomeRoute(this.router.url) && !this.router.currentNavigation();
  }

  private async begin(left: AbortSignal): Promise<void> {
    if (this.settings.locationPosMultiStationOffline) {
      await this.isAllowed();
      if (this.mode.isAllowed && !left.aborted) await this.offlineStart.switchToOfflineMode();
    }
    if (!(await this.canStart()) || left.aborted) return;
    this.state.canStart.set(true);
    const timers = [
      setInterval(() => void this.isAllowed().catch(() => undefined), ASKS_WHAT_IS_ALLOWED_EVERY),
      setInterval(() => void this.syncAll({ quiet: true }), RUNS_EVERY),
      // The other stations write down here too, and nobody tells this one.
      setInterval(() => void this.noteWhatWaits(), LOOKS_WHAT_WAITS_EVERY),
    ];
    left.addEventListener('abort', () => {
      timers.forEach(clearInterval);
      this.state.canStart.set(false);
      this.progress.close();
    });
  }

  /** Has the header tell whether the stations sell offline, and whether something has been written down since the last run. */
  async noteWhatWaits(): Promise<void> {
    // Another station may have ended the offline mode.
    await this.mode.canUseOfflineSale();
    if (this.state.status() === SyncingStatus.has_errors) return;
    const newest = await this.waiting.newestDocuments(MADE_IN_A_MINUTE).catch(() => []);
    if (newest.length || (await this.waiting.hasData().catch(() => false)))
      this.state.status.set(SyncingStatus.pending);
    // A station that has its invoice made by the cloud service can't have a table pay before that knows its bill.
    if (newest.some(isBill)) void this.syncAll({ quiet: true });
  }

  /** Before a till's figures are shown. Resolves also when it failed: the operator has read why. */
  async syncWhatWaits(): Promise<void> {
    // Whoever counts his money would miss what the cloud service has not entered yet.
    if (this.settings.locationPosMultiStationOffline) await this.syncAllUntilCompleted();
    else if ((await this.mayWait()) && (await this.run(() => false, { isForFigures: true })))
      await this.showEnd();
  }

  /** After a sale, and while nobody needs the till. */
  async syncAllIfMaxSalesExceeded(): Promise<void> {
    await this.noteWhatWaits();
    if (await this.waiting.hasDocuments(SYNC_PENDING_THRESHOLD).catch(() => false))
      await this.syncAll({ quiet: true });
  }

  /**
   * Before figures and lists in which no document may be missing: sends them all, and waits until the cloud service has
   * entered them. Several that ask for it wait for the same.
   */
  syncAllUntilCompleted(): Promise<void> {
    return (this.untilCompleted ??= this.completeAll().finally(() => (this.untilCompleted = null)));
  }

  /** Sends everything that waits. The operator reads how it ended; while a run is `quiet`, it leaves that to the header. */
  async syncAll({ quiet = false }: { quiet?: boolean | IsQuiet } = {}): Promise<void> {
    const isQuiet = typeof quiet === 'boolean' ? () => quiet : quiet;
    if (!(await this.run(isQuiet)) || isQuiet()) return;
    await this.showEnd();
  }

  /** How the tables stand now goes with the next run. */
  async addSyncTablesStatus(): Promise<void> {
    if (this.settings.posSaveTablesStatus) await this.tables.addSyncTablesStatus();
  }

  private async completeAll(): Promise<void> {
    const isOffline = this.settings.locationPosMultiStationOffline;
    // A location that has gone back to selling online may still have some.
    const mayWait = () => (isOffline ? this.mayWait() : this.waiting.hasDocuments().catch(() => false));
    let runs = 0;
    let isAllSent = true;
    // Others go on selling meanwhile. When a run fails, the operator has read why, or sees that the connection is down.
    for (; isAllSent && runs < ATTEMPTS && (await mayWait()); runs++)
      isAllSent = await this.run(() => false, { isForFigures: true });
    // No figure lacks what a salesman did: that may have been refused.
    if (!isAllSent && (await this.waiting.hasDocuments().catch(() => true))) return;
    if (!isOffline && !runs) return;
    const isEntered = await this.waitForCloudService().catch(() => false);
    if (isEntered) await this.annulments.finishNow();
    if (runs && isAllSent && isEntered) await this.showEnd();
    this.progress.close();
  }

  /** One at a time. Whether the cloud service has everything now. */
  private async run(isQuiet: IsQuiet, asked: Asked = {}): Promise<boolean> {
    while (this.current) {
      if (isQuiet()) return false;
      // After a long outage, a quiet one has much to send.
      await this.loaders.showWhenSlow(`${DOCUMENTS_GO}<br>Por Favor Aguarde!`, async () => this.current);
    }
    return (this.current = this.runOnce(isQuiet, asked).finally(() => (this.current = null)));
  }

  private async runOnce(isQuiet: IsQuiet, { isForFigures }: Asked): Promise<boolean> {
    if (!(await this.isGoodMoment(isQuiet))) return false;
    let isOfSalesmen = false;
    const show = (progress: number, message: string) =>
      isQuiet() || this.progress.show(progress, `${message}<br>Por Favor Aguarde!`);
    try {
      if (!(await this.isAllowed({ isPressed: !isQuiet() }))) throw NOT_AVAILABLE;
      show(0.2, 'A Iniciar Sincronização...');
      await this.addSyncTablesStatus().catch(() => undefined);
      const sendData = async () => {
        if (!(await this.waiting.hasData())) return;
        show(0.35, 'Sincronização de Dados em Curso...');
        await this.waiting.sendData();
      };
      // Documents lie in a database of their own: they go also when the other one is damaged, or its records are refused.
      const [data] = await Promise.allSettled([sendData()]);
      if (await this.waiting.hasDocuments()) {
        show(0.6, DOCUMENTS_GO);
        await this.waiting.sendDocuments();
      }
      // Whoever could not close the day for those of the old series is told to press the header's button.
      if (!isQuiet() && !isForFigures) await this.leftBehind.send(true);
      isOfSalesmen = data.status === 'rejected';
      if (data.status === 'rejected') throw data.reason;
      this.state.status.set(SyncingStatus.running);
      return true;
    } catch (error) {
      this.progress.close();
      // Whoever signed out meanwhile leaves the rest to the next run.
      if (isCancelled(error)) return false;
      this.state.status.set(error === SERIES_IN_USE ? SyncingStatus.pending : SyncingStatus.has_errors);
      // Nobody may be there to close an alert: the header tells it as well.
      const title = TITLES.get(error) ?? 'Erro ao Concluir Sincronização!';
      const isTold = !isQuiet() && !(isForFigures && isOfSalesmen);
      if (isTold) await this.loaders.showAlert(title, failureText(error));
      return false;
    }
  }

  private async showEnd(): Promise<void> {
    this.progress.show(1, 'Sincronização Concluída!');
    await delay(END_SHOWN_FOR);
    this.progress.close();
  }

  private async waitForCloudService(): Promise<boolean> {
    for (let look = 0; look < LOOKS_AT_CLOUD_SERVICE; look++) {
      const pending = await this.apiRoutes.checkOfflineSync();
      if (!pending.uses_offline || !pending.has_pending_sale_syncs) return true;
      if (pending.has_pending_sale_syncs_with_critical_errors) {
        this.progress.close();
        await this.loaders.showAlert(CRITICAL.title, CRITICAL.text);
        return false;
      }
      this.progress.show(0.9, 'A Aguardar Sincronização de Vendas...<br>Por Favor Aguarde!');
      await delay(TRIES_AGAIN_AFTER);
    }
    return false;
  }

  /** Rejects while nobody can tell. */
  private async isMaster(): Promise<boolean> {
    const { platform, devices } = this;
    if (!platform.isWeb) return false;
    // As long as its own agent has said nothing, no station is the master.
    if (!(await devices.isPosMaster())) await devices.getAddresses();
    return (await devices.isPosMaster()) && !!(await devices.getStatus()).useSync;
  }

  /** Where there is something to keep, and the agent can keep it. */
  private async canStart(): Promise<boolean> {
    const { posSaveSalesmanActions, posSaveTablesStatus, locationPosMultiStationOffline } = this.settings;
    // Documents need nothing but their own database.
    if (locationPosMultiStationOffline) return this.devices.offlineStatus();
    const keepsData = posSaveSalesmanActions || posSaveTablesStatus;
    return (keepsData && (await this.devices.syncStatus())) || this.waiting.hasDocuments();
  }

  /** A run that the operator sees begins neither over a payment nor over an alert that wants to be read. */
  private async isGoodMoment(isQuiet: IsQuiet): Promise<boolean> {
    for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
      if (attempt) await delay(TRIES_AGAIN_AFTER);
      if (!this.state.canStart() || !(await this.network.checkNetworkStatus(true))) return false;
      if (isQuiet() || (!this.nav.isCustomerBusy() && !this.loaders.alerts.current())) return true;
    }
    return false;
  }

  /**
   * Whether the cloud service takes anything now. It says as well whether the location may go on selling offline. Whoever
   * has pressed a key for it hears of it when the session was refused.
   */
  async isAllowed({ isPressed = false } = {}): Promise<boolean> {
    const { syncKey: sync_key, syncSalesKey: sync_sales_key } = this.settings;
    const status = await this.apiRoutes
      .posStatusSync({ sync_key, sync_sales_key }, { quiet: isPressed ? 'asked-again' : true })
      .catch((error: unknown) => {
        if (isCancelled(error)) throw error;
      });
    if (status) await this.mode.setAllowed(status.can_use_offline ?? false);
    return status?.can_sync ?? false;
  }

  /** Also when nobody can tell: the run then says why. */
  private mayWait(): Promise<boolean> {
    return this.waiting.hasAny().catch(() => true);
  }
}
