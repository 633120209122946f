/*
 * Maps the setup of a restaurant onto paths under rest/, from zones and tables to order groups,
 * printers and order messages. The usual course is to fetch a `ServerForm` with a get and post the
 * values to the same path; other actions on a record, such as zooming a zone, are posts that name
 * the action at the end of the path. Messages hang below an order group, and options below a
 * message, so those calls take the owner's id first. No state is kept, and replies go to the
 * caller as `cloud` returns them.
 */
import type { LinkedOrderMessage, OrderMessage, OrderMessageOption } from '../records/order-message.model';
import type {
  OrderGroup,
  OrderPrinterType,
  RestTable,
  RestZone,
  ZonePrinterRow,
} from '../records/restaurant.model';
import type { ServerForm } from '../records/server-form.model';
import { CloudRequests, type Id, path, type QueryValues, type Values } from './cloud-requests';

/** Zones and tables, and the sections, groups and messages of the kitchen. */
export const restaurantRoutes = (cloud: CloudRequests) => ({
  // `prefill` goes into the query of the form request, not into the record: nothing is created
  // until `addZone` posts the values.
  getAddZone: (prefill?: QueryValues) => cloud.get<ServerForm>('rest/zone/new', prefill),
  addZone: (values: Values) => cloud.post<RestZone>('rest/zone/new', values),
  getUpdateZone: (id: Id) => cloud.get<ServerForm>(path`rest/zone/${id}/update`),
  updateZone: (id: Id, values: Values) => cloud.post<RestZone>(path`rest/zone/${id}/update`, values),
  // `values` may be left out, and the body is then undefined. The reply is typed as a `RestZone`,
  // as it is for `updateZone`, so the caller can go on with the zone it gets back.
  updateZoneZoomIn: (id: Id, values?: Values) => cloud.post<RestZone>(path`rest/zone/${id}/zoom_in`, values),
  updateZoneZoomOut: (id: Id, values?: Values) =>
    cloud.post<RestZone>(path`rest/zone/${id}/zoom_out`, values),
  rearrangeZone: (id: Id) => cloud.post<RestZone>(path`rest/zone/${id}/rearrange`),
  // Names no type for its reply, and neither do clearing and deleting, so don't count on getting a
  // zone back as after zooming or rearranging.
  autoFillZone: (id: Id, values: Values) => cloud.post(path`rest/zone/${id}/auto_fill`, values),
  clearZone: (id: Id) => cloud.post(path`rest/zone/${id}/clear`),
  deleteZone: (id: Id) => cloud.post(path`rest/zone/${id}/delete`),

  // A table is posted straight away, with no form request beside it as zones have; the caller has
  // to know which values to send.
  addTable: (values: Values) => cloud.post<RestTable>('rest/table/new', values),
  getUpdateTable: (id: Id) => cloud.get<ServerForm>(path`rest/table/${id}/update`),
  updateTable: (id: Id, values: Values) => cloud.post<RestTable>(path`rest/table/${id}/update`, values),
  deleteTable: (id: Id) => cloud.post(path`rest/table/${id}/delete`),

  // The reply is a bare array, whereas `getOrderGroupMessages` wraps its rows in `results`; the
  // two can't be read alike.
  getOrderGroups: () => cloud.get<OrderGroup[]>('rest/order_groups'),
  getAddOrderGroup: (prefill?: QueryValues) => cloud.get<ServerForm>('rest/order_group/new', prefill),
  addOrderGroup: (values: Values) => cloud.post<OrderGroup>('rest/order_group/new', values),
  getUpdateOrderGroup: (id: Id) => cloud.get<ServerForm>(path`rest/order_group/${id}/update`),
  updateOrderGroup: (id: Id, values: Values) =>
    cloud.post<OrderGroup>(path`rest/order_group/${id}/update`, values),
  deleteOrderGroup: (id: Id) => cloud.post(path`rest/order_group/${id}/delete`),
  getOrderGroupMessages: (id: Id) =>
    cloud.get<{ results: LinkedOrderMessage[] }>(path`rest/order_group/${id}/messages`),
  getAddOrderGroupMessage: (id: Id) => cloud.get<ServerForm>(path`rest/order_group/${id}/message/new`),
  addOrderGroupMessage: (id: Id, values: Values) =>
    cloud.post(path`rest/order_group/${id}/message/new`, values),
  // `deleteOrderGroupMessage(5, 11)` posts to rest/order_group/5/message/11/delete. The order of
  // the ids matters, as their types are the same.
  deleteOrderGroupMessage: (id: Id, link: Id) =>
    cloud.post(path`rest/order_group/${id}/message/${link}/delete`),

  // Printer types have their own set of calls, separate from the zone printers below, and the two
  // use different paths: rest/printer_type and rest/zone_printer.
  getPrinterTypes: () => cloud.get<OrderPrinterType[]>('rest/printer_types'),
  getAddPrinterType: (prefill?: QueryValues) => cloud.get<ServerForm>('rest/printer_type/new', prefill),
  addPrinterType: (values: Values) => cloud.post<OrderPrinterType>('rest/printer_type/new', values),
  getUpdatePrinterType: (id: Id) => cloud.get<ServerForm>(path`rest/printer_type/${id}/update`),
  updatePrinterType: (id: Id, values: Values) =>
    cloud.post<OrderPrinterType>(path`rest/printer_type/${id}/update`, values),
  deletePrinterType: (id: Id) => cloud.post(path`rest/printer_type/${id}/delete`),

  // Without a zone, null is sent in its place. A `ZonePrinterRow` is the shape of a list row only;
  // adding and updating a zone printer state no reply type.
  getZonePrinters: (zone?: Id) => cloud.get<ZonePrinterRow[]>('rest/zone_printers', { zone: zone || null }),
  getAddZonePrinter: (prefill?: QueryValues) => cloud.get<ServerForm>('rest/zone_printer/new', prefill),
  addZonePrinter: (values: Values) => cloud.post('rest/zone_printer/new', values),
  getUpdateZonePrinter: (id: Id) => cloud.get<ServerForm>(path`rest/zone_printer/${id}/update`),
  updateZonePrinter: (id: Id, values: Values) => cloud.post(path`rest/zone_printer/${id}/update`, values),
  deleteZonePrinter: (id: Id) => cloud.post(path`rest/zone_printer/${id}/delete`),

  // The four filters go by position and have the same type, so skipped ones need a placeholder:
  // `getOrderMessages(undefined, 7)` sends family 7 and null for the order group, sub-family and
  // product.
  getOrderMessages: (orderGroup?: Id, family?: Id, subFamily?: Id, product?: Id) =>
    cloud.get<OrderMessage[]>('rest/order_messages', {
      order_group: orderGroup || null,
      family: family || null,
      sub_family: subFamily || null,
      product: product || null,
    }),
  getAddOrderMessage: (prefill?: QueryValues) => cloud.get<ServerForm>('rest/order_message/new', prefill),
  addOrderMessage: (values: Values) => cloud.post('rest/order_message/new', values),
  getUpdateOrderMessage: (id: Id) => cloud.get<ServerForm>(path`rest/order_message/${id}/update`),
  updateOrderMessage: (id: Id, values: Values) => cloud.post(path`rest/order_message/${id}/update`, values),
  deleteOrderMessage: (id: Id) => cloud.post(path`rest/order_message/${id}/delete`),
  // Options are listed for one message, whose id is part of the path, and come as a plain array
  // without `results`.
  getOrderMessageOptions: (message: Id) =>
    cloud.get<OrderMessageOption[]>(path`rest/order_message/${message}/options`),
  getAddOrderMessageOption: (message: Id) =>
    cloud.get<ServerForm>(path`rest/order_message/${message}/option/new`),
  addOrderMessageOption: (message: Id, values: Values) =>
    cloud.post(path`rest/order_message/${message}/option/new`, values),
  // Needs the message as well as the option: `getUpdateOrderMessageOption(8, 3)` reads
  // rest/order_message/8/option/3/update, and `updateOrderMessageOption` posts to that path.
  getUpdateOrderMessageOption: (message: Id, option: Id) =>
    cloud.get<ServerForm>(path`rest/order_message/${message}/option/${option}/update`),
  updateOrderMessageOption: (message: Id, option: Id, values: Values) =>
    cloud.post(path`rest/order_message/${message}/option/${option}/update`, values),
  // Deletes a single option; `deleteOrderMessage` is the call that takes the message itself.
  deleteOrderMessageOption: (message: Id, option: Id) =>
    cloud.post(path`rest/order_message/${message}/option/${option}/delete`),
});
