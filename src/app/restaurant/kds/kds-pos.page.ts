import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { ActionButton } from '../../components/actions/action-button';
import { ListActionsComponent } from '../../components/actions/list-actions.component';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { KdsOrderStatus } from '../../core/enums';
import { DatesService } from '../../core/formats/dates.service';
import { IconComponent } from '../../core/icons/icon.component';
import type { KdsOrderDetail } from '../../core/records/kds-order.model';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { AudioService } from '../../core/utils/audio.service';
import { findByField } from '../../core/utils/values.rules';
import {
  type CardSettings,
  dishesOf,
  existingPage,
  gridOf,
  inPlace,
  orderCard,
  type OrderCard,
  roomIn,
} from './cards.rules';
import { KdsActionsService } from './kds-actions.service';
import { KdsCardComponent } from './kds-card.component';
import { KdsOrdersService } from './kds-orders.service';
import {
  inTurnOf,
  type KdsView,
  orderKey,
  ordersOf,
  type PlacedOrder,
  withTouches,
} from './kds-orders.rules';

const REFRESHED_EVERY = 15_000;
/** So long after a cook's last touch the cards keep their places, or he would tick what somebody else has ordered. */
const CARDS_STAY_FOR = 1500;
/** … and the dishes theirs within the cards, before what is done makes room. */
const DISHES_STAY_FOR = 5000;

interface Layout {
  /** How many orders the cards were made large for. */
  count: number;
  orders: readonly PlacedOrder[];
}

type FooterAction = 'section' | KdsView | 'back' | 'next';

/** The kitchen's screen: what is to be cooked, and for how long it has waited. */
@Component({
  selector: 'app-kds-pos',
  imports: [IconComponent, KdsCardComponent, ListActionsComponent],
  templateUrl: './kds-pos.page.html',
  styleUrl: './kds-pos.page.scss',
  // Also what he touches in a question: its answer lets a card go.
  host: { class: 'ion-page tk-page', '(document:pointerdown)': 'keepPlaces()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KdsPosPage implements OnInit {
  private readonly actions = inject(KdsActionsService);
  private readonly audio = inject(AudioService);
  private readonly dates = inject(DatesService);
  private readonly orders = inject(KdsOrdersService);
  private readonly selectors = inject(SelectorsService);
  private readonly settings = inject(Settings);

  /** It lies over another screen, to which it leads back. */
  readonly isDialog = input(false);
  readonly dismiss = output();

  private readonly sections = computed(() => this.settings.restOrderPrinterTypes);
  private readonly onlySection =
    (this.settings.terminalPosUseLayoutKds && this.settings.terminalPosUseLayoutKdsOnlyPrinterType) || 0;
  protected readonly section = signal(findByField(this.sections(), 'id', this.onlySection)?.code ?? '');
  protected readonly sectionName = computed(() =>
    this.section()
      ? (findByField(this.sections(), 'code', this.section())?.description ?? 'Unknown')
      : 'Todas',
  );
  protected readonly view = signal<KdsView>(KdsOrderStatus.in_preparation);

  private readonly perPage = computed(() => this.settings.terminalPosUseLayoutKdsItemsPerList || 8);
  protected readonly grid = computed(() => gridOf(this.perPage(), this.layout().count));

  /** Null until they were read for the first time. */
  protected readonly sales = signal<readonly PosSale[] | null>(null);
  protected readonly isOutOfReach = signal(false);
  private readonly now = signal(new Date());

  private readonly ofSection = computed(() =>
    withTouches(ordersOf(this.sales() ?? [], this.section()), this.orders.touches()),
  );
  private readonly cardsStay = signal(false);
  /** Where the cards stand, and how large. */
  private readonly layout = linkedSignal<{ orders: PlacedOrder[]; cardsStay: boolean }, Layout>({
    source: () => ({ orders: inTurnOf(this.view(), this.ofSection()), cardsStay: this.cardsStay() }),
    computation: ({ orders, cardsStay }, before) =>
      cardsStay && before?.value.orders.length
        ? { ...before.value, orders: inPlace(before.value.orders, orders) }
        : { count: orders.length, orders },
  });
  /** With the places of those that have just gone. */
  private readonly count = computed(() => this.layout().orders.length);
  private readonly wantedPage = signal(0);
  private readonly page = computed(() => existingPage(this.wantedPage(), this.count(), this.perPage()));
  protected readonly cards = computed(() => {
    const first = this.page() * this.perPage();
    const settings = this.cardSettings();
    return this.layout()
      .orders.slice(first, first + Math.min(this.perPage(), roomIn(this.grid())))
      .map((placed) => orderCard(placed, this.now(), settings));
  });

  protected readonly footer = computed<ActionButton<FooterAction>[]>(() => {
    const all = this.ofSection();
    const open = all.filter(({ order }) => order.status === KdsOrderStatus.in_preparation).length;
    const [isFirst, isLast] = [this.page() === 0, (this.page() + 1) * this.perPage() >= this.count()];
    return [
      { id: 'section', text: `Secção: ${this.sectionName()}`, disabled: this.onlySection > 0 },
      {},
      this.viewKey(KdsOrderStatus.in_preparation, `Em Curso [${open}]`),
      this.viewKey(KdsOrderStatus.completed, `Concluídos [${all.length - open}]`),
      { id: 'back', icon: 'arrow-back-outline', label: 'Página Anterior', disabled: isFirst, size: 'small' },
      {
        id: 'next',
        icon: 'arrow-forward-outline',
        label: 'Página Seguinte',
        disabled: isLast,
        size: 'small',
      },
    ];
  });

  private readonly known = new Set<string>();
  private isReading = false;
  private isOutdated = false;
  private timer?: ReturnType<typeof setTimeout>;
  private readonly touched = signal<ReadonlyMap<string, KdsOrderStatus>>(new Map());
  private cardsTimer?: ReturnType<typeof setTimeout>;
  private dishesTimer?: ReturnType<typeof setTimeout>;
  private isShown = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.ionViewWillLeave());
    this.orders.changed.pipe(takeUntilDestroyed()).subscribe((stored) => this.show(stored));
  }

  ngOnInit(): void {
    this.ionViewWillEnter();
  }
  /** As a page it stays alive behind the next one; a dialog hears only of its beginning and end. */
  ionViewWillEnter(): void {
    if (this.isShown) return;
    this.isShown = true;
    void this.refresh();
  }
  ionViewWillLeave(): void {
    this.isShown = false;
    clearTimeout(this.timer);
  }

  protected async press(action: FooterAction): Promise<void> {
    if (action === 'back' || action === 'next')
      this.wantedPage.set(this.page() + (action === 'next' ? 1 : -1));
    else {
      if (action === 'section') await this.chooseSection();
      else this.view.set(action);
      this.wantedPage.set(0);
    }
    // He wants to see other cards, or these as they are now: from here on those keep their places.
    this.cardsStay.set(false);
    this.touched.set(new Map());
    this.layout();
    this.keepPlaces();
    void this.refresh();
  }

  protected toggleLine(card: OrderCard, line: KdsOrderDetail): void {
    void this.actions.toggleLine(card, line);
  }

  protected async act(card: OrderCard): Promise<void> {
    if (!(await this.actions[card.action](card))) void this.refresh();
  }

  protected keepPlaces(): void {
    this.cardsStay.set(true);
    this.touched.update((touched) => new Map([...this.layout().orders.flatMap(dishesOf), ...touched]));
    clearTimeout(this.cardsTimer);
    clearTimeout(this.dishesTimer);
    this.cardsTimer = setTimeout(() => this.cardsStay.set(false), CARDS_STAY_FOR);
    this.dishesTimer = setTimeout(() => this.touched.set(new Map()), DISHES_STAY_FOR);
  }

  /** What was just stored stands there at once; the others' changes follow. */
  private show(stored: PosSale | null): void {
    if (stored)
      this.sales.update((sales) => sales && sales.map((sale) => (sale.guid === stored.guid ? stored : sale)));
    void this.refresh();
  }

  /**
   * Goes on whatever happens: a display that stands still looks like one without orders. What has changed while it reads
   * is read after that, so that a cook who never stops touching hears of new orders, too.
   */
  private async refresh(): Promise<void> {
    this.isOutdated = true;
    if (this.isReading) return;
    this.isReading = true;
    clearTimeout(this.timer);
    while (this.isOutdated && this.isShown) {
      this.isOutdated = false;
      await this.read();
    }
    this.isReading = false;
    if (this.isShown) this.timer = setTimeout(() => void this.refresh(), REFRESHED_EVERY);
  }

  private async read(): Promise<void> {
    const before = this.sales();
    const sales = await this.orders.sales().catch(() => null);
    if (!this.isShown) return;
    this.isOutOfReach.set(!sales);
    this.now.set(new Date());
    if (!sales) return;
    this.announce(sales);
    // A dish that was ticked meanwhile may still be open in what was read.
    const ticked = this.sales()?.filter((sale) => !before?.includes(sale));
    this.sales.set(sales.map((sale) => ticked?.find(({ guid }) => guid === sale.guid) ?? sale));
  }

  private announce(sales: readonly PosSale[]): void {
    const isFirst = !this.sales();
    const unseen = ordersOf(sales, '').filter((placed) => !this.known.has(orderKey(placed)));
    for (const placed of unseen) this.known.add(orderKey(placed));
    const concerns = unseen.some(({ order }) => !this.section() || order.printer_type === this.section());
    if (concerns && !isFirst && this.settings.terminalPosUseLayoutKdsBeepOnNewOrder)
      this.audio.doubleLongBeep();
  }

  private async chooseSection(): Promise<void> {
    const offered = this.sections().filter(({ use_in_products }) => use_in_products);
    const options = [
      { value: '', text: 'Todos' },
      ...offered.map(({ code, description }) => ({ value: code, text: description })),
    ];
    this.section.set(await this.selectors.openSelectOptionModal(options, this.section()));
  }

  private viewKey(id: KdsView, text: string): ActionButton<FooterAction> {
    return { id, text, active: this.view() === id };
  }

  private cardSettings(): CardSettings {
    const { settings, dates } = this;
    return {
      isPosBillingSystemTables: settings.isPosBillingSystemTables,
      showsSection: !this.section(),
      warningAfter: settings.terminalPosUseLayoutKdsWarningTimer || 5,
      dangerAfter: settings.terminalPosUseLayoutKdsDangerTimer || 10,
      touched: this.touched(),
      getInDays: (date, labelOnly) => dates.getInDays(date, labelOnly),
      getMinDiff: (from, to) => dates.getMinDiff(from, to),
      getTimeElapsed: (start, end) => dates.getTimeElapsed(start, end),
    };
  }
}
