import { inject, Injectable } from '@angular/core';
import { KdsOrderStatus } from '../../core/enums';
import { DatesService } from '../../core/formats/dates.service';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import { takeDisplayOrders } from '../kitchen/display-orders.rules';
import { SaleSettingsService } from '../sale-settings.service';
import { applySalePartial } from '../tables/partial-sales.rules';
import { SaleStores } from './sale-stores.service';
import { sentOf } from './sent-sale.rules';
import { UnfinishedWorksService } from './unfinished-works.service';

/** "YYYY-MM-DD" */
const DAY = 10;

/**
 * Whoever pays before his dishes are ready still gets them: what the kitchen has not finished stays in a store of its
 * own when the sale goes, until the kitchen has finished it or the workday is over on which it was paid or, of a
 * take-away, is to be fetched.
 */
@Injectable({ providedIn: 'root' })
export class ClosedOrdersService {
  private readonly dates = inject(DatesService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly settings = inject(Settings);
  private readonly stores = inject(SaleStores);
  private readonly removals = inject(UnfinishedWorksService).of('closed_orders', ({ id }) =>
    this.stores.kitchen.remove(id),
  );

  /** Call it before the sale is removed; called again it replaces what it has kept. */
  async keep(sale: PosSale): Promise<void> {
    const settings = this.saleSettings.current();
    // What was added since it was sent goes on in a sale of its own, with its dishes.
    const sold = sentOf(sale) ?? sale;
    const unsold = applySalePartial(sale, sold, settings).sale.details;
    const orders_kds = takeDisplayOrders(sale.orders_kds, unsold, settings).rest.filter(
      ({ status }) => status === KdsOrderStatus.in_preparation,
    );
    // The orders of a part are those of its table.
    if (sale.is_partial || !orders_kds.length) return;
    const { kitchen } = this.stores;
    const updated = (await kitchen.read(sale.guid))?.updated ?? null;
    await kitchen.write({ ...sale, details: [], payments: [], is_locked: false, orders_kds, updated });
  }

  /** The sales without their lines. */
  async all(): Promise<PosSale[]> {
    const { kitchen } = this.stores;
    const sales = await kitchen.all();
    const start = this.workdayStart;
    const isOver = ({ updated, take_away_date }: PosSale) =>
      this.dates.getLocalDateTimeStr(true, updated ?? '') < start &&
      (take_away_date ?? '') < start.slice(0, DAY);
    for (const { guid } of sales.filter(isOver)) void kitchen.remove(guid).catch(() => undefined);
    return sales.filter((sale) => !isOver(sale));
  }

  /** The sale that became this document, while the kitchen still has something of it to prepare. */
  async ofDocument(document: { id?: number; key: string }): Promise<PosSale | null> {
    const sales = await this.all();
    // One that the till made itself has an id only once the cloud service has it.
    const isIts = ({ id, doc_key }: PosSale) => (id ? isSameId(id, document.id) : doc_key === document.key);
    return sales.find((sale) => (sale.id || sale.doc_key) && isIts(sale)) ?? null;
  }

  /**
   * Its dishes have gone on to another sale, and displays would show them twice: where the master station is away, they
   * leave as soon as it is back.
   */
  async forget({ guid }: PosSale): Promise<void> {
    await this.removals.carryOut({ id: guid }, () => this.stores.kitchen.remove(guid)).catch(() => undefined);
  }

  private get workdayStart(): string {
    const { workdayChangeTime } = this.settings;
    const isPastMidnight = this.dates.getLocalTimeStr(true) < workdayChangeTime;
    const day = isPastMidnight ? this.dates.getDateAddDays(1, true) : new Date();
    return `${this.dates.getLocalDateStr(day)} ${workdayChangeTime}`;
  }
}
