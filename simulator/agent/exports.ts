/*
 * Turns a station's stores into zip files for download: the log of shared sales as one CSV text a
 * day, and the two databases as JSON. Days and times are those of Lisbon, whatever the zone of the
 * computer. `busyDay` makes up a day in the same line format.
 */
import { strToU8, zipSync } from 'fflate';
import { DateTime } from 'luxon';
import { FileAnswer } from '../answer.ts';
import type { SaleEvent } from './sale-store.ts';
import type { Station } from './station.ts';

const local = (at: string): DateTime => DateTime.fromISO(at, { zone: 'Europe/Lisbon' });

/** Names and texts come from outside: none of them may end a field or a line. */
const line = (...fields: unknown[]): string =>
  fields.map((field) => String(field ?? '').replace(/[;\r\n]+/g, ' ')).join(';');

function logLine(event: SaleEvent): string {
  const moment = local(event.at).toFormat('yyyy-MM-dd HH:mm:ss');
  // The empty field keeps the number in the fourth column, where the lines of sales have theirs.
  if (event.action === 'last_order' || event.action === 'last_sale')
    return line(moment, event.action, '', event.number);
  const { action, number, lines, quantity, total, isLocked = false, salesman, terminal, fullname } = event;
  const sale = [`(${number})`, '', '', lines, quantity, total, isLocked, salesman];
  return line(moment, 'sale', action, ...sale, terminal, '', fullname);
}

const zipped = (name: string, files: Record<string, string>): FileAnswer => {
  const entries = Object.entries(files).map(([file, text]) => [file, strToU8(text)]);
  return new FileAnswer(name, 'application/octet-stream', Buffer.from(zipSync(Object.fromEntries(entries))));
};

/** One text for each day, with a line for everything that happened to the shared sales. */
export function exportedLogs({ sales, formerLogs }: Station): FileAnswer {
  // A new object, so that adding lines leaves the station's former logs as they were.
  const days = Object.fromEntries(formerLogs);
  for (const event of sales.log) {
    // The Lisbon day decides: 23:30 UTC on 30 June is already 1 July there, and goes into
    // `20250701.csv`.
    const file = `${local(event.at).toFormat('yyyyMMdd')}.csv`;
    days[file] = `${days[file] ?? ''}${logLine(event)}\n`;
  }
  return zipped('logs.zip', days);
}

export const exportedDatabases = ({ syncData, offlineSales }: Station): FileAnswer =>
  zipped('sync_data.zip', {
    'db_sync.json': JSON.stringify(syncData.records, null, 2),
    'db_offline.json': JSON.stringify(offlineSales.records, null, 2),
  });

/** A day file ("20250331") of as many lines, as from several waiters at twenty tables. */
export function busyDay(day: string, lines: number): string {
  // The lines spread over 50,000 seconds from 08:00, so the last comes before 21:54 and the day
  // never changes. Four lines in a row share a sale: indexes 0 to 3 are number 1, 4 to 7 number 2,
  // and 80 starts again at 1.
  const opening = DateTime.fromISO(day, { zone: 'Europe/Lisbon', setZone: true }).set({ hour: 8 });
  return Array.from({ length: lines }, (_, index) =>
    logLine({
      at: opening.plus({ seconds: (index * 50_000) / lines }).toISO()!,
      action: ['acquire', 'add_detail', 'order_details', 'release'][index % 4]!,
      number: 1 + (Math.floor(index / 4) % 20),
      lines: index % 7,
      quantity: index % 9,
      total: (index % 90) + 0.5,
      salesman: 'Rita',
      terminal: 'Esplanada',
      fullname: 'Rita Sousa',
    }),
  ).join('\n');
}
