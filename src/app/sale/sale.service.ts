import { inject, Injectable } from '@angular/core';
import type { SaleAction } from '../core/enums';
import type { RestTable } from '../core/records/restaurant.model';
import type { PriceField } from '../core/records/product.model';
import type { PosSale } from '../core/records/sale.model';
import { Settings } from '../core/session/settings';
import { Cancelled } from '../core/cancelled';
import { generateGuid } from '../core/utils';
import { isSameId } from '../core/utils/values.rules';
import { newSale, type Seating } from './new-sale.rules';
import { SalePromptsService } from './sale-prompts.service';
import { SaleSettingsService } from './sale-settings.service';
import { findOpenedBefore, getSaleActivePriceLine, isEmptySale } from './sale.rules';
import { savedBy } from './store/locks.rules';
import { SaleAlertsService } from './store/sale-alerts.service';
import { SaleLocksService } from './store/sale-locks.service';
import { SaleStorageService } from './store/sale-storage.service';
import { UnfinishedWorksService } from './store/unfinished-works.service';
import { withTotals } from './totals.rules';

interface NewPosSale {
  /** The table's, or the next free one, when absent. */
  number?: number | null;
  /** Needed where tables are billed, except for the terminal's own sale. */
  table?: RestTable | null;
  /** Store it at once. */
  save?: boolean;
  /** Don't ask how many people sit down. */
  skipSeats?: boolean;
  /** Lock it to this terminal, where several stations share their sales. */
  acquire?: boolean;
  /** Null, and not the sale that another terminal has opened at this table in the same moment. */
  onlyNew?: boolean;
}

/** Opens, changes and clears away sales. Every change of a stored sale goes through `changePosSale`. */
@Injectable({ providedIn: 'root' })
export class SaleService {
  private readonly alerts = inject(SaleAlertsService);
  private readonly settings = inject(Settings);
  private readonly locks = inject(SaleLocksService);
  private readonly prompts = inject(SalePromptsService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly storage = inject(SaleStorageService);
  /** What could not be opened, or not be cleared away, leaves no second sale at the table. */
  private readonly openings = inject(UnfinishedWorksService).of<{ id: string; sale: PosSale }>(
    'opening',
    async ({ sale }) => {
      const stored = await this.storage.getPosSale(sale);
      const isLeft = stored && isEmptySale(stored) && this.locks.canAcquirePosSale(stored);
      if (isLeft && !(await this.clearEmptyActiveSale(stored))) throw new Cancelled();
    },
  );

  /**
   * Applies a change to the newest copy of the sale, works out the totals and stores it. Give it a function of that
   * copy, `(newest) => ({ ...newest, salesman })`: what a quick touch before has changed is then kept. Rejects
   * with `Cancelled` when nothing was stored; the operator has read why.
   */
  changePosSale(sale: PosSale, change: (newest: PosSale) => PosSale, action?: SaleAction): Promise<PosSale> {
    return this.storage.changeWithoutTotals(
      sale,
      (newest) => {
        const changed = change(newest);
        return changed === newest ? newest : withTotals(changed, this.saleSettings.current());
      },
      action,
    );
  }

  /** Stores the sale as it stands in hand, in place of the stored one: for new sales and copies, not for changes. */
  setPosSale(sale: PosSale, action?: SaleAction): Promise<PosSale> {
    return this.storage.savePosSale(withTotals(sale, this.saleSettings.current()), action);
  }

  /**
   * Null where there is no number or table for it. Rejects with `Cancelled` when nothing was stored, or the operator has
   * stepped back.
   */
  async newPosSale({
    number,
    table,
    save,
    skipSeats,
    acquire,
    onlyNew,
  }: NewPosSale = {}): Promise<PosSale | null> {
    const saleNumber = number || table?.table_number || (await this.nextNumber());
    if (!saleNumber) return null;
    const seating = this.settings.isPosBillingSystemTables
      ? await this.seatingAt(saleNumber, table, skipSeats)
      : null;
    if (this.settings.isPosBillingSystemTables && !seating) return null;

    const bare = newSale(
      { number: saleNumber, guid: generateGuid(), now: new Date(), seating },
      this.settings,
    );
    if (!bare) return null;
    const isLocked = Boolean(acquire && this.settings.locationPosUseMultiStation);
    const sale = withTotals(
      isLocked ? { ...bare, is_locked: true, ...savedBy(this.settings) } : bare,
      this.saleSettings.current(),
    );
    return save ? this.saveNew(sale, acquire, onlyNew) : sale;
  }

  private async saveNew(sale: PosSale, acquire?: boolean, onlyNew?: boolean): Promise<PosSale | null> {
    const { stored, others } = await this.openings.carryOut({ id: sale.guid, sale }, async () => ({
      stored: await this.setPosSale(sale),
      // Another terminal may have opened the same table: its guests would get two bills.
      others: await this.storage.getPosSales().catch(() => {
        this.alerts.errorPosSaleSave();
        throw new Cancelled();
      }),
    }));
    const first = findOpenedBefore(stored, others);
    if (!first) return stored;
    // Another terminal has opened the same table, or taken the same number, in the same moment.
    if (!(await this.clearEmptyActiveSale(stored))) await this.openings.keep({ id: sale.guid, sale });
    if (onlyNew) return null;
    if (!sale.table) return this.newPosSale({ save: true, acquire });
    if (this.locks.canAcquirePosSale(first)) return acquire ? this.locks.acquirePosSale(first) : first;
    await this.locks.errorPosSaleAlreadyLocked(first);
    throw new Cancelled();
  }

  /** Somebody works on it now: it is no longer what an opening that was cut off has left behind. */
  takeUp(sale: PosSale): Promise<void> {
    return this.openings.forget({ id: sale.guid, sale });
  }

  /** Removes the sale when nobody has put anything into it or holds it, whatever the copy in hand says. */
  async clearEmptyActiveSale(sale: PosSale | null | undefined): Promise<boolean> {
    if (!sale || !isEmptySale(sale)) return false;
    return this.storage.removePosSale(sale, undefined, isEmptySale);
  }

  /** The field of a product that holds its price for a price line. */
  getSaleActivePriceLine(priceLineId: number | null | undefined, isTaxIncluded = true): PriceField | null {
    const { terminalMobileProductsLibrary: library, priceLines } = this.settings;
    return getSaleActivePriceLine(priceLineId, library, priceLines.length, isTaxIncluded);
  }

  private async nextNumber(): Promise<number | null> {
    try {
      return await this.storage.getPosSaleNextNumber();
    } catch {
      // A number that others may use already would mix two sales up.
      this.alerts.errorPosSaleSave();
      throw new Cancelled();
    }
  }

  private async seatingAt(
    number: number,
    given: RestTable | null | undefined,
    skipSeats = false,
  ): Promise<Seating | null> {
    const isOwn = !given && isSameId(number, this.settings.terminalPosDefaultSale);
    const table = given ?? (isOwn ? this.settings.restDefaultTable : null);
    const zone = this.settings.getRestZone(table?.pos_zone);
    if (!table?.id || !zone) return null;
    const showsSeats = Boolean(zone.ask_customer_count) && !skipSeats && !isOwn;
    const usual = table.number_of_seats || 1;
    if (!showsSeats) return { table, zone, seats: usual, showsSeats };
    if (zone.is_delivery) return { table, zone, seats: 1, showsSeats };
    return { table, zone, seats: await this.prompts.askNumberOfSeatsModal(usual), showsSeats };
  }
}
