import type { DigitalDisplayPayload, PrinterJob } from '../../src/app/core/records/agent.model.ts';
import { Refusal } from '../answer.ts';
import { type PaperLine, printed } from './paper.ts';

export interface Paper {
  at: string;
  lines: readonly PaperLine[];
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

/** The devices on one station's computer. Any name is a printer: it is there from its first job on. */
export class Peripherals {
  readonly printers = new Map<string, Printer>();
  /** The two lines of the customer display, once something was written. */
  poleDisplay: [string, string] | null = null;
  /** The screen that faces the customer, while it is open. */
  digitalDisplay: Partial<DigitalDisplayPayload> | null = null;
  /** What lies on the scale, in kilograms. */
  weight = 0;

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

  print({ printerName, data = [] }: PrinterJob, now: Date): void {
    this.reach(printerName).papers.push({ at: now.toISOString(), lines: printed(data) });
  }

  openDrawer({ printerName }: PrinterJob): void {
    const printer = this.reach(printerName);
    printer.pulses += 1;
    printer.isDrawerOpen = true;
  }

  reach(name: string): Printer {
    const printer = this.printer(name);
    if (printer.isOff) throw new Refusal(503, { message: `A impressora "${name}" não responde.` });
    return printer;
  }
}
