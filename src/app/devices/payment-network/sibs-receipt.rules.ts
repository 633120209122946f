import { clearEscPosCommands, ESC_POS } from '../printing/esc-pos.rules';
import { type Printable, textsOf } from '../printing/print-commands.rules';

/** One line of paper, as the tablet's own print screen reads it. */
export interface SibsReceiptLine {
  valueLeft: string;
  valueRight?: string;
  fontsize?: number;
  /** Left, centre, right. */
  alignment?: 0 | 1 | 2;
  /** A text, or a picture. */
  type: 0 | 1;
}

const QR_CODE = '$$QRCODE: ';
const { TXT_ALIGN_CT, TXT_ALIGN_RT } = ESC_POS.TEXT_FORMAT;

/** The parts of a print, with room between them. */
export const receiptText = (data: Printable): string => textsOf(data).join('\n\n\n\n');

/** `drawCode` gives the picture of a two-dimensional code as Base64. */
export function toSibsFormat(text: string, drawCode: (data: string) => string): SibsReceiptLine[] {
  return text.split('\n').map((line) => {
    if (!line) return { valueLeft: ' ', type: 0 };
    const shown = clearEscPosCommands(line);
    if (line.includes(QR_CODE)) {
      const valueRight = drawCode(shown.replaceAll(QR_CODE, ''));
      return { valueLeft: '', valueRight, fontsize: 1, alignment: 1, type: 1 };
    }
    const alignment = line.includes(TXT_ALIGN_CT) ? 1 : line.includes(TXT_ALIGN_RT) ? 2 : 0;
    return { valueLeft: '', valueRight: shown, fontsize: 22, alignment, type: 0 };
  });
}
