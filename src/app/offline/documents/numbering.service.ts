import { inject, Injectable } from '@angular/core';
import { DocumentNature, DocumentStatus, SaleErrorType } from '../../core/enums';
import { type Failure, failureCode, isUnanswered } from '../../core/http/failure.rules';
import type { DocumentNumberRecord } from '../../core/records/document-number.model';
import type { OfflineDocument } from '../../core/records/offline-document.model';
import type { OfflineSaleRecord } from '../../core/records/offline-sale.model';
import type { PosSale } from '../../core/records/sale.model';
import { delay } from '../../core/utils';
import { DevicesService } from '../../devices/devices.service';
import { MasterConnectionService } from '../../sale/store/master-connection.service';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { UnfinishedWorksService } from '../../sale/store/unfinished-works.service';
import { hasSameLines } from '../../sale/lines/lines.rules';
import { SaleRestService } from '../../sale/tables/sale-rest.service';
import {
  brokenSeries,
  IS_LOCKED,
  isMasterAtFault,
  masterFault,
  offlineFailureText,
  refusal,
  unnumbered,
} from '../offline-failure.rules';
import { signedText } from './fiscal-codes.rules';
import { documentOf } from './sale-record.rules';

/** A document that is ready to be stored under its number. */
export interface Numbered {
  document: OfflineDocument;
  record: OfflineSaleRecord;
}

/** What this station has begun. */
interface Attempt {
  /** The document's guid. */
  id: string;
  /** The sale that is to become a document. */
  sale: PosSale;
  /** The numbering record, which may be locked for it. */
  numbering: string;
  /** Known from the moment on at which the agent may have stored the document. */
  numbered?: Pick<OfflineDocument, 'doc_key' | 'document_number'>;
}

const ALL = 9999;
const MASTER_AWAY = 'Sem Ligação ao Posto Principal';
const UNKNOWN_END =
  'O Posto Principal não consegue dizer se a última venda já tem documento.<br>Por favor reinicie o Posto Principal e tente novamente.';
/** Another station has its number after a moment; one that is switched off in the middle of it lets nobody in. */
const LOOKS_AT_LOCK = 6;
const LOOKS_AGAIN_AFTER = 400;
const NUMBERING = {
  inUse: 'A numeração para estes documentos está a ser utilizada.<br>Por favor aguarde e tente novamente.',
  corrupted:
    'A numeração para estes documentos foi corrompida.<br>Por favor contacte o nosso suporte para mais informação.',
  refused: 'Não foi possível obter a numeração para o documento:',
  notFound: 'Não foi possível obter a numeração para o documento.<br>Por favor aguarde e tente novamente.',
  none: 'Não foi possível gerar a numeração para o documento.',
};
/** Whoever was slow has lost his number to another station, which took his lock for one that was left behind. */
const OVERTAKEN: Failure = { kind: 'refused', message: NUMBERING.inUse, code: IS_LOCKED };
const BROKEN = brokenSeries(NUMBERING.corrupted);

/**
 * Gives each document a number of its own, with all stations of the location at work. The master station's agent locks
 * the numbers of a series for one station at a time; a document that is stored moves them on and unlocks them.
 *
 * Any answer may get lost after the agent has done what it was asked. So each attempt is written down on this station
 * first, and before the next one the agent is asked how it ended.
 */
@Injectable({ providedIn: 'root' })
export class NumberingService {
  private readonly devices = inject(DevicesService);
  private readonly master = inject(MasterConnectionService);
  private readonly rest = inject(SaleRestService);
  private readonly storage = inject(SaleStorageService);
  private readonly attempts = inject(UnfinishedWorksService).of<Attempt>('numbering', (attempt) =>
    this.finish(attempt),
  );

  /**
   * What this station has left open is settled first. Rejects while nobody can tell how that ended; with a `sale`, only
   * if it may have a document itself.
   */
  async settle(sale?: PosSale): Promise<void> {
    const left = await this.attempts.finishNow();
    const mayHaveDocument = left.filter(({ numbered }) => numbered);
    if (!mayHaveDocument.some((attempt) => !sale || attempt.sale.guid === sale.guid)) return;
    if (!(await this.master.isBack())) throw refusal(MASTER_AWAY);
    throw masterFault(UNKNOWN_END);
  }

  /** A document by its own guid: that of a sale which another station may have closed before its power went. */
  async find(id: string): Promise<OfflineDocument | null> {
    const stored = await this.devices.offlineSalesList({}, { limit: ALL, descending: true });
    return stored.map(documentOf).find(({ guid }) => guid === id) ?? null;
  }

  /**
   * `work` makes the document while nobody else can take its number; where `mayExist`, only if it isn't there yet.
   * Rejects only when there is no document.
   */
  async withNumberingLock(
    attempt: Attempt,
    work: (last: DocumentNumberRecord) => Promise<Numbered>,
    { mayExist = false } = {},
  ): Promise<OfflineDocument> {
    const { sale } = attempt;
    const outcome = await this.attempts.carryOut(attempt, async () => {
      let made = await this.tryOnce(attempt, work, mayExist);
      if (!made.document && made.error === OVERTAKEN) made = await this.tryOnce(attempt, work, mayExist);
      if (made.document && !isBill(sale)) await this.storage.rememberFinalizedPosSale(sale.guid);
      return made;
    });
    if (!outcome.document) throw outcome.error;
    return outcome.document;
  }

  private async tryOnce(
    attempt: Attempt,
    work: (last: DocumentNumberRecord) => Promise<Numbered>,
    mayExist: boolean,
  ): Promise<{ document: OfflineDocument } | { document?: undefined; error: unknown }> {
    let begun = attempt;
    let locked: DocumentNumberRecord | undefined;
    try {
      const last = await this.getDocumentInfo(attempt.numbering);
      locked = last;
      // Only now can no other station be in the middle of it.
      const earlier = mayExist ? await this.find(attempt.id) : null;
      if (earlier) {
        await this.unlock(attempt.numbering);
        return { document: earlier };
      }
      const numbered = await work(last);
      const { doc_key, document_number } = numbered.document;
      begun = { ...attempt, numbered: { doc_key, document_number } };
      await this.attempts.keep(begun);
      await this.store(last, numbered);
      return { document: numbered.document };
    } catch (error) {
      // Whoever else has the lock goes on with it.
      if (failureCode(error) === IS_LOCKED) return { error };
      const document = await this.endOf(begun, locked).catch(async () => {
        if (!(await this.master.isBack())) throw refusal(MASTER_AWAY);
        // What went wrong first says more than that nobody can look it up.
        return this.endOf(begun, locked).catch(() => Promise.reject(error));
      });
      if (document) return { document };
      return { error: (locked && (await this.sinceLocked(locked))) ?? error };
    }
  }

  /** The record from which the next number is taken. From now on it is locked for this station. */
  async getDocumentInfo(numbering: string): Promise<DocumentNumberRecord> {
    const record = await this.lock(numbering).catch((error: unknown): never => {
      const code = failureCode(error);
      if (code === SaleErrorType.corrupted_hash) throw BROKEN;
      if (code === IS_LOCKED) throw { ...refusal(NUMBERING.inUse), code };
      if (!isMasterAtFault(error)) throw refusal(NUMBERING.notFound);
      // A series that is used up, say: no waiting helps.
      throw masterFault(`${NUMBERING.refused}<br>${offlineFailureText(error)}`, code);
    });
    if (!record) throw unnumbered(NUMBERING.notFound);
    if (record.last_number === undefined) throw masterFault(NUMBERING.none);
    if (!record.is_locked) throw masterFault('config doc number not locked');
    return record;
  }

  private async lock(numbering: string): Promise<DocumentNumberRecord | null> {
    for (let look = 1; ; look++) {
      try {
        return await this.devices.documentNumberGet(numbering, { lock: true });
      } catch (error) {
        if (failureCode(error) !== IS_LOCKED || look === LOOKS_AT_LOCK) throw error;
        await delay(LOOKS_AGAIN_AFTER);
      }
    }
  }

  private async store(last: DocumentNumberRecord, { document, record }: Numbered): Promise<void> {
    const { guid } = last;
    const { useSyncServerMultiOffline: isOneStep } =
      this.devices.lastStatus() ?? (await this.devices.getStatus());
    const stored = isOneStep
      ? await this.devices.offlineSalesAddSingle(record, guid, {
          guid,
          confirmation_last_number: last.last_number ?? 0,
          confirmation_last_hash: last.last_hash ?? '',
          confirmation_last_document_date: last.last_document_date ?? '',
          confirmation_last_document_time: last.last_document_time ?? '',
          confirmation_last_hash_info: last.last_hash_info ?? '',
          hash_info: signedText(document),
        })
      : await this.devices.offlineSalesAdd([record]);
    if (!stored?.result || !stored.last_guid) throw masterFault('No Sync Sale Saved');
    if (!isOneStep) await this.moveOn(document, last);
  }

  /** Whether others have made documents since this station has locked the numbers: `locked`, as they were then. */
  private async isOvertaken(locked: DocumentNumberRecord): Promise<boolean> {
    return (await this.sinceLocked(locked)) === OVERTAKEN;
  }

  /** What has become of the numbers; null while they are as this station has locked them, or nobody can tell. */
  private async sinceLocked({ guid, ...locked }: DocumentNumberRecord): Promise<Failure | null> {
    const now = await this.devices.documentNumberGet(guid).catch(() => null);
    if (!now) return null;
    const ahead = (now.last_number || 0) - (locked.last_number || 0);
    if (ahead > 0) return OVERTAKEN;
    // An older copy of the agent's database has come back: what follows would bear the numbers of other documents.
    const isOther = ahead < 0 || (now.last_hash || '') !== (locked.last_hash || '');
    return isOther ? BROKEN : null;
  }

  /**
   * The document, if it was stored and has its number. Otherwise nothing is left of it, and others may take the number.
   * `locked`: the numbers, where this station has locked them for it.
   */
  private async endOf(
    { id, numbering, numbered }: Attempt,
    locked?: DocumentNumberRecord,
  ): Promise<OfflineDocument | null> {
    if (numbered) {
      const sameKey = await this.devices.offlineSalesList({ doc_key: numbered.doc_key });
      const own = sameKey.find((record) => documentOf(record).guid === id);
      if (own) {
        const document = documentOf(own);
        const last = await this.devices.documentNumberGet(numbering);
        const hasNumber = (last?.last_number ?? 0) >= numbered.document_number;
        // With two of them, the other one has taken the number.
        if (sameKey.length === 1 && last && (hasNumber || (await this.takesItsNumber(document, last))))
          return document;
        await this.devices.offlineSalesDelete(own.guid);
      }
    }
    if (!locked) await this.unlockAbandoned(numbering);
    // Now the lock may be that of the station that was quicker.
    else if (!(await this.isOvertaken(locked))) await this.unlock(numbering);
    return null;
  }

  /** For a lock that may be another station's: one that is at work lets it go soon, or goes on to the next number. */
  async unlockAbandoned(numbering: string): Promise<void> {
    const before = await this.devices.documentNumberGet(numbering);
    if (!before?.is_locked) return;
    for (let look = 1; look < LOOKS_AT_LOCK; look++) {
      await delay(LOOKS_AGAIN_AFTER);
      const now = await this.devices.documentNumberGet(numbering);
      if (!now?.is_locked || now.last_number !== before.last_number) return;
    }
    await this.release(before);
  }

  /**
   * Lets a number go that a station has left behind. If its document is stored already, that counts: two with one number
   * would keep all that come after them from the cloud service.
   */
  async release(last: DocumentNumberRecord): Promise<void> {
    const { guid, document_code, serie_code, last_number } = last;
    const doc_key = `${document_code} ${serie_code}/${(last_number || 0) + 1}`;
    const [stored] = await this.devices.offlineSalesList({ doc_key, synced: false });
    if (!stored || !(await this.takesItsNumber(documentOf(stored), last))) await this.unlock(guid);
  }

  /** For a document that was stored by itself: whether it is the last one of its series now, which unlocks that. */
  private async takesItsNumber(document: OfflineDocument, last: DocumentNumberRecord): Promise<boolean> {
    const { document_number: number, last_hash } = document;
    if (number !== (last.last_number || 0) + 1 || last_hash !== (last.last_hash ?? '')) return false;
    try {
      await this.moveOn(document, last);
      return true;
    } catch (error) {
      if (isUnanswered(error)) throw error;
      return false;
    }
  }

  private moveOn(document: OfflineDocument, last: DocumentNumberRecord): Promise<unknown> {
    return this.devices.documentNumberUpdate(last.guid, {
      confirmation_last_number: last.last_number ?? 0,
      confirmation_last_hash: last.last_hash ?? '',
      last_number: document.document_number,
      last_hash: document.signature_hash_pt,
      last_document_date: document.document_date,
      last_document_time: document.document_time,
      last_hash_info: signedText(document),
    });
  }

  private async unlock(numbering: string): Promise<void> {
    await this.devices.documentNumberUnlock(numbering).catch(async (error: unknown) => {
      // A record that is gone needs no key. One that stays locked would keep the whole location from selling.
      if (isUnanswered(error) || (await this.devices.documentNumberGet(numbering))?.is_locked) throw error;
    });
  }

  /** What a till left behind that was closed in the middle of it: the sale may have its document by now. */
  private async finish(attempt: Attempt): Promise<void> {
    const { sale } = attempt;
    const document = await this.endOf(attempt);
    // Of one that was annulled since, the sale is to be paid anew.
    if (!document || document.document_status === DocumentStatus.annulled || isBill(sale)) return;
    // Colleagues may have served the table since: whoever is paid for that finds this document, and keeps the rest.
    const stored = await this.storage.getPosSale(sale);
    if (stored && !hasSameLines(stored.details, sale.details)) return;
    await this.storage.rememberFinalizedPosSale(sale.guid);
    if (sale.is_partial) await this.rest.takePaidPartOffTable(sale);
    else await this.storage.removeFinalizedPosSale(sale);
  }
}

/** The table goes on after a bill; after any other document its sale is never charged again. */
const isBill = ({ document_nature }: PosSale) => document_nature === DocumentNature.table_consult;
