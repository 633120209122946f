/*
 * Shows tables or open sales as a grid of cells and hands the sale that a touch leads to over to
 * the parent. The services provided here live and die with this component and share one
 * `TablesState`: the loader fills it, and the cells and keys are computed from it. Work on a table
 * runs inside the loader's `during`, which stops the reading meanwhile and lets go of locks
 * afterwards. Each completed load also triggers `goOn`, which takes up whatever was waiting for
 * the tables.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  model,
  output,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { RefresherCustomEvent } from '@ionic/angular';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { ListActionsComponent } from '../../components/actions/list-actions.component';
import { SegmentComponent } from '../../components/pickers/segment.component';
import { isCancelled } from '../../core/cancelled';
import { TablesAction } from '../../core/enums/tables';
import { HandlersService } from '../../core/events/handlers.service';
import { DatesService } from '../../core/formats/dates.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { PosSale } from '../../core/records/sale.model';
import { RecordChanges } from '../../core/session/record-changes.service';
import { Settings } from '../../core/session/settings';
import { windowResized } from '../../core/utils/window-resized';
import { LibraryService } from '../../sale/library/library.service';
import { saleWord } from '../../sale/store/sale-names.rules';
import { ActiveSalesmanService } from '../../salesman/active-salesman.service';
import { SaleTableConsultsService } from '../table-consults/sale-table-consults.service';
import { getDigitalTableConsultInProgress } from '../table-consults/table-consults.rules';
import { FloorPlanComponent } from './floor-plan.component';
import { PartPayments } from './part-payments';
import { saleCells, tableCells, takeAwayCells, withWork } from './table-cells.rules';
import { TableTouches } from './table-touches';
import type { BarAction } from './tables-bars.rules';
import { TablesBarsService } from './tables-bars.service';
import { TablesConfiguration } from './tables-configuration';
import { TablesLoader } from './tables-loader';
import { TablesState } from './tables-state';
import { TablesToolbarComponent } from './tables-toolbar.component';
import { ZoneActions } from './zone-actions';

/** The tables of a zone, or the open sales where no tables are billed: whoever sells chooses one. */
@Component({
  selector: 'app-tables-pos',
  imports: [
    FloorPlanComponent,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    ListActionsComponent,
    SegmentComponent,
    TablesToolbarComponent,
  ],
  providers: [
    TablesState,
    TablesLoader,
    TablesBarsService,
    TablesConfiguration,
    PartPayments,
    TableTouches,
    ZoneActions,
  ],
  templateUrl: './tables-pos.component.html',
  styleUrl: './tables-pos.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TablesPosComponent {
  private readonly activeSalesman = inject(ActiveSalesmanService);
  private readonly consults = inject(SaleTableConsultsService);
  private readonly configuration = inject(TablesConfiguration);
  private readonly dates = inject(DatesService);
  private readonly handlers = inject(HandlersService);
  private readonly life = inject(DestroyRef);
  private readonly loader = inject(TablesLoader);
  private readonly loaders = inject(LoadersService);
  private readonly settings = inject(Settings);
  private readonly touches = inject(TableTouches);
  private readonly actions = inject(ZoneActions);
  protected readonly bars = inject(TablesBarsService);
  protected readonly state = inject(TablesState);
  protected readonly TablesAction = TablesAction;

  /** Split as soon as the tables are there, once. */
  readonly tableToSplit = model<number | null>(null);
  /** Opened or new, and locked to this terminal where several share their sales. */
  readonly saleClick = output<PosSale>();

  protected readonly isWaiter = this.settings.terminalPosUseLayoutOrdersOffline;
  private readonly isWeb = inject(PlatformService).isWeb;
  /** Phones have no room for keys beside each other. */
  protected readonly usesStrip = this.settings.terminalPosUseLayoutTabs;
  private readonly library = inject(LibraryService);
  private readonly resized = windowResized();
  /**
   * The signal is read just to depend on it: without that line the dimensions would stay as first
   * computed when the window changes size.
   */
  protected readonly grid = computed(() => {
    this.resized();
    return this.library.getTouchDimensions('tables');
  });
  protected readonly MIN_ROWS = 2;
  protected readonly outdated = `O Posto Principal não responde: as ${saleWord(this.settings)}s podem estar desactualizadas.`;

  /**
   * Keys without a text, such as the one for configuration, fall back to their label. The ids stay
   * those of the keys, which is what `runKey` relies on.
   */
  protected readonly zoneStrip = computed(() =>
    this.bars.zones().map(({ id, text, label }) => ({ value: id!, label: text ?? label ?? '' })),
  );
  /**
   * The billing system is asked first, since where sales are billed the zone plays no part. A
   * delivery zone then gets its own cells, and other tables come from the state's views.
   */
  private readonly cells = computed(() => {
    const { size, max } = this.grid();
    const facts = this.state.facts();
    const zone = this.state.zone();
    if (this.settings.isPosBillingSystemSales) return saleCells(max, size, facts);
    if (zone?.is_delivery)
      return takeAwayCells(zone, size, facts, {
        isShort: !this.isWeb,
        today: this.dates.todayStr,
        dayOf: (date) => this.dates.getInDays(date, true),
      });
    return tableCells(this.state.views(), size, facts);
  });
  /**
   * Laid over the finished cells in a step of its own, so a change in the work does not build all
   * cells again.
   */
  protected readonly shownCells = computed(() => withWork(this.cells(), this.state.work()));
  /**
   * At least the rows that fit the screen, more if the cells need them: 50 cells in 8 columns take
   * 7 rows, while 20 take 3 and leave a grid of 5 rows at 5.
   */
  protected readonly rows = computed(() =>
    Math.max(this.grid().rows, Math.ceil(this.cells().length / this.grid().cols)),
  );
  /**
   * The same count with a fixed minimum of 3 instead of the grid's rows: 5 cells in 4 columns need
   * 2 rows, and 3 are drawn.
   */
  protected readonly drawnRows = computed(() =>
    Math.max(this.MIN_ROWS + 1, Math.ceil(this.cells().length / this.grid().cols)),
  );

  constructor() {
    // `loaded` is a plain `Subject` and repeats nothing for latecomers, so this subscription comes
    // before the first load below.
    this.loader.loaded.pipe(takeUntilDestroyed()).subscribe(() => void this.goOn());
    if (!this.settings.terminalPosUseLayoutOrders)
      inject(RecordChanges)
        .of('zones')
        .pipe(takeUntilDestroyed())
        .subscribe(() => void this.loader.load());
    // A salesman who signs on has the tables read again, and that load leads back to `goOn`, which
    // can now do what it had put off. Signing off gives no salesman and is passed over.
    if (this.settings.posUseSalesmanAuthentication)
      this.handlers.activeSalesmanSubject
        .pipe(takeUntilDestroyed())
        .subscribe((salesman) => salesman && void this.loader.load());
    void this.loader.load();
  }

  protected async touch(id: string | number): Promise<void> {
    // Configuring comes first and so needs no salesman. An id that belongs to no known table is
    // ignored.
    if (this.state.isConfiguring()) {
      const table = this.settings.getRestTableById(id);
      if (table) await this.loader.during(() => this.configuration.edit(table));
      return;
    }
    if (!this.settings.isSomebodyHere) return this.askWhoIsHere();
    // If the touch was the choice of an origin it is used up here, and no sale is opened.
    if (this.touches.choosesOrigin(id)) return;
    // What this gives back decides about the lock: a returned sale stays locked to this terminal,
    // while null has the tables read again and their locks released.
    await this.loader.during(async () => {
      // Errors are turned into null inside the work, so a failed opening ends like one that gave
      // no sale.
      const sale = await this.touches.touch(id).catch((error: unknown) => this.explain(error));
      if (!sale) return null;
      // Nobody sells there any more: it would stay locked for as long as this terminal shows something else.
      if (this.life.destroyed) return this.touches.leave(sale);
      // The zone follows the sale before the parent hears of it; a sale without a zone clears the
      // choice.
      this.state.chooseZone(sale.table_zone ?? null);
      this.saleClick.emit(sale);
      return sale;
    });
  }

  /**
   * The refresher keeps turning until it is told that it is complete, so this waits for the load.
   */
  protected async onPulled({ target }: RefresherCustomEvent): Promise<void> {
    await this.loader.loadVisibly();
    await target.complete();
  }

  protected run(id: BarAction): Promise<void> {
    return this.actions.run(id);
  }

  /**
   * The strip's values are typed broadly, but they come from `zoneStrip`, whose ids are those of
   * the keys; the cast rests on that.
   */
  protected runKey(id: string | number | boolean | null): void {
    void this.run(id as BarAction);
  }

  /** The tables are there: what waited for them comes next. */
  private async goOn(): Promise<void> {
    // With nobody signed on, the table to split stays noted, and a later load takes it up.
    if (!this.settings.isSomebodyHere) return this.askWhoIsHere();
    const number = this.tableToSplit();
    if (number) {
      // Cleared before the work starts: `during` reads the tables again at its end, which leads
      // back here, and a number still set would split the table once more.
      this.tableToSplit.set(null);
      return this.loader.during(() =>
        this.touches.split(number).catch((error: unknown) => this.explain(error)),
      );
    }
    if (!this.isWaiter) return;
    // Looks among the sales just read for a consultation in progress that concerns this terminal.
    // Opening it goes through `during`, so no refresh interferes meanwhile.
    const asked = getDigitalTableConsultInProgress(this.state.sales() ?? [], this.settings.terminalId);
    if (asked) await this.loader.during(() => this.consults.openDigitalTableConsult(asked));
  }

  private askWhoIsHere(): Promise<void> {
    return this.activeSalesman.openScreenSaverPos(true);
  }

  /**
   * Gives null in both cases, so callers can treat it as "no sale". Something cancelled is no
   * failure and shows no message.
   */
  private explain(error: unknown): null {
    if (isCancelled(error)) return null;
    this.loaders.handleLoadingMessageError(`Abrir ${saleWord(this.settings)}`, error);
    return null;
  }
}
