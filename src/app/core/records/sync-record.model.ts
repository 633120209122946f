import type { SyncActionType } from '../enums';

/** A record as the agent keeps it. */
export interface StoredSyncRecord extends SyncDataRecord {
  guid: string;
  id: number;
  /** The cloud service has it. */
  synced: boolean;
}

/** What the master station keeps for the cloud service until both are connected: who did what, and when. */
export interface SyncDataRecord {
  /** Company and location. */
  key: string;
  type: SyncActionType;
  type_description: string;
  /** "YYYY-MM-DD HH:MM:SS", as the next one. */
  value1: string;
  value2: string;
  /** Further facts, several in one text with ";" between them. */
  value3: string;
  value4: string;
  value5: string;
  /** The same as somebody reads it. */
  value6: string;
}
