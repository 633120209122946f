import type { DocumentStatus } from '../enums';

/** A document that was made without the cloud service, as a station hands it to the master's agent. */
export interface OfflineSaleRecord {
  /** Company, location and offline series. */
  key: string;
  doc_id?: number;
  /** "<document code> <series code>/<number>" */
  doc_key: string;
  doc_status: DocumentStatus;
  /** The document as JSON text, without its lines, taxes and payments, which follow. */
  header: string;
  details: string;
  taxes: string;
  payments: string;
  extra: '';
  /** The same as somebody reads it. */
  action_description: string;
}

/** The document as the agent keeps it, also for some time after the cloud service has it. */
export interface StoredOfflineSale extends OfflineSaleRecord {
  guid: string;
  id: number;
  /** The cloud service has it. */
  synced: boolean;
  /** Somebody is changing or sending it. */
  is_locked?: boolean;
}

/** What became of the documents that the agent was given; a missing field means that they are not stored. */
export interface OfflineSalesStored {
  result?: boolean;
  /** Of the last one. */
  last_guid?: string;
}
