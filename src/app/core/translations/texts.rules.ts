/** What a key without an entry shows: its text, without the names of the sections before it. */
export function textOfKey(key: string): string {
  return key.replace(/^([A-Z_]+\.)+/, '');
}
