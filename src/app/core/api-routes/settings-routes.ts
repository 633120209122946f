/*
 * Turns each settings action into a single request through the `CloudRequests` it is given, and
 * hands back whatever that client returns. Editable records come in pairs on one path: the GET
 * fetches a `ServerForm`, and the POST sends its values back. No state is kept between calls, so
 * the caller carries ids and values from one to the next.
 */
import { PosDeviceType } from '../enums';
import type { Hardware } from '../records/hardware.model';
import type { PrintReply } from '../records/print-reply.model';
import type { ServerForm } from '../records/server-form.model';
import { CloudRequests, type Id, path, type QueryValues, type Values } from './cloud-requests';

/** Settings of the terminal, the location and the company, and their devices. */
export const settingsRoutes = (cloud: CloudRequests) => ({
  getUpdateTerminal: (id: Id, query?: QueryValues) =>
    cloud.get<ServerForm>(path`terminal/${id}/update`, query),
  updateTerminal: (id: Id, values: Values) => cloud.post(path`terminal/${id}/update`, values),
  setTerminalToMacAddress: (id: Id, macAddress: string) =>
    cloud.post(path`terminal/${id}/set_to_mac_address`, { terminal_mac_address: macAddress }),
  removeTerminalFromMacAddress: (id: Id) => cloud.post(path`terminal/${id}/remove_from_mac_address`),
  getUpdateLocation: () => cloud.get<ServerForm>('location/update'),
  updateLocation: (values: Values) => cloud.post('location/update', values),
  getUpdateConfig: () => cloud.get<ServerForm>('config'),
  updateConfig: (values: Values) => cloud.post('config', values),
  // The `{}` holds the place of the query, so that `quiet` arrives as the fourth argument of
  // `post`.
  updateConfigSerieOfflinePath: (dbPath = '', created = '') =>
    cloud.post('config/set_offline_path', { path: dbPath, created }, {}, { quiet: true }),
  getUpdateCompany: () => cloud.get<ServerForm>('company'),
  updateCompany: (values: Values) => cloud.post('company', values),

  // The kind travels as `type` here, but as `pos_device_type` in the form routes below. Without a
  // limit, 15 results are asked for.
  getHardwares: (kind: PosDeviceType, limit = 15) =>
    cloud.get<{ results: Hardware[] }>('hardware', { type: kind, limit }),
  // The kind is spread in last and so wins: a prefill with `pos_device_type: 3005` and the kind
  // 3001 sends 3001.
  getAddHardware: (kind: PosDeviceType, prefill: QueryValues = {}) =>
    cloud.get<ServerForm>('hardware/new', { ...prefill, pos_device_type: kind }),
  // The kind goes into the query, as in `getAddHardware`, and stays out of the posted values.
  addHardware: (kind: PosDeviceType, values: Values) =>
    cloud.post<Hardware>('hardware/new', values, { pos_device_type: kind }),
  getUpdateHardware: (id: Id, kind: PosDeviceType) =>
    cloud.get<ServerForm>(path`hardware/${id}/update`, { pos_device_type: kind }),
  updateHardware: (id: Id, values: Values) => cloud.post<Hardware>(path`hardware/${id}/update`, values),
  deleteHardware: (id: Id) => cloud.post(path`hardware/${id}/delete`),
  addHardwareToTerminal: (id: Id) => cloud.post(path`hardware/${id}/add_to_terminal`),
  removeHardwareFromTerminal: (id: Id) => cloud.post(path`hardware/${id}/remove_from_terminal`),
  setTerminalStubPrinter: (id: Id) => cloud.post(path`hardware/${id}/set_terminal_stub_printer`),
  clearTerminalStubPrinter: () => cloud.post('hardware/clear_terminal_stub_printer'),
  printTestBluetooth: (terminalId: Id) =>
    cloud.get<PrintReply>(path`terminal/${terminalId}/print_test_bluetooth`),
  labelPrintTestBluetooth: (terminalId: Id) =>
    cloud.get<PrintReply>(path`terminal/${terminalId}/label_print_test_bluetooth`),
});
