import { Preferences } from '../../core/platform/preferences';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { readRecord } from './stored-records';

/** What had become of a long sale since its own text was written: new lines, and where the others stand. */
type Changes = Omit<PosSale, 'details'> & {
  details: (SaleDetail | [from: number, to: number])[];
  /** The stamp of the sale's own text. */
  since?: string | null;
  /** Keys of texts with more lines, which follow those of the sale's own text. */
  parts: string[];
};

const changesOf = (key: string) => `changes_of__${key}`;

/**
 * The sale under this key. A till used to keep a long sale in several texts: one that was open when the till was
 * updated is put together here, until it is saved again.
 */
export async function readSale(key: string): Promise<PosSale | null> {
  const changes = await readRecord<Changes>(changesOf(key));
  const more = await Promise.all((changes?.parts ?? []).map((part) => readRecord<SaleDetail[]>(part)));
  const sale = await readRecord<PosSale>(key);
  if (!sale || !Array.isArray(changes?.details) || changes.since !== sale.updated) return sale;
  const { since: _since, parts: _parts, details, ...newer } = changes;
  const lines = [sale.details, ...more].flatMap((some) => some ?? []);
  return { ...newer, details: details.flatMap((one) => (Array.isArray(one) ? lines.slice(...one) : one)) };
}

export async function removeSale(key: string): Promise<void> {
  await Preferences.remove({ key });
  const { keys } = await Preferences.keys();
  const rest = keys.filter((one) => one.startsWith(changesOf(key)));
  await Promise.all(rest.map((one) => Preferences.remove({ key: one })));
}
