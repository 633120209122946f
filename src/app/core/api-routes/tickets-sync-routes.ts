/*
 * Maps ticket administration and synchronisation onto requests of the given `CloudRequests`.
 * Users, doors and cards follow one pattern: a list, a form to fetch and post for a new record,
 * the same for an existing one, and a delete. The synchronisation half posts batches and asks how
 * far they have got, mostly with a manner that marks the request as quiet.
 */
import { TaskStatus } from '../enums';
import type { Manner } from '../http/manner';
import type { ServerForm } from '../records/server-form.model';
import type { PendingSyncs, SyncStatus } from '../records/sync-status.model';
import type { TicketCard, TicketDoor, TicketUser } from '../records/ticket.model';
import { CloudRequests, type Id, path, type QueryValues, type Values } from './cloud-requests';
import { disabled } from './disabled';

/**
 * Shared by several routes and spread into new objects below, so it must not be changed in place.
 */
const QUIET = { quiet: true };

/** Access control, and the master station's exchange with the cloud service. */
export const ticketsAndSyncRoutes = (cloud: CloudRequests) => ({
  getUpdateTicketConfig: (key: Id, query?: QueryValues) =>
    cloud.get<ServerForm>(path`tickets/config/${key}/update`, query),
  updateTicketConfig: (key: Id, values: Values) => cloud.post(path`tickets/config/${key}/update`, values),

  // A ticket user has no id: the PIN is the key in its paths.
  getTicketUsers: () => cloud.get<TicketUser[]>('tickets/users'),
  getAddTicketUser: () => cloud.get<ServerForm>('tickets/user/new'),
  addTicketUser: (values: Values) => cloud.post('tickets/user/new', values),
  getUpdateTicketUser: (pin: Id) => cloud.get<ServerForm>(path`tickets/user/${pin}/update`),
  updateTicketUser: (pin: Id, values: Values) => cloud.post(path`tickets/user/${pin}/update`, values),
  // With `disable` set, the body comes from `disabled(reason)`; otherwise the body is empty and
  // the reason is not sent, even when one was given.
  deleteTicketUser: (pin: Id, disable = false, reason = '') =>
    cloud.post(path`tickets/user/${pin}/delete`, disable ? disabled(reason) : {}),

  getTicketDoors: () => cloud.get<TicketDoor[]>('tickets/doors'),
  getAddTicketDoor: () => cloud.get<ServerForm>('tickets/door/new'),
  addTicketDoor: (values: Values) => cloud.post('tickets/door/new', values),
  getUpdateTicketDoor: (id: Id) => cloud.get<ServerForm>(path`tickets/door/${id}/update`),
  updateTicketDoor: (id: Id, values: Values) => cloud.post(path`tickets/door/${id}/update`, values),
  deleteTicketDoor: (id: Id) => cloud.post(path`tickets/door/${id}/delete`),

  getTicketCards: () => cloud.get<TicketCard[]>('tickets/cards'),
  getAddTicketCard: () => cloud.get<ServerForm>('tickets/card/new'),
  addTicketCard: (values: Values) => cloud.post('tickets/card/new', values),
  getUpdateTicketCard: (id: Id) => cloud.get<ServerForm>(path`tickets/card/${id}/update`),
  updateTicketCard: (id: Id, values: Values) => cloud.post(path`tickets/card/${id}/update`, values),
  deleteTicketCard: (id: Id) => cloud.post(path`tickets/card/${id}/delete`),

  // The array itself is the body. The answer may be null or lack `task_id`, so check for an id
  // before asking `getTaskStatus` about it.
  ticketLogsDataSync: (records: readonly object[]) =>
    cloud.post<{ task_id?: string } | null>('tickets/logs/sync', records),
  // `quiet` carries a text here instead of `true`, which sets this repeated question apart from
  // the other quiet requests.
  getTaskStatus: (taskId: Id) =>
    cloud.get<{ status: TaskStatus }>(path`tasks/${taskId}/status`, {}, { quiet: 'asked-again' }),

  // Whoever synchronises tells of it, and only where somebody has asked for that.
  posStatusSync: (keys: { sync_key: string; sync_sales_key: string }, manner: Manner) =>
    cloud.get<SyncStatus>('rest/status_sync', keys, manner),
  /** Nothing says that nothing waits. */
  checkOfflineSync: async () => (await cloud.get<PendingSyncs | null>('check_offline_sync', {}, QUIET)) ?? {},
  // `isThere` is handed on to the client in the manner and is not called here; when omitted it is
  // passed as undefined.
  posBulkDataSync: (values: Values, isThere?: () => Promise<boolean>) =>
    cloud.post('rest/bulk_data_sync', values, {}, { ...QUIET, isThere }),
  posBulkSaleSync: (values: Values, isThere?: () => Promise<boolean>) =>
    cloud.post('rest/bulk_sale_sync', values, {}, { ...QUIET, isThere }),
});
