import { Preferences } from '../../core/platform/preferences';
import type { SaleAction } from '../../core/enums';
import { type Failure, failureCode, isUnanswered, recordWith } from '../../core/http/failure.rules';
import type { PosSale } from '../../core/records/sale.model';
import { isSameData, isSameId, only } from '../../core/utils/values.rules';
import type { DevicesService } from '../../devices/devices.service';
import { readSale, removeSale } from './split-sales';
import { writeRecord } from './stored-records';

const OVERTAKEN: Failure = { kind: 'refused', message: '', code: 'sale_out_of_date' };
/** Somebody works on the sale: whoever has no need to disturb him tries again later. */
export const IN_USE: Failure = { kind: 'refused', message: '', code: 'sale_in_use' };

/** Terminals and displays seldom change the same sale more often in one moment. */
const ATTEMPTS = 3;

/** Nobody enters a table, has it paid and closes it within this time (ms). */
const SEEN_COUNTS_FOR = 1000;
/** An answer that takes longer (ms) was held up on its way: the sale may have been closed since. */
const HELD_UP_AFTER = 2000;

/** For a change that holds whatever others have just done to the sale: `attempt` reads it anew each time. */
export async function againWhenOvertaken<T>(attempt: () => Promise<T>): Promise<T> {
  for (let count = 1; ; count++) {
    try {
      return await attempt();
    } catch (error) {
      if (count === ATTEMPTS || failureCode(error) !== OVERTAKEN.code) throw error;
    }
  }
}

/** Others, or the network, have kept a change from being stored: tried again later, it may be. */
export function isWorthLater(error: unknown): boolean {
  return isUnanswered(error) || [OVERTAKEN.code, IN_USE.code].includes(failureCode(error));
}

/** Where open sales are kept. Every operation rejects when nobody can tell whether it worked. */
export interface SaleStore {
  all(): Promise<PosSale[]>;
  read(guid: string): Promise<PosSale | null>;
  /** Gives the sale as it is stored now. */
  write(sale: PosSale, action?: SaleAction): Promise<PosSale>;
  remove(guid: string, action?: SaleAction): Promise<void>;
}

/**
 * This terminal's own sales, under keys that begin with the prefix. The till may be open in two windows: as the master
 * station does, the store refuses a copy that the other one has overtaken, or it would undo what a device was paid.
 */
export class OwnSaleStore implements SaleStore {
  constructor(private readonly prefix: string) {}

  async all(): Promise<PosSale[]> {
    const { keys } = await Preferences.keys();
    const own = keys.filter((key) => key.startsWith(this.prefix));
    const sales = await Promise.all(own.map(readSale));
    return sales.filter((sale) => sale !== null);
  }

  read(guid: string): Promise<PosSale | null> {
    return readSale(this.prefix + guid);
  }

  async write(given: PosSale): Promise<PosSale> {
    const key = this.prefix + given.guid;
    const stored = await readSale(key);
    if ((stored?.updated ?? '') !== (given.updated ?? '')) throw OVERTAKEN;
    // No stamp comes twice, not even after the clock was put back.
    const stamp = Math.max(Date.now(), (Date.parse(given.updated ?? '') || 0) + 1);
    const sale = { ...given, updated: new Date(stamp).toISOString() };
    await writeRecord(key, sale);
    return sale;
  }

  remove(guid: string): Promise<void> {
    return removeSale(this.prefix + guid);
  }
}

/** By its key, each sale as the master station last gave or stored it, and when that was. */
export type SeenSales = Map<string, { sale: PosSale | null; at: number }>;

/**
 * The sales that the stations of a location share. The master station refuses a copy that is older than its own, but
 * takes any of a sale that it has no more.
 */
export class SharedSaleStore implements SaleStore {
  constructor(
    private readonly prefix: string,
    private readonly devices: DevicesService,
    /**
     * Only the master station can say whether it stored a sale that it has not answered for. Without that the same
     * lines would be moved or ordered again, so it is worth a few seconds.
     */
    private readonly isMasterBack: () => Promise<boolean>,
    private readonly seen: SeenSales,
  ) {}

  async all(): Promise<PosSale[]> {
    const asked = Date.now();
    const sales = Object.entries(await this.devices.getPosSales());
    this.seen.clear();
    for (const [key, sale] of sales) this.see(key, sale, asked);
    return sales.flatMap(([key, sale]) => (key.startsWith(this.prefix) ? sale : []));
  }

  async read(guid: string): Promise<PosSale | null> {
    const asked = Date.now();
    const sale = await this.devices.getPosSale(this.prefix + guid);
    this.see(this.prefix + guid, sale, asked);
    return sale;
  }

  async write(sale: PosSale, action?: SaleAction): Promise<PosSale> {
    const body = { ...sale, log_action: action ?? null };
    const storedBefore = async () => {
      const stored = await this.read(sale.guid);
      return stored && hasSameContent(stored, body) ? { ...sale, updated: stored.updated } : null;
    };
    const send = async () => {
      try {
        // Others may have closed the sale since: stored again it would be charged again.
        const isKnown = !sale.updated || this.wasJustSeen(sale);
        if (!isKnown && (await this.read(sale.guid))?.updated !== sale.updated) throw OVERTAKEN;
        const asked = Date.now();
        const reply = await this.devices.setPosSale(this.prefix + sale.guid, body);
        const stored = { ...sale, updated: recordWith(reply, 'updated').updated };
        this.see(this.prefix + sale.guid, stored, asked);
        return stored;
      } catch (error) {
        // A browser repeats by itself what a broken connection may have lost: the sale has then overtaken itself.
        const stored = failureCode(error) === OVERTAKEN.code && (await storedBefore());
        if (stored) return stored;
        throw error;
      }
    };
    try {
      return await send();
    } catch (error) {
      if (!isUnanswered(error) || !(await this.isMasterBack())) throw error;
      // The answer was lost, not the save: reported as failed, the same lines would be entered again.
      return (await storedBefore()) ?? send();
    }
  }

  async remove(guid: string, action?: SaleAction): Promise<void> {
    this.seen.delete(this.prefix + guid);
    try {
      await this.devices.removePosSale(this.prefix + guid, action);
    } catch (error) {
      // It may refuse because there is nothing to remove any more.
      if (await this.read(guid)) throw error;
    }
  }

  private see(key: string, sale: PosSale | null, asked: number): void {
    this.seen.set(key, { sale, at: Math.min(Date.now(), asked + HELD_UP_AFTER) });
  }

  /** Where a colleague is at the table, he may be closing it at this moment: whoever unlocks it by force asks again. */
  private wasJustSeen({ guid, updated, updated_terminal_id }: PosSale): boolean {
    const { sale, at } = this.seen.get(this.prefix + guid) ?? {};
    if (!sale || at === undefined || Math.abs(Date.now() - at) >= SEEN_COUNTS_FOR) return false;
    const isOurs = !sale.is_locked || isSameId(sale.updated_terminal_id, updated_terminal_id);
    return isOurs && sale.updated === updated;
  }
}

function hasSameContent(stored: PosSale, sent: PosSale): boolean {
  const { updated: _, log_action: __, ...content } = JSON.parse(JSON.stringify(sent)) as PosSale;
  return isSameData(only(stored, Object.keys(content) as (keyof PosSale)[]), content);
}
