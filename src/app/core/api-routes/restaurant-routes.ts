import { DateRange } from '../enums';
import { CloudRequests, Id, path, ServerForm, Values } from './cloud-requests';
import { messageRoutes, recordRoutes } from './record-routes';

/** Zones, tables, the sections and messages of the kitchen, and what the staff consumes. */
export const restaurantRoutes = (cloud: CloudRequests) => ({
  ...recordRoutes(cloud, 'Zone', 'rest/zone'),
  updateZoneZoomIn: (id: Id, values?: Values) => cloud.post(path`rest/zone/${id}/zoom_in`, values),
  updateZoneZoomOut: (id: Id, values?: Values) => cloud.post(path`rest/zone/${id}/zoom_out`, values),
  rearrangeZone: (id: Id) => cloud.post(path`rest/zone/${id}/rearrange`),
  autoFillZone: (id: Id, values: Values) => cloud.post(path`rest/zone/${id}/auto_fill`, values),
  clearZone: (id: Id) => cloud.post(path`rest/zone/${id}/clear`),

  ...recordRoutes(cloud, 'Table', 'rest/table'),

  ...recordRoutes(cloud, 'OrderGroup', 'rest/order_group'),
  ...messageRoutes(cloud, 'OrderGroup', 'rest/order_group'),
  getOrderGroups: () => cloud.get<any[]>('rest/order_groups'),

  ...recordRoutes(cloud, 'PrinterType', 'rest/printer_type'),
  getPrinterTypes: () => cloud.get<any[]>('rest/printer_types'),

  ...recordRoutes(cloud, 'ZonePrinter', 'rest/zone_printer'),
  getZonePrinters: (zone?: Id) => cloud.get<any[]>('rest/zone_printers', { zone: zone || null }),

  ...recordRoutes(cloud, 'OrderMessage', 'rest/order_message'),
  getOrderMessages: (orderGroup?: Id, family?: Id, subFamily?: Id, product?: Id) =>
    cloud.get<any[]>('rest/order_messages', {
      order_group: orderGroup || null,
      family: family || null,
      sub_family: subFamily || null,
      product: product || null,
    }),
  getOrderMessageOptions: (message: Id) => cloud.get<any[]>(path`rest/order_message/${message}/options`),
  getAddOrderMessageOption: (message: Id) =>
    cloud.get<ServerForm>(path`rest/order_message/${message}/option/new`),
  addOrderMessageOption: (message: Id, values: Values) =>
    cloud.post(path`rest/order_message/${message}/option/new`, values),
  getUpdateOrderMessageOption: (message: Id, option: Id) =>
    cloud.get<ServerForm>(path`rest/order_message/${message}/option/${option}/update`),
  updateOrderMessageOption: (message: Id, option: Id, values: Values) =>
    cloud.post(path`rest/order_message/${message}/option/${option}/update`, values),
  deleteOrderMessageOption: (message: Id, option: Id) =>
    cloud.post(path`rest/order_message/${message}/option/${option}/delete`),

  getInternalConsumptions: (values: {
    include_details: boolean;
    salesman_id?: Id | null;
    date_range: DateRange;
  }) => cloud.get('salesman/internal_consumption', values),
  deleteInternalConsumption: (documentId: Id) =>
    cloud.post(path`salesman/internal_consumption/${documentId}/delete`),
});
