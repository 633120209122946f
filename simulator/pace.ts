import type { Fault } from './control.ts';
import type { LoggedRequest } from './log.ts';

/** Milliseconds that the neighbours of a shop take, when all goes well and when much is going on. */
const TAKES = {
  cloud: [300, 4000],
  document: [300, 8000],
  agent: [100, 1000],
  printer: [2000, 10_000],
  'card-terminal': [1000, 6000],
  /** Each way, for the tablet that serves as second till. */
  wireless: [300, 300],
} as const;

const waits = (ms: number): Fault => ({ does: 'delay', path: '', times: 1, ms });
const MAKES_DOCUMENT = /^(sale|receipt)\/(new$|.*\/emit-)/;

/**
 * How long the neighbours take where a test asks for a shop's real pace. `busy`: 0 when all goes well, 1 when much is
 * going on, or anything between.
 */
export class Pace {
  /** An agent does one thing at a time, and so does each printer: until when they are at work. */
  private readonly busyUntil = new Map<string, number>();

  constructor(private readonly busy: number) {}

  of(neighbour: keyof typeof TAKES): number {
    const [least, most] = TAKES[neighbour];
    return least + (most - least) * this.busy;
  }

  ofCloud({ method, path }: Pick<LoggedRequest, 'method' | 'path'>): Fault {
    return waits(this.of(method === 'POST' && MAKES_DOCUMENT.test(path) ? 'document' : 'cloud'));
  }

  /** What concerns a printer waits for what that still prints. */
  ofAgent(station: string, path: string, printer?: unknown): Fault {
    const now = Date.now();
    const free = this.doneAt(station, now, this.of('agent'));
    if (!printer) return waits(free - now);
    const prints = path === 'print' ? this.of('printer') : 0;
    return waits(this.doneAt(`${station} ${String(printer)}`, free, prints) - now);
  }

  private doneAt(who: string, earliest: number, takes: number): number {
    const done = Math.max(earliest, this.busyUntil.get(who) ?? 0) + takes;
    this.busyUntil.set(who, done);
    return done;
  }
}
