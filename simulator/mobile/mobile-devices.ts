import type { Activity, ActivityResult } from '../../src/app/core/platform/device-shell.ts';
import type { SibsReceiptLine } from '../../src/app/devices/payment-network/sibs-receipt.rules.ts';
import { type PaperLine, paperText } from '../agent/paper.ts';
import { BluetoothPrinter } from './bluetooth-printer.ts';
import { PaymentApplication } from './payment-application.ts';

/** Of the printer inside the tablet. */
export type TabletPrinterCondition = 'ready' | 'no-paper' | 'jammed' | 'absent';
const RESULTS = { ready: 0, 'no-paper': 1, jammed: 2 };

const ALIGNMENTS = ['left', 'center', 'right'] as const;

/** What phones and tablets reach by themselves. All that are played share it. */
export class MobileDevices {
  isBluetoothOn = true;
  readonly printers = [
    new BluetoothPrinter('02:BE:00:00:00:01', 'Talões BLE', 'low-energy'),
    new BluetoothPrinter('02:BC:00:00:00:02', 'Talões Emparelhada', 'serial'),
    new BluetoothPrinter('02:BE:00:00:00:03', 'Etiquetas', 'low-energy'),
  ];
  readonly paymentApplication = new PaymentApplication();
  /** The one paired printer that is connected; a device has one such link. */
  serialLink: BluetoothPrinter | null = null;
  tabletPrinter: TabletPrinterCondition = 'ready';
  readonly tabletPapers: { at: string; lines: readonly PaperLine[] }[] = [];

  printer(name: string): BluetoothPrinter {
    const printer = this.printers.find((candidate) => candidate.name === name || candidate.id === name);
    if (!printer) throw `Nenhuma impressora em "${name}".`;
    return printer;
  }

  /** What is on paper, as text: all papers of the first printer, then those of the next, and the tablet's own. */
  papers(): string[] {
    return [...this.printers.flatMap((printer) => printer.shownPapers()), ...this.tabletPapers].map(
      ({ lines }) => paperText(lines),
    );
  }

  /** For the desk page, with the newest papers only. */
  shown(papers: number): Record<string, unknown> {
    const { isBluetoothOn, printers, paymentApplication, tabletPrinter: condition, tabletPapers } = this;
    return {
      isBluetoothOn,
      printers: printers.map((printer) => {
        const { name, kind, isOff, isSlow } = printer;
        return { name, kind, isOff, isSlow, papers: printer.shownPapers().slice(-papers) };
      }),
      paymentApplication: paymentApplication.shown(),
      tabletPrinter: { condition, papers: tabletPapers.slice(-papers) },
    };
  }

  start(activity: Activity, now: Date): ActivityResult | Promise<ActivityResult> {
    if (!activity.class.endsWith('.PrintActivity')) return this.paymentApplication.start(activity);
    if (this.tabletPrinter === 'absent') throw 'No Activity found to handle Intent';
    const { RECEIPT } = activity.extras['DATA'] as { RECEIPT: string };
    const result = RESULTS[this.tabletPrinter];
    if (result === 0) {
      const lines = (JSON.parse(RECEIPT) as SibsReceiptLine[]).map(paperLine);
      this.tabletPapers.push({ at: now.toISOString(), lines });
    }
    return { extras: { RESPONSE_TO_CORE: JSON.stringify({ result }) } };
  }
}

function paperLine({ type, valueRight: text = '', alignment = 0 }: SibsReceiptLine): PaperLine {
  if (type === 1) return { is: 'image', text: `data:image/png;base64,${text}` };
  const span = { text, bold: false, wide: false, tall: false };
  return { is: 'text', align: ALIGNMENTS[alignment], spans: [span] };
}
