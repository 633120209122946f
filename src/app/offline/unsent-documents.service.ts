import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../core/cancelled';
import { LoadersService } from '../core/overlays/loaders.service';
import { NetworkService } from '../core/platform/network.service';
import type { OfflineDocument } from '../core/records/offline-document.model';
import { Settings } from '../core/session/settings';
import { DevicesService } from '../devices/devices.service';
import { documentOf } from './documents/sale-record.rules';
import { injectSync } from './fetch-sync';
import { OfflineModeService } from './offline-mode.service';
import { WaitingRecordsService } from './waiting-records.service';

export const SEND_AT_MASTER = [
  'Existem Vendas por Sincronizar!',
  'Antes de continuar, por favor prima o botão de sincronização no topo do ecrã do Posto Principal.',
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
  private readonly devices = inject(DevicesService);
  private readonly loaders = inject(LoadersService);
  private readonly mode = inject(OfflineModeService);
  private readonly network = inject(NetworkService);
  private readonly settings = inject(Settings);
  private readonly sync = injectSync();
  private readonly waiting = inject(WaitingRecordsService);

  /**
   * To be called before a day is closed. Sends them first, where this station does so. Rejects with `Cancelled` while
   * some are left, and the operator has read what to do.
   */
  async refuseWhileAnyWait(isMeant: (document: OfflineDocument) => boolean = () => true): Promise<void> {
    await this.sync((engine) => engine.syncAllUntilCompleted());
    if (!this.settings.serieOfflineId) return;
    const waiting = await this.waiting.documents().catch((error: unknown) => {
      // A location that no longer sells offline may have no master station any more.
      if (!this.settings.locationPosMultiStationOffline) return [];
      return this.loaders.fail('Verificar Vendas por Sincronizar', error);
    });
    if (!waiting.some((record) => isMeant(documentOf(record)))) return;
    // Without a connection, no button sends them: he reads that instead.
    if (!(await this.network.checkNetworkStatus())) throw new Cancelled();
    await this.loaders.refuse(...SEND_AT_MASTER);
  }

  /** For who sees figures or lists in which they are missing. He need not do anything. */
  async tellThatSomeWait(): Promise<void> {
    const doWait = await this.waiting
      .hasDocuments()
      .catch(() => this.settings.locationPosMultiStationOffline && 'perhaps');
    const [header, message] = doWait === 'perhaps' ? MAY_BE_MISSING : ARE_MISSING;
    if (doWait) this.loaders.showErrorMessage(header, message);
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
