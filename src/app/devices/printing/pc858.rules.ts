import { ESC_POS } from './esc-pos.rules';

/** The signs of the printers' table PC858, from 80 to FF. */
export const PC858 =
  'ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜø£Ø×ƒáíóúñÑªº¿®¬½¼¡«»░▒▓│┤ÁÂÀ©╣║╗╝¢¥┐└┴┬├─┼ãÃ╚╔╩╦╠═╬¤' +
  'ðÐÊËÈ€ÍÎÏ┘┌█▄¦Ì▀ÓßÔÒõÕµþÞÚÛÙýÝ¯´\xad±‗¾¶§÷¸°¨·¹³²■\xa0';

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

function byteOf(sign: string): string {
  const place = PC858.indexOf(sign);
  if (place >= 0) return String.fromCharCode(0x80 + place);
  const [letter = ''] = sign.normalize('NFKD');
  return letter < '\x80' ? letter : '?';
}
