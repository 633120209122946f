import { AsyncLocalStorage } from 'node:async_hooks';

const running = new AsyncLocalStorage<PowerSupply>();

/** What a till runs on. Without it no request leaves any more, no answer is heard, and no timer ends. */
export class PowerSupply {
  /** Every request since the till was opened: "POST /pos_sale". */
  readonly asked: string[] = [];
  /** What the till's device remembered when it went dark. */
  memory: Record<string, string> | undefined;
  private cutsAt: { request: number; when: 'before' | 'after' } | undefined;

  private goDark!: () => void;
  /** Settles when the power is cut. */
  readonly darkness = new Promise<void>((resolve) => (this.goDark = resolve));

  get isCut(): boolean {
    return this.memory !== undefined;
  }

  /** Has the till do something: other tills go on when it goes dark. */
  run<T>(work: () => T): T {
    return running.run(this, work);
  }

  cut(): void {
    this.memory ??= { ...localStorage };
    this.goDark();
  }

  /** Cuts it under a request, by its place in `asked`: before that leaves, or while its answer is on the way. */
  cutAt(request: number, when: 'before' | 'after'): void {
    this.cutsAt = { request, when };
  }

  async feed<T>(name: string, send: () => Promise<T>): Promise<T> {
    const request = this.asked.push(name) - 1;
    const cuts = this.cutsAt?.request === request ? this.cutsAt.when : undefined;
    if (cuts === 'before') this.cut();
    if (this.isCut) return never();
    try {
      // Whoever is asked has power of his own.
      return await running.exit(send);
    } finally {
      if (cuts === 'after') this.cut();
      if (this.isCut) await never();
    }
  }
}

const never = () => new Promise<never>(() => undefined);

/** To be called on a fresh clock. */
export function stopTimersInTheDark(): void {
  for (const name of ['setTimeout', 'setInterval'] as const) {
    const start = globalThis[name] as (callback: () => void, ...rest: unknown[]) => unknown;
    const startWith = (callback: () => void, ...rest: unknown[]) => {
      const power = running.getStore();
      return start(power ? () => void (power.isCut || power.run(callback)) : callback, ...rest);
    };
    // With the marks by which the clock knows its own: it puts the real ones back in their place.
    Object.assign(globalThis, { [name]: Object.assign(startWith, start) });
  }
}
