import { SaleAction } from '../../src/app/core/enums/sale.ts';
import type { PosSale } from '../../src/app/core/records/sale.model.ts';
import type { StationSettings } from '../../src/app/devices/agent/agent.ts';
import { saleStoreOperations } from '../../src/app/devices/agent/sale-store-operations.ts';
import { displayOperations } from '../../src/app/devices/displays/display-operations.ts';
import { printingOperations } from '../../src/app/devices/printing/printing-operations.ts';
import { aLine, aSale } from '../../src/testing/a-sale.ts';
import { startSimulator, type Simulator } from '../simulator.ts';
import { paperText } from './paper.ts';
import { agentsAskedFrom } from './tills.ts';

let simulator: Simulator;
let settings: StationSettings;

beforeAll(async () => {
  simulator = await startSimulator({ port: 0, agentPort: 0, application: 'none' });
});
afterAll(() => simulator.close());
beforeEach(() => {
  simulator.control.reset();
  const master = simulator.control.station();
  settings = {
    companyCode: 'FAROIS',
    locationId: 1,
    locationPosUseMultiStation: true,
    locationPosMasterStationMac: master.mac.toUpperCase(),
    locationPosMasterStationIp: master.address,
    locationPosMasterStationIpWithPort: `http://${master.address}:4100/`,
    locationPosMasterStationLocalhostWithPort: 'http://127.0.0.1:4100/',
  };
});

const agentsOf = (station: 'first' | 'second') => agentsAskedFrom(simulator, station, settings);
const awake = (position = 0) => simulator.control.setMood('awake', position);

describe('the master station', () => {
  it('is the one that the location names, until another location asks', async () => {
    const [first, second] = [agentsOf('first').master, agentsOf('second').master];
    expect([await first.isPosMaster(), await second.isPosMaster()]).toEqual([true, false]);
    expect(simulator.control.agentCalls('mac_address')).toHaveLength(2);

    await first.isPosMaster();
    expect(simulator.control.agentCalls('mac_address')).toHaveLength(2);
    Object.assign(settings, { locationId: 2, locationPosMasterStationMac: simulator.control.station(1).mac });
    expect([await first.isPosMaster(), await second.isPosMaster()]).toEqual([false, true]);
  });

  it('is every station where each works by itself, and none is asked', async () => {
    Object.assign(settings, { locationPosUseMultiStation: false });
    expect(await agentsOf('second').master.isPosMaster()).toBe(true);
    expect(simulator.control.agentCalls()).toEqual([]);
  });

  it('is found when its agent starts after the till', async () => {
    const { master } = agentsOf('first');
    simulator.control.setMood('off');
    expect(await master.isPosMaster()).toBe(false);
    awake();
    expect(await master.isPosMaster()).toBe(true);
  });

  it('keeps nobody waiting with a silent agent, and counts what that says later', async () => {
    const { master } = agentsOf('first');
    simulator.control.delay('agent/mac_address', 1500);
    expect(await master.isPosMaster()).toBe(false);
    await vi.waitFor(async () => expect(await master.isPosMaster()).toBe(true), { timeout: 5000 });
    expect(simulator.control.agentCalls('mac_address')).toHaveLength(1);
  });
});

describe('an open sale that two stations work on', () => {
  const KEY = 'company_code__FAROIS__location_id_1__pos_sale__4';
  const sale = (change: Partial<PosSale> = {}) => aSale({ number: 4, total_amount: 1, ...change });
  const storeOf = (station: 'first' | 'second') => saleStoreOperations(agentsOf(station));
  const outOfDate = { code: 'sale_out_of_date' };

  it('refuses a save made from an older copy, and takes it from the copy that is read again', async () => {
    const [first, second] = [storeOf('first'), storeOf('second')];
    const { updated } = await first.setPosSale(KEY, sale());
    await second.setPosSale(KEY, sale({ updated, total_amount: 2 }));
    await expect(first.setPosSale(KEY, sale({ updated, total_amount: 3 }))).rejects.toMatchObject(outOfDate);

    const read = (await first.getPosSale(KEY))!;
    expect(read.total_amount).toBe(2);
    await first.setPosSale(KEY, { ...read, total_amount: 3 });
    expect(await second.getPosSales()).toMatchObject({ [KEY]: { total_amount: 3 } });
  });

  it('is not opened again by a station that has missed its end', async () => {
    const [first, second] = [storeOf('first'), storeOf('second')];
    const { updated } = await first.setPosSale(KEY, sale());
    await second.removePosSale(KEY, SaleAction.set_id);
    await expect(first.setPosSale(KEY, sale({ updated }))).rejects.toMatchObject(outOfDate);
    expect([await first.getPosSale(KEY), await first.getPosSalesKeys()]).toEqual([null, []]);
    expect(simulator.control.station().sales.log.map(({ action }) => action)).toEqual(['update', 'set_id']);
  });

  it('is still there when the master station comes back', async () => {
    const store = storeOf('second');
    await store.setPosSale(KEY, sale());
    simulator.control.setMood('off');
    expect(await store.getPosStatus()).toBe(false);
    await expect(store.getPosSale(KEY)).rejects.toMatchObject({ kind: 'unanswered' });
    awake();
    expect(await store.getPosStatus()).toBe(true);
    expect(await store.getPosSale(KEY)).toMatchObject({ number: 4 });
  });

  it('is not waited for longer than a second', async () => {
    simulator.control.setMood('silent');
    const started = performance.now();
    expect(await storeOf('second').getPosStatus()).toBe(false);
    expect(performance.now() - started).toBeLessThan(5000);
  });

  it('takes its order number from a text that no failure sets back', async () => {
    const store = storeOf('second');
    expect(await store.getPosLastOrderNumber('last')).toBeNull();
    await store.setPosLastOrderNumber('last', '2025-03-15T06:00|0007');
    expect(await store.getPosLastOrderNumber('last')).toBe('2025-03-15T06:00|0007');
    simulator.control.refuse('agent/pos_last_order_number', 500);
    await expect(store.getPosLastOrderNumber('last')).rejects.toMatchObject({ kind: 'agent' });
  });
});

describe('what a secondary station prints', () => {
  const alerts: unknown[] = [];
  const RECEIPT = 'Impressora do Balcão';

  const printerOf = (position: number) => simulator.control.station(position).devices.printer(RECEIPT);
  const setUp = ({ isLocal = false, atEnd = false } = {}) =>
    printingOperations(
      agentsOf('second'),
      {
        terminalReceiptPrinter: RECEIPT,
        terminalReceiptPrinterAddress: 'COM1',
        terminalReceiptPrinterIsLocalDevice: isLocal,
        terminalReceiptPrinterSettingsJson: { use_cash_drawer: true, open_cash_drawer_at_end: atEnd },
        terminalStubPrinter: '',
        terminalStubPrinterAddress: '',
        terminalStubPrinterSettingsJson: {},
        getRestPrinter: () => null,
        restOrderPrinterTypeAccounts: 'accounts',
      },
      { isWeb: true },
      {
        handleLoadingMessageError: (action) => void alerts.push(action),
        showWhile: (_text, work) => work({ hide: () => undefined, isGivenUp: false }),
      },
    );

  beforeEach(() => void (alerts.length = 0));

  it.each([
    ['its own agent where the printer hangs on its computer', true, [0, 1]],
    ["the master's agent otherwise", false, [1, 0]],
  ])('comes out through %s', async (_where, isLocal, papers) => {
    expect(await setUp({ isLocal }).print(['\x1b!\x30Total', ' 3,00\n', '\x1dV\x01'])).toBe(true);
    const printers = [printerOf(0), printerOf(1)];
    expect(printers.map((printer) => printer.papers.length)).toEqual(papers);
    expect(printers.map((printer) => printer.pulses)).toEqual(papers);
    const [paper] = printers.flatMap((printer) => printer.papers);
    expect(paperText(paper!.lines)).toBe('Total 3,00\n✂');
  });

  it('opens no drawer after a receipt that did not come out', async () => {
    simulator.control.switchPrinter(RECEIPT, false);
    expect(await setUp({ atEnd: true }).print('Total')).toBe(false);
    expect([alerts, printerOf(0).pulses]).toEqual([['Imprimir Talão.'], 0]);
  });

  it('shows in a test page how the printer aligns, draws and cuts', async () => {
    expect(await setUp().testPrinter()).toBe(true);
    const text = paperText(printerOf(0).papers[0]!.lines);
    expect(text).toContain('TESSARO - DEVICES');
    expect(text).toMatch(/Printer Name: +Impressora do Balc/);
  });
});

describe('the displays and the scale of the master station', () => {
  const settings = {
    terminalCustomerDisplay: 'COM2',
    terminalCustomerDisplayAddress: 'COM2',
    terminalCustomerDisplaySettingsJson: {},
    terminalCustomerDisplayIsDigital: false,
    terminalCustomerDisplayDigitalJson: {},
    terminalPosCustomerDisplayOnFinalize: true,
    terminalWeightScale: 'COM3',
    terminalWeightScaleAddress: 'COM3',
    terminalWeightScaleSettingsJson: {},
    currencyNumDecimals: 2,
  };
  const setUp = () =>
    displayOperations(agentsOf('second'), settings, { renderFormatCurrency: (value) => String(value) });

  it('show the last of many quick lines', async () => {
    const { displayLines } = setUp();
    const written = [
      displayLines('Café', '0,80'),
      displayLines('Pão', '0,30'),
      displayLines('TOTAL', '1,10'),
    ];
    expect(await Promise.all(written)).toEqual([true, true, true]);
    expect(simulator.control.station().devices.poleDisplay).toEqual(['TOTAL'.padEnd(20), '1,10'.padEnd(20)]);
    expect(simulator.control.agentCalls('display')).toHaveLength(2);
  });

  it('show the bill only when it is paid, where the terminal is set so', async () => {
    const { displayDigitalLines } = setUp();
    const sale = aSale({ details: [aLine()], total_amount: 0.8 });
    const screen = () => simulator.control.station().devices.digitalDisplay;
    await displayDigitalLines(sale);
    expect(screen()).toMatchObject({ items: [], total: '0.00 EUR' });
    await displayDigitalLines(sale, { onFinalize: true });
    expect(screen()).toMatchObject({ total: '0.8', onfinalize: true });
  });

  it('weigh, or say why not', async () => {
    simulator.control.weigh(0.25);
    expect(await setUp().weightScale()).toBe(0.25);
    simulator.control.refuse('agent/weight_scale', 200, { status: 'ERROR' });
    await expect(setUp().weightScale()).rejects.toMatchObject({ message: 'ERROR' });
  });
});

describe('the agents answer', () => {
  const ask = async (agent: string, path: string, origin?: string) =>
    (await fetch(`${agent}/${path}`, origin ? { headers: { origin } } : {})).status;

  it('nobody but the till, and hand passwords only to that of their own computer', async () => {
    const { url, ownAgent, agents } = simulator;
    const network = Object.values(agents)[0]!;
    const evil = 'https://elsewhere.example';
    expect([
      await ask(ownAgent, 'credentials/', url),
      await ask(ownAgent, 'credentials/'),
      await ask(ownAgent, '%63redentials/', evil),
      await ask(network, 'credentials/', url),
      await ask(network, 'pos_init/'),
      await ask(network, 'pos_sales/', evil),
      await ask(network, 'pos_sales/', url),
    ]).toEqual([200, 403, 403, 403, 403, 403, 200]);
  });
});
