export function replaceAll(text: string, search: string, replacement: string): string {
  return text.split(search).join(replacement);
}

export function stripHtmlTags<T>(value: T): T {
  return (typeof value === 'string' ? value.replace(/<[^>]*>/g, '') : value) as T;
}

/** Equal for someone who types without capitals and accents. Two empty texts are not. */
export function equalsNormalized(a: string | null | undefined, b: string | null | undefined): boolean {
  return Boolean(a) && Boolean(b) && normalized(a) === normalized(b);
}

function normalized(text: string | null | undefined): string {
  return String(text)
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f\r\n]/g, '');
}

/** Separator of a receipt. */
export function dashLine(length = 40): string {
  return '-'.repeat(length || 40);
}

/** One byte for each character. */
export function stringToArrayBuffer(text: string): ArrayBuffer {
  return Uint8Array.from(text, (character) => character.charCodeAt(0)).buffer;
}
