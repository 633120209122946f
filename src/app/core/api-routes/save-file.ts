/** Hands a file to the browser's downloads. */
export function saveFile(file: Blob, name: string): void {
  const url = URL.createObjectURL(file);
  Object.assign(document.createElement('a'), { href: url, download: name }).click();
  // The browser still reads the address after the click has returned.
  setTimeout(() => URL.revokeObjectURL(url), 60_000);
}

/** Sends the browser to a file. What it would rather show than save opens beside the till, never in its place. */
export function fetchFile(url: string): void {
  Object.assign(document.createElement('a'), { href: url, download: '', target: '_blank' }).click();
}
