import { AsyncLocalStorage } from 'node:async_hooks';
import { InTurn } from '../../src/app/core/utils/in-turn.ts';

/** A work in one of the till's lines, and the one that had led to it. */
interface Work {
  line: InTurn;
  key: string;
  isRunning: boolean;
  within?: Work;
}

const works = new AsyncLocalStorage<Work>();
const { run } = InTurn.prototype;

/** A work that asks for another turn of its own line would stand still for ever: here it fails, and says why. */
InTurn.prototype.run = function <T>(this: InTurn, key: string, ask: () => Promise<T>): Promise<T> {
  const within = works.getStore();
  for (let work = within; work; work = work.within)
    if (work.isRunning && work.line === this && work.key === key)
      return Promise.reject(new Error(`A work waits for itself (${key})`));
  const work: Work = { line: this, key, isRunning: true, within };
  return run.call(this, key, () =>
    works.run(work, ask).finally(() => (work.isRunning = false)),
  ) as Promise<T>;
};
