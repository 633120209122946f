import { Preferences } from '../../core/platform/preferences';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { saleKeys } from './sale-keys';

/** Up to here a browser stores the changes of a long sale as quickly as a sale of few lines. */
const MOST_CHANGED_LINES = 32;

/** A long sale as it is now: lines that the whole text holds already stand here as their places there. */
type Changes = Omit<PosSale, 'details'> & {
  details: readonly (SaleDetail | number)[];
  /** The stamp of the whole text that they belong to. */
  since: string | null | undefined;
};

interface Stored {
  sale: PosSale | null;
  /** Both texts as they stand in the store. */
  whole: string | null;
  changes: string | null;
}

/** What this window wrote last, and where its lines stand in the whole text. */
interface Written extends Stored {
  key: string;
  since: string | null | undefined;
  places: ReadonlyMap<SaleDetail, number>;
}

/**
 * The sales that are stored on this terminal, each as JSON under its key.
 *
 * Every touch stores the sale, and a browser needs 5 ms for the text of 500 lines. So a long sale is written whole only
 * now and then; in between, what has changed goes under a second key. Either way a save is one single text, and changes
 * of any other whole text than the one beside them don't count: whatever fails half-way or comes from two windows at
 * once, the sale is always one that somebody stored.
 */
export class SaleTexts {
  private written?: Written;

  async read(key: string): Promise<PosSale | null> {
    return (await this.stored(key)).sale;
  }

  /** Stores what follows from the stored sale. Every sale that is stored must have a stamp of its own in `updated`. */
  async change(key: string, next: (stored: PosSale | null) => PosSale): Promise<PosSale> {
    const stored = await this.stored(key);
    const sale = next(stored.sale);
    const written = stored === this.written ? this.written : null;
    const changes = written && changesOf(sale, written);
    if (changes) {
      const value = saleText(changes);
      await Preferences.set({ key: saleKeys.changesOf(key), value });
      this.written = { ...written, sale, changes: value };
    } else {
      const whole = saleText(sale);
      await Preferences.set({ key, value: whole });
      const places = new Map(sale.details.map((line, place) => [line, place]));
      this.written = { key, sale, whole, changes: stored.changes, since: sale.updated, places };
    }
    return sale;
  }

  async remove(key: string): Promise<void> {
    // In this order: without its changes the whole text would be the sale as it was some touches ago.
    await Preferences.remove({ key });
    await Preferences.remove({ key: saleKeys.changesOf(key) });
  }

  private async stored(key: string): Promise<Stored> {
    // In this order: when another save comes between them, the changes are too old and don't count.
    const { value: changes } = await Preferences.get({ key: saleKeys.changesOf(key) });
    const { value: whole } = await Preferences.get({ key });
    const { written } = this;
    if (written?.key === key && written.whole === whole && written.changes === changes) {
      // The browser gives the very same text next time, which needs no comparing letter by letter.
      written.whole = whole;
      return written;
    }
    return { sale: merged(parsed<PosSale>(whole), parsed<Changes>(changes)), whole, changes };
  }
}

/** A browser stores a text in half the time and room when it has no letter beyond Latin 1; the "€" is the one. */
export const saleText = (sale: PosSale | Changes): string => JSON.stringify(sale).replaceAll('€', '\\u20ac');

/** Null for a text that is no sale. */
function parsed<T>(text: string | null): T | null {
  try {
    const value: unknown = JSON.parse(text ?? 'null');
    return value && typeof value === 'object' ? (value as T) : null;
  } catch {
    return null;
  }
}

/** Null when the sale is better written whole. */
function changesOf(sale: PosSale, { places, since }: Written): Changes | null {
  const details = sale.details.map((line) => places.get(line) ?? line);
  const changed = details.filter((line) => typeof line !== 'number').length;
  const isWorthIt = details.length > MOST_CHANGED_LINES && changed <= MOST_CHANGED_LINES;
  return isWorthIt ? { ...sale, details, since } : null;
}

function merged(whole: PosSale | null, changes: Changes | null): PosSale | null {
  if (!whole || !changes || changes.since !== whole.updated) return whole;
  const { since: _, ...sale } = changes;
  const details = changes.details.map((line) => (typeof line === 'number' ? whole.details[line]! : line));
  return { ...sale, details };
}
