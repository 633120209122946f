import { ESC_POS } from './esc-pos.rules';
import { PC858, printerSigns } from './printer-signs.rules';

const { HW_INIT } = ESC_POS.HARDWARE;
const CODE_HEADING = String.raw`\x1d\(k[^]{2}`;
const BEYOND_ASCII = new RegExp(`${CODE_HEADING}|[^\\x00-\\x7f]`, 'gu');

/**
 * A text that the till has written, as the bytes that a printer reads: accents and the euro sign have places of their own
 * in its table. Texts of the cloud service are such bytes already.
 */
export function toPrinterBytes(text: string): string {
  // Each start forgets the table.
  const withTable = text.replaceAll(HW_INIT, HW_INIT + ESC_POS.CHARSET_PC858_EURO);
  return (
    ESC_POS.CHARSET_PC858_EURO +
    // The length of a two-dimensional code is no letter, whatever it looks like.
    withTable.replace(BEYOND_ASCII, (found) => (found.startsWith('\x1d') ? found : byteOf(found)))
  );
}

const byteOf = (sign: string): string =>
  printerSigns(sign).replace(/[^\x00-\x7f]/g, (known) => String.fromCharCode(0x80 + PC858.indexOf(known)));
