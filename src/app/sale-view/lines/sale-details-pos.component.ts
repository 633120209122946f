/*
 * Shows the lines of a sale under a head that depends on the layout, and reports touches and keys
 * as outputs. The sale and the filter inputs run through `details`, `rows` and `blocks` to the
 * template, while `list` and `cardSettings` feed the cards or, at the checkout, the customer
 * heading. The selection belongs to the parent: a reported click shows only once `selected` comes
 * back in. After rendering and on each change of size the selected row is scrolled into sight.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { bringIntoSight } from '../../components/chrome/scrolling';
import { DatesService } from '../../core/formats/dates.service';
import { RendersService } from '../../core/formats/renders.service';
import { listenToKeys } from '../../core/keys/key-router.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { getSaleBillingName } from '../../sale/store/sale-names.rules';
import { withTotals } from '../../sale/totals.rules';
import { CheckoutFootComponent } from './checkout-foot.component';
import { LineActionsComponent } from './line-actions.component';
import { LineSettingsService } from './line-settings.service';
import {
  type CardSettings,
  customerHeading,
  isCompact,
  type LinesAction,
  type ListKind,
  mainCard,
  otherCards,
} from './sale-cards.rules';
import { SaleDetailPosComponent } from './sale-detail-pos.component';
import { inBlocks, neighbour, shownLines } from './shown-lines.rules';

/**
 * The lines of a sale below its total, customer and discount. It changes nothing: every touch and key is told to the
 * screen around it. What that screen puts inside stands beside the scroll keys.
 */
@Component({
  selector: 'component-sale-details-pos',
  imports: [
    CheckoutFootComponent,
    IconComponent,
    LineActionsComponent,
    NgTemplateOutlet,
    SaleDetailPosComponent,
  ],
  templateUrl: './sale-details-pos.component.html',
  styleUrl: './sale-details-pos.component.scss',
  host: {
    '[class.is-checkout]': 'isCheckout()',
    '[class.is-simple]': 'isSimple()',
    '[class.is-tabs]': 'usesTabs',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleDetailsPosComponent {
  readonly sale = input<PosSale | null>();
  /**
   * Also switches the keyboard: a list that is not extended ignores the shortcuts.
   */
  readonly extended = input(true);
  readonly isSimple = input(false);
  /** Above the total, in place of "Total". */
  readonly title = input('');
  /**
   * Without the total the cards for take-away, customer and discount go too, as `cards` depends on
   * `main`.
   */
  readonly showTotals = input(true);
  readonly border = input(false);
  /** Only the lines that the kitchen has (`order`), or only those that it has not. */
  readonly filterByOrder = input(false);
  /**
   * Has no effect while `filterByOrder` is off.
   */
  readonly order = input(false);
  /** The selected line's `hash`. */
  readonly selected = input<string | null>();
  readonly selectedEditMode = input(false);
  /** Whoever may not change the discount of the whole sale only reads it. */
  readonly canChangeGlobalDiscount = input(false);

  readonly detailClick = output<SaleDetail>();
  readonly detailDelete = output<SaleDetail>();
  readonly detailEdit = output<SaleDetail>();
  readonly detailOrders = output<SaleDetail>();
  readonly detailOrderReprint = output<SaleDetail>();
  readonly detailAdd = output<SaleDetail>();
  readonly detailSubtract = output<SaleDetail>();
  readonly orderGroupReprint = output<number | string>();
  readonly detailScrollUp = output<true>();
  readonly detailScrollDown = output<true>();
  readonly actionClick = output<LinesAction>();

  private readonly settings = inject(Settings);
  private readonly dates = inject(DatesService);
  private readonly renders = inject(RendersService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly lineSettings = inject(LineSettingsService).current;
  protected readonly isWeb = inject(PlatformService).isWeb;

  protected readonly usesTabs = this.settings.terminalPosUseLayoutTabs;

  private readonly scroller = viewChild<ElementRef<HTMLElement>>('lines');

  protected readonly isCheckout = computed(() => this.lineSettings().mode === 'checkout');
  /**
   * An internal consumption counts as a sale without a kitchen, whatever the settings say.
   */
  protected readonly usesOrders = computed(
    () => this.lineSettings().posUseOrders && !this.sale()?.is_internal_consumption,
  );
  /**
   * Two inputs give three parts: with `filterByOrder` on and `order` off the list is `to-order`,
   * and with the filter off it is `all`.
   */
  private readonly list = computed<ListKind>(() => ({
    title: this.title(),
    part: this.filterByOrder() ? (this.order() ? 'sent' : 'to-order') : 'all',
    isSimple: this.isSimple(),
    extended: this.extended(),
  }));
  protected readonly isCompact = computed(() => isCompact(this.list()));

  protected readonly details = computed(() => {
    // `toSorted` leaves the sale's own array alone, and lines with equal marks keep their order:
    // marks of true, false, true, false give the second, fourth, first and third line.
    const lines = this.sale()?.details ?? [];
    // A waiter reads first what he has still to order.
    const details = this.settings.terminalPosUseLayoutOrdersOffline
      ? lines.toSorted((a, b) => Number(a.order) - Number(b.order))
      : lines;
    // A line that lacks the mark counts as not sent, which is why it is made a boolean before the
    // comparison.
    return this.filterByOrder() ? details.filter((line) => Boolean(line.order) === this.order()) : details;
  });
  protected readonly rows = computed(() => {
    const { part, isSimple, extended } = this.list();
    return shownLines(
      this.details(),
      this.usesOrders() && part !== 'to-order' && !isSimple && extended && this.isWeb,
    );
  });
  protected readonly blocks = computed(() => inBlocks(this.rows()));

  private readonly cardSettings = computed<CardSettings>(() => ({
    finalCustomerId: this.settings.finalCustomerId,
    finalFiscalNumber: this.settings.finalFiscalNumber,
    today: this.dates.todayStr,
    dayLabel: (day) => this.dates.getInDays(day, true),
    renderFormatCurrency: (value) => this.renders.renderFormatCurrency(value),
  }));
  /**
   * Null without a sale, without totals or at the checkout, where `customer` heads the list
   * instead.
   */
  protected readonly main = computed(() => {
    const sale = this.sale();
    if (!sale || !this.showTotals() || this.isCheckout()) return null;
    return mainCard(sale, this.list(), {
      isWeb: this.isWeb,
      billingName: getSaleBillingName(sale, this.settings),
      total: this.totalOf(sale),
    });
  });
  protected readonly cards = computed(() => {
    const sale = this.sale();
    return sale && this.main() ? otherCards(sale, this.list(), this.cardSettings()) : [];
  });
  protected readonly customer = computed(() => {
    const sale = this.sale();
    return sale && this.isCheckout() ? customerHeading(sale, this.cardSettings()) : null;
  });

  constructor() {
    // Decided once, at creation: a later change of layout neither adds nor removes the listener.
    // `extended` is asked at each key instead, because inputs still hold their defaults in the
    // constructor.
    if (this.isWeb && this.isCheckout()) {
      listenToKeys({ key: (event) => (this.extended() ? this.shortcut(event) : undefined) });
    }
    // The read phase comes after the DOM is written, so the row is measured as it now stands.
    // `rows` and `selectedEditMode` are called only to be tracked; without them an added line or a
    // change of edit mode would not scroll again.
    afterRenderEffect({
      read: () => {
        this.rows();
        this.selectedEditMode();
        if (this.selected()) this.bringSelectedIntoSight();
      },
    });
    // Turning the device or resizing the window leaves less room for the lines, or more.
    const sized = new ResizeObserver(() => this.bringSelectedIntoSight());
    // The scroller can come and go with the template. Disconnecting first keeps an element that
    // has left from being watched further.
    effect(() => {
      const scroller = this.scroller()?.nativeElement;
      sized.disconnect();
      if (scroller) sized.observe(scroller);
    });
    // The effects end with the component, but the observer is no part of Angular and has to be
    // stopped by hand.
    inject(DestroyRef).onDestroy(() => sized.disconnect());
  }

  private bringSelectedIntoSight(): void {
    const scroller = this.scroller()?.nativeElement;
    const row = scroller?.querySelector('.is-selected');
    if (!scroller || !row) return;
    // Where a line and its keys are too high together, the keys count: the line was just touched.
    const fits = row.clientHeight <= scroller.clientHeight;
    // In a scroller 300 pixels high, a row of 120 is brought in whole; of a row of 380 only its
    // last child is. The row must therefore have an element inside.
    bringIntoSight(fits ? row : row.lastElementChild!, scroller);
  }

  /**
   * A line without a code can't be selected; `shortcut` keeps to the same rule.
   */
  protected touchLine(line: SaleDetail): void {
    if (line.code) this.detailClick.emit(line);
  }

  /** Part of the lines cost what they would as a sale of their own, extras and discount included. */
  private totalOf(sale: PosSale): string {
    // A filtered list is totalled on a copy that holds only its lines and no payments, so the sale
    // that was passed in keeps its own details. Unfiltered, the total already on the sale is used.
    const shown = this.filterByOrder()
      ? withTotals({ ...sale, details: this.details(), payments: [] }, this.saleSettings.current())
      : sale;
    const { currencyNumDecimals } = this.settings;
    // A sale that is not valued reads as zero with the currency's decimals, whatever its lines
    // cost. So does one without a formatted total.
    return (
      (sale.is_valued && shown._total_amount) ||
      this.renders.renderFormatCurrency(0, { decimals: currencyNumDecimals })
    );
  }

  /**
   * Hands back what the key should do instead of doing it, or undefined where the key means
   * nothing here.
   */
  private shortcut({ key, repeat }: KeyboardEvent): (() => void) | undefined {
    // Zero means no arrow: the key then concerns the selected line itself, while 1 and -1 look for
    // its neighbour. The steps go through `details`, so they follow the order and the filter in
    // use.
    const step = key === 'ArrowDown' ? 1 : key === 'ArrowUp' ? -1 : 0;
    const line = step
      ? neighbour(this.details(), this.selected(), step)
      : this.details().find(({ hash }) => hash === this.selected());
    if (!line?.code) return undefined;
    // Answered before `repeat` is looked at, so an arrow that is held down goes on moving the
    // selection.
    if (step) return () => this.detailClick.emit(line);
    // A key that stays down, under a bag for example, scrolls; it neither sells nor deletes.
    if (repeat) return ['+', '-', 'F2', 'F3'].includes(key) ? () => undefined : undefined;
    // Only first presses with a selected line get this far. Messages and reprints have no key.
    switch (key) {
      case '+':
        return () => this.detailAdd.emit(line);
      case '-':
        return () => this.detailSubtract.emit(line);
      case 'F2':
        return () => this.detailDelete.emit(line);
      case 'F3':
        return () => this.detailEdit.emit(line);
      default:
        return undefined;
    }
  }
}
