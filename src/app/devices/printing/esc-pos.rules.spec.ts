/*
 * Compares the output of the receipt builders byte for byte, from padded lines to QR codes and
 * replaced command names. The first table calls the builders while its rows are being put
 * together, so a builder that throws there keeps the file from loading instead of failing one row.
 */
import {
  cleanPrintMessage,
  clearSpecialChars,
  escPosPrintCenter,
  escPosPrintCenterRaw,
  escPosPrintEnd,
  escPosPrintLeft,
  escPosPrintLeftRaw,
  escPosPrintLeftRight,
  escPosPrintQrCode,
  escPosPrintRight,
} from './esc-pos.rules';

const NORMAL = '\x1b!\x00\x1bE\x00';
const CENTRE = '\x1ba\x01';
const of = (length: number) => 'x'.repeat(length);

// Blanks are counted in letters: a double abc takes 6 of 10 columns and the 4 left make 2 blanks,
// while 3 left of 9 are rounded up to 2. Centring rounds down: abcde gets 21 on each side of 48
// columns.
it.each<[string, string, string]>([
  ['a text at the left', escPosPrintLeft('abc', { columns: 10 }), `${NORMAL}abc${' '.repeat(7)}\n`],
  [
    'letters that take two columns each',
    escPosPrintLeft('abc', { columns: 10, size: 'double' }),
    '\x1b!\x10\x1b!\x20\x1bE\x00abc  \n',
  ],
  [
    'a bold text at the right, big both ways',
    escPosPrintRight('abc', { columns: 9, size: 'quad', bold: true }),
    '\x1b!\x30\x1bE\x01  abc\n',
  ],
  [
    'a text that is not quite in the middle',
    escPosPrintCenter('abcde'),
    `${NORMAL}${' '.repeat(21)}${CENTRE}abcde${' '.repeat(21)}\n`,
  ],
  ['a text that takes three lines', escPosPrintLeft(of(100)), `${NORMAL}${of(48)}\n${of(48)}\n${of(4)}\n`],
  [
    'the same, centred line by line',
    escPosPrintCenter(of(100)),
    `${NORMAL}${CENTRE}${of(48)}\n${CENTRE}${of(48)}\n${CENTRE}${of(4)}\n`,
  ],
  ['two texts at the edges', escPosPrintLeftRight('a', 'b', { columns: 5 }), `${NORMAL}a   b\n`],
  ['two texts that leave no gap', escPosPrintLeftRight(of(4), of(4), { columns: 5 }), `${NORMAL}${of(8)}\n`],
  ['a piece of big letters', escPosPrintLeftRaw('ab', 4, true), '\x1b!\x10\x1b!\x20ab  '],
  ['a centred piece of big letters', escPosPrintCenterRaw('a', 6, true), `\x1b!\x10\x1b!\x20 ${CENTRE}a `],
  ['the end of the paper', escPosPrintEnd(), '\n\n\n\n\n\n\n\x1dV\x01'],
])('prints %s', (_what, printed, bytes) => {
  expect(printed).toBe(bytes);
});

it('lets no name cut the paper or open the drawer', () => {
  const name = 'Ana\x1dV\x00 \x1bp\x00\x19\x19Sá\nLisboa';
  // With one column each character is a piece of its own, even the line break that was kept, so
  // three breaks stand before Lisboa.
  expect(escPosPrintLeft(name, { columns: 1 })).toBe(`${NORMAL}${[...'AnaV pSá\nLisboa'].join('\n')}\n`);
  // Control bytes go before the line is measured; if they counted, no blank would be left between
  // A and B.
  expect(escPosPrintLeftRight('A\x1b', '\x1bB', { columns: 3 })).toBe(`${NORMAL}A B\n`);
});

describe('a QR code', () => {
  const stored = (data: string) =>
    /\x1d\(k([^]{2})1P0([^]*)\x1d\(k\x03\x001Q0/.exec(escPosPrintQrCode(data))!;

  // The length covers the data and 3 bytes before it: 124 gives 127, while 125 is padded to 253
  // and gives 256, written as 0 and 1.
  it.each([
    [124, 127, 0, 124],
    [125, 0, 1, 253],
    [252, 0, 1, 253],
    [254, 1, 1, 254],
  ])('of %i characters has no length byte that printers stumble over', (given, low, high, length) => {
    const [, size, data] = stored(of(given));
    expect([size, data!.length]).toEqual([String.fromCharCode(low, high), length]);
  });

  it('is drawn larger by a printer of the telephone, and elsewhere by a payment tablet', () => {
    expect(escPosPrintQrCode('A', { hasMobilePrinter: true })).toBe(
      `${CENTRE}\x1d(k\x04\x001A2\x00\x1d(k\x03\x001C\x06\x1d(k\x03\x001E0\x1d(k\x04\x001P0A\x1d(k\x03\x001Q0\x1ba\x00`,
    );
    expect(escPosPrintQrCode('A', { isSibsTablet: true })).toBe(`${CENTRE}$$QRCODE: A\n\x1ba\x00`);
  });
});

it('leaves out currency symbols together with their blanks', () => {
  // The symbol with blanks on both sides has to go first: taking the bare symbol first would leave
  // its blanks behind.
  expect(clearSpecialChars('Total: 3,00 € e 2 €; €5', '€')).toBe('Total: 3,00e 2;5');
});

it('puts commands in the place of their names', () => {
  expect(cleanPrintMessage('TXT_BOLD_ONOlá!TXT_BOLD_OFF')).toBe('\x1bE\x01Olá!\x1bE\x00');
});
