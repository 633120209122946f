import { Preferences } from '../../core/platform/preferences';

/** Null where nothing stands, or a text that is no record. */
export async function readRecord<T extends object>(key: string): Promise<T | null> {
  const { value } = await Preferences.get({ key });
  try {
    const record: unknown = JSON.parse(value ?? 'null');
    return record && typeof record === 'object' ? (record as T) : null;
  } catch {
    return null;
  }
}

/** A browser stores a text in half the time and room when it has no letter beyond Latin 1; the "€" is the one. */
export const writeRecord = (key: string, record: object): Promise<void> =>
  Preferences.set({ key, value: JSON.stringify(record).replaceAll('€', '\\u20ac') });
