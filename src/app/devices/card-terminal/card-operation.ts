import { isFailure } from '../../core/http/failure.rules';
import { delay } from '../../core/utils';
import { Silence } from '../silence';
import { type Verdict, verdictOf } from './answer.rules';
import type { IngenicoPoll, IngenicoReply } from './ingenico-reply.model';
import type { Finding } from './last-transaction.rules';
import { NOT_PERFORMED } from './result-codes.rules';

export type CardOperationState =
  | { is: 'idle' }
  | { is: 'starting' }
  /** The customer is at the terminal. Only until his card is in can it be told to stop. */
  | { is: 'waiting'; for: 'card' | 'cancel' | 'customer' }
  /** The answer was lost: the terminal is asked what it did. */
  | { is: 'recovering' }
  | { is: 'final' }
  /** The money may have moved. */
  | { is: 'unknown' };

export type CardOutcome =
  | { is: 'moved'; reply: IngenicoReply }
  /** The terminal was not ready, and nobody has asked it for money. */
  | { is: 'not-begun' }
  | { is: 'not-moved'; reply?: IngenicoReply }
  /** `last`: what the terminal last did, for whoever has to find out. */
  | { is: 'unknown'; last?: IngenicoReply };

/** What an operation asks of the terminal and of whoever stands before it. */
export interface CardOperationSteps {
  /** False when the terminal is not ready: it has not been asked for money. */
  start(): Promise<boolean>;
  /** Answers when the customer is done, however long that takes. */
  move(): Promise<IngenicoReply>;
  /** A request for money has not ended: an agent that is back may still hand it on to the terminal. */
  isUnderWay(): boolean;
  /** Null where nobody has answered. */
  verdictOf(answer: IngenicoReply | null): Verdict;
  poll(): Promise<IngenicoPoll>;
  /** Only a payment can be stopped. */
  cancel?(): Promise<unknown>;
  /** Whoever stands at the terminal is our customer. At one that several tills share, he may be another's. */
  isAlone: boolean;
  /** Tells the operator that nobody knows; false when he does not want to find out now. */
  beginRecovery(lost: IngenicoReply | null): Promise<boolean>;
  lastTransaction(): Promise<IngenicoReply>;
  findingOf(last: IngenicoReply): Finding;
  /** Gives back what the terminal has accepted without completing it; false when that may not have worked. */
  giveBack(accepted: IngenicoReply): Promise<boolean>;
}

const POLLS_EVERY = 500;
/** Once the card is in, nothing on the screen changes any more: it only matters whether the agent is still there. */
const LOOKS_EVERY = 5000;
const SILENT_FOR = 15_000;
/** A terminal that has been told to stop answers at once. */
const STOPS_WITHIN = 30_000;
const CANCELS_EVERY = 3000;
const INQUIRIES = 5;
/** With card and PIN. */
const CUSTOMER_TAKES = 90_000;
const CARD_EXPECTED = '907';
export const isAtCustomer = (poll: IngenicoPoll | null): boolean => poll?.ppDataType === 'M001';

/**
 * Moves money by card, once. What the terminal says counts, also after a cancel that came too late; without its word
 * the operation is `unknown`, never failed.
 */
export class CardOperation {
  state: CardOperationState = { is: 'idle' };
  /** Since it was told to stop. */
  private stopping?: Silence;

  constructor(
    private readonly steps: CardOperationSteps,
    private readonly changed: (state: CardOperationState) => void = () => undefined,
  ) {}

  async run(): Promise<CardOutcome> {
    if (this.state.is !== 'idle') throw new Error('An operation runs once');
    this.go({ is: 'starting' });
    if (!(await this.steps.start())) return this.end({ is: 'not-begun' });

    this.go({ is: 'waiting', for: this.steps.cancel ? 'card' : 'customer' });
    const answer = await this.answer();
    const verdict = this.steps.verdictOf(answer);
    if (answer && verdict === 'moved') return this.end({ is: 'moved', reply: answer });
    if (answer && verdict === 'not-moved')
      return this.end((await this.paidBefore()) ?? { is: 'not-moved', reply: answer });
    this.go({ is: 'recovering' });
    if (answer && verdict === 'doubtful') {
      const found = await this.findOut();
      return this.end(found.is === 'not-moved' ? { ...found, reply: answer } : found);
    }
    if (verdict === 'lost') await this.standStill();
    if (!(await this.steps.beginRecovery(answer))) return this.end({ is: 'unknown' });
    return this.end(answer && verdict === 'half-done' ? await this.undo(answer) : await this.findOut());
  }

  /** What became of an operation that another run has begun. */
  async lookUp(): Promise<CardOutcome> {
    this.go({ is: 'recovering' });
    await this.standStill();
    return this.end(await this.findOut());
  }

  /** Only asks the terminal to stop: the customer may have paid in this very moment. */
  async cancel(): Promise<void> {
    if (!this.isWaitingFor('card')) return;
    this.go({ is: 'waiting', for: 'cancel' });
    this.stopping ??= new Silence();
    await this.steps.cancel?.().catch(() => undefined);
    await delay(CANCELS_EVERY);
    if (this.isWaitingFor('cancel')) this.go({ is: 'waiting', for: 'card' });
  }

  /** Null when the answer was lost. */
  private async answer(): Promise<IngenicoReply | null> {
    const silence = this.silence();
    try {
      return await Promise.race([this.steps.move(), silence.begins]);
    } catch (error) {
      if (isRefusedByAgent(error)) return { result: -1 };
      return null;
    } finally {
      silence.stop();
    }
  }

  /** An agent that has gone without a word would be waited for until the evening. */
  private silence(): { begins: Promise<null>; stop: () => void } {
    let isOver = false;
    const watch = async (): Promise<null> => {
      let silence = new Silence();
      let pause = POLLS_EVERY;
      while (!isOver) {
        await delay(pause);
        if (isOver || (this.stopping?.lasted() ?? 0) > STOPS_WITHIN) break;
        try {
          // One at a time: a browser would queue the cancel behind them.
          const poll = await this.steps.poll();
          silence = new Silence();
          if (isAtCustomer(poll) && String(poll?.ppDataValue) !== CARD_EXPECTED) {
            pause = LOOKS_EVERY;
            // A cancel has come too late: the customer may take his time over the PIN.
            this.stopping = undefined;
            if (!isOver) this.go({ is: 'waiting', for: 'customer' });
          }
        } catch (error) {
          if (!isLost(error)) [silence, pause] = [new Silence(), LOOKS_EVERY];
          if (silence.lasted() >= SILENT_FOR) break;
        }
      }
      return null;
    };
    return { begins: watch(), stop: () => (isOver = true) };
  }

  /** Nobody listens to the terminal any more: it must not take a card afterwards, nor be in the middle of it. */
  private async standStill(): Promise<void> {
    if (this.steps.isAlone) await this.steps.cancel?.().catch(() => undefined);
    for (let wait = 0; wait < CUSTOMER_TAKES; wait += POLLS_EVERY) {
      if (!isAtCustomer(await this.steps.poll().catch(() => null))) return;
      await delay(POLLS_EVERY);
    }
  }

  /**
   * A connection may break just as the customer has paid. The browser then sends the request again by itself, and the
   * terminal asks for a card once more: that this one was cancelled or refused says nothing of the first.
   */
  private async paidBefore(): Promise<CardOutcome | null> {
    if (!this.steps.cancel) return null;
    const last = await this.steps.lastTransaction().catch(() => null);
    const isPaid = last && verdictOf(last) === 'moved' && this.steps.findingOf(last) === 'this';
    return isPaid ? { is: 'moved', reply: last } : null;
  }

  private async findOut(): Promise<CardOutcome> {
    const found = await this.inquire();
    return found.is === 'not-moved' && this.steps.isUnderWay() ? { is: 'unknown' } : found;
  }

  private async inquire(): Promise<CardOutcome> {
    for (let inquiry = 0; inquiry < INQUIRIES; inquiry++) {
      if (inquiry) await delay(1000);
      const last = await this.steps.lastTransaction().catch(() => ({}) as IngenicoReply);
      if (last.result === NOT_PERFORMED) return { is: 'not-moved', reply: last };
      const verdict = verdictOf(last);
      if (verdict === 'half-done') return this.undo(last);
      if (verdict !== 'moved') continue;
      const finding = this.steps.findingOf(last);
      if (finding === 'none') return { is: 'not-moved' };
      return finding === 'this' ? { is: 'moved', reply: last } : { is: 'unknown', last };
    }
    return { is: 'unknown' };
  }

  private async undo(accepted: IngenicoReply): Promise<CardOutcome> {
    return (await this.steps.giveBack(accepted)) ? { is: 'not-moved' } : { is: 'unknown' };
  }

  private end(outcome: CardOutcome): CardOutcome {
    this.go({ is: outcome.is === 'unknown' ? 'unknown' : 'final' });
    return outcome;
  }

  private isWaitingFor(what: 'card' | 'cancel'): boolean {
    return this.state.is === 'waiting' && this.state.for === what;
  }

  private go(state: CardOperationState): void {
    this.state = state;
    this.changed(state);
  }
}

const isLost = (error: unknown) => !isFailure(error) || error.kind === 'unanswered';

/** It has not passed the request on. Any other failure of the agent may have come after that. */
const isRefusedByAgent = (error: unknown) =>
  isFailure(error) && error.kind === 'agent' && (Boolean(error.code) || error.status < 500);
