/*
 * Checks the pure rules of a Bluetooth print job: which bytes a text becomes, how long to wait
 * before each piece, and when a printer counts as set up. No device is needed.
 */
import { bytesToPrint, isSetUp, type MobilePrinter, piecesOf, waitBefore } from './bluetooth-job.rules';

const printer = (change: Partial<MobilePrinter> = {}): MobilePrinter => ({
  address: '02:00',
  usesLowEnergy: true,
  service: '18f0',
  characteristic: '2af1',
  pause: 700,
  rest: 0,
  ...change,
});

// "á" is the byte A0 for the printer, which JavaScript takes for a no-break space: `trim` would
// cut it off in the second case.
it.each([
  ["the cloud service's list, in one piece", ['Caf\x82\n', ' 0,90 \n\n'], '\nCaf\x82\n 0,90'],
  ['its reply, whose last byte only looks like a blank', { print_commands: ['ol\xa0'] }, '\nol\xa0'],
  ["the till's own text, with the printer's accents", '  olá\n', '\n\x1bt\x13ol\xa0'],
])('prints %s', (_what, data, bytes) => {
  expect(bytesToPrint(data)).toBe(bytes);
});

it('gives a low energy printer time after every fifteenth piece, and before the fiscal code', () => {
  const waits = (text: string, slowness?: number) =>
    piecesOf(text).map((piece, index) => waitBefore(piece, index, printer({ pause: slowness ?? 0 }), '1234'));
  // 1600 characters make 16 pieces of 100. Positions 0 and 15 divide by 15, and a pause of 0 falls
  // back to 1500.
  const sixteen = waits('x'.repeat(1600));
  expect(sixteen).toHaveLength(16);
  expect(sixteen.flatMap((wait, index) => (wait ? [[index, wait]] : []))).toEqual([
    [0, 1500],
    [15, 1500],
  ]);
  expect(waits('x', 700)).toEqual([700]);
  // The 100 filler characters push the whole fiscal code into the second piece, where `R:1234`
  // matches the certificate.
  expect(waits(`${'x'.repeat(100)}A:514100990*B:999999990*C:PT*R:1234`)).toEqual([1500, 4000]);
});

it.each([
  ['a paired one with its address', printer({ usesLowEnergy: false, service: '' }), true],
  ['a low energy one with all it needs', printer(), true],
  ['a low energy one that has no place for the text', printer({ characteristic: '' }), false],
  ['none', printer({ address: '' }), false],
])('counts as a printer: %s', (_what, candidate, expected) => {
  expect(isSetUp(candidate)).toBe(expected);
});
