import { randomUUID } from 'node:crypto';
import { Refusal } from '../answer.ts';

interface Kept {
  guid: string;
  id: number;
  synced: boolean;
  is_locked: boolean;
}

/** How a list is cut: each is always said. Every other word of its query is a filter. */
const PARTS = ['limit', 'offset', 'order', 'order_direction'];

/** A database of an agent. Node does one thing at a time, so each of these steps happens whole or not at all. */
export class RecordDatabase<Added extends { key: string }> {
  records: (Added & Kept)[] = [];
  /** Tells one database from another that was begun in its place. */
  created = new Date();
  private lastId = 0;
  /** The records that are on their way to the cloud service, by their key. */
  private readonly runs = new Map<string, Set<string>>();

  /** `isLockedCode` is what a second lock is refused with. */
  constructor(private readonly isLockedCode: string) {}

  begin(now: Date): void {
    this.records = [];
    this.runs.clear();
    this.created = new Date(Math.max(now.getTime(), this.created.getTime() + 1));
  }

  list(query: URLSearchParams): (Added & Kept)[] {
    if (!PARTS.every((name) => query.has(name))) throw new Refusal(500);
    const filters = [...query].filter(([name]) => !PARTS.includes(name));
    const order = query.get('order') as keyof Kept;
    const sign = query.get('order_direction') === 'DESC' ? -1 : 1;
    const offset = Number(query.get('offset'));
    return this.records
      .filter((record) =>
        filters.every(([name, value]) => String(record[name as keyof typeof record]) === value),
      )
      .sort((a, b) => (a[order] < b[order] ? -sign : sign))
      .slice(offset, offset + Number(query.get('limit')))
      .map((record) => this.shown(record));
  }

  newest(count: number): (Added & Kept)[] {
    return this.records
      .slice(-count)
      .reverse()
      .map((record) => this.shown(record));
  }

  /** Nothing for a record that is not there. */
  get(guid: string, lock: boolean): (Added & Kept) | undefined {
    if (lock) this.lock(guid);
    const record = this.records.find((candidate) => candidate.guid === guid);
    return record && this.shown(record);
  }

  /** Gives the guid of the last one. */
  add(added: readonly Added[]): string | undefined {
    for (const record of added) {
      const id = (this.lastId += 1);
      this.records.push({ ...record, id, guid: randomUUID(), synced: false, is_locked: false });
    }
    return added.length ? this.records.at(-1)!.guid : undefined;
  }

  update(guid: string, { guid: _guid, id: _id, ...fields }: Partial<Added & Kept>): void {
    Object.assign(this.find(guid), fields);
  }

  delete(guid: string): void {
    this.records = this.records.filter((record) => record.guid !== guid);
  }

  lock(guid: string): void {
    const record = this.records.find((candidate) => candidate.guid === guid);
    if (!record) return;
    // What is on its way must not change: the cloud service would never hear of it.
    if (this.shown(record).is_locked)
      throw new Refusal(409, { error_code: this.isLockedCode, message: 'O registo está a ser usado.' });
    record.is_locked = true;
  }

  unlock(guid: string): void {
    this.find(guid).is_locked = false;
  }

  /**
   * A run left behind by a till that was closed ends with the next one. Somebody is changing a locked record: it waits,
   * and with it all that were made after it, because documents reach the cloud service in the order of their numbers.
   */
  start(key: string): (Added & Kept)[] {
    const waiting = this.records.filter((record) => record.key === key && !record.synced);
    const firstLocked = waiting.findIndex((record) => record.is_locked);
    const run = firstLocked < 0 ? waiting : waiting.slice(0, firstLocked);
    this.runs.set(key, new Set(run.map(({ guid }) => guid)));
    return run;
  }

  end(key: string, isSent: boolean): void {
    const run = this.runs.get(key);
    this.runs.delete(key);
    if (isSent) for (const record of this.records) record.synced ||= !!run?.has(record.guid);
  }

  private shown(record: Added & Kept): Added & Kept {
    const isOnItsWay = this.runs.get(record.key)?.has(record.guid);
    return { ...record, is_locked: record.is_locked || !!isOnItsWay };
  }

  private find(guid: string): Added & Kept {
    const record = this.records.find((candidate) => candidate.guid === guid);
    if (!record) throw new Refusal(404, { error_code: 'not_found', message: 'O registo não existe.' });
    return record;
  }
}
