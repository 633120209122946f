/*
 * Runs prints through receiptText and toSibsFormat together and compares the finished lines. A
 * stub that returns a text stands for the drawing of codes, so no canvas is needed.
 */
import { ESC_POS, escPosPrintQrCode } from '../printing/esc-pos.rules';
import { receiptText, toSibsFormat } from './sibs-receipt.rules';

const { TXT_ALIGN_CT, TXT_ALIGN_RT, TXT_BOLD_ON } = ESC_POS.TEXT_FORMAT;
const BLANK = { valueLeft: ' ', type: 0 };
const text = (valueRight: string, alignment = 0) => ({
  valueLeft: '',
  valueRight,
  fontsize: 22,
  alignment,
  type: 0,
});

it.each([
  ['nothing as one blank line', [], [BLANK]],
  ['room between two texts', ['Um', 'Dois'], [text('Um'), BLANK, BLANK, BLANK, text('Dois')]],
  [
    'a line in the middle rather than at the right, without its commands',
    `${TXT_ALIGN_CT}${TXT_ALIGN_RT}${TXT_BOLD_ON}Total`,
    [text('Total', 1)],
  ],
  [
    'the picture of the fiscal code alone',
    escPosPrintQrCode('A:514100990*B:1', { isSibsTablet: true }),
    [
      { valueLeft: '', valueRight: 'picture of A:514100990*B:1', fontsize: 1, alignment: 1, type: 1 },
      text(''),
    ],
  ],
])('prints %s', (_what, data, lines) => {
  expect(toSibsFormat(receiptText(data), (code) => `picture of ${code}`)).toEqual(lines);
});
