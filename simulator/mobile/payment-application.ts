import type { Activity, ActivityResult } from '../../src/app/core/platform/device-shell.ts';
import { MoneyBook } from '../agent/money-book.ts';

/** How a payment can end on the tablet. */
const ENDS = {
  paid: { status: 'Success', isCharged: true },
  declined: { status: 'Declined', isCharged: false },
  cancelled: { status: 'UserCancelled', isCharged: false },
  'too-late': { status: 'UserTimeout', isCharged: false },
  /** The connection broke after the payment, or before anything was charged. */
  'broken-charged': { status: 'CommError', isCharged: true },
  'broken-uncharged': { status: 'CommError', isCharged: false },
  /** The application is closed without a word to the till. */
  'silent-charged': { status: '', isCharged: true },
};
export type NetworkPaymentEnd = keyof typeof ENDS;

interface Payment {
  cents: number;
  reference: string;
  answer: (result: ActivityResult) => void;
}

/** The payment network's own application. It stands in front of the till until the customer has paid, or has not. */
export class PaymentApplication {
  readonly book = new MoneyBook();
  private running: Payment | null = null;
  private payments = 0;

  start({ extras }: Activity): Promise<ActivityResult> {
    const { BASE64REFERENCE = '' } = extras['DATA_MPOS'] as Record<string, string>;
    const { reference, ammount } = JSON.parse(Buffer.from(BASE64REFERENCE, 'base64').toString()) as {
      reference: string;
      ammount: string;
    };
    return new Promise((answer) => (this.running = { reference, cents: Number(ammount), answer }));
  }

  /** `cents`: what was typed on the terminal in place of the amount asked for. */
  end(end: NetworkPaymentEnd, now: Date, cents = this.running?.cents ?? 0): void {
    if (!this.running) return;
    const { status, isCharged } = ENDS[end];
    if (isCharged) this.book.write(now, ++this.payments, cents);
    // A tip is part of the amount.
    const amount = isCharged && { CALL_IN_AMOUNT: String(cents) };
    this.running.answer(status ? { extras: { CALL_IN_STATUS: status, ...amount } } : {});
    this.running = null;
  }

  /** For the desk page. */
  shown(): Record<string, unknown> {
    const { cents, reference } = this.running ?? {};
    return { payment: this.running && { cents, reference }, movements: this.book.movements };
  }
}
