import type { Settings } from '../../core/session/settings';
import { ESC_POS } from '../printing/esc-pos.rules';
import { toPrinterBytes } from '../printing/pc858.rules';
import { type Printable, textsOf } from '../printing/print-commands.rules';

export interface MobilePrinter {
  address: string;
  usesLowEnergy: boolean;
  /** Where a low energy printer takes its text. */
  service: string;
  characteristic: string;
  /** Milliseconds between two steps, and after the last one. */
  pause: number;
  rest: number;
}

type MobilePrinterSettings = Pick<
  Settings,
  | 'terminalPosTerminalMobilePrinterAddress'
  | 'terminalPosTerminalMobilePrinterUseBle'
  | 'terminalPosTerminalMobilePrinterBleService'
  | 'terminalPosTerminalMobilePrinterBleFeature'
  | 'terminalMobilePrinterTimeoutBetweenActions'
  | 'terminalMobilePrinterTimeoutToDisconnect'
  | 'terminalPosTerminalMobileLabelPrinterAddress'
  | 'terminalPosTerminalMobileLabelPrinterUseBle'
  | 'terminalPosTerminalMobileLabelPrinterBleService'
  | 'terminalPosTerminalMobileLabelPrinterBleFeature'
>;

export const receiptPrinter = (settings: MobilePrinterSettings): MobilePrinter => ({
  address: settings.terminalPosTerminalMobilePrinterAddress,
  usesLowEnergy: settings.terminalPosTerminalMobilePrinterUseBle,
  service: settings.terminalPosTerminalMobilePrinterBleService,
  characteristic: settings.terminalPosTerminalMobilePrinterBleFeature,
  pause: settings.terminalMobilePrinterTimeoutBetweenActions,
  rest: settings.terminalMobilePrinterTimeoutToDisconnect,
});

export const labelPrinter = (settings: MobilePrinterSettings): MobilePrinter => ({
  address: settings.terminalPosTerminalMobileLabelPrinterAddress,
  usesLowEnergy: settings.terminalPosTerminalMobileLabelPrinterUseBle,
  service: settings.terminalPosTerminalMobileLabelPrinterBleService,
  characteristic: settings.terminalPosTerminalMobileLabelPrinterBleFeature,
  pause: 0,
  rest: 0,
});

export const isSetUp = ({ address, usesLowEnergy, service, characteristic }: MobilePrinter): boolean =>
  Boolean(address && (!usesLowEnergy || (service && characteristic)));

/**
 * One character for each byte. A bare text was written by the till, and gets the printer's signs; lists and replies come
 * from the cloud service, ready for the printer. `trim` would take an "á" from the end of those.
 */
export function bytesToPrint(data: Printable): string {
  const text = textsOf(data)
    .join('')
    .replace(/^[ \t\r\n]+|[ \t\r\n]+$/g, '');
  return ESC_POS.EOL + (typeof data === 'string' ? toPrinterBytes(text) : text);
}

export const toBytes = (text: string): Uint8Array =>
  Uint8Array.from(text, (character) => character.charCodeAt(0) & 0xff);

export const piecesOf = (text: string): string[] => text.match(/[^]{1,100}/g) ?? [];

const STEADY_PIECES = 15;
const PAUSE = 1500;
const BEFORE_FISCAL_CODE = 4000;

export const pauseOf = ({ pause }: MobilePrinter): number => pause || PAUSE;

/** Low energy printers have little memory: now and then they need time to print what they hold, most of all for a picture. */
export function waitBefore(
  piece: string,
  position: number,
  printer: MobilePrinter,
  certificate: string,
): number {
  const hasFiscalCode = /A:[^*]*\*B:[^*]*\*/.test(piece) && piece.includes(`*R:${certificate}`);
  if (hasFiscalCode) return BEFORE_FISCAL_CODE;
  return position % STEADY_PIECES === 0 ? pauseOf(printer) : 0;
}

const TEST_COLUMNS = 40;

/** A page that needs no cloud service. */
export function localTestPage(site: string): string[] {
  const centred = (text: string) => text.padStart((TEST_COLUMNS + text.length) >> 1).padEnd(TEST_COLUMNS);
  const rule = '='.repeat(TEST_COLUMNS);
  const lines = [
    rule,
    centred('Impressora Bluetooth - Teste'),
    rule,
    centred('Powered by Tessaro'),
    centred(site),
    rule,
  ];
  return lines.map((line) => line + ESC_POS.EOL);
}
