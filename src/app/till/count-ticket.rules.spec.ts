/*
 * Checks the difference line of the printed count against drawers that hold too much, too little
 * or exactly enough.
 */
import { aTillSession } from '../../testing/a-till-session';
import { formatNumber, readAmount } from '../core/formats/numbers.rules';
import { countTicket } from './count-ticket.rules';

const separators = { decimal: ',', thousands: '.' };
const ticket = (declared: number) =>
  countTicket(aTillSession(), declared, {
    columns: 40,
    companyName: 'Café Central',
    issuedAt: '2025-03-14 23:10',
    makerSite: '',
    read: (text) => readAmount(text, separators),
    write: (amount) => formatNumber(amount.toFixed(2), separators),
  })
    .split('\n')
    // Without the printer's commands.
    .map((line) => line.replace(/[\x1b\x1d]../g, ''));

// The drawer should hold 1284,35: with 1280 declared 4,35 is missing, and 1300 leaves a surplus,
// written as -15,65.
it.each([
  [1284.35, '0,00'],
  [1280, '4,35'],
  [1300, '-15,65'],
])('prints what is missing in a drawer with %d €', (declared, difference) => {
  // The label takes 24 of the 40 columns, so the amount is padded to 16.
  const line = ticket(declared).find((text) => text.includes('Diferença'));
  expect(line).toBe('     Diferença de Caixa:' + difference.padStart(40 - 24));
});
