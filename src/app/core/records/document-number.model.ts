import type { OfflineSeries } from './offline.model';

/** The last document of a series: the next one is numbered after it, and signed together with its signature. */
export interface LastDocument {
  /** 0 when there is none. */
  last_number: number;
  /** Its signature. */
  last_hash: string;
  last_document_date: string;
  last_document_time: string;
  /** The text that was signed. */
  last_hash_info: string;
}

/**
 * Where the location stands with the numbers of one offline series and type of document. The master station's agent
 * keeps it for all stations; it begins as a copy of the series.
 */
export interface DocumentNumberRecord
  extends OfflineSeries, Partial<Omit<LastDocument, keyof OfflineSeries>> {
  /** Somebody is taking the next number. */
  is_locked?: boolean;
  /** The agent found its chain of signatures broken: it gives no more numbers. */
  is_corrupted?: boolean;
}

/** The new last document, and the one that its station believes to replace: the agent refuses when another was there. */
export interface DocumentNumberUpdate extends LastDocument {
  confirmation_last_number: number;
  confirmation_last_hash: string;
}

/** The same for a document that is stored in the same step: the agent reads the new values from that. */
export interface DocumentNumberConfirmation {
  /** Of the numbering record. */
  guid: string;
  confirmation_last_number: number;
  confirmation_last_hash: string;
  confirmation_last_document_date: string;
  confirmation_last_document_time: string;
  confirmation_last_hash_info: string;
  /** The text that was signed for the new document. */
  hash_info: string;
}
