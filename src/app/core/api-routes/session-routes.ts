import { PosDeviceType, UserInfoSection } from '../enums';
import { CloudRequests, Id, path, QueryValues, ServerForm, Values } from './cloud-requests';

/** Signing in, the till's session and day, settings and devices. */
export const sessionRoutes = (cloud: CloudRequests) => ({
  signIn: (credentials: Values) => cloud.postTo(cloud.plainUrl('login', 'full_info', 'true'), credentials),
  companies: (macAddress?: string | null) =>
    cloud.getFrom<any[]>(cloud.plainUrl('companies', 'terminal_mac_address', macAddress)),
  selectCompany: (choice: Values) =>
    cloud.postTo(cloud.plainUrl('select-company', 'full_info', 'true'), choice),
  changeToDemo: () => cloud.postTo(cloud.plainUrl('change_to_demo', 'full_info', 'true')),
  info: (section?: UserInfoSection | '') => cloud.getFrom(cloud.plainUrl('info', 'only', section)),
  logout: () => cloud.postTo(cloud.plainUrl('logout')),
  setWorkingCapital: (values: { working_capital: number }) =>
    cloud.postTo(cloud.plainUrl('set-working-capital'), values),
  emailSupport: (form: FormData) => cloud.postTo(cloud.plainUrl('admin/communications/email_support'), form),

  viewSession: (id: Id) => cloud.get(path`session/${id}`),
  closeSession: (id: Id, autoPrint = false) =>
    cloud.post(path`session/${id}/close`, {}, { auto_print: autoPrint }),
  printSession: (id: Id, isHtml?: boolean) => cloud.post(path`session/${id}/print`, {}, { is_html: isHtml }),
  viewLocation: (id: Id, date?: string) => cloud.get(path`sessions/${id}`, { sessions_date: date || null }),
  closeLocation: (id: Id, date: string, autoPrint = false) =>
    cloud.post(path`sessions/${id}/close`, {}, { sessions_date: date, auto_print: autoPrint }),
  /** `date` may be a range: two dates joined by "__". */
  printLocation: (id: Id, date: string, isHtml?: boolean, isRestResume = false) =>
    cloud.post(
      path`sessions/${id}/print`,
      {},
      { sessions_date: date, is_html: isHtml, is_rest_resume: isRestResume },
    ),

  getTillBoundReasons: (isOutbound: boolean) =>
    cloud.get<{ till_reasons: { id: number; description: string }[] }>(tillBound(isOutbound)),
  addTillBound: (isOutbound: boolean, description: string, amount: number) =>
    cloud.post(tillBound(isOutbound), { description, total_document_amount: amount }),
  deleteTillBound: (id: Id) => cloud.post(path`${id}/delete_till_bound`),
  setTerminalDefaultWorkingCapital: (terminalId: Id, amount: number) =>
    cloud.post(path`terminal/${terminalId}/set_default_working_capital`, { working_capital: amount }),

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
  updateConfigSerieOfflinePath: (dbPath = '', created = '') =>
    cloud.post('config/set_offline_path', { path: dbPath, created }),
  getUpdateCompany: () => cloud.get<ServerForm>('company'),
  updateCompany: (values: Values) => cloud.post('company', values),

  getHardwares: (kind: PosDeviceType, limit = 15) =>
    cloud.get<{ results: { id: number; description: string; port_address: string }[] }>('hardware', {
      type: kind,
      limit,
    }),
  getAddHardware: (kind: PosDeviceType, prefill: QueryValues = {}) =>
    cloud.get<ServerForm>('hardware/new', { ...prefill, pos_device_type: kind }),
  addHardware: (kind: PosDeviceType, values: Values) =>
    cloud.post('hardware/new', values, { pos_device_type: kind }),
  getUpdateHardware: (id: Id, kind: PosDeviceType) =>
    cloud.get<ServerForm>(path`hardware/${id}/update`, { pos_device_type: kind }),
  updateHardware: (id: Id, values: Values) => cloud.post(path`hardware/${id}/update`, values),
  deleteHardware: (id: Id) => cloud.post(path`hardware/${id}/delete`),
  addHardwareToTerminal: (id: Id) => cloud.post(path`hardware/${id}/add_to_terminal`),
  removeHardwareFromTerminal: (id: Id) => cloud.post(path`hardware/${id}/remove_from_terminal`),
  setTerminalStubPrinter: (id: Id) => cloud.post(path`hardware/${id}/set_terminal_stub_printer`),
  clearTerminalStubPrinter: () => cloud.post('hardware/clear_terminal_stub_printer'),
  printTestBluetooth: (terminalId: Id) => cloud.get(path`terminal/${terminalId}/print_test_bluetooth`),
  labelPrintTestBluetooth: (terminalId: Id) =>
    cloud.get(path`terminal/${terminalId}/label_print_test_bluetooth`),
});

const tillBound = (isOutbound: boolean) => (isOutbound ? 'add_till_outbound' : 'add_till_inbound');
