/** Compares "4.10.0" with "4.4.0" part by part; a missing part counts as 0. */
export function isNewerVersion(announced: string, own: string): boolean {
  if (!announced || !own) return false;
  const theirs = announced.split('.').map(Number);
  const ours = own.split('.').map(Number);
  const length = Math.max(theirs.length, ours.length);
  for (let part = 0; part < length; part++) {
    const difference = (theirs[part] ?? 0) - (ours[part] ?? 0);
    if (difference) return difference > 0;
  }
  return false;
}
