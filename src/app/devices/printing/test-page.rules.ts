import type { PrinterJob } from '../../core/records/agent.model';
import type { PrintCommand } from '../../core/records/print-reply.model';

interface Cell {
  /** Share of the paper. */
  width: number;
  text: string;
  align?: 'LEFT' | 'CENTER' | 'RIGHT';
  bold?: boolean;
}

const row = (...cells: Cell[]): PrintCommand => ({ command: 'tableCustom', args: cells });
const rule = (width: number) => row({ width, text: '-'.repeat(40), bold: true });
const fact = (name: string, value: string) =>
  row({ width: 0.4, text: name, align: 'LEFT' }, { width: 0.4, text: value, align: 'RIGHT' });

/** Shows that the printer prints, aligns, draws and cuts. `site` is the maker's web address, where the build has one. */
export const testPage = ({ printerName, printerAddress }: PrinterJob, site: string): PrintCommand[] => [
  rule(1),
  row({ width: 0.8, text: 'TESSARO - DEVICES', align: 'CENTER', bold: true }),
  rule(0.84),
  row({ width: 0.8, text: 'Testing Printer...', align: 'LEFT', bold: true }),
  fact('Printer Name:', printerName),
  fact('Printer Address:', printerAddress),
  fact('Status:', 'OK!'),
  rule(0.84),
  { command: 'alignCenter' },
  ...(site ? qrCode(site) : []),
  { command: 'println', args: 'Powered by Tessaro' },
  ...(site ? [{ command: 'println', args: site }] : []),
  { command: 'alignLeft' },
  { command: 'cut', args: '' },
];

/** The agent draws the code into a file, which is then printed. */
const qrCode = (text: string): PrintCommand[] => [
  { command: 'printQR', args: text, args2: { scale: 4.5 } },
  { command: 'printImage', args: 'qr_output.png' },
];
