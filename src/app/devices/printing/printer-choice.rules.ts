import type { PrinterJob } from '../../core/records/agent.model';
import type { Settings } from '../../core/session/settings';

/** Where something is to be printed; on the receipt printer when nothing is said. */
export type PrinterChoice = (
  | { printer?: 'receipt' }
  /** The second printer of the terminal, for ticket stubs. */
  | { printer: 'stub' }
  /** The printer of an order section in a zone of the restaurant; that of the bills when no section is named. */
  | { printer: 'zone'; zone: number | string | null | undefined; section?: string }
) & {
  /** The cash machine was paid: a printer of its own may stand beside it, in place of the receipt printer. */
  isMachineCash?: boolean;
};

export type PrinterSettings = Pick<
  Settings,
  | 'terminalReceiptPrinter'
  | 'terminalReceiptPrinterAddress'
  | 'terminalReceiptPrinterSettingsJson'
  | 'terminalReceiptPrinterIsLocalDevice'
  | 'terminalStubPrinter'
  | 'terminalStubPrinterAddress'
  | 'terminalStubPrinterSettingsJson'
  | 'terminalUseAlicePrinter'
  | 'terminalAlicePrinter'
  | 'terminalAlicePrinterAddress'
  | 'terminalAlicePrinterSettingsJson'
  | 'getRestPrinter'
>;

/** The printer that the job really goes to: the receipt printer steps in for one that is not set up. */
export function resolvePrinter(choice: PrinterChoice, settings: PrinterSettings): PrinterJob | null {
  const printers = [
    choice.printer === 'stub' && stubPrinter(settings),
    choice.printer === 'zone' && zonePrinter(settings.getRestPrinter(choice.zone, choice.section)),
    choice.isMachineCash && settings.terminalUseAlicePrinter && machinePrinter(settings),
    receiptPrinter(settings),
  ];
  return printers.find((job) => job && isSetUp(job)) || null;
}

const isSetUp = (job: PrinterJob) => job.printerName !== '' && job.printerAddress !== '';

const stubPrinter = (settings: PrinterSettings): PrinterJob => ({
  printerName: settings.terminalStubPrinter,
  printerAddress: settings.terminalStubPrinterAddress,
  printerSettings: settings.terminalStubPrinterSettingsJson,
});

const zonePrinter = (printer: ReturnType<PrinterSettings['getRestPrinter']>): PrinterJob => ({
  printerName: printer?.description || printer?.name || '',
  printerAddress: printer?.port_address || printer?.address || '',
  printerSettings: printer?.port_settings ?? printer?.settings ?? {},
  printerIsLocalDevice: printer?.is_local_device ?? false,
});

const machinePrinter = (settings: PrinterSettings): PrinterJob => ({
  printerName: settings.terminalAlicePrinter,
  printerAddress: settings.terminalAlicePrinterAddress,
  printerSettings: settings.terminalAlicePrinterSettingsJson,
});

const receiptPrinter = (settings: PrinterSettings): PrinterJob => ({
  printerName: settings.terminalReceiptPrinter,
  printerAddress: settings.terminalReceiptPrinterAddress,
  printerSettings: settings.terminalReceiptPrinterSettingsJson,
  printerIsLocalDevice: settings.terminalReceiptPrinterIsLocalDevice,
});

/** When the cash drawer opens with what is printed: only a receipt or a table's bill brings money. */
export function drawerOpens(
  choice: PrinterChoice,
  { printerSettings }: PrinterJob,
  billsSection: string,
): 'before' | 'after' | 'never' {
  const isForMoney =
    choice.printer === 'zone' ? (choice.section || billsSection) === billsSection : choice.printer !== 'stub';
  if (!isForMoney || !printerSettings.use_cash_drawer) return 'never';
  return printerSettings.open_cash_drawer_at_end ? 'after' : 'before';
}
