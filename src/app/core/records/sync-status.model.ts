/** What the cloud service says about a location that may sell offline. An absent key says no. */
export interface SyncStatus {
  can_sync?: boolean;
  can_use_offline?: boolean;
}

export interface PendingSyncs {
  uses_offline?: boolean;
  has_pending_sale_syncs?: boolean;
  has_pending_sale_syncs_with_critical_errors?: boolean;
}
