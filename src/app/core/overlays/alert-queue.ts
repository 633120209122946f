import { computed, signal } from '@angular/core';

/** Colours of the palette in `theme`. */
export type AlertColor = 'primary' | 'success' | 'warning' | 'danger';

/** Yes, no, or the way that was chosen. */
export type AlertAnswer = boolean | string;

export interface AlertKey {
  text: string;
  color: AlertColor | 'tertiary';
  /** What the question is answered with. */
  answer: AlertAnswer;
}

export interface AlertOptions {
  title: string;
  /** Markup: `<br>` and `<b>`. */
  text: string;
  isError?: boolean;
  keys: AlertKey[];
  /** Escape and a touch beside it close it, which answers "no". */
  canDismiss: boolean;
  /** Aborting it takes the question away unanswered, which counts as "no". */
  until?: AbortSignal;
}

interface PendingAlert extends AlertOptions {
  readonly answer: (answer: AlertAnswer) => void;
}

/** Alerts and questions queue up: the operator answers one at a time, in the order in which they came. */
export class AlertQueue {
  private readonly pending = signal<readonly PendingAlert[]>([]);

  readonly current = computed<AlertOptions | null>(() => this.pending()[0] ?? null);
  readonly hasError = computed(() => this.pending().some((alert) => alert.isError));

  ask(options: AlertOptions): Promise<AlertAnswer> {
    return new Promise((answer) => {
      const alert = { ...options, answer };
      this.pending.update((all) => [...all, alert]);
      options.until?.addEventListener('abort', () => {
        this.pending.update((all) => all.filter((other) => other !== alert));
        answer(false);
      });
    });
  }

  answer(answer: AlertAnswer): void {
    const [current, ...others] = this.pending();
    this.pending.set(others);
    current?.answer(answer);
  }

  /** Whoever was asked has gone: that is a "no". What has to be read stays for whoever comes next. */
  leaveQuestions(): void {
    const isLeft = ({ canDismiss, isError }: AlertOptions) => canDismiss && !isError;
    const left = this.pending().filter(isLeft);
    this.pending.update((all) => all.filter((alert) => !isLeft(alert)));
    left.forEach(({ answer }) => answer(false));
  }
}
