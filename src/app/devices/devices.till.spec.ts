/*
 * Exercises the device operations from whole tills that talk to simulated agents. Most tests take
 * the till at the reception, which starts as the master station, or the one on the terrace, which
 * starts as a secondary, or both. Through `tills.control` a test first sets the scene, such as an
 * agent that is off, a delayed path or a changed record, then calls the service. It checks the
 * answer and often also what the simulated station received, since a right answer alone does not
 * show which station did the work or how often it was asked.
 */
import { SaleAction } from '../core/enums/sale';
import { LoadersService } from '../core/overlays/loaders.service';
import { UniqueIdService } from '../core/platform/unique-id.service';
import type { PosSale } from '../core/records/sale.model';
import { UserRecordStore } from '../core/session/user-record.store';
import { DevicesService } from './devices.service';
import { aLine, aSale } from '../../testing/a-sale';
import { paperText } from '../../../simulator/agent/paper.ts';
import { tillsBesideSimulator } from '../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
/**
 * Both helpers give the service of one till; a test that also needs the alerts or stores of that
 * till asks for the till itself.
 */
const reception = async () => (await tills.reception()).get(DevicesService);
const terrace = async () => (await tills.terrace()).get(DevicesService);

describe('the master station', () => {
  it('is the one that the location names, until another one is named', async () => {
    const [first, second] = [await tills.reception(), await tills.terrace()];
    // Asks both tills anew at each call, so the same question can be repeated after something has
    // changed.
    const areMasters = () =>
      Promise.all([first, second].map((till) => till.get(DevicesService).isPosMaster()));
    expect(await areMasters()).toEqual([true, false]);
    expect(await areMasters()).toEqual([true, false]);
    // Two rounds by two tills make four questions but only two requests: each till asks for the
    // address of its station once and keeps it.
    expect(tills.control.agentCalls('mac_address')).toHaveLength(2);

    // Position 1 is the station of the terrace. Once both records name it, the answers swap, so
    // what a till keeps must be its own address and not the verdict.
    const { mac, address } = tills.control.station(1);
    for (const till of [first, second])
      till.get(UserRecordStore).merge({
        location__pos_master_station_mac: mac,
        location__pos_master_station_ip: address,
      });
    expect(await areMasters()).toEqual([false, true]);
  });

  it('is also known by the name that somebody has given it', async () => {
    const named = { pos_master_station_mac: 'CAIXA', pos_master_station_ip: '127.0.0.9' };
    tills.control.change({ company: 'FAROIS', location: named });
    const till = await tills.reception();
    expect(await till.get(DevicesService).isPosMaster()).toBe(false);
    // The name is given in small letters and the location holds it in capitals; the two must still
    // match. Before this the same till answers false.
    await till.get(UniqueIdService).setCustomUniqueID('caixa');
    expect(await till.get(DevicesService).isPosMaster()).toBe(true);
  });

  it('is every station where each works by itself, and none is asked', async () => {
    const till = await tills.counter();
    expect(await till.get(DevicesService).isPosMaster()).toBe(true);
    // The answer must come without a request, so such a till needs no agent to know that it is a
    // master.
    expect(tills.control.agentCalls('mac_address')).toEqual([]);
  });

  it('is found when its agent starts after the till', async () => {
    const devices = await reception();
    // A failed question answers false for the moment only. If that false were kept, the second
    // question would not turn true once the agent is awake.
    tills.control.setMood('off');
    expect(await devices.isPosMaster()).toBe(false);
    tills.control.setMood('awake');
    expect(await devices.isPosMaster()).toBe(true);
  });

  it('is known to who asks once, however late its agent starts', async () => {
    const [first, second] = [await reception(), await terrace()];
    for (const position of [0, 1]) tills.control.setMood('off', position);
    // The signal is never aborted here, so only an answer from the agents can end the waiting.
    const { signal } = new AbortController();
    const known = [first, second].map((devices) => devices.isPosMasterOnceKnown(signal));
    // The questions are already pending when this timer is set, and the agents wake 300,000 ms
    // later, which is five minutes. The secondary has to end with a definite false, not with a
    // wait that goes on.
    setTimeout(() => [0, 1].forEach((position) => tills.control.setMood('awake', position)), 300_000);
    expect(await Promise.all(known)).toEqual([true, false]);
  });

  it('keeps nobody waiting with a silent agent, and counts what that says later', async () => {
    const devices = await reception();
    // The reply takes longer than the till is willing to wait, so the first answer is false. The
    // reply still counts when it arrives: later questions turn true although the agent has been
    // called only once.
    tills.control.delay('agent/mac_address', 1500);
    expect(await devices.isPosMaster()).toBe(false);
    await vi.waitFor(async () => expect(await devices.isPosMaster()).toBe(true), { timeout: 20_000 });
    expect(tills.control.agentCalls('mac_address')).toHaveLength(1);
  });
});

describe('an open sale that two stations work on', () => {
  const KEY = 'company_code__FAROIS__location_id_1__pos_sale__4';
  const sale = (change: Partial<PosSale> = {}) => aSale({ number: 4, total_amount: 1, ...change });
  const outOfDate = { code: 'sale_out_of_date' };

  it('refuses a save made from an older copy, and takes it from the copy that is read again', async () => {
    const [first, second] = [await reception(), await terrace()];
    // `updated` is the mark of the copy that was saved. The second station saves with it and so
    // makes it old; when the first one uses it again for a total of 3, the save is refused and the
    // total stays 2.
    const { updated } = await first.setPosSale(KEY, sale());
    await second.setPosSale(KEY, sale({ updated, total_amount: 2 }));
    await expect(first.setPosSale(KEY, sale({ updated, total_amount: 3 }))).rejects.toMatchObject(outOfDate);

    const read = (await first.getPosSale(KEY))!;
    expect(read.total_amount).toBe(2);
    // Spreading the copy just read carries its fresh `updated` along, which is why the same change
    // is now accepted.
    await first.setPosSale(KEY, { ...read, total_amount: 3 });
    expect(await second.getPosSales()).toMatchObject({ [KEY]: { total_amount: 3 } });
  });

  it('is gone once one of them has closed it', async () => {
    const [first, second] = [await reception(), await terrace()];
    await first.setPosSale(KEY, sale());
    await second.removePosSale(KEY, SaleAction.set_id);
    // A closed sale reads as null and leaves the list of keys, also at the station that did not
    // close it.
    expect([await first.getPosSale(KEY), await first.getPosSalesKeys()]).toEqual([null, []]);
    expect(tills.control.station().sales.log.map(({ action }) => action)).toEqual(['update', 'set_id']);
  });

  it('is still there when the master station comes back', async () => {
    const devices = await terrace();
    await devices.setPosSale(KEY, sale());
    // A silent agent makes the status false, whereas reading a sale from one that is off rejects
    // as unanswered. The caller can thus tell a station that is away from a sale that does not
    // exist, which would be null.
    tills.control.setMood('silent');
    expect(await devices.getPosStatus()).toBe(false);
    tills.control.setMood('off');
    await expect(devices.getPosSale(KEY)).rejects.toMatchObject({ kind: 'unanswered' });
    tills.control.setMood('awake');
    expect([await devices.getPosStatus(), await devices.getPosSale(KEY)]).toMatchObject([
      true,
      { number: 4 },
    ]);
  });
});

describe('a key that the master station does not have', () => {
  // Asks for a sale and for an order number together; the whole rejects as soon as one of them
  // does.
  const ask = async () => {
    const devices = await terrace();
    return Promise.all([devices.getPosSale('key'), devices.getPosLastOrderNumber('key')]);
  };

  // An empty reply, a 404 and a 500 that carries `KeyError` all mean that the key is unknown, and
  // both operations turn them into null instead of rejecting.
  it.each([
    [200, undefined],
    [200, null],
    [200, {}],
    [404, undefined],
    [500, { message: 'KeyError' }],
  ])('may be answered with %i and %j', async (status, reply) => {
    for (const path of ['pos_sale/', 'pos_last_order_number/'])
      tills.control.refuse(`agent/${path}`, status, reply);
    expect(await ask()).toEqual([null, null]);
  });

  it('is not one that it leaves unanswered, nor one that it knows and fails over', async () => {
    const devices = await terrace();
    await devices.setPosSale('key', aSale());
    // A 500 without the `KeyError` message is a real failure of the agent. Were it read as null, a
    // sale that exists would look as if it were gone.
    tills.control.refuse('agent/pos_sale/', 500, undefined, 1);
    await expect(devices.getPosSale('key')).rejects.toMatchObject({ kind: 'agent' });
    tills.control.setMood('off');
    await expect(ask()).rejects.toMatchObject({ kind: 'unanswered' });
  });
});

// Replies without any sales must end in an empty list of keys, even where the body is missing or
// is a list instead of an object.
it.each([undefined, null, [], {}])('takes %j for no open sales', async (reply) => {
  tills.control.refuse('agent/pos_sales', 200, reply);
  const devices = await terrace();
  expect([await devices.getPosSales(), await devices.getPosSalesKeys()]).toMatchObject([{}, []]);
});

it('prints on after a slow request, though the master station knows no word of its status', async () => {
  const devices = await terrace();
  tills.control.refuse('agent/pos_status', 404);
  // The array awaits its elements in turn, so the print starts only after the slow request is
  // over. The 404 on the status must not make the till take the station for one that is away.
  tills.control.delay('agent/pos_sales', 3000, 1);
  expect([await devices.getPosSales(), await devices.print('Total')]).toEqual([{}, true]);
});

describe('what a secondary station prints', () => {
  const RECEIPT = 'Impressora do Balcão';
  // The printer has the same name at both stations, so only the position tells which computer
  // printed.
  const printerOf = (position: number) => tills.control.station(position).devices.printer(RECEIPT);
  const settings = JSON.stringify({ use_cash_drawer: true });

  // The last column counts the papers at the master and at the secondary: `[0, 1]` means that the
  // secondary's own printer did the work.
  it.each([
    ['its own agent where the printer hangs on its computer', true, [0, 1]],
    ["the master's agent otherwise", false, [1, 0]],
  ])('comes out through %s', async (_where, isLocal, papers) => {
    const record = { terminal__receipt_printer_is_local_device: isLocal };
    tills.control.change({ record: { ...record, terminal__receipt_printer_settings: settings } });
    const devices = await terrace();
    // The parts are sent as one receipt: the text joins to `Total 3,00`, the control codes leave
    // no letters behind, and the last part shows as the cut.
    expect(await devices.print(['\x1b!\x30Total', ' 3,00\n', '\x1dV\x01'])).toBe(true);
    const printers = [printerOf(0), printerOf(1)];
    expect(printers.map((printer) => printer.papers.length)).toEqual(papers);
    // With `use_cash_drawer` set, each paper brings one pulse for the drawer, at the printer that
    // printed it and not at the other.
    expect(printers.map((printer) => printer.pulses)).toEqual(papers);
    const [paper] = printers.flatMap((printer) => printer.papers);
    expect(paperText(paper!.lines)).toBe('Total 3,00\n✂');
  });

  it('has a printer that is on when its agent says anything of it, and else off', async () => {
    const devices = await terrace();
    expect(await devices.openPrinter()).toBe(true);
    tills.control.switchPrinter(RECEIPT, false);
    expect(await devices.openPrinter()).toBe(false);
  });

  it('opens no drawer after a receipt that did not come out', async () => {
    // The drawer is set to open at the end, after the paper. When the printer is off there must be
    // no pulse, and the user gets an alert besides the false.
    const atEnd = JSON.stringify({ use_cash_drawer: true, open_cash_drawer_at_end: true });
    tills.control.change({ record: { terminal__receipt_printer_settings: atEnd } });
    tills.control.switchPrinter(RECEIPT, false);
    const till = await tills.terrace();
    expect(await till.get(DevicesService).print('Total')).toBe(false);
    expect([till.alert, printerOf(0).pulses]).toEqual(['Erro ao Imprimir Talão.', 0]);
  });

  // Only the fact of an answer counts here, not its body: even `{}` or null with status 200 makes
  // printing and opening the drawer true.
  it.each([undefined, null, true, 'OK', { result: true }, {}])(
    'is done once its agent has answered, be it %j',
    async (reply) => {
      const devices = await terrace();
      tills.control.refuse('agent/print', 200, reply);
      tills.control.refuse('agent/open_printer_cash_drawer', 200, reply);
      expect([await devices.print('Total'), await devices.openPrinterCashDrawer()]).toEqual([true, true]);
    },
  );

  it('opens its drawer by hand behind a receipt that still prints', async () => {
    const till = await tills.reception();
    tills.control.keepShopPace();
    const devices = till.get(DevicesService);
    // Not awaited yet, so the drawer is asked for while the receipt is under way. `noCashDrawer`
    // keeps the receipt from sending a pulse itself, so the single pulse counted below comes from
    // the opening by hand.
    const printed = devices.print('Total', { noCashDrawer: true });
    expect([await devices.openDrawerByHand(), await printed, till.alert]).toEqual([true, true, undefined]);
    expect(printerOf(0).pulses).toBe(1);
  });

  it('blames no printer when the master station is away', async () => {
    const till = await tills.terrace();
    tills.control.setMood('off');
    // Both ways to the printer must answer false and raise the alert about the master station, as
    // the printer cannot be judged while its station does not respond.
    for (const work of [(devices) => devices.print('Total'), (devices) => devices.openDrawerByHand()] as ((
      devices: DevicesService,
    ) => Promise<boolean>)[]) {
      expect(await work(till.get(DevicesService))).toBe(false);
      expect(till.get(LoadersService).alerts.current()!.text).toMatch(/^O Posto Principal não responde/);
      till.answer();
    }
  });

  it('shows in a test page how the printer aligns, draws and cuts', async () => {
    expect(await (await terrace()).testPrinter()).toBe(true);
    const text = paperText(printerOf(0).papers[0]!.lines);
    expect(text).toContain('TESSARO - DEVICES');
    // The pattern stops before the accented letter, so the check does not depend on how the
    // printer renders it.
    expect(text).toMatch(/Printer Name: +Impressora do Balc/);
  });
});

describe('the displays and the scale of the master station', () => {
  it('show the last of many quick lines', async () => {
    // The operation is taken off the service and called by itself, so it must work without `this`.
    const { displayLines } = await terrace();
    const written = [
      displayLines('Café', '0,80'),
      displayLines('Pão', '0,30'),
      displayLines('TOTAL', '1,10'),
    ];
    expect(await Promise.all(written)).toEqual([true, true, true]);
    expect(tills.control.station().devices.poleDisplay).toEqual(['TOTAL'.padEnd(20), '1,10'.padEnd(20)]);
    // The first pair goes out at once, the second waits, and the third takes its place. Three
    // calls therefore make two requests, and the replaced call resolves with the result of the
    // last one.
    expect(tills.control.agentCalls('display')).toHaveLength(2);
  });

  it('show the bill only when it is paid, where the terminal is set so', async () => {
    tills.control.change({ record: { terminal__pos_customer_display_on_finalize: true } });
    const devices = await terrace();
    const sale = aSale({ details: [aLine()], total_amount: 0.8 });
    const screen = () => tills.control.station().devices.digitalDisplay;
    await devices.displayDigitalLines(sale);
    // The sale has a line and a total of 0.8, yet until it is finalized the screen stays as empty
    // as it would without a sale.
    expect(screen()).toMatchObject({ items: [], total: '0.00 EUR' });
    await devices.displayDigitalLines(sale, { onFinalize: true });
    expect(screen()).toMatchObject({ total: '0,80', onfinalize: true });
  });

  it('weigh, or say why not', async () => {
    const devices = await terrace();
    tills.control.weigh(0.25);
    expect(await devices.weightScale()).toBe(0.25);
    // The scale reports its trouble in a reply with status 200, so the body has to be looked at
    // and not just the HTTP status.
    tills.control.refuse('agent/weight_scale', 200, { status: 'ERROR' });
    await expect(devices.weightScale()).rejects.toMatchObject({ message: 'ERROR' });
  });
});

it("keeps the company's own look at the master station, for every other", async () => {
  const [first, second] = [await reception(), await terrace()];
  await first.posBrandingSetValue('brand_intro_background', '#112233');
  await second.posBrandingSetValue('brand_intro_color', '#ffffff');
  await first.posBrandingClearValue('brand_intro_color');
  // The colour was set by one station and cleared by the other, so only the background is left:
  // both work on one set of values.
  expect(await second.posBrandingGetAll()).toEqual({ brand_intro_background: '#112233' });
  await second.posBrandingClearAll();
  expect(await first.posBrandingGetAll()).toEqual({});
});
