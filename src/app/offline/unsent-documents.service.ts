import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { Cancelled } from '../core/cancelled';
import { LoadersService } from '../core/overlays/loaders.service';
import { NetworkService } from '../core/platform/network.service';
import type { StoredOfflineSale } from '../core/records/offline-sale.model';
import type { PendingSyncs } from '../core/records/sync-status.model';
import { Settings } from '../core/session/settings';
import { isSameId } from '../core/utils/values.rules';
import { DevicesService } from '../devices/devices.service';
import { documentOf } from './documents/sale-record.rules';
import { injectSync } from './fetch-sync';
import { OfflineModeService } from './offline-mode.service';
import { SyncState } from './sync-state';
import { WaitingRecordsService } from './waiting-records.service';

export const SEND_AT_MASTER = [
  'Existem Vendas por Sincronizar!',
  'Antes de continuar, por favor prima o botão de sincronização no topo do ecrã do Posto Principal.',
] as const;

const CLOSE_ANYWAY = { color: 'danger', confirmText: 'Fechar Mesmo Assim', cancelText: 'Voltar' } as const;
const MISSING_IN_TILL = [
  'Existem Vendas por Sincronizar!',
  'Podem faltar vendas offline nos totais desta caixa. Para as enviar antes, prima o botão de sincronização no topo do ecrã do Posto Principal.<br><br>Se fechar já, contam nesta caixa assim que forem enviadas.',
  CLOSE_ANYWAY,
] as const;
const NOT_ENTERED = [
  'O Serviço Tessaro ainda Regista Vendas Offline!',
  'Podem faltar nos totais. Se puder, aguarde um momento e tente novamente.',
  CLOSE_ANYWAY,
] as const;
const ARE_MISSING = [
  'Faltam Vendas Offline!',
  'Para as ver aqui, prima o botão de sincronização no Posto Principal.',
] as const;
const MAY_BE_MISSING = ['Podem Faltar Vendas Offline!', 'O Posto Principal não responde.'] as const;
const SEND_AT_FORMER_MASTER = [
  'Existem Vendas por Sincronizar!',
  'O anterior Posto Principal ainda tem vendas por enviar. Antes de continuar, por favor abra lá a aplicação e prima o botão de sincronização no topo do ecrã.',
] as const;
const FORMER_MASTER_SILENT = [
  'O Anterior Posto Principal não Responde!',
  'Não é possível saber se ainda tem vendas offline por enviar. Se continuar, essas vendas <b>só chegarão</b> ao Serviço Tessaro quando voltar a abrir a aplicação nesse posto.<br><br>Se for possível, ligue-o primeiro e tente novamente.',
  { color: 'danger', confirmText: 'Continuar sem Verificar' },
] as const;

/** What has to wait until the cloud service has the documents that were made offline. */
@Injectable({ providedIn: 'root' })
export class UnsentDocumentsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly mode = inject(OfflineModeService);
  private readonly network = inject(NetworkService);
  private readonly settings = inject(Settings);
  private readonly state = inject(SyncState);
  private readonly sync = injectSync();
  private readonly waiting = inject(WaitingRecordsService);

  /** To be called before a day is closed: what arrives later would have no place in it. Rejects as `refuseWhileAnyWait`. */
  async settleBeforeDayCloses(): Promise<void> {
    const areEntered = this.areEntered();
    await this.refuseWhileAnyWait();
    await this.askUnless(areEntered);
  }

  /**
   * To be called before the till of a session is closed. Its documents name that session, and count there whenever they
   * arrive: nobody has to go to the master station for them. Rejects with `Cancelled` when the operator would rather wait.
   */
  async settleBeforeTillCloses(session: number | string): Promise<void> {
    const areEntered = this.areEntered();
    const waiting = await this.documentsLeft().catch(() => null);
    if (waiting?.every((record) => !isSameId(documentOf(record).session_id, session)))
      return this.askUnless(areEntered);
    // Without a connection, no till is closed.
    if (!(await this.network.checkNetworkStatus())) throw new Cancelled();
    if (!(await this.loaders.confirmActionAlert(...MISSING_IN_TILL))) throw new Cancelled();
  }

  /** Sends them first, where this station does so. Rejects with `Cancelled` while some are left, and the operator has read what to do. */
  async refuseWhileAnyWait(): Promise<void> {
    const waiting = await this.documentsLeft().catch(
      this.loaders.explain('Verificar Vendas por Sincronizar'),
    );
    if (!waiting.length) return;
    // Without a connection, no button sends them: he reads that instead.
    if (!(await this.network.checkNetworkStatus())) throw new Cancelled();
    await this.loaders.refuse(...SEND_AT_MASTER);
  }

  private async documentsLeft(): Promise<StoredOfflineSale[]> {
    await this.sync((engine) => engine.syncAllUntilCompleted());
    if (!this.settings.serieOfflineId) return [];
    // A location that no longer sells offline may have no master station any more.
    if (!this.settings.locationPosMultiStationOffline) return this.waiting.documents().catch(() => []);
    return (await Promise.all([this.waiting.documents(), this.waiting.documentsOfOtherSeries()])).flat();
  }

  /**
   * The cloud service takes documents at once, but works through them in its own time. Whoever sends them has waited for
   * that. Never rejects.
   */
  private async areEntered(): Promise<boolean> {
    if (!this.settings.locationPosMultiStationOffline || this.state.canStart()) return true;
    const { uses_offline, has_pending_sale_syncs } = await this.apiRoutes
      .checkOfflineSync()
      .catch((): PendingSyncs => ({}));
    return !uses_offline || !has_pending_sale_syncs;
  }

  private async askUnless(areEntered: Promise<boolean>): Promise<void> {
    if (!(await areEntered) && !(await this.loaders.confirmActionAlert(...NOT_ENTERED)))
      throw new Cancelled();
  }

  /** For who sees figures or lists in which they are missing. He need not do anything. */
  async tellThatSomeWait(session?: number | string): Promise<void> {
    const missing = await this.whatIsMissing(session);
    if (missing) this.loaders.showErrorMessage(...missing);
  }

  /** What the figures of all sales lack now, or those of one till's `session`: in a few words, and what helps. */
  async whatIsMissing(session?: number | string): Promise<readonly [string, string] | null> {
    if (!this.settings.serieOfflineId) return null;
    const isOfSession = (record: StoredOfflineSale) => isSameId(documentOf(record).session_id, session);
    const doWait = await (
      session === undefined
        ? this.waiting.hasDocuments()
        : this.waiting.documents().then((documents) => documents.some(isOfSession))
    ).catch(() => null);
    if (doWait === null) return this.settings.locationPosMultiStationOffline ? MAY_BE_MISSING : null;
    return doWait ? ARE_MISSING : null;
  }

  /**
   * Has the location change whether it sells offline, with which series, or which station is the master. Documents that
   * wait would never be sent afterwards: none may be left, and no other station may make one before the change stands.
   */
  async changeSeries<T>(change: () => Promise<T>): Promise<T> {
    await this.refuseWhileAnyWait();
    if (this.settings.serieOfflineId && (await this.devices.hasFormerMaster()))
      return this.afterFormerMaster(change);
    if (!(await this.mode.canUseOfflineSale())) return change();
    await this.mode.turnOff();
    try {
      await this.refuseWhileAnyWait();
      return await change();
    } catch (error) {
      await this.mode.turnOn().catch(() => undefined);
      throw error;
    }
  }

  /** One that is broken can't keep the location from going on: whoever takes its place reads what may be lost. */
  private async afterFormerMaster<T>(change: () => Promise<T>): Promise<T> {
    const { devices, loaders } = this;
    const wasOffline = await devices.sellsFormerMasterOffline().catch(() => null);
    if (wasOffline === null) {
      if (!(await loaders.confirmActionAlert(...FORMER_MASTER_SILENT))) throw new Cancelled();
      return change();
    }
    await devices.haveFormerMasterSellOffline(false);
    try {
      if ((await devices.documentsOfFormerMaster()).length) await loaders.refuse(...SEND_AT_FORMER_MASTER);
      return await change();
    } catch (error) {
      await devices.haveFormerMasterSellOffline(wasOffline).catch(() => undefined);
      throw error;
    }
  }
}
