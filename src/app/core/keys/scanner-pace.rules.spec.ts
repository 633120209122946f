/*
 * Turns a text and its waits into strokes, lets `codeLength` judge them with the moment of Enter,
 * and compares the characters it claims with the expected code, first for amounts, then for the
 * typing 'text'.
 */
import { codeLength, type Typing } from './scanner-pace.rules';

/** What the scanner has read, of characters that follow each other after these waits. The last wait is that of Enter. */
function read(text: string, waits: number | readonly number[], typing: Typing = 'amount'): string {
  let at = 0;
  // A list shorter than the text starts over, and the index after the last character gives the
  // wait of Enter: [48, 64, 48] with 13 digits ends on 64.
  const wait = (index: number) => (typeof waits === 'number' ? waits : waits[index % waits.length]!);
  const strokes = [...text].map((character, index) => ({ character, at: (at += wait(index)) }));
  const length = codeLength(strokes, at + wait(text.length), typing);
  // Without the check, a length of 0 would return the whole text, as `slice(-0)` cuts nothing off.
  return length ? text.slice(-length) : '';
}

// In the case with a longer pause, the 60 before the second digit restarts the quick count, which
// leaves 12 characters; the waits differ by only 20, so the even count gives all 13.
it.each<[string, string, number | number[], string]>([
  ['a barcode, 5 ms apart', '5601234567890', 5, '5601234567890'],
  ['a barcode from a slow scanner', '5601234567890', 30, '5601234567890'],
  ['a label that a slow scanner reads with a pause', '11025', [30, 36, 30, 30, 30, 30], '11025'],
  [
    'a barcode with a longer pause, whose end is another product’s code',
    '5601234561025',
    [40, 60, 40, 40, 40, 60, 40, 40, 40, 48, 40, 40, 40, 40],
    '5601234561025',
  ],
  ['one from a scanner that waits after each character', '5601234567890', 60, '5601234567890'],
  ['one on a computer whose clock ticks every 16 ms', '5601234567890', [48, 64, 48], '5601234567890'],
  ['a code with signs that are shortcuts elsewhere', '+AB-1X2', 10, '+AB-1X2'],
  ['a scanner that stutters', '56012', [0, 8, 8, 74, 8, 72], '56012'],
  ['a digit typed by hand just before', '75601', [0, 150, 8, 8, 8, 8], '5601'],
  ['a digit typed by hand right before', '75601', [0, 60, 8, 8, 8, 8], '5601'],
  ['a quick hand', '5601234567890', [60, 95, 40, 70], ''],
  ['a hand that is quick and even for a moment', '1250', 55, ''],
  ['an Enter that comes later than a scanner’s', '5601234567890', [...Array<number>(13).fill(60), 150], ''],
  ['three keys that a hand has rolled over', '125', 20, ''],
  ['the key 000, pressed with another one', '5000', 5, ''],
  ['the key 000, pressed twice', '000000', [0, 2, 2, 90, 2, 2], ''],
  ['a label that counts from 10000', '10001', 5, '10001'],
  ['Enter alone', '', 5, ''],
])('%s', (_case, text, waits, code) => {
  expect(read(text, waits)).toBe(code);
});

it('takes a label with the number 1000 for one where nobody types an amount', () => {
  expect(read('1000', 5, 'text')).toBe('1000');
});

it('takes a short label for a code where its sign would change the selected line', () => {
  // A leading sign lowers the limit from four characters to two: '-12' has three, '-' only one,
  // and '12' has no sign.
  expect(read('-12', 10, 'text')).toBe('-12');
  expect(read('-', 10, 'text')).toBe('');
  expect(read('12', 10, 'text')).toBe('');
});
