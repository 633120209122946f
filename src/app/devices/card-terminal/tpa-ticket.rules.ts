import type { TpaTicket } from '../../core/records/tpa-ticket.model';
import { ESC_POS, escPosPrintEnd, escPosPrintInit } from '../printing/esc-pos.rules';
import type { IngenicoReply } from './ingenico-reply.model';
import { transactionOf } from './last-transaction.rules';

const MERCHANT_COPY = 'CÓPIA COMERCIANTE';
const CONTACTLESS_LOGO = '@@logo_CTLS@@';

/** What is printed of a card payment, under the names that `Settings` gives it. */
export interface TicketSettings {
  readonly terminalTpaPaymentSystemAddress: string;
  readonly terminalTpaPrintTicket: boolean;
  readonly terminalTpaPrintMerchantTicket: boolean;
  readonly terminalTpaPrintContactlessLogo: boolean;
}

/** The customer signs the merchant's copy. */
export const needsSignature = ({ data }: IngenicoReply): boolean => Number(data?.['A090']) === 1;

/** What the receipt printer is sent, or nothing where card receipts are not printed there. */
export function getTpaTicketCommands(text: string, settings: TicketSettings): string {
  if (!text || !settings.terminalTpaPrintTicket) return '';
  const shown = settings.terminalTpaPrintContactlessLogo ? text : text.replaceAll(CONTACTLESS_LOGO, '');
  return escPosPrintInit() + ESC_POS.CHARSET_PC858_EURO + shown + escPosPrintEnd();
}

/** Keeps the record of a payment as its document needs it. Numbers are texts, as the terminal writes them. */
export function getTpaTicketObject(reply: IngenicoReply, settings: TicketSettings): TpaTicket {
  const { ticket: text = '', data = {} } = reply;
  return {
    tpa_id: String(data['A001'] ?? '') || settings.terminalTpaPaymentSystemAddress.padStart(8, '0'),
    provider: 'ingenico',
    rawTicket: text,
    extra_data: data,
    ...transactionOf(data),
    ...copies(text, needsSignature(reply), settings),
  };
}

function copies(text: string, isSigned: boolean, settings: TicketSettings) {
  const parts = text.includes(ESC_POS.PAPER.PAPER_PART_CUT)
    ? text.split(ESC_POS.PAPER.PAPER_PART_CUT).filter((part) => /[!-~]/.test(part))
    : [];
  const merchant = parts.filter((part) => part.includes(MERCHANT_COPY)).map(cleanTpaTicket);
  // The whole receipt is printed where the merchant wants his copy on the same paper.
  const printsAll = settings.terminalTpaPrintMerchantTicket && !isSigned;
  const customer = printsAll ? [] : parts.filter((part) => !part.includes(MERCHANT_COPY));
  const print = (part: string) => getTpaTicketCommands(cleanTpaTicket(part), settings);
  return {
    ticket: merchant.join('|') || cleanTpaTicket(text),
    printTicket: customer.map(print).join('') || print(text),
  };
}

/** Without the empty lines above and below; paper is dear. */
function cleanTpaTicket(text: string): string {
  const lines = text.split('\n');
  const isPrinted = (line: string) => /[ -~]/.test(line);
  const first = lines.findIndex(isPrinted);
  return first < 0 ? text : lines.slice(first, lines.findLastIndex(isPrinted) + 1).join('\n');
}
