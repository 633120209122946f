import { TaskStatus } from '../enums';
import { CloudRequests, Id, path, QueryValues, ServerForm, Values } from './cloud-requests';
import { disabled, recordRoutes } from './record-routes';

/** Access control, and the master station's exchange with the cloud service. */
export const ticketsAndSyncRoutes = (cloud: CloudRequests) => ({
  getUpdateTicketConfig: (key: Id, query?: QueryValues) =>
    cloud.get<ServerForm>(path`tickets/config/${key}/update`, query),
  updateTicketConfig: (key: Id, values: Values) => cloud.post(path`tickets/config/${key}/update`, values),

  // A ticket user has no id: the PIN is the key in its paths.
  ...recordRoutes(cloud, 'TicketUser', 'tickets/user'),
  deleteTicketUser: (pin: Id, disable = false, reason = '') =>
    cloud.post(path`tickets/user/${pin}/delete`, disable ? disabled(reason) : {}),
  getTicketUsers: () => cloud.get<any[]>('tickets/users'),
  ...recordRoutes(cloud, 'TicketDoor', 'tickets/door'),
  getTicketDoors: () => cloud.get<any[]>('tickets/doors'),
  ...recordRoutes(cloud, 'TicketCard', 'tickets/card'),
  getTicketCards: () => cloud.get<any[]>('tickets/cards'),
  ticketLogsDataSync: (records: readonly object[]) =>
    cloud.post<{ task_id?: string }>('tickets/logs/sync', records),
  getTaskStatus: (taskId: Id) => cloud.get<{ status: TaskStatus }>(path`tasks/${taskId}/status`),

  posStatusSync: (keys: { sync_key: string; sync_sales_key: string }) =>
    cloud.get<{ can_sync?: boolean; can_use_offline?: boolean }>('rest/status_sync', keys),
  checkOfflineSync: () => cloud.get('check_offline_sync'),
  posBulkDataSync: (values: Values) => cloud.post('rest/bulk_data_sync', values),
  posBulkSaleSync: (values: Values) => cloud.post('rest/bulk_sale_sync', values),
});
