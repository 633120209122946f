import { createSign } from 'node:crypto';
import type { DocumentNumberRecord, LastDocument } from '../../src/app/core/records/document-number.model.ts';
import { Refusal } from '../answer.ts';

const CONFIRMATION = 'confirmation_';

/** The numbers of the location's offline documents. Whoever takes the next one holds its record until he commits. */
export class Numbering {
  readonly records = new Map<string, DocumentNumberRecord>();

  add(series: DocumentNumberRecord): void {
    if (this.records.has(series.guid))
      throw new Refusal(409, { error_code: 'already_exists', message: 'A numeração já existe.' });
    this.records.set(series.guid, { last_number: 0, last_hash: '', ...series, is_locked: false });
  }

  /** Nothing for a record that is not there. */
  get(guid: string, lock: boolean): DocumentNumberRecord | undefined {
    if (lock && this.records.has(guid)) this.lock(guid);
    return this.records.get(guid);
  }

  lock(guid: string): void {
    const record = this.find(guid);
    refuseCorrupted(record);
    if (record.is_locked)
      throw new Refusal(409, {
        error_code: 'config_doc_number_is_locked',
        message: 'A numeração está a ser usada.',
      });
    record.is_locked = true;
  }

  unlock(guid: string): void {
    this.find(guid).is_locked = false;
  }

  /** Refuses a caller whose `confirmation_…` values are no longer the last ones: somebody else took his number. */
  confirm(guid: string, confirmation: object): void {
    const record = this.find(guid);
    refuseCorrupted(record);
    const isOther = Object.entries(confirmation)
      .filter(([name]) => name.startsWith(CONFIRMATION))
      .some(([name, value]) => {
        const last = record[name.slice(CONFIRMATION.length) as keyof LastDocument];
        return String(last || '') !== String(value || '');
      });
    if (isOther)
      throw new Refusal(409, {
        error_code: 'config_doc_number_changed',
        message: 'Outro documento tem já este número.',
      });
  }

  /** The document stands: the next one may be numbered. */
  moveOn(guid: string, last: LastDocument): void {
    const { last_number, last_hash, last_document_date, last_document_time, last_hash_info } = last;
    Object.assign(this.find(guid), {
      last_number,
      last_hash,
      last_document_date,
      last_document_time,
      last_hash_info,
      is_locked: false,
    });
  }

  /** The signature that the tax authority asks for: RSA with SHA-1. The key is PEM, and kept nowhere. */
  sign(guid: string, payload: string, key: string): string {
    refuseCorrupted(this.find(guid));
    try {
      return createSign('RSA-SHA1').update(payload).sign(key, 'base64');
    } catch {
      throw new Refusal(400, { error_code: 'invalid_key', message: 'A chave de assinatura não serve.' });
    }
  }

  private find(guid: string): DocumentNumberRecord {
    const record = this.records.get(guid);
    if (!record) throw new Refusal(404, { error_code: 'not_found', message: 'A numeração não existe.' });
    return record;
  }
}

function refuseCorrupted({ is_corrupted }: DocumentNumberRecord): void {
  if (is_corrupted)
    throw new Refusal(409, { error_code: 'corrupted_hash', message: 'A numeração está corrompida.' });
}
