/**
 * Names the states and kinds of synchronisation work as texts.
 */
export enum SyncActionType {
  all = 'all',
  salesman_canceled_item = 'salesman_canceled_item',
  salesman_table_change_item = 'salesman_table_change_item',
  salesman_open_cash_drawer = 'salesman_open_cash_drawer',
  tables_status = 'tables_status',
  offline_sales = 'offline_sales',
}

export enum SyncingStatus {
  stopped = 'stopped',
  running = 'running',
  pending = 'pending',
  has_warnings = 'has_warnings',
  has_errors = 'has_errors',
}

export enum OfflineStatus {
  off = 'off',
  on = 'on',
}

export enum TaskStatus {
  pending = 'pending',
  running = 'running',
  /**
   * The one member whose name differs from its text: `getTaskStatus` answers 'retry', so compare
   * with the member, not its name.
   */
  waiting_retry = 'retry',
  canceled = 'canceled',
  failed = 'failed',
  completed = 'completed',
}
