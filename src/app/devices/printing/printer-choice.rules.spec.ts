/*
 * Checks which printer a job reaches and when the drawer opens with it. Both answers start from
 * the same choice: resolvePrinter takes the first candidate that has a name and an address, and
 * drawerOpens then reads the settings of the printer found. The shared settings give each printer
 * a drawer, so a result of never comes from the kind of print alone.
 */
import {
  drawerOpens,
  type PrinterChoice,
  type PrinterSettings,
  resolvePrinter,
} from './printer-choice.rules';

const withDrawer = { use_cash_drawer: true };
const settings: PrinterSettings = {
  terminalReceiptPrinter: 'Balcão',
  terminalReceiptPrinterAddress: 'USB1',
  terminalReceiptPrinterSettingsJson: withDrawer,
  terminalReceiptPrinterIsLocalDevice: true,
  terminalStubPrinter: 'Talões',
  terminalStubPrinterAddress: 'USB2',
  terminalStubPrinterSettingsJson: withDrawer,
  terminalUseAlicePrinter: true,
  terminalAlicePrinter: 'Máquina',
  terminalAlicePrinterAddress: 'USB3',
  terminalAlicePrinterSettingsJson: withDrawer,
  // Zone 2 has a name but no address, which counts as not set up, so its orders fall through to
  // the receipt printer.
  getRestPrinter: (zone, section = 'accounts') =>
    zone === 1 ? { name: `Sala ${section}`, address: 'LAN', settings: withDrawer } : { name: 'Sem porta' },
};

describe('what is printed', () => {
  const noMachinePrinter = { ...settings, terminalUseAlicePrinter: false };
  const noStubPort = { ...settings, terminalStubPrinterAddress: '' };

  // The last column follows what is printed, not where it lands: a stub that falls back to Balcão
  // still leaves the drawer shut. A zone is tried before the cash machine's printer, so a table's
  // receipt stays in its room.
  it.each<[string, PrinterChoice, PrinterSettings, string, string]>([
    ['a receipt', {}, settings, 'Balcão', 'before'],
    ['a stub', { printer: 'stub' }, settings, 'Talões', 'never'],
    ['a stub without a printer of its own', { printer: 'stub' }, noStubPort, 'Balcão', 'never'],
    ['a receipt of the cash machine', { isMachineCash: true }, settings, 'Máquina', 'before'],
    [
      'a receipt of a cash machine without a printer of its own',
      { isMachineCash: true },
      noMachinePrinter,
      'Balcão',
      'before',
    ],
    [
      "a table's receipt of the cash machine",
      { printer: 'zone', zone: 1, isMachineCash: true },
      settings,
      'Sala accounts',
      'before',
    ],
    ["a table's bill", { printer: 'zone', zone: 1 }, settings, 'Sala accounts', 'before'],
    ['an order', { printer: 'zone', zone: 1, section: 'bar' }, settings, 'Sala bar', 'never'],
    [
      'an order of a zone without printer',
      { printer: 'zone', zone: 2, section: 'bar' },
      settings,
      'Balcão',
      'never',
    ],
  ])('%s goes to its printer, and opens the drawer only for money', (_what, choice, given, name, drawer) => {
    const job = resolvePrinter(choice, given)!;
    expect([job.printerName, drawerOpens(choice, job, 'accounts')]).toEqual([name, drawer]);
  });

  it('goes nowhere from a terminal without printers', () => {
    // The stub and machine printers are still set up here, but an empty choice doesn't ask for
    // them.
    expect(resolvePrinter({}, { ...settings, terminalReceiptPrinter: '' })).toBeNull();
  });
});

it('opens the drawer after the receipt where the printer is set so', () => {
  const job = resolvePrinter({}, settings)!;
  // resolvePrinter builds a new job on each call, so replacing its settings here leaves the shared
  // ones as they were.
  job.printerSettings = { ...withDrawer, open_cash_drawer_at_end: true };
  expect(drawerOpens({}, job, 'accounts')).toBe('after');
});
