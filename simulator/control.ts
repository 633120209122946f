import { enter } from './cloud/session/sign-in.ts';
import type { AgentStatus } from '../src/app/core/records/agent.model.ts';
import type { CardEnd, CardTerminalCondition } from './agent/card-terminal.ts';
import { busyDay } from './agent/exports.ts';
import { tooWide } from './agent/paper.ts';
import { type Mood, Station } from './agent/station.ts';
import { CashMachine, type CashMachineCondition } from './cash-machine/cash-machine.ts';
import type { Location } from './cloud/company.ts';
import { fillArchive } from './cloud/documents/history.ts';
import { offlineSeries } from './cloud/offline/series.ts';
import { World } from './cloud/world.ts';
import type { ConfigSettings, LocationSettings, TerminalSettings } from './data/settings.ts';
import { EQUIPMENT, type Equipment, equipmentScene, isEquipped } from './equipment.ts';
import type { AgentCall, LoggedRequest } from './log.ts';
import { MobileDevices, type TabletPrinterCondition } from './mobile/mobile-devices.ts';
import type { NetworkPaymentEnd } from './mobile/payment-application.ts';
import { Pace } from './pace.ts';

/** `late`: the service is still at work when the connection breaks, and stores its effects 8 seconds later. */
export type DropMoment = 'before' | 'after' | 'late';

export type Fault =
  | { does: 'delay'; path: string; times: number; ms: number }
  | { does: 'refuse'; path: string; times: number; status: number; body?: unknown }
  | { does: 'silence'; path: string; times: number }
  | { does: 'repeat'; path: string; times: number }
  | { does: 'drop'; path: string; times: number; when: DropMoment };

/** What a journey or the desk may change before the next step. */
export interface Scene {
  /** Company whose settings change; the café when left out. */
  company?: string;
  config?: Partial<ConfigSettings>;
  location?: Partial<LocationSettings>;
  /** What the cloud service allows its locations to do offline, and how busy it is with that. */
  offline?: Partial<Location['offline']>;
  terminal?: Partial<TerminalSettings>;
  /** Keys of every user record to replace or leave out, after all else. */
  record?: Record<string, unknown>;
  withoutRecordKeys?: string[];
  /** Rights that nobody has any more: `pos_close_day`, or one kind of them: `customers:add`. */
  withoutRights?: string[];
}

/** Begin the paths of the device agents, and those of the cash machine, where faults are set. */
export const AGENT = 'agent/';
export const CASH_MACHINE = 'cash-machine/';
const whose = (path: string): string => [AGENT, CASH_MACHINE].find((start) => path.startsWith(start)) ?? '';

/** The one way to steer the simulator: journeys call it in their own process, the desk over HTTP. */
export class Control {
  world: World;
  private faults: Fault[] = [];
  private log: LoggedRequest[] = [];
  private agentLog: AgentCall[] = [];
  private isCut = false;
  /** Null while all neighbours answer at once. */
  pace: Pace | null = null;
  /** The computers of the shop, the master station first. */
  stations: readonly Station[];
  cashMachine = new CashMachine();
  /** What phones and tablets reach by themselves. */
  mobile = new MobileDevices();
  /** Known once its server has a port. */
  private cashMachineAddress = '';

  /** The master station's address goes into the settings of the company that works with several. */
  constructor(private readonly addresses: readonly string[]) {
    this.world = new World(addresses[0]!);
    this.stations = this.newStations();
  }

  /** Back to the start: data, faults and records of what happened. The clock starts now, or at the given moment. */
  reset(now?: string): void {
    this.world = new World(this.addresses[0]!, now ? new Date(now).getTime() - Date.now() : 0);
    this.faults = [];
    this.log = [];
    this.agentLog = [];
    this.isCut = false;
    this.pace = null;
    this.stations = this.newStations();
    this.cashMachine = new CashMachine();
    this.mobile = new MobileDevices();
    for (const { tables } of this.world.companies)
      tables.hardware.find(({ api_auth_username: user }) => user)!.port_address = this.cashMachineAddress;
  }

  /** The clock starts at `now` and runs on. */
  startWith({ now, ...scene }: Scene & { now?: string }): void {
    this.reset(now);
    this.change(scene);
  }

  change({
    company: code = 'MARE',
    config,
    location,
    offline,
    terminal,
    record,
    withoutRecordKeys,
    withoutRights = [],
  }: Scene): void {
    const company = this.world.company(code);
    if (!company) throw new Error(`No company ${code}`);
    Object.assign(company.config, config);
    company.locations.forEach((candidate) => {
      Object.assign(candidate.settings, location);
      Object.assign(candidate.offline, offline);
    });
    company.terminals.forEach((candidate) => Object.assign(candidate.settings, terminal));
    Object.assign(this.world.recordChanges.set, record);
    this.world.recordChanges.remove.push(...(withoutRecordKeys ?? []));
    this.world.withdrawnRights.push(...withoutRights);
  }

  /** The first location of a company makes its documents itself, as after a start of its master station. */
  sellOffline(code = 'FAROIS'): void {
    const { name, numbering, offlineConfig, offlineSales } = this.station();
    this.change({
      company: code,
      location: { pos_use_multi_station_offline: true },
      offline: {
        canUseOffline: true,
        db_path: `/dados/${name}/db_offline.db`,
        db_created: offlineSales.created.toISOString(),
      },
    });
    const company = this.world.company(code)!;
    for (const series of offlineSeries(company, company.locations[0]!)) numbering.add(series);
    offlineConfig.set('OFFLINE_STATUS', 'on');
  }

  /** Gives all tills of a company a device, as the back office would, or takes it away. */
  equip(device: Equipment, isThere = true, company = 'MARE'): void {
    this.change({ company, ...equipmentScene(this.world.company(company)!, device, isThere) });
  }

  /** The devices that the tills of a company use. */
  equipment(company = 'MARE'): Equipment[] {
    return EQUIPMENT.filter((device) => isEquipped(this.world.company(company)!, device));
  }

  /** To a moment ("2025-03-31T05:59:00+01:00") or onward by minutes. */
  moveClock(to: string | number): void {
    if (typeof to === 'number') this.world.clockShift += to * 60_000;
    else this.world.clockShift = new Date(to).getTime() - Date.now();
  }

  /**
   * Paths match from their beginning, without `/v2/`: `sale/new`, `customer/`. Those of the device
   * agents begin with `agent/`: `agent/status`. They read and save a sale at the same address: its saves alone are
   * `agent/POST pos_sale/`.
   */
  delay(path: string, ms: number, times = Infinity): void {
    this.faults.push({ does: 'delay', path, times, ms });
  }

  /**
   * Cloud service, agents, printers, card terminals and a tablet's connection take as long from now on as in a shop:
   * `busy` is 0 when all goes well there, and 1 when much is going on. Each does one thing at a time.
   */
  keepShopPace(busy = 1): void {
    this.pace = new Pace(busy);
    for (const { cardTerminal } of this.stations) cardTerminal.takes = this.pace.of('card-terminal');
  }

  refuse(path: string, status: number, body?: unknown, times = Infinity): void {
    this.faults.push({ does: 'refuse', path, times, status, body });
  }

  /** The connection breaks before the request is handled, or after its effects are stored. */
  dropNextAnswer(path: string, when: DropMoment = 'after'): void {
    this.faults.push({ does: 'drop', path, times: 1, when });
  }

  /** Requests are handled, but their answers never come. */
  silence(path: string, times = Infinity): void {
    this.faults.push({ does: 'silence', path, times });
  }

  /** A connection breaks under a request, and the browser quietly sends it again: only the second answer is heard. */
  repeatNext(path: string): void {
    this.faults.push({ does: 'repeat', path, times: 1 });
  }

  /** The cloud service does not answer until `restore`; the agents, on the shop's own network, do. */
  cut(): void {
    this.isCut = true;
  }

  /** Mends the connection and everything else that was set to go wrong. */
  restore(): void {
    this.isCut = false;
    this.faults = [];
  }

  /** A token as if somebody had just signed in, for journeys that start behind the sign-in. */
  signIn({ email = 'demo@tessaro.test', company = 'MARE', till = '' } = {}): string {
    const user = this.world.users.find((candidate) => candidate.email === email);
    const place = this.world.company(company);
    const seatTill = place?.tills.find((candidate) => candidate.code === till) ?? place?.tills[0];
    if (!user || !place || !seatTill)
      throw new Error(`No such user, company or till: ${email}, ${company}, ${till}`);
    return enter(this.world, this.world.seatAt(user, place, seatTill));
  }

  requests(path = ''): LoggedRequest[] {
    return this.log.filter((request) => request.path.startsWith(path));
  }

  outbox(): World['outbox'] {
    return this.world.outbox;
  }

  /** A computer with its device agent: what it keeps, its printers, how it behaves. The master station is the first. */
  station(position = 0): Station {
    const station = this.stations[position];
    if (!station) throw new Error(`No station ${position}`);
    return station;
  }

  setMood(mood: Mood, position = 0): void {
    this.station(position).mood = mood;
  }

  /** What the agent says that it can do, such as `{ useSync: false }`. */
  setAbilities(abilities: AgentStatus, position = 0): void {
    Object.assign(this.station(position).abilities, abilities);
  }

  /** A wrong clock: minutes that the agent's is ahead of everybody else's. */
  setAgentClock(minutes: number, position = 0): void {
    this.station(position).clockShift = minutes * 60_000;
  }

  /** As if another station held a record of the agent's databases, or had let it go. Any guid will do. */
  lockRecord(guid: string, isLocked = true, position = 0): void {
    const { syncData, offlineSales, numbering } = this.station(position);
    for (const record of [...syncData.records, ...offlineSales.records, ...numbering.records.values()])
      if (record.guid === guid) record.is_locked = isLocked;
  }

  /** The agent finds that the signatures of a series no longer follow each other. */
  corruptNumbers(guid: string, isCorrupted = true, position = 0): void {
    this.station(position).numbering.records.get(guid)!.is_corrupted = isCorrupted;
  }

  /** A busy day, long past, in the agent's activity log. */
  fillLog(day: string, lines: number, position = 0): void {
    this.station(position).formerLogs.set(`${day}.csv`, busyDay(day, lines));
  }

  /** Sales of former years, until the company has so many documents. */
  fillArchive(documents: number, company = 'MARE'): void {
    fillArchive(this.world.company(company)!, documents);
  }

  switchPrinter(name: string, isOn: boolean, position = 0): void {
    this.station(position).devices.printer(name).isOff = !isOn;
  }

  /** The customer display, of either kind. */
  switchDisplay(isOn: boolean, position = 0): void {
    this.station(position).devices.isDisplayOff = !isOn;
  }

  switchScale(isOn: boolean, position = 0): void {
    this.station(position).devices.isScaleOff = !isOn;
  }

  closeDrawer(name: string, position = 0): void {
    this.station(position).devices.printer(name).isDrawerOpen = false;
  }

  /** In kilograms. */
  weigh(weight: number, position = 0): void {
    this.station(position).devices.weight = weight;
  }

  setCardTerminal(condition: CardTerminalCondition, position = 0): void {
    this.station(position).cardTerminal.condition = condition;
  }

  /** Into the slot: until the payment has ended, the operator can no longer cancel it. */
  insertCard(position = 0): void {
    this.station(position).cardTerminal.insertCard();
  }

  /** The customer pays by card, or fails to. Before the till has asked for money, the card waits for that. */
  presentCard(end: CardEnd = 'paid', position = 0): void {
    this.station(position).cardTerminal.presentCard(end, this.world.now());
  }

  setCashMachine(condition: CashMachineCondition): void {
    this.cashMachine.condition = condition;
  }

  /** Coins and notes, in cents. */
  insertCash(...pieces: number[]): void {
    for (const piece of pieces) this.cashMachine.insert(piece, this.world.now());
  }

  switchBluetooth(isOn: boolean): void {
    this.mobile.isBluetoothOn = isOn;
  }

  switchMobilePrinter(name: string, isOn: boolean): void {
    this.mobile.printer(name).isOff = !isOn;
  }

  slowMobilePrinter(name: string, isSlow = true): void {
    this.mobile.printer(name).isSlow = isSlow;
  }

  setTabletPrinter(condition: TabletPrinterCondition): void {
    this.mobile.tabletPrinter = condition;
  }

  /** In the payment network's application; with `cents`, another amount than asked for was typed there: a tip, say. */
  endNetworkPayment(end: NetworkPaymentEnd = 'paid', cents?: number): void {
    this.mobile.paymentApplication.end(end, this.world.now(), cents);
  }

  /** Another roll of paper; the till has to be told so by its settings. */
  loadPaper(name: string, columns: number): void {
    this.mobile.printer(name).columns = columns;
  }

  /** What any printer has printed beyond the edge of its paper. */
  linesTooWide(): string[] {
    const printers = this.stations.flatMap(({ devices }) => [...devices.printers.values()]);
    return [
      ...printers.flatMap(({ papers }) => papers),
      ...this.mobile.printers.flatMap((printer) => printer.shownPapers()),
    ].flatMap(({ lines, columns }) => tooWide(lines, columns));
  }

  agentCalls(path = ''): AgentCall[] {
    return this.agentLog.filter((call) => call.path.startsWith(path));
  }

  private newStations(): Station[] {
    return this.addresses.map((address, index) => {
      const number = String(index + 1).padStart(2, '0');
      return new Station(`POSTO-${index + 1}`, address, `02:00:00:00:0a:${number}`);
    });
  }

  state(): { cut: boolean; faults: readonly Fault[]; now: string } {
    return { cut: this.isCut, faults: this.faults, now: this.world.now().toISOString() };
  }

  /** For the servers. */
  placeCashMachine(address: string): void {
    this.cashMachineAddress = address;
    this.reset();
  }

  record(request: LoggedRequest): void {
    this.log.push(request);
  }

  recordAgentCall(call: AgentCall): void {
    this.agentLog.push(call);
  }

  faultsFor(path: string, method = ''): Fault[] {
    const asked = whose(path);
    if (this.isCut && !asked) return [{ does: 'drop', path, times: 1, when: 'before' }];
    const names = [path, path.replace(asked, `${asked}${method} `)];
    const due = this.faults.filter(
      (fault) => names.some((name) => name.startsWith(fault.path)) && whose(fault.path) === asked,
    );
    for (const fault of due) fault.times -= 1;
    this.faults = this.faults.filter((fault) => fault.times > 0);
    return due;
  }
}
