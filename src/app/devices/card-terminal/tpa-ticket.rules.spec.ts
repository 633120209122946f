/*
 * Checks what is kept of a card payment and which copies of its receipt reach the printer.
 */
import { ESC_POS } from '../printing/esc-pos.rules';
import { getTpaTicketObject, type TicketSettings } from './tpa-ticket.rules';

const CUT = ESC_POS.PAPER.PAPER_PART_CUT;
const CUSTOMER = 'CÓPIA CLIENTE\n12,50';
const MERCHANT = 'CÓPIA COMERCIANTE\n12,50';
const settings: TicketSettings = {
  terminalTpaPaymentSystemAddress: '123',
  terminalTpaPrintTicket: true,
  terminalTpaPrintMerchantTicket: false,
  terminalTpaPrintContactlessLogo: false,
};
/**
 * The first two are numbers on purpose, since replies may carry either type. The last two digits
 * of A061 are the decimals: "00001250" becomes "12.50".
 */
const data = { A031: 12, A032: 345, A061: '00001250', E181: '250314', E188: '180509' };

it('keeps what the terminal writes about a payment, also where it sends numbers or nothing', () => {
  expect(getTpaTicketObject({ data }, settings)).toMatchObject({
    tpa_id: '00000123',
    transaction_number: '12/345',
    transaction_value: '12.50',
    transaction_date: '2025-03-14',
    transaction_time: '18:05:09',
  });
  // Without field A001 the configured address serves as the id, padded to eight digits.
  expect(getTpaTicketObject({}, settings)).toMatchObject({ tpa_id: '00000123', ticket: '' });
});

it.each<[string, Partial<TicketSettings>, object, boolean]>([
  ['the customer’s copy alone', {}, {}, false],
  ['both copies where the merchant wants his', { terminalTpaPrintMerchantTicket: true }, {}, true],
  ['not the copy that waits for a signature', { terminalTpaPrintMerchantTicket: true }, { A090: 1 }, false],
])('prints %s', (_, change, fields, hasMerchant) => {
  // Splitting at the cuts leaves three parts; the last is a bare line break and is dropped. The
  // merchant's copy is the one kept as `ticket` in every row, whatever is printed.
  const ticket = `\n\n@@logo_CTLS@@${CUSTOMER}\n\n${CUT}${MERCHANT}\n${CUT}\n`;
  const made = getTpaTicketObject({ ticket, data: { ...data, ...fields } }, { ...settings, ...change });
  expect(made.ticket).toBe(MERCHANT);
  expect(made.printTicket).toContain(CUSTOMER);
  expect(made.printTicket).not.toContain('@@logo');
  expect(made.printTicket.includes(MERCHANT)).toBe(hasMerchant);
});
