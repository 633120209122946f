/**
 * Works that share a key run one after another, whether the one before them worked or not. A work never waits for its
 * own line: it would wait for itself for ever. Tests of whole tills refuse that, and say so.
 */
export class InTurn {
  private readonly last = new Map<string, Promise<unknown>>();

  run<T>(key: string, work: () => Promise<T>): Promise<T> {
    const before = this.last.get(key) ?? Promise.resolve();
    const run = before.then(work);
    const ended = run
      .catch(() => undefined)
      .finally(() => {
        if (this.last.get(key) === ended) this.last.delete(key);
      });
    this.last.set(key, ended);
    return run;
  }
}
