import { en } from './en';
import { pt } from './pt';

export const DEFAULT_LANGUAGE = 'pt';

export type TextKey = keyof typeof en;

const TEXTS: Record<string, Partial<Record<TextKey, string>>> = { en, pt };

/** The text in this language, or in the default one, with `{{year}}` and the like filled in. */
export function textIn(language: string, key: TextKey, values: Record<string, unknown> = {}): string {
  const text = TEXTS[language]?.[key] ?? pt[key] ?? textOfKey(key);
  return text.replace(/\{\{(\w+)\}\}/g, (_place, name: string) => String(values[name] ?? ''));
}

/** What a key without an entry shows: its text, without the names of the sections before it. */
function textOfKey(key: string): string {
  return key.replace(/^([A-Z_]+\.)+/, '');
}
