import { Preferences } from '../../core/platform/preferences';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { generateGuid } from '../../core/utils';
import { saleKeys } from './sale-keys';

/** Sales of up to so many lines are always written whole: that is quick enough. */
const SHORT_SALE = 32;
/** Changed lines that are written with every save, until they get a text of their own. */
const MOST_LOOSE_LINES = 8;

/** Lines that are stored already: from this place on, up to that one. */
type Run = [from: number, to: number];

/** What a long sale has become since its whole text was written. */
type Changes = Omit<PosSale, 'details'> & {
  details: readonly (SaleDetail | Run)[];
  /** The stamp of that text. */
  since: string | null | undefined;
  /** Keys of texts with more lines, which follow those of the whole text. */
  parts: readonly string[];
};

interface Stored {
  sale: PosSale | null;
  /** The texts as they stand in the store. */
  whole: string | null;
  changes: string | null;
}

/** Changes with the lines of their parts. */
interface ReadChanges {
  changes: Changes;
  lines: readonly SaleDetail[];
}

/** What this window wrote last, and all lines that are stored, with their places. */
interface Written extends Stored, Pick<Changes, 'since' | 'parts'> {
  key: string;
  lines: readonly SaleDetail[];
  places: ReadonlyMap<SaleDetail, number>;
}

/**
 * The sales that are stored on this terminal, each as JSON under its key.
 *
 * Every touch stores the sale, and a browser needs 10 ms to write 500 lines. So a long sale is written whole only now
 * and then; in between, its changes stand beside it. Changed lines get texts of their own, which are never written
 * again, so that each save writes little more than the sale without its lines.
 *
 * A save counts with the last text that it writes: the whole sale, or its changes. Changes of another whole text than
 * the one that stands there are void. So whatever fails half-way, and whatever two windows do at the same moment, the
 * sale is always one that somebody has stored.
 */
export class SaleTexts {
  private written?: Written;

  async read(key: string): Promise<PosSale | null> {
    return (await this.stored(key)).sale;
  }

  /** Stores what follows from the stored sale, which must get a new stamp in `updated` each time. */
  async change(key: string, next: (stored: PosSale | null) => PosSale): Promise<PosSale> {
    const stored = await this.stored(key);
    const sale = next(stored.sale);
    const written = stored === this.written ? this.written : null;
    // When most of the stored lines are out of date, it is time to begin anew.
    const isLong = sale.details.length > SHORT_SALE;
    if (written && isLong && written.lines.length < 2 * sale.details.length)
      this.written = await writeChanges(sale, written);
    else this.written = await writeWhole(key, sale, stored);
    return sale;
  }

  async remove(key: string): Promise<void> {
    // In this order: without its changes the whole text would be the sale as it was some touches ago.
    await Preferences.remove({ key });
    await removeChanges(key);
  }

  private async stored(key: string): Promise<Stored> {
    const written = this.written?.key === key ? this.written : undefined;
    // The whole text comes last: when another save began anew meanwhile, these changes are void.
    const { value: changes } = await Preferences.get({ key: saleKeys.changesOf(key) });
    const isKnown = changes === written?.changes;
    const read = isKnown ? null : await readChanges(changes);
    const { value: whole } = await Preferences.get({ key });
    if (written && isKnown && written.whole === whole) {
      // The browser gives the very same text next time, which needs no comparing letter by letter.
      written.whole = whole;
      return written;
    }
    return { sale: withChanges(parsed<PosSale>(whole), read), whole, changes };
  }
}

/** A browser stores a text in half the time and room when it has no letter beyond Latin 1; the "€" is the one. */
export const textOf = (value: object): string => JSON.stringify(value).replace(/€/g, '\\u20ac');

/** Null for a text that is no record. */
function parsed<T>(text: string | null): T | null {
  try {
    const value: unknown = JSON.parse(text ?? 'null');
    return value && typeof value === 'object' ? (value as T) : null;
  } catch {
    return null;
  }
}

const placesOf = (lines: readonly SaleDetail[]) => new Map(lines.map((line, place) => [line, place]));

async function writeWhole(key: string, sale: PosSale, { changes }: Stored): Promise<Written> {
  const whole = textOf(sale);
  await Preferences.set({ key, value: whole });
  if (changes !== null) await removeChanges(key);
  const lines = sale.details;
  return { key, sale, whole, changes: null, since: sale.updated, parts: [], lines, places: placesOf(lines) };
}

async function writeChanges(sale: PosSale, written: Written): Promise<Written> {
  const changesKey = saleKeys.changesOf(written.key);
  let { lines, parts, places } = written;
  const loose = sale.details.filter((line) => !places.has(line));
  if (loose.length > MOST_LOOSE_LINES) {
    const part = `${changesKey}__${generateGuid()}`;
    await Preferences.set({ key: part, value: textOf(loose) });
    parts = [...parts, part];
    lines = [...lines, ...loose];
    places = placesOf(lines);
  }
  const details = inRuns(sale.details, places);
  const changes = textOf({ ...sale, details, since: written.since, parts } satisfies Changes);
  await Preferences.set({ key: changesKey, value: changes });
  return { ...written, sale, changes, parts, lines, places };
}

function inRuns(lines: readonly SaleDetail[], places: ReadonlyMap<SaleDetail, number>): (SaleDetail | Run)[] {
  const runs: (SaleDetail | Run)[] = [];
  let last: Run | null = null;
  for (const line of lines) {
    const place = places.get(line);
    if (place !== undefined && place === last?.[1]) {
      last[1]++;
      continue;
    }
    last = place === undefined ? null : [place, place + 1];
    runs.push(last ?? line);
  }
  return runs;
}

async function readChanges(text: string | null): Promise<ReadChanges | null> {
  const changes = parsed<Changes>(text);
  if (!changes) return null;
  const texts = await Promise.all(changes.parts.map((key) => Preferences.get({ key })));
  return { changes, lines: texts.flatMap(({ value }) => parsed<SaleDetail[]>(value) ?? []) };
}

/** The sale as it was stored last. */
function withChanges(whole: PosSale | null, read: ReadChanges | null): PosSale | null {
  if (!whole || !read || read.changes.since !== whole.updated) return whole;
  const { since: _since, parts: _parts, ...sale } = read.changes;
  const lines = [...whole.details, ...read.lines];
  return {
    ...sale,
    details: sale.details.flatMap((one) => (Array.isArray(one) ? lines.slice(...one) : one)),
  };
}

async function removeChanges(key: string): Promise<void> {
  const { keys } = await Preferences.keys();
  const own = keys.filter((one) => one.startsWith(saleKeys.changesOf(key)));
  await Promise.all(own.map((one) => Preferences.remove({ key: one })));
}
