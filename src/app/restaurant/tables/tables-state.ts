import { computed, effect, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TablesAction } from '../../core/enums/tables';
import { HandlersService } from '../../core/events/handlers.service';
import { RendersService } from '../../core/formats/renders.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { RestZone } from '../../core/records/restaurant.model';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { LastZone } from './last-zone';
import { REGISTER, type TableInfo, type TableMode, type TableWork } from './table-mode';
import { type TableFacts, tableViews, withDeletedTables } from './tables-view.rules';

const MINUTES_GO_ON = 15_000;
/** What is over sooner would only flash. */
const WORK_SHOWN_AFTER = 100;

/** What the tables screen shows, for all who draw or change it. */
@Injectable()
export class TablesState {
  private readonly settings = inject(Settings);
  private readonly orders = inject(SaleOrdersService);
  private readonly platform = inject(PlatformService);
  private readonly renders = inject(RendersService);
  private readonly lastZone = inject(LastZone);

  private readonly openSales = signal<readonly PosSale[] | null>(null, { equal: areSame });
  /** Null while nobody has said which are open. */
  readonly sales = this.openSales.asReadonly();
  private readonly now = signal(new Date());
  /** The master station does not answer: what is shown may be old. */
  readonly isOutdated = signal(false);
  readonly mode = signal<TableMode>(REGISTER);
  readonly info = signal<TableInfo>('totals');
  readonly isConfiguring = signal(false);
  /** Other touches are dropped meanwhile: the table says why. */
  readonly work = signal<TableWork | null>(null);

  private readonly chosenZone = signal(this.lastZone.id() ?? this.settings.restDefaultZoneId);
  readonly zones = computed<readonly RestZone[]>(() => {
    const { isPosBillingSystemTables, restZones, terminalPosUseLayoutOrders, useInternalConsumption } =
      this.settings;
    if (!isPosBillingSystemTables) return [];
    const hidesConsumption = terminalPosUseLayoutOrders && useInternalConsumption;
    return restZones.filter((zone) => !hidesConsumption || !zone.is_internal_consumption);
  });
  readonly zone = computed<RestZone | null>(() => {
    const zones = this.zones();
    const isChosen = ({ id }: RestZone) => id === this.chosenZone();
    const zone = zones.find(isChosen) ?? zones.find((zone) => zone.is_default_zone) ?? zones[0] ?? null;
    const sales = this.isConfiguring() ? null : this.sales();
    return zone && sales ? withDeletedTables(zone, this.settings.restZones, sales) : zone;
  });
  readonly isConsumption = computed(
    () => this.settings.useInternalConsumption && Boolean(this.zone()?.is_internal_consumption),
  );
  /** Drawn as the room is, and not as a grid. */
  readonly usesPlan = computed(() => {
    const { posEnableZonesLayout, posEnableZonesLayoutOnTablets, isPosBillingSystemTables } = this.settings;
    const zone = this.zone();
    return (
      isPosBillingSystemTables &&
      posEnableZonesLayout &&
      (this.platform.isWeb || posEnableZonesLayoutOnTablets) &&
      !(zone?.force_layout_cards || zone?.is_delivery || this.isConsumption())
    );
  });

  readonly facts = computed<TableFacts>(() => ({
    sales: this.sales(),
    mode: this.mode(),
    info: this.info(),
    isConfiguring: this.isConfiguring(),
    terminalId: this.settings.terminalId,
    defaultNumber: this.settings.terminalPosDefaultSale,
    now: this.now(),
    money: (value) =>
      this.renders.renderFormatCurrency(value, { decimals: this.settings.currencyNumDecimals }),
    hasPendingOrders: (sale) => this.orders.hasPendingSaleOrders(sale),
  }));
  readonly views = computed(() => {
    const zone = this.zone();
    return zone ? tableViews(zone, this.facts()) : [];
  });

  constructor() {
    this.lastZone.id.set(null);
    // What one salesman has begun is not for the next one, who may lack the right to set up tables.
    inject(HandlersService)
      .activeSalesmanSubject.pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.isConfiguring.set(false);
        this.register();
      });
    // By themselves: a restaurant with a single station reads its tables only when somebody comes back to them.
    effect((onCleanup) => {
      if (this.info() !== 'times') return;
      const tick = () => this.now.set(new Date());
      tick();
      const ticking = setInterval(tick, MINUTES_GO_ON);
      onCleanup(() => clearInterval(ticking));
    });
  }

  /** Most looks at the tables find nothing new: then nothing is drawn again. */
  setSales(sales: readonly PosSale[]): void {
    this.openSales.set(sales);
  }

  chooseZone(id: number | null): void {
    this.chosenZone.set(id);
    this.lastZone.id.set(id);
    if (!this.offersMode()) this.register();
  }

  /** A mode whose key is missing here could not be seen, nor left. What has begun may still end at a take-away. */
  private offersMode(): boolean {
    const mode = this.mode();
    if (this.isConsumption()) return mode.is === TablesAction.table_register;
    const begins = mode.is === TablesAction.table_transfer && !mode.from;
    return !begins || !this.zone()?.is_delivery || this.settings.terminalPosUseLayoutOrdersOffline;
  }

  register(): void {
    this.mode.set(REGISTER);
  }

  async showWork<T>(on: TableWork, work: () => Promise<T>): Promise<T> {
    const timer = setTimeout(() => this.work.set(on), WORK_SHOWN_AFTER);
    try {
      return await work();
    } finally {
      clearTimeout(timer);
      this.work.set(null);
    }
  }
}

function areSame(before: readonly PosSale[] | null, now: readonly PosSale[] | null): boolean {
  return (
    before?.length === now?.length &&
    Boolean(
      before?.every(({ guid, updated }, at) => guid === now![at]!.guid && updated === now![at]!.updated),
    )
  );
}
