import { inject, Injectable } from '@angular/core';
import { DocumentStatus } from '../../core/enums';
import { failureCode, isUnanswered } from '../../core/http/failure.rules';
import type { OfflineDocument } from '../../core/records/offline-document.model';
import type { OfflineSaleRecord, StoredOfflineSale } from '../../core/records/offline-sale.model';
import { Settings } from '../../core/session/settings';
import { DevicesService } from '../../devices/devices.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { SentSalesService } from '../../sale/store/sent-sales.service';
import { UnfinishedWorksService } from '../../sale/store/unfinished-works.service';
import { refusal } from '../offline-failure.rules';
import { LateAnnulmentsService } from './late-annulments.service';
import { documentOf, offlineSaleRecord } from './sale-record.rules';

const GONE = refusal('O documento já não se encontra no Posto Principal.');
const SENT = refusal(
  'Venda já foi Sincronizada!<br>Para anular, por favor aceda ao ecrã Menu -> Vendas e faça a anulação da mesma.',
);
const BUSY = refusal(
  'A Venda está a ser alterada ou sincronizada!<br>Para consultar ou editar a venda deve aguardar que a operação em curso termine e tentar novamente.',
);

/** The documents that the master station keeps: until the cloud service has them, and for some time after that. */
@Injectable({ providedIn: 'root' })
export class StoredDocumentsService {
  private readonly annulments = inject(LateAnnulmentsService);
  private readonly devices = inject(DevicesService);
  private readonly settings = inject(Settings);
  private readonly sentSales = inject(SentSalesService);
  private readonly storage = inject(SaleStorageService);
  /** One that stays locked would keep all that were made after it from being sent. */
  private readonly locks = inject(UnfinishedWorksService).of<{ id: string }>('annulment', ({ id }) =>
    this.unlock(id),
  );

  recordOf(document: OfflineDocument): OfflineSaleRecord {
    const { settings } = this;
    return offlineSaleRecord(document, {
      key: settings.syncSalesKey,
      salesman: settings.posUseSalesmanAuthentication ? settings.activeSalesmanId : null,
      salesmen: settings.salesmen,
      billing: settings,
    });
  }

  async get(docKey: string): Promise<OfflineDocument> {
    return documentOf(await this.find(docKey));
  }

  /** Null when the master station keeps none with this key. Rejects while somebody is changing or sending it. */
  async look(docKey: string): Promise<{ document: OfflineDocument; cloudId: number } | null> {
    const record = await this.devices.offlineSalesGetByDocKey(docKey);
    if (!record) return null;
    if (record.is_locked) throw BUSY;
    const document = documentOf(record);
    return { document, cloudId: document.id || record.doc_id || 0 };
  }

  /** Only before the cloud service has it: from then on it is annulled there. Rejects when it stays valid. */
  async annul(docKey: string, reason: string): Promise<OfflineDocument> {
    const { guid } = await this.find(docKey);
    const lock = { id: guid };
    await this.locks.note(lock);
    try {
      const annulled = await this.annulLocked(guid, reason);
      await this.haveSalePaidAnew(annulled).catch(() => undefined);
      // A slow station's lock may have been taken for one that a dead till has left, and the document be on its way.
      await this.annulments.keep({ id: guid, doc_key: docKey, reason: annulled.status_reason ?? '' });
      await this.locks.forget(lock);
      return annulled;
    } catch (error) {
      await (isUnanswered(error) ? this.locks.keep(lock) : this.locks.forget(lock));
      throw failureCode(error) === 'offline_sale_is_locked' ? BUSY : error;
    }
  }

  private async annulLocked(guid: string, status_reason: string): Promise<OfflineDocument> {
    const record = await this.devices.offlineSalesGet(guid, { lock: true });
    if (!record) throw GONE;
    try {
      if (record.synced) throw SENT;
      const document = documentOf(record);
      // Another station was first: its reason stands.
      if (document.document_status === DocumentStatus.annulled) return document;
      const annulled = { ...document, document_status: DocumentStatus.annulled, status_reason };
      await this.devices.offlineSalesUpdate(guid, this.recordOf(annulled));
      return annulled;
    } finally {
      await this.devices.offlineSalesUnlock(guid);
    }
  }

  /** A till that went dark in the middle of it has left the sale open: its guests would pay for an annulled document. */
  private async haveSalePaidAnew(annulled: OfflineDocument): Promise<void> {
    const sales = await this.storage.getPosSales({ withPartials: true, ofAnyKind: true });
    const sale = sales.find(({ sent }) => sent?.offline_guid === annulled.guid);
    if (sale) await this.sentSales.forget(sale);
  }

  private async unlock(guid: string): Promise<void> {
    await this.devices.offlineSalesUnlock(guid).catch((error: unknown) => {
      // One that is gone needs no key.
      if (isUnanswered(error)) throw error;
    });
  }

  private async find(docKey: string): Promise<StoredOfflineSale> {
    const record = await this.devices.offlineSalesGetByDocKey(docKey);
    if (!record) throw GONE;
    return record;
  }
}
