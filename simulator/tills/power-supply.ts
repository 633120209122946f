/** What a till runs on. Without it no request leaves any more, and no answer is heard. */
export class PowerSupply {
  /** Every request since the till was opened: "POST /pos_sale". */
  readonly asked: string[] = [];
  /** What the till's device remembered when it went dark. */
  memory: Record<string, string> | undefined;
  private cutsAt: { request: number; when: 'before' | 'after' } | undefined;

  get isCut(): boolean {
    return this.memory !== undefined;
  }

  cut(): void {
    this.memory ??= { ...localStorage };
  }

  /** Cuts it under a request, by its place in `asked`: before that leaves, or while its answer is on the way. */
  cutAt(request: number, when: 'before' | 'after'): void {
    this.cutsAt = { request, when };
  }

  async feed<T>(name: string, send: () => Promise<T>): Promise<T> {
    const request = this.asked.push(name) - 1;
    const cuts = this.cutsAt?.request === request ? this.cutsAt.when : undefined;
    if (cuts === 'before') this.cut();
    if (this.isCut) return darkness();
    try {
      return await send();
    } finally {
      if (cuts === 'after') this.cut();
      if (this.isCut) await darkness();
    }
  }
}

const darkness = () => new Promise<never>(() => undefined);
