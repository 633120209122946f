import { computed, signal } from '@angular/core';
import type { PosSale } from '../../core/records/sale.model';

type ClosingState =
  | { is: 'idle' }
  | { is: 'checking'; sale: PosSale }
  /** The cloud service may already have made the document. */
  | { is: 'sending'; sale: PosSale }
  /** Holds the sale with its document. Nothing is ever sent again. */
  | { is: 'done'; sale: PosSale }
  | { is: 'failed'; error: unknown };

export interface ClosingSteps {
  /** Gives the sale as it is to be sent; rejects once the operator has read what stands in the way. */
  check(sale: PosSale): Promise<PosSale>;
  /** Gives the sale with its document. */
  send(sale: PosSale): Promise<PosSale>;
  /** Shows what went wrong; gives the sale when the operator has changed it so that it may work now. */
  explain(error: unknown, sale: PosSale): Promise<PosSale | null>;
}

/** Turns one sale into one document, however often and however fast it is asked to. */
export class Closing {
  private readonly current = signal<ClosingState>({ is: 'idle' });

  readonly state = this.current.asReadonly();
  readonly isRunning = computed(() => ['checking', 'sending'].includes(this.state().is));

  /** The closed sale; null when there is no document, or when another press is already at it. */
  async run(sale: PosSale, steps: ClosingSteps): Promise<PosSale | null> {
    if (this.isRunning() || this.state().is === 'done') return null;
    this.current.set({ is: 'checking', sale });
    try {
      let ready: PosSale | null = await steps.check(sale);
      while (ready) {
        const sent = ready;
        this.current.set({ is: 'sending', sale: sent });
        try {
          const closed = await steps.send(sent);
          this.current.set({ is: 'done', sale: closed });
          return closed;
        } catch (error) {
          this.current.set({ is: 'checking', sale: sent });
          ready = await steps.explain(error, sent);
          if (!ready) this.current.set({ is: 'failed', error });
        }
      }
      return null;
    } catch (error) {
      this.current.set({ is: 'failed', error });
      throw error;
    }
  }
}
