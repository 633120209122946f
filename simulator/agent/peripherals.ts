import { isIPv4 } from 'node:net';
import type { DigitalDisplayPayload, PrinterJob } from '../../src/app/core/records/agent.model.ts';
import { Refusal } from '../answer.ts';
import { COLUMNS, type PaperLine, printed } from './paper.ts';

export interface Paper {
  at: string;
  lines: readonly PaperLine[];
  columns: number;
}

/** A printer with the cash drawer that hangs on it. */
export interface Printer {
  name: string;
  isOff: boolean;
  papers: Paper[];
  /** How often the drawer was told to open. */
  pulses: number;
  isDrawerOpen: boolean;
}

/** What the agent finds on the computer. */
export const FOUND = {
  printers: ['Talões_80mm', 'Cozinha_80mm', 'Etiquetas'],
  displays: ['COM2', 'COM5'],
  scales: ['COM3'],
};

/** Any port and any address of the network may have a printer; all else has to be the name of one that was found. */
const canHavePrinter = (address: string): boolean =>
  FOUND.printers.includes(address) || /^COM\d+$/.test(address) || isIPv4(address);

/** The devices on one station's computer. Any name is a printer: it is there from its first job on. */
export class Peripherals {
  readonly printers = new Map<string, Printer>();
  /** The two lines of the customer display, once something was written. */
  poleDisplay: [string, string] | null = null;
  /** The screen that faces the customer, while it is open. */
  digitalDisplay: Partial<DigitalDisplayPayload> | null = null;
  /** What lies on the scale, in kilograms. */
  weight = 0;
  isDisplayOff = false;
  isScaleOff = false;

  printer(name: string): Printer {
    const printer = this.printers.get(name) ?? {
      name,
      isOff: false,
      papers: [],
      pulses: 0,
      isDrawerOpen: false,
    };
    this.printers.set(name, printer);
    return printer;
  }

  print({ data = [], ...job }: PrinterJob, now: Date): void {
    const columns = Number(job.printerSettings?.columns) || COLUMNS;
    this.reach(job).papers.push({ at: now.toISOString(), lines: printed(data, columns), columns });
  }

  openDrawer(job: PrinterJob): void {
    const printer = this.reach(job);
    printer.pulses += 1;
    printer.isDrawerOpen = true;
  }

  reach({ printerName, printerAddress }: PrinterJob): Printer {
    if (!canHavePrinter(printerAddress))
      throw new Refusal(404, { message: `Não existe nenhuma impressora em "${printerAddress}".` });
    const printer = this.printer(printerName);
    if (printer.isOff) throw new Refusal(503, { message: `A impressora "${printerName}" não responde.` });
    return printer;
  }

  /** Without an address it is the only one, or a screen of the computer itself. */
  reachDisplay(address = ''): void {
    if (this.isDisplayOff || (address && !FOUND.displays.includes(address)))
      throw new Refusal(503, { message: 'O display de cliente não responde.' });
  }

  reachScale(address: string): void {
    if (this.isScaleOff || (address && !FOUND.scales.includes(address)))
      throw new Refusal(503, { message: 'A balança não responde.' });
  }
}
