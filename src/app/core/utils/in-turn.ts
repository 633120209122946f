/** Works that share a key run one after another, whether the one before them worked or not. */
export class InTurn {
  private static works = 0;
  private readonly last = new Map<string, Promise<unknown>>();
  private readonly running = new Map<string, string>();

  /** A work that asks for another turn of its own line and awaits it would stand still for ever: that turn is refused. */
  run<T>(key: string, work: () => Promise<T>): Promise<T> {
    const name = this.running.get(key);
    if (name && isOnStack(name)) return Promise.reject(new Error(`A work waits for itself (${key})`));
    const before = this.last.get(key) ?? Promise.resolve();
    const run = before.then(() => this.begin(key, work));
    const ended = run
      .catch(() => undefined)
      .finally(() => {
        this.running.delete(key);
        if (this.last.get(key) === ended) this.last.delete(key);
      });
    this.last.set(key, ended);
    return run;
  }

  private begin<T>(key: string, work: () => Promise<T>): Promise<T> {
    const name = `work in turn ${++InTurn.works};`;
    this.running.set(key, name);
    return { [name]: async () => await work() }[name]!();
  }
}

/** Also among the functions that await the present one, where the browser tells them. */
function isOnStack(name: string): boolean {
  const errors: ErrorConstructor & { stackTraceLimit?: number } = Error;
  const { stackTraceLimit } = errors;
  errors.stackTraceLimit = 100;
  const { stack } = new Error();
  errors.stackTraceLimit = stackTraceLimit;
  return stack?.includes(name) ?? false;
}
