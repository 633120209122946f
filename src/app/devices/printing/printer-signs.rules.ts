/** The signs of the printers' table PC858, from 80 to FF. */
export const PC858 =
  'ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜø£Ø×ƒáíóúñÑªº¿®¬½¼¡«»░▒▓│┤ÁÂÀ©╣║╗╝¢¥┐└┴┬├─┼ãÃ╚╔╩╦╠═╬¤' +
  'ðÐÊËÈ€ÍÎÏ┘┌█▄¦Ì▀ÓßÔÒõÕµþÞÚÛÙýÝ¯´\xad±‗¾¶§÷¸°¨·¹³²■\xa0';

/** What office programs put into names, as it was typed. */
const PLAIN: Record<string, string> = {
  "'": '‘’‚‛′ʼ',
  '"': '“”„‟″',
  '-': '‐–—―−',
  '*': '•',
  '<': '‹',
  '>': '›',
  OE: 'Œ',
  oe: 'œ',
  L: 'Ł',
  l: 'ł',
};
const BEYOND_ASCII = /[^\x00-\x7f]/gu;

/**
 * A text in signs that printers have: an accent that they lack goes, a dash becomes a short one. To be done before a line
 * is measured, since some signs become several.
 */
export const printerSigns = (text: string): string =>
  text.normalize('NFC').replace(BEYOND_ASCII, (sign) => (PC858.includes(sign) ? sign : nearest(sign)));

function nearest(sign: string): string {
  if (/[\p{Cf}\p{M}]/u.test(sign)) return '';
  const letters = sign.normalize('NFKD').replace(/\p{M}/gu, '');
  const plain = Object.keys(PLAIN).find((signs) => PLAIN[signs]!.includes(letters));
  return plain ?? (/^[\x20-\x7e]+$/.test(letters) ? letters : '?');
}
