export function replaceAll(text: string, search: string, replacement: string): string {
  return text.split(search).join(replacement);
}

/** Null for what is no address. `URL.canParse` is too young for old tablets. */
export function parsedUrl(address: string, base?: string): URL | null {
  try {
    return new URL(address, base || undefined);
  } catch {
    return null;
  }
}

const ACCENTS = /[\u0300-\u036f]/g;

/** A text as people search for it: without capitals and accents. */
export function searchable(text: string): string {
  const lower = text.toLowerCase();
  // Lists make thousands of texts ready at once, and most have no accents to look for.
  return /[^\x00-\x7f]/.test(lower) ? lower.normalize('NFD').replace(ACCENTS, '') : lower;
}

export function capitalized(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}

/** People write several addresses into one field. */
export const emailAddresses = (text: unknown): string[] =>
  String(text ?? '')
    .split(/[\s,;]+/)
    .filter(Boolean);
export const isEmailAddress = (text: unknown): boolean => /^\S+@\S+$/.test(String(text ?? '').trim());

/** In the till's typeface, beside an "n". */
const LETTER_WIDTHS = new Map(
  Object.entries({
    "ijlíI.,'": 0.5,
    frtJ: 0.67,
    'sz-': 0.82,
    aáàâãcçeéêkvxy: 0.93,
    '0123456789': 1.08,
    ABCDEFGHKLNOPQRSTUVXYZ: 1.16,
    w: 1.4,
    mMW: 1.55,
  }).flatMap(([letters, width]) => Array.from(letters, (letter) => [letter, width] as const)),
);

/** The width of the widest word in letters as wide as an "n", for those that get smaller rather than break it. */
export function widestWord(text: string): number {
  let [widest, width] = [0, 0];
  for (const letter of text) {
    if (letter === ' ') width = 0;
    else widest = Math.max(widest, (width += LETTER_WIDTHS.get(letter) ?? 1));
    if (letter === '-') width = 0;
  }
  return widest;
}

/** Equal for someone who types without capitals and accents. Two empty texts are not. */
export function equalsNormalized(a: string | null | undefined, b: string | null | undefined): boolean {
  return Boolean(a) && Boolean(b) && withoutBreaks(a) === withoutBreaks(b);
}

function withoutBreaks(text: string | null | undefined): string {
  return searchable(text ?? '').replace(/[\r\n]/g, '');
}
