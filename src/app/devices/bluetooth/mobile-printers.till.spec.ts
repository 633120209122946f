/*
 * Drives BluetoothPrintersService through a till on a simulated tablet and judges it by what lies
 * on the simulated papers. `tablet` equips the simulator, builds a shell from it and opens a till
 * that has this shell in place of the real one. A test then slows the printer, switches it off or
 * spies on a shell method, asks for prints and compares `papers()` with what should have come out.
 * Most of them are about several requests that share one printer: order, repetition, and going on
 * after a failure.
 */
import { DEVICE_SHELL } from '../../core/platform/device-shell';
import { succeeds } from '../../core/utils/browser';
import { escPosPrintQrCode } from '../printing/esc-pos.rules';
import { BluetoothPrintersService } from './bluetooth-printers.service';
import { BluetoothService } from './bluetooth.service';
import { LOW_ENERGY_DOOR } from '../../../../simulator/mobile/bluetooth-printer.ts';
import { shellOf } from '../../../../simulator/mobile/shell.ts';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
/**
 * Sixty lines, numbered 0 to 59. "Linha 9" shows that a receipt has begun to come out, and "Linha
 * 59" that it came to its end.
 */
const LONG = Array.from({ length: 60 }, (_, line) => `Linha ${line} da conta da mesa`).join('\n');
/**
 * It neither resolves nor rejects, as its executor drops both callbacks. Whoever awaits it gets on
 * only by a time limit of his own.
 */
const NEVER = new Promise<void>(() => undefined);

/**
 * The returned shell is the very object that the till was given, so a spy on `shell.lowEnergy`
 * also catches the calls of the services.
 */
async function tablet(equipment: 'low-energy-printer' | 'paired-printer' = 'low-energy-printer') {
  tills.control.equip(equipment);
  const shell = shellOf(tills.control);
  const open = await tills.counter([{ provide: DEVICE_SHELL, useValue: shell }]);
  return { open, shell, prints: open.get(BluetoothPrintersService) };
}
/**
 * A function, since the papers grow while a test runs: each check has to read them anew.
 */
const papers = () => tills.control.mobile.papers();

describe.each([
  ['low-energy-printer', 'Talões BLE'],
  ['paired-printer', 'Talões Emparelhada'],
] as const)('a %s', (kind, name) => {
  it('prints two long receipts, asked for at once, each whole and once', async () => {
    const { prints } = await tablet(kind);
    tills.control.slowMobilePrinter(name);
    // The first long receipt is asked for here, the second one in the next statement while the
    // first is still printing. "Fim" is asked for only when the first has ended, so it has to
    // queue behind the second.
    const second = prints.printBluetooth([LONG]).then(() => prints.printBluetooth(['Fim']));
    expect(await succeeds(Promise.all([second, prints.printBluetooth([`${LONG}!`])]))).toBe(true);
    expect(papers()).toEqual([LONG, `${LONG}!`, 'Fim']);
  });

  it('switched off in the middle, tells so and repeats nothing by itself', async () => {
    const { open, prints } = await tablet(kind);
    tills.control.slowMobilePrinter(name);
    const receipt = succeeds(prints.printBluetooth([LONG]));
    await vi.waitFor(() => expect(papers()[0]).toContain('Linha 9'));
    tills.control.switchMobilePrinter(name, false);
    expect(await receipt).toBe(false);
    expect(open.alert).toBe('Erro ao Imprimir');
    tills.control.switchMobilePrinter(name, true);
    expect(await succeeds(prints.printBluetooth(['Outra']))).toBe(true);
    // Exactly two papers: the torn one stays as it was, and the printer's return doesn't bring the
    // first receipt out again.
    expect(papers()).toEqual([expect.not.stringContaining('Linha 59'), 'Outra']);
  });
});

it('repeats a refused piece, but none that was left unanswered: it may be on the paper', async () => {
  const { open, shell, prints } = await tablet();
  // Only the first write is refused. The spy passes the later ones on to the simulated printer, so
  // the repeated piece does reach the paper.
  const write = vi.spyOn(shell.lowEnergy, 'write').mockRejectedValueOnce('GATT 133');
  expect(await succeeds(prints.printBluetooth('Café 2 €'))).toBe(true);
  expect(papers()).toEqual(['Café 2 €']);

  // Forgets the writes counted so far, so that `toHaveBeenCalledOnce` below counts those of the
  // second print alone.
  write.mockClear();
  write.mockReturnValue(NEVER);
  expect(await succeeds(prints.printBluetooth('Café'))).toBe(false);
  // A second call would mean that the unanswered piece was sent again, and perhaps printed twice.
  expect(write).toHaveBeenCalledOnce();
  expect(open.alert).toBe('Erro ao Imprimir');
});

it('ends a receipt that breaks off within its fiscal code, and prints the next one whole', async () => {
  const { open, shell, prints } = await tablet();
  const code = escPosPrintQrCode(`A:514100990*B:999999990*${'x'.repeat(200)}`);
  const write = vi.spyOn(shell.lowEnergy, 'write');
  // Refuses a piece whenever it has "xxx" in it, so repeating doesn't help and the receipt breaks
  // off inside the code. The other pieces are accepted but reach no paper, as this stands in for
  // the real write.
  const fail = (_id: string, _service: string, _door: string, bytes: Uint8Array) =>
    String.fromCharCode(...bytes).includes('xxx') ? Promise.reject('GATT 133') : Promise.resolve();
  write.mockImplementation(fail);
  expect(await succeeds(prints.printBluetooth(['Conta\n', code, 'Total 9,90']))).toBe(false);
  expect(open.alert).toBe('Erro ao Imprimir');
  // Puts the bytes of all attempts together as text, refused ones included. They have to be read
  // before `mockRestore` gives the real write back.
  const sent = write.mock.calls.map(([, , , bytes]) => String.fromCharCode(...bytes)).join('');
  expect(sent).not.toContain('Total');
  write.mockRestore();
  expect(await succeeds(prints.printBluetooth(['Outra']))).toBe(true);
  expect(papers()).toEqual(['Outra']);
});

it('lets go of a paired printer after each receipt, so that other devices can print there', async () => {
  const { shell, prints } = await tablet('paired-printer');
  await prints.printBluetooth(['Conta']);
  // Writes one byte past the service. It's rejected because the connection of the finished receipt
  // is closed, and "Conta" stays the only paper.
  await expect(shell.serial.write(new Uint8Array([65]))).rejects.toBe('A ligação caiu.');
  expect(papers()).toEqual(['Conta']);
});

it('prints labels on the label printer, beside a receipt that takes its time', async () => {
  // The label printer has to be in the terminal's settings before `tablet` opens the till.
  const { id, name } = tills.control.mobile.printer('Etiquetas');
  tills.control.change({
    terminal: {
      mobile_label_printer_name: name,
      mobile_label_printer_address: id,
      mobile_label_printer_use_ble: true,
      mobile_label_printer_ble_service: LOW_ENERGY_DOOR.service,
      mobile_label_printer_ble_feature: LOW_ENERGY_DOOR.characteristic,
    },
  });
  const { prints } = await tablet();
  tills.control.slowMobilePrinter('Talões BLE');
  const receipt = prints.printBluetooth([LONG]);
  // The label is asked for without waiting for the slowed receipt; both have to succeed.
  expect(await succeeds(Promise.all([receipt, prints.labelPrintBluetooth(['Etiqueta'])]))).toBe(true);
  expect(papers()).toEqual([LONG, 'Etiqueta']);
});

it.each([
  ['Verificar Bluetooth', 'Bluetooth is off', () => tills.control.switchBluetooth(false)],
  [
    'Tentar Ligação a Impressora',
    'the printer is switched off',
    () => tills.control.switchMobilePrinter('Talões BLE', false),
  ],
  [
    'Ligar à Impressora Bluetooth',
    'none is chosen',
    (prints: BluetoothPrintersService) => prints.labelPrintBluetooth('Etiqueta'),
  ],
])('says "Erro ao %s" when %s', async (action, _why, disturb) => {
  const { open, prints } = await tablet();
  const disturbed = disturb(prints);
  // The first two rows only switch something off and return nothing, so "Café" is printed into the
  // trouble. The third returns its own print, which is then the one to judge.
  expect(await succeeds(disturbed ?? prints.printBluetooth('Café'))).toBe(false);
  expect(open.alert).toBe(`Erro ao ${action}`);
});

it('finds each device around once, and a wanted one without waiting for the others', async () => {
  const { open, shell } = await tablet();
  // Reports "A" twice. A search for "B" passes over "A" and ends at "B"; an open one keeps the
  // first "A" and lasts its full 4 seconds and 100 ms, because the end of the scan itself doesn't
  // end it.
  vi.spyOn(shell.lowEnergy, 'scan').mockImplementation(async (_seconds, found) =>
    ['A', 'B', 'A'].forEach((id) => found({ id })),
  );
  const bluetooth = open.get(BluetoothService);
  expect(await bluetooth.scanBLE({ id: 'B' })).toEqual([{ id: 'B' }]);
  expect(await bluetooth.scanBLE()).toEqual([{ id: 'A' }, { id: 'B' }]);
});

it.each(['isEnabled', 'stopScan', 'disconnect', 'connect'] as const)(
  'goes on to the next receipt when a device never answers "%s"',
  async (step) => {
    const { shell, prints } = await tablet();
    // Only the first call hangs; the next receipt finds the same step working again.
    vi.spyOn(shell.lowEnergy, step).mockReturnValueOnce(NEVER as Promise<never>);
    const first = succeeds(prints.printBluetooth(['Conta']));
    expect(await succeeds(prints.printBluetooth(['Outra']))).toBe(true);
    // Looks at the last paper alone, since the first receipt may or may not have been printed,
    // depending on the step that hung.
    expect(papers().at(-1)).toBe('Outra');
    await first;
  },
);
