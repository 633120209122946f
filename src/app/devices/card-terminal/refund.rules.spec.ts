/*
 * Checks that `refundData` turns a ticket into the terminal's form, or names the first field it
 * refuses.
 */
import { refundData, RefundTicket } from './refund.rules';

const ticket: RefundTicket = {
  refund_tpa: '123',
  refund_date: '2025-03-14',
  refund_time: '18:05:09',
  refund_amount: 12.5,
};

it('tells the card terminal which payment is given back', () => {
  expect(refundData(ticket)).toEqual({ pinpad: '00000123', timestamp: '20250314180509', amount: 12.5 });
});

// Each row spoils one field of a good ticket, so no earlier check can answer for it. NaN is
// refused because it isn't greater than zero.
it.each<[string, RefundTicket]>([
  ['TPA Inválido!', { refund_tpa: '' }],
  ['Data/Hora Inválida!', { refund_time: '' }],
  ['Valor Inválido!', { refund_amount: 0 }],
  ['Valor Inválido!', { refund_amount: NaN }],
])('refuses a ticket with "%s"', (title, change) => {
  expect(refundData({ ...ticket, ...change })).toMatchObject({ title });
});
