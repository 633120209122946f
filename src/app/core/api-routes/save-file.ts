/** The name in a reply's Content-Disposition header. */
export function fileNameOf(disposition: string | null): string | null {
  return disposition?.match(/filename="?([^";]+)/i)?.[1]?.trim() ?? null;
}

/** Hands a file to the browser's downloads. */
export function saveFile(file: Blob, name: string): void {
  const url = URL.createObjectURL(file);
  Object.assign(document.createElement('a'), { href: url, download: name }).click();
  // The browser still reads the address after the click has returned.
  setTimeout(() => URL.revokeObjectURL(url), 60_000);
}
