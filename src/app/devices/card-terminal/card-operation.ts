import { isFailure } from '../../core/http/failure.rules';
import { delay, inTime } from '../../core/utils';
import { verdictOf } from './answer.rules';
import type { IngenicoPoll, IngenicoReply } from './ingenico-reply.model';
import type { Finding } from './last-transaction.rules';
import { NOT_PERFORMED, OCCUPIED } from './result-codes.rules';

export type CardOperationState =
  | { is: 'idle' }
  | { is: 'starting' }
  /**
   * The customer is at the terminal. Only until his card is in can it be told to stop, or be left. `end`: it was told
   * so, and takes its time.
   */
  | { is: 'waiting'; for: 'card' | 'cancel' | 'end' | 'customer' }
  /** The terminal is asked what it did. Whoever has cash need not wait for that. */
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
  /** The customer of another sale is at the terminal: that it is busy is a refusal then, not a lost answer. */
  isOthersTurn(): Promise<boolean>;
  /** Tells the operator that the terminal itself doesn't know; false when he does not want to find out now. */
  beginRecovery(lost: IngenicoReply): Promise<boolean>;
  lastTransaction(): Promise<IngenicoReply>;
  findingOf(last: IngenicoReply): Finding;
  /** Gives back what the terminal has accepted without completing it; false when that may not have worked. */
  giveBack(accepted: IngenicoReply): Promise<boolean>;
}

/** After this the operator may leave a terminal that was told to stop. Sooner, a second press on the same key would. */
const STOPS_WITHIN = 3000;
/** A payment that was stopped is answered by then, or its answer is lost. */
const ENDS_WITHIN = 20_000;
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
  /** What the payment itself is answered, where nobody has heard that yet. */
  private unheard: Promise<IngenicoReply | null> | null = null;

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

  /**
   * What became of an operation that another run has begun. `hasEnded`: its customer has gone. `unheard`: its own answer,
   * where this till still gets one: it counts before all that the terminal could be asked.
   */
  async lookUp(
    hasEnded: boolean,
    unheard: Promise<IngenicoReply | null> | null = null,
  ): Promise<CardOutcome> {
    const answer = unheard && (await inTime(unheard, 0, null));
    if (answer) return this.end(await this.judge(answer));
    this.unheard = unheard;
    return this.end(await this.findOut(hasEnded));
  }

  /**
   * The operator's key. Asks the terminal to stop: the customer may have paid in this very moment, so the payment's own
   * answer tells. The next press leaves a terminal that takes its time over it.
   */
  async cancel(): Promise<void> {
    if (this.state.is === 'recovering' || this.isWaitingFor('end')) return this.leave();
    if (!this.isWaitingFor('card')) return;
    if (!this.steps.cancel) return this.leave();
    this.go({ is: 'waiting', for: 'cancel' });
    this.steps.cancel().catch(() => undefined);
    await delay(STOPS_WITHIN);
    if (this.isWaitingFor('cancel')) this.go({ is: 'waiting', for: 'end' });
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
    let verdict = verdictOf(answer);
    if (answer?.result === OCCUPIED) {
      if (await this.steps.isOthersTurn()) return { is: 'not-moved', reply: answer };
      // Another till may have asked it how it is. Whatever it was at is over once it answers a question.
      if (!this.steps.isAlone) verdict = 'doubtful';
    }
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
    const last = await this.unlessLeft(this.steps.lastTransaction());
    if (!last || verdictOf(last) !== 'moved') return null;
    const finding = this.steps.findingOf(last);
    if (finding === 'likely') return { is: 'unknown', last };
    return finding === 'this' ? { is: 'moved', reply: last } : null;
  }

  /** `hasEnded`: the terminal is done with this customer. */
  private async findOut(hasEnded: boolean): Promise<CardOutcome> {
    this.go({ is: 'recovering' });
    const found = await this.unlessLeft(this.inquire(hasEnded));
    if (!found) return { is: 'unknown' };
    if ('answer' in found) return this.judge(found.answer);
    const { last, isOver } = found;
    if (verdictOf(last) === 'half-done') return this.undo(last);
    const finding = last.result === NOT_PERFORMED ? 'none' : this.steps.findingOf(last);
    if (finding === 'this' || finding === 'likely') return { is: 'moved', reply: last };
    return finding === 'none' && isOver ? { is: 'not-moved' } : { is: 'unknown', last };
  }

  /** What the terminal did last. While a customer is at it, that tells nothing of him. */
  private async inquire(
    hasEnded: boolean,
  ): Promise<{ last: IngenicoReply; isOver: boolean } | { answer: IngenicoReply } | null> {
    const isOver = hasEnded || (await this.isStopped());
    const { unheard } = this;
    this.unheard = null;
    // Before it has ended the payment, a terminal that does one thing at a time answers nothing else.
    const answer = isOver && unheard ? await inTime(unheard, ENDS_WITHIN, null) : null;
    if (answer) return { answer };
    for (let inquiries = 0; inquiries < INQUIRIES && this.state.is === 'recovering';) {
      const last = await this.steps.lastTransaction();
      if (last.result === NOT_PERFORMED || ['moved', 'half-done'].includes(verdictOf(last)))
        return { last, isOver };
      // While it is still at work it was not asked.
      if (last.result !== OCCUPIED) inquiries++;
      await delay(INQUIRES_EVERY);
    }
    return null;
  }

  /** Nobody listens to the terminal any more: it must not take a card. */
  private async isStopped(): Promise<boolean> {
    const { isAlone, cancel } = this.steps;
    return isAlone && cancel !== undefined && !(await cancel()).result;
  }

  /** Null when the connection breaks, or the operator goes on. */
  private unlessLeft<T>(asked: Promise<T>): Promise<T | null> {
    return Promise.race([asked, this.left.then(() => null)]).catch(() => null);
  }

  private async undo(accepted: IngenicoReply): Promise<CardOutcome> {
    return (await this.steps.giveBack(accepted)) ? { is: 'not-moved' } : { is: 'unknown' };
  }

  private end(outcome: CardOutcome): CardOutcome {
    this.go({ is: outcome.is === 'unknown' ? 'unknown' : 'final' });
    return outcome;
  }

  private isWaitingFor(what: (CardOperationState & { is: 'waiting' })['for']): boolean {
    return this.state.is === 'waiting' && this.state.for === what;
  }

  private go(state: CardOperationState): void {
    this.state = state;
    this.changed(state);
  }
}

/** It has not passed the request on. Any other failure of the agent may have come after that. */
const isRefusedByAgent = (error: unknown) =>
  isFailure(error) && error.kind === 'agent' && (Boolean(error.code) || error.status < 500);
