import type { FormField } from '../form.model';

/** How a picked moment is kept: "2024-05-01 14:30", "2024-05-01" or "14:30:00". */
export function pickedMoment(type: FormField['type'], picked: string): string {
  const [date = '', time = ''] = picked.split('T');
  if (type === 'date') return date;
  if (type === 'time') return (time || date).slice(0, 8);
  return `${date} ${time.slice(0, 5)}`;
}

/** The picker wants a "T" between date and time. */
export const pickerMoment = (value: unknown): string | undefined =>
  value ? String(value).trim().replace(' ', 'T') : undefined;

/** Nobody reads the seconds of an hour, though it is kept with them. */
export const shownMoment = (type: FormField['type'], value: unknown): string =>
  type === 'time' ? String(value ?? '').slice(0, 5) : String(value ?? '');
