// Apart from dates.rules.ts, whose time zones the sign-in form need not wait for.

export function datePart(text: string, length: number): string {
  return text.includes('T') ? text.replaceAll('T', ' ').slice(0, length) : text;
}

export function timePart(text: string, withSeconds: boolean): string {
  const time = text.includes('T') ? text.slice(text.indexOf('T') + 1) : null;
  return time === null ? text : time.slice(0, withSeconds ? 8 : 5);
}
