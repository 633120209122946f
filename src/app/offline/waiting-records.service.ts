import { inject, Injectable } from '@angular/core';
import { ApiRoutesService } from '../core/api-routes/api-routes.service';
import { DocumentStatus } from '../core/enums';
import { NetworkService } from '../core/platform/network.service';
import type { DocumentNumberRecord } from '../core/records/document-number.model';
import type { StoredOfflineSale } from '../core/records/offline-sale.model';
import { Settings } from '../core/session/settings';
import { delay } from '../core/utils';
import { isSameId } from '../core/utils/values.rules';
import { DevicesService } from '../devices/devices.service';
import { SaleStorageService } from '../sale/store/sale-storage.service';
import { LateAnnulmentsService } from './documents/late-annulments.service';
import { documentOf } from './documents/sale-record.rules';
import { refusal } from './offline-failure.rules';

const ALL = 9999;
/** Documents that the cloud service has can still be printed here. */
const SYNC_KEEP_SYNCED = 100;
const ATTEMPTS = 3;
const TRIES_AGAIN_AFTER = 2000;
/** Somebody is making a document, or annulling one. */
export const SERIES_IN_USE = refusal(
  'A Série Offline está a ser usada e não pode ser sincronizada. Por favor certifique-se que ninguém está a fechar contas e tente novamente.',
);

/** What the master station's agent keeps for the cloud service, and how it gets there. */
@Injectable({ providedIn: 'root' })
export class WaitingRecordsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly annulments = inject(LateAnnulmentsService);
  private readonly devices = inject(DevicesService);
  private readonly network = inject(NetworkService);
  private readonly settings = inject(Settings);
  private readonly storage = inject(SaleStorageService);

  /** Many records take their time at the cloud service; a dead line must not keep the operator waiting as long. */
  private readonly isLineThere = () => this.network.checkNetworkStatus(true);

  async hasData(): Promise<boolean> {
    return (await this.devices.syncList({ synced: false }, { limit: 1 })).length > 0;
  }

  /** Also after the location has gone back to selling online: what it has made until then is to be sent. */
  async newestDocuments(limit: number): Promise<StoredOfflineSale[]> {
    if (!this.settings.serieOfflineId) return [];
    return this.devices.offlineSalesList({ synced: false }, { limit, descending: true });
  }

  async hasDocuments(atLeast = 1): Promise<boolean> {
    return (await this.newestDocuments(atLeast)).length >= atLeast;
  }

  documents(): Promise<StoredOfflineSale[]> {
    return this.devices.offlineSalesList({ synced: false }, { limit: ALL });
  }

  /** With the new year the location gets a new series, while documents of the old one may still wait. */
  async documentsOfOtherSeries(): Promise<StoredOfflineSale[]> {
    const { syncKey, serieOfflineId } = this.settings;
    const series = new Set((await this.devices.documentNumbers()).map(({ serie_id }) => serie_id));
    const others = [...series].filter((id) => !isSameId(id, serieOfflineId));
    const filters = others.map((id) => ({ key: `${syncKey}-${id}`, synced: false }));
    const lists = filters.map((filter) => this.devices.offlineSalesList(filter, { limit: ALL }));
    return (await Promise.all(lists)).flat();
  }

  async hasAny(): Promise<boolean> {
    return (await this.hasDocuments()) || this.hasData();
  }

  /** Those of the series from which a station is taking a number, or from which one was when it was switched off. */
  async lockedNumbers(): Promise<DocumentNumberRecord[]> {
    const { serieOfflineId } = this.settings;
    const numbers = await this.devices.documentNumbers();
    return numbers.filter(({ serie_id, is_locked }) => is_locked && isSameId(serie_id, serieOfflineId));
  }

  async sendData(): Promise<void> {
    const { syncKey: sync_key, companyCode: company, locationId: location } = this.settings;
    try {
      const records = await this.devices.syncStart();
      await this.apiRoutes.posBulkDataSync({ sync_key, company, location, records }, this.isLineThere);
      await this.devices.syncOnSuccess();
    } catch (error) {
      await this.devices.syncOnError().catch(() => undefined);
      throw error;
    }
  }

  /** An answer may be lost on the way: the cloud service knows a document again that comes twice. */
  async sendDocuments(): Promise<void> {
    const { syncSalesKey: sync_key, companyCode: company, locationId: location } = this.settings;
    const { devices, apiRoutes } = this;
    try {
      await this.freeAbandoned();
      const records = await this.startRun();
      await this.noteAnnulled(records);
      const serie = this.settings.serieOfflineId;
      await apiRoutes.posBulkSaleSync({ sync_key, company, location, serie, records }, this.isLineThere);
      const { useSyncServerMultiOffline: isMarkedSingly } =
        devices.lastStatus() ?? (await devices.getStatus());
      if (isMarkedSingly) {
        for (const { guid } of records) await devices.offlineSalesUpdate(guid, { synced: true });
        await this.forgetOldest().catch(() => undefined);
        await devices.offlineSalesOnFinish();
      } else await devices.offlineSalesOnSuccess();
      await this.checkSent(records);
    } catch (error) {
      await devices.offlineSalesOnError().catch(() => undefined);
      throw error;
    }
  }

  /** Some may have gone before, when they were valid. */
  private async noteAnnulled(records: readonly StoredOfflineSale[]): Promise<void> {
    for (const record of records)
      if (record.doc_status === DocumentStatus.annulled)
        await this.annulments.keep({
          id: record.guid,
          doc_key: record.doc_key,
          reason: documentOf(record).status_reason ?? '',
        });
  }

  /**
   * A till that goes dark while it annuls a document leaves that locked, and all that were made after it would wait. One
   * that is only slow sees to it that the cloud service hears of the annulment.
   */
  private async freeAbandoned(): Promise<void> {
    let held = await this.lockedDocuments();
    // A till that was closed while it sent them has left them locked too.
    if (held.length) await this.devices.offlineSalesOnError();
    for (let look = 1; held.length && look < ATTEMPTS; look++) {
      await delay(TRIES_AGAIN_AFTER);
      const still = await this.lockedDocuments();
      held = held.filter((guid) => still.includes(guid));
    }
    for (const guid of held) await this.devices.offlineSalesUnlock(guid);
  }

  async unlockDocuments(): Promise<void> {
    for (const guid of await this.lockedDocuments()) await this.devices.offlineSalesUnlock(guid);
  }

  private async lockedDocuments(): Promise<string[]> {
    return (await this.documents()).filter(({ is_locked }) => is_locked).map(({ guid }) => guid);
  }

  /** In the order of their numbers. */
  private async startRun(): Promise<StoredOfflineSale[]> {
    for (let attempt = 1; ; attempt++) {
      const run = (await this.devices.offlineSalesStart()).filter(({ synced }) => !synced);
      // What is being numbered right now may still be taken back.
      if (run.length && !(await this.lockedNumbers()).length) return run.sort((a, b) => a.id - b.id);
      if (attempt === ATTEMPTS) throw SERIES_IN_USE;
      await this.devices.offlineSalesOnError();
      await delay(TRIES_AGAIN_AFTER);
    }
  }

  private async forgetOldest(): Promise<void> {
    const old = await this.devices.offlineSalesList(
      { synced: true },
      { limit: ALL, offset: SYNC_KEEP_SYNCED, descending: true },
    );
    if (!old.length) return;
    // Whoever is paid for a sale that is still open looks for its document here, and would make another one.
    const open = await this.storage.getPosSales({ ofAnyKind: true, withPartials: true, withConsults: true });
    const wanted = new Set(open.map(({ sent }) => sent?.offline_guid));
    for (const record of old)
      if (!wanted.has(documentOf(record).guid)) await this.devices.offlineSalesDelete(record.guid);
  }

  /** Others that were made meanwhile go with the next run. */
  private async checkSent(records: readonly StoredOfflineSale[]): Promise<void> {
    const sent = new Set(records.map(({ guid }) => guid));
    const waiting = await this.documents();
    if (waiting.some(({ guid }) => sent.has(guid)))
      throw refusal(
        'Sincronização de Vendas não Completou com Sucesso!<br> Por favor contacte o nosso suporte.',
      );
  }
}
