import { DateTime } from 'luxon';
import { TpaPosState } from '../../src/app/core/enums/devices.ts';
import { MoneyBook } from './money-book.ts';

/** How a payment can end once the customer has presented a card. */
const ENDS = {
  paid: { result: 0, isCharged: true },
  /** Paid, but the customer has to sign the merchant's copy. */
  'to-sign': { result: 0, isCharged: true },
  refused: { result: 10, isCharged: false },
  'wrong-pin': { result: 11, isCharged: false },
  'out-of-context': { result: 14, isCharged: false },
  /** Taken from the card, but never completed: the money has to be given back. */
  'half-done': { result: 97, isCharged: true },
  /** The terminal lost the connection: after the payment, or before anything was charged. */
  'lost-charged': { result: 98, isCharged: true },
  'lost-uncharged': { result: 98, isCharged: false },
  /** Paid, but the receipt never came out. */
  'not-printed': { result: 99, isCharged: true },
};
export type CardEnd = keyof typeof ENDS;

/** `unregistered` has no terminal id yet, so that no period can be opened. */
export type CardTerminalCondition = 'ready' | 'busy' | 'unplugged' | 'unregistered';
const OCCUPIED = 100;
const REFUSALS: Partial<Record<CardTerminalCondition, number>> = { busy: OCCUPIED, unplugged: 1 };
/** Everything else has to wait until the customer has paid. */
const WHILE_PAYING = ['poll', 'cancel_purchase'];

/** Without a `result` it is a success. */
interface Reply {
  result?: number;
  ticket?: string;
  data?: Record<string, unknown>;
  [field: string]: unknown;
}

interface Purchase {
  cents: number;
  /** From here on only the customer can end it. */
  isCardIn: boolean;
  answer: (reply: Reply) => void;
}

const TERMINAL_ID = '00012345';
const PERIOD = 12;
const PARTIAL_CUT = '\x1dV\x01';
const euros = (cents: number): string => (cents / 100).toFixed(2).replace('.', ',');
const local = (now: Date): DateTime => DateTime.fromJSDate(now, { zone: 'Europe/Lisbon' });

/** The pinpad on a station's computer. It goes on by itself when the till has stopped listening. */
export class CardTerminal {
  condition: CardTerminalCondition = 'ready';
  /** Milliseconds that each operation lasts, and that a payment takes once the card was presented. */
  takes = 0;
  /** At something else than a payment. */
  private isAtWork = false;
  readonly book = new MoneyBook();
  private period = TpaPosState.CLOSED;
  private running: Purchase | null = null;
  /** A card held out before the till has asked for money. */
  private readyCard: CardEnd | null = null;
  /** The last transaction that moved money, this customer's or not. */
  private last: Reply | null = null;
  /** How the last payment went on, which it repeats when idle: "907" while it waits for a card. */
  private message = '908';
  private transactions = 0;

  /** Runs an operation, unless the terminal can't take part in it now. */
  ask<Answer>(name: string, operation: () => Answer): Answer | Reply | Promise<Answer> {
    const isOccupied = (this.isAtWork || this.running !== null) && !WHILE_PAYING.includes(name);
    const refusal = isOccupied ? OCCUPIED : REFUSALS[this.condition];
    if (refusal) return { result: refusal };
    return this.takes && !['poll', 'purchase'].includes(name) ? this.slowly(operation) : operation();
  }

  private async slowly<Answer>(operation: () => Answer): Promise<Answer> {
    this.isAtWork = true;
    await new Promise((resolve) => setTimeout(resolve, this.takes));
    this.isAtWork = false;
    return operation();
  }

  status(): Reply {
    const { posState } = this;
    return {
      posState,
      posStateMessage: ['SEM IDENTIFICAÇÃO', 'PERÍODO FECHADO', 'PERÍODO ABERTO'][posState],
      messageCode: 'S001',
      responseCode: '000',
      operatorMessage: 'EM SERVIÇO',
      profileDescription: 'Comércio',
    };
  }

  get posState(): TpaPosState {
    return this.condition === 'unregistered' ? TpaPosState.POS_ID_MISSING : this.period;
  }

  setPeriod(period: TpaPosState): void {
    this.period = period;
  }

  /** Stays open until the customer or the operator ends it. */
  purchase(amount: number, now: Date): Reply | Promise<Reply> {
    const cents = Math.round(amount * 100);
    if (this.posState !== TpaPosState.OPEN) return { result: 18 };
    if (!(cents > 0)) return { result: 6 };
    return new Promise((answer) => {
      this.running = { cents, isCardIn: false, answer };
      this.message = '907';
      if (this.readyCard) this.presentCard(this.readyCard, now);
    });
  }

  poll(): unknown {
    return { ppDataType: 'M001', ppDataValue: this.message };
  }

  /** Nothing is answered when it has worked. */
  cancel(): Reply | undefined {
    if (!this.running || this.running.isCardIn) return { result: 15 };
    this.end({ result: 31 });
    return undefined;
  }

  insertCard(): void {
    if (!this.running) return;
    this.running.isCardIn = true;
    this.message = '908';
  }

  /** One that comes before its payment waits for it. */
  presentCard(end: CardEnd, now: Date): void {
    if (!this.running) {
      this.readyCard = end;
      return;
    }
    const { result, isCharged } = ENDS[end];
    if (!isCharged) {
      this.end({ result, ...(end === 'out-of-context' && { data: { A077: 'CARTÃO NÃO ACEITE' } }) });
      return;
    }
    const { cents } = this.running;
    this.running.isCardIn = true;
    this.last = this.transaction(cents, now, 'COMPRA', end === 'to-sign');
    this.book.write(now, this.transactions, cents);
    const { data, ticket } = this.last;
    // With this, the till can have the payment given back.
    const refund = {
      pinpad: TERMINAL_ID,
      timestamp: local(now).toFormat('yyyyMMddHHmmss'),
      amount: cents / 100,
    };
    const reply = end === 'half-done' ? { result, ticket, data: { ...data, ...refund } } : { result };
    const paid = result ? reply : this.last;
    // The till hears of it once the terminal has spoken with the bank.
    if (this.takes) setTimeout(() => this.end(paid), this.takes);
    else this.end(paid);
  }

  /** Gives back a payment of this terminal, found by its time, up to what was paid. */
  refund({ timestamp, amount }: { timestamp?: unknown; amount?: unknown }, now: Date): Reply {
    const cents = Math.round(Number(amount) * 100);
    const payment = this.book.movements.find(
      ({ at, operation }) =>
        local(new Date(at)).toFormat('yyyyMMddHHmmss') === timestamp && this.book.balance(operation) >= cents,
    );
    if (!payment || !(cents > 0)) return { result: 24 };
    this.last = this.transaction(cents, now, 'DEVOLUÇÃO');
    this.book.write(now, payment.operation, -cents);
    return this.last;
  }

  /** Names it by its number only, written otherwise than in the answer to the payment. */
  lastTransaction(): Reply {
    if (!this.last) return { result: 15 };
    const { A032: number, E181: _date, E188: _time, ...data } = this.last.data!;
    return { ...this.last, data: { ...data, A032: String(number).padStart(6, '0') } };
  }

  totals(): Reply {
    return { ticket: `TOTAIS DO PERÍODO ${PERIOD}\nTOTAL EUR ${euros(this.book.balance())}\n` };
  }

  /** For the desk page. */
  shown(): Record<string, unknown> {
    const { condition, posState, running, readyCard, book } = this;
    const payment = running && { cents: running.cents, isCardIn: running.isCardIn };
    return {
      condition,
      isOpen: posState === TpaPosState.OPEN,
      payment,
      readyCard,
      movements: book.movements,
    };
  }

  private end(reply: Reply): void {
    this.running?.answer(reply);
    this.running = null;
    this.readyCard = null;
  }

  private transaction(cents: number, now: Date, what: string, mustSign = false): Reply {
    this.transactions += 1;
    const at = local(now);
    const text = [
      `TPA ${TERMINAL_ID}   ${at.toFormat('yyyy-MM-dd HH:mm:ss')}`,
      `${what} Nº ${PERIOD}/${this.transactions}`,
      `EUR ${euros(cents)}`,
    ].join('\n');
    const merchants = `CÓPIA COMERCIANTE\n${text}\n${mustSign ? 'ASSINATURA:\n' : ''}`;
    return {
      ticket: `${text}\nCÓPIA CLIENTE\n@@logo_CTLS@@\n${PARTIAL_CUT}${merchants}`,
      data: {
        A001: TERMINAL_ID,
        A031: PERIOD,
        A032: this.transactions,
        A061: String(cents).padStart(8, '0'),
        A090: mustSign ? 1 : 0,
        E181: at.toFormat('yyMMdd'),
        E188: at.toFormat('HHmmss'),
      },
    };
  }
}
