// In a file of their own: forms need these from the sign-in on, dates.rules.ts brings the time-zone library along.

export function datePart(text: string, length: number): string {
  return text.includes('T') ? text.replaceAll('T', ' ').slice(0, length) : text;
}

export function timePart(text: string, withSeconds: boolean): string {
  const time = text.includes('T') ? text.slice(text.indexOf('T') + 1) : null;
  return time === null ? text : time.slice(0, withSeconds ? 8 : 5);
}
