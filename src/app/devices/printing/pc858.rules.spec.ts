/*
 * Checks how a finished ticket becomes printer bytes: signs are replaced, while commands and code
 * lengths stay.
 */
import { escPosPrintInit, escPosPrintQrCode } from './esc-pos.rules';
import { toPrinterBytes } from './pc858.rules';

const TABLE = '\x1bt\x13';

it.each([
  ['Diferença: 2 €', 'Diferen\x87a: 2 \xd5'],
  ['Pão', 'P\xc6o'],
  ['Šumava – “Ø”', 'Sumava - "\x9d"'],
  ['D’Œuvre… ﬁm ☕', "D'OEuvre... fim ?"],
])('writes "%s" with the signs of the printer', (text, bytes) => {
  expect(toPrinterBytes(text)).toBe(TABLE + bytes);
});

it('chooses the table again after a start of the printer, which forgets it', () => {
  expect(toPrinterBytes(`${escPosPrintInit()}é`)).toBe(`${TABLE}\x1b@${TABLE}\x82`);
});

it('keeps the length of a long code, which looks like a letter', () => {
  // 420 letters and 3 more bytes make 423, or 256 + 167; the low byte \xa7 would be § as text and
  // become \xf5.
  const code = escPosPrintQrCode('A'.repeat(420));
  expect(code).toContain('\x1d(k\xa7\x01');
  expect(toPrinterBytes(code)).toBe(TABLE + code);
});
