import { isFailure } from '../../core/http/failure.rules';
import { delay, inTime } from '../../core/utils';
import { verdictOf } from './answer.rules';
import type { IngenicoPoll, IngenicoReply } from './ingenico-reply.model';
import type { Finding } from './last-transaction.rules';
import { NOT_PERFORMED } from './result-codes.rules';

export type CardOperationState =
  | { is: 'idle' }
  | { is: 'starting' }
  /** The customer is at the terminal. Only until his card is in can it be told to stop, or be left. */
  | { is: 'waiting'; for: 'card' | 'cancel' | 'customer' }
  /** The terminal is asked what it did. */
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
  poll(): Promise<IngenicoPoll>;
  /** Only a payment can be stopped: whoever gives money back can just wait no longer. */
  cancel?(): Promise<IngenicoReply>;
  /** Whoever stands at the terminal is our customer. At one that several tills share, he may be another's. */
  isAlone: boolean;
  /** Tells the operator that the terminal itself doesn't know; false when he does not want to find out now. */
  beginRecovery(lost: IngenicoReply): Promise<boolean>;
  lastTransaction(): Promise<IngenicoReply>;
  findingOf(last: IngenicoReply): Finding;
  /** Gives back what the terminal has accepted without completing it; false when that may not have worked. */
  giveBack(accepted: IngenicoReply): Promise<boolean>;
}

/** Whoever stands there with cash waits no longer for a terminal that doesn't say what it did. */
const PATIENCE = 3000;
const POLLS_EVERY = 500;
const SILENT_AFTER = 1000;
const INQUIRIES = 5;
const INQUIRES_EVERY = 600;
const CARD_EXPECTED = '907';

/**
 * Moves money by card, once. What the terminal says counts, also after a cancel that came too late; without its word
 * the operation is `unknown`, never failed.
 */
export class CardOperation {
  state: CardOperationState = { is: 'idle' };
  private leave!: () => void;
  /** The operator waits no longer. */
  private readonly left = new Promise<void>((resolve) => (this.leave = resolve));

  constructor(
    private readonly steps: CardOperationSteps,
    private readonly changed: (state: CardOperationState) => void = () => undefined,
  ) {}

  async run(): Promise<CardOutcome> {
    if (this.state.is !== 'idle') throw new Error('An operation runs once');
    this.go({ is: 'starting' });
    if (!(await this.steps.start())) return this.end({ is: 'not-begun' });

    this.go({ is: 'waiting', for: 'card' });
    const asked = this.answer();
    // An idle terminal would still speak of the customer before.
    void this.watchCustomer();
    const answer = await Promise.race([asked, this.left]);
    return this.end(answer === undefined ? { is: 'unknown' } : await this.judge(answer));
  }

  /** What became of an operation that another run has begun. `hasEnded`: its customer has gone. */
  async lookUp(hasEnded: boolean): Promise<CardOutcome> {
    return this.end(await this.findOut(hasEnded));
  }

  /** Asks the terminal to stop: the customer may have paid in this very moment. One that doesn't answer is left. */
  async cancel(): Promise<void> {
    if (!this.isWaitingFor('card')) return;
    if (!this.steps.cancel) return this.leave();
    this.go({ is: 'waiting', for: 'cancel' });
    this.steps.cancel().catch(() => undefined);
    await delay(PATIENCE);
    if (this.isWaitingFor('cancel')) this.leave();
  }

  /** Null when it was lost. */
  private async answer(): Promise<IngenicoReply | null> {
    try {
      return await this.steps.move();
    } catch (error) {
      return isRefusedByAgent(error) ? { result: -1 } : null;
    }
  }

  /** Once his card is in, the customer may take his time over the PIN, unless the terminal has gone silent. */
  private async watchCustomer(): Promise<void> {
    while (this.steps.cancel && this.state.is === 'waiting') {
      // One at a time: a browser would queue the cancel behind them.
      const asked = this.steps.poll().catch(() => null);
      const poll = await inTime(asked, SILENT_AFTER, null);
      if (!poll || poll.ppDataType === 'M001')
        this.showCard(poll !== null && String(poll.ppDataValue) !== CARD_EXPECTED);
      await asked;
      await delay(POLLS_EVERY);
    }
  }

  private showCard(isIn: boolean): void {
    if (this.state.is !== 'waiting' || isIn === this.isWaitingFor('customer')) return;
    // A cancel has come too late, or can be tried again.
    this.go({ is: 'waiting', for: isIn ? 'customer' : 'card' });
  }

  private async judge(answer: IngenicoReply | null): Promise<CardOutcome> {
    const verdict = verdictOf(answer);
    if (!answer || verdict === 'lost') return this.findOut(false);
    if (verdict === 'moved') return { is: 'moved', reply: answer };
    if (verdict === 'not-moved') return (await this.paidBefore()) ?? { is: 'not-moved', reply: answer };
    if (verdict === 'doubtful') {
      const found = await this.findOut(true);
      return found.is === 'not-moved' ? { ...found, reply: answer } : found;
    }
    if (!(await this.steps.beginRecovery(answer))) return { is: 'unknown' };
    return verdict === 'half-done' ? this.undo(answer) : this.findOut(true);
  }

  /**
   * A connection may break just as the customer has paid. The browser then sends the request again by itself, and the
   * terminal asks for a card once more: that this one was cancelled or refused says nothing of the first.
   */
  private async paidBefore(): Promise<CardOutcome | null> {
    if (!this.steps.cancel) return null;
    this.go({ is: 'recovering' });
    const last = await soon(this.steps.lastTransaction());
    if (!last || verdictOf(last) !== 'moved') return null;
    const finding = this.steps.findingOf(last);
    if (finding === 'likely') return { is: 'unknown', last };
    return finding === 'this' ? { is: 'moved', reply: last } : null;
  }

  /** `hasEnded`: the terminal is done with this customer. */
  private async findOut(hasEnded: boolean): Promise<CardOutcome> {
    this.go({ is: 'recovering' });
    const found = await soon(this.inquire(hasEnded));
    if (!found) return { is: 'unknown' };
    const { last, isOver } = found;
    if (verdictOf(last) === 'half-done') return this.undo(last);
    const finding = last.result === NOT_PERFORMED ? 'none' : this.steps.findingOf(last);
    if (finding === 'this' || finding === 'likely') return { is: 'moved', reply: last };
    return finding === 'none' && isOver ? { is: 'not-moved' } : { is: 'unknown', last };
  }

  /** What the terminal did last. While a customer is at it, that tells nothing of him. */
  private async inquire(hasEnded: boolean): Promise<{ last: IngenicoReply; isOver: boolean } | null> {
    const isOver = hasEnded || (await this.isStopped());
    for (let inquiry = 0; inquiry < INQUIRIES; inquiry++) {
      if (inquiry) await delay(INQUIRES_EVERY);
      const last = await this.steps.lastTransaction();
      if (last.result === NOT_PERFORMED || ['moved', 'half-done'].includes(verdictOf(last)))
        return { last, isOver };
    }
    return null;
  }

  /** Nobody listens to the terminal any more: it must not take a card. */
  private async isStopped(): Promise<boolean> {
    const { isAlone, cancel } = this.steps;
    return isAlone && cancel !== undefined && !(await cancel()).result;
  }

  private async undo(accepted: IngenicoReply): Promise<CardOutcome> {
    return (await this.steps.giveBack(accepted)) ? { is: 'not-moved' } : { is: 'unknown' };
  }

  private end(outcome: CardOutcome): CardOutcome {
    this.go({ is: outcome.is === 'unknown' ? 'unknown' : 'final' });
    return outcome;
  }

  private isWaitingFor(what: 'card' | 'cancel' | 'customer'): boolean {
    return this.state.is === 'waiting' && this.state.for === what;
  }

  private go(state: CardOperationState): void {
    this.state = state;
    this.changed(state);
  }
}

/** Null when the connection breaks, or nothing comes. */
const soon = <T>(asked: Promise<T>): Promise<T | null> => inTime(asked, PATIENCE, null).catch(() => null);

/** It has not passed the request on. Any other failure of the agent may have come after that. */
const isRefusedByAgent = (error: unknown) =>
  isFailure(error) && error.kind === 'agent' && (Boolean(error.code) || error.status < 500);
