import { isUnanswered } from '../../core/http/failure.rules';
import { delay } from '../../core/utils';
import { Silence } from '../silence';
import type { AliceOperation } from './alice.model';
import { isOver } from './cash-operation.rules';

export type CashOperationState =
  | { is: 'idle' }
  | { is: 'starting'; isStopping: boolean }
  /** The machine counts. `report`: what it said last. */
  | { is: 'waiting'; report?: AliceOperation; isStopping: boolean }
  | { is: 'final' }
  /** It can't be asked any more, and may have taken the money. */
  | { is: 'unknown' };

export type CashOutcome =
  | { is: 'ended'; operation: AliceOperation }
  /** The machine has refused to begin. */
  | { is: 'refused'; error: unknown }
  /** Without `id`, nobody knows its number either. */
  | { is: 'unknown'; id?: string };

export interface CashOperationSteps {
  /** Null when it names no operation. */
  start(): Promise<AliceOperation | null>;
  /** Whether the machine, which was free, has worked on something since. */
  hasBegun(): Promise<boolean>;
  /** Null while there is nothing to report. */
  read(id: string): Promise<AliceOperation | null>;
  cancel(id: string): Promise<unknown>;
  /** The machine has a number for it, under which it can be asked for later. */
  begun(id: string): void;
}

const POLLS_EVERY = 500;
/** A shop's network blinks; the machine goes on counting meanwhile. */
const SILENT_FOR = 20_000;

const NOT_STARTED = 'Não foi possível iniciar Transação...<br>Por favor tente mais tarde.';

/** One operation of the cash machine. Only what the machine itself says ends it, also after a cancel. */
export class CashOperation {
  state: CashOperationState = { is: 'idle' };
  /** It was told to give back what was inserted. */
  isStopping = false;
  private id = '';
  private readonly patience = new AbortController();
  private readonly left = new Promise<undefined>((resolve) =>
    this.patience.signal.addEventListener('abort', () => resolve(undefined)),
  );

  constructor(
    private readonly steps: CashOperationSteps,
    private readonly changed: (state: CashOperationState) => void = () => undefined,
  ) {}

  async run(): Promise<CashOutcome> {
    this.go({ is: 'starting', isStopping: false });
    let error: unknown = NOT_STARTED;
    try {
      const start = this.steps.start();
      const begun = await Promise.race([start, this.left]);
      if (begun === undefined) {
        void start.then((late) => late?.id && this.steps.cancel(late.id)).catch(() => undefined);
        return this.end({ is: 'unknown' });
      }
      if (begun?.id) {
        this.steps.begun(begun.id);
        return await this.follow(begun.id);
      }
    } catch (failure) {
      error = failure;
    }
    // It was free when it was asked. A browser sends a request again when the connection breaks under it: the machine refuses
    // the second one, and works on the first, or has finished it.
    const isLost = isUnanswered(error) || (await this.steps.hasBegun().catch(() => true));
    return this.end(isLost ? { is: 'unknown' } : { is: 'refused', error });
  }

  /** Also one that another run has begun. */
  async follow(id: string): Promise<CashOutcome> {
    this.id = id;
    this.go({ is: 'waiting', isStopping: this.isStopping });
    // Pressed while the machine was still being asked to begin.
    if (this.isStopping) void this.steps.cancel(id).catch(() => undefined);
    let silence = new Silence();
    while (silence.lasted() < SILENT_FOR && !this.patience.signal.aborted) {
      // One at a time: a late answer never speaks for a later operation.
      const report = await Promise.race([this.steps.read(id), this.left]).catch(() => undefined);
      if (report !== undefined) silence = new Silence();
      if (report && isOver(report)) return this.end({ is: 'ended', operation: report });
      if (report) this.go({ is: 'waiting', report, isStopping: this.isStopping });
      await delay(POLLS_EVERY);
    }
    return this.end({ is: 'unknown', id });
  }

  /** Asks the machine to give back what was inserted; it may have finished in this very moment. */
  async cancel(): Promise<void> {
    if (this.state.is !== 'starting' && this.state.is !== 'waiting') return;
    this.isStopping = true;
    this.go({ ...this.state, isStopping: true });
    if (this.state.is === 'starting') return;
    try {
      await this.steps.cancel(this.id);
    } catch (error) {
      // Still counting, it can be asked again.
      if (isUnanswered(error)) this.isStopping = false;
    }
  }

  /** For whoever has waited long enough for a machine that was told to stop, and doesn't. */
  leave(): void {
    this.patience.abort();
  }

  private end(outcome: CashOutcome): CashOutcome {
    this.go({ is: outcome.is === 'unknown' ? 'unknown' : 'final' });
    return outcome;
  }

  private go(state: CashOperationState): void {
    this.state = state;
    this.changed(state);
  }
}
