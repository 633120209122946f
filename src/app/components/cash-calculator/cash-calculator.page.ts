/*
 * Keeps one signal with the number of pieces per denomination and derives everything on the page
 * from it: the rows of coins and notes, the chips of what was counted, and the total. A count is
 * typed on the numpad, turned into a whole number and stored through one setter, which also tells
 * the host whether anything is counted. Submitting only emits the total; closing the dialog is
 * left to whoever opened it.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { RendersService } from '../../core/formats/renders.service';
import { Settings } from '../../core/session/settings';
import { FooterScrollerPosComponent } from '../chrome/footer-scroller-pos.component';
import { PageHeaderComponent } from '../chrome/page-header.component';
import type { ListItem, ListItemId } from '../lists/rows/list-item';
import { ListItemsComponent } from '../lists/list-items.component';
import { NumpadService } from '../numpad/numpad.service';
import { CashCounts, cashTotal, coins, counted, Denomination, notes, piecesOf } from './cash-count.rules';

/** Counts the coins and notes of a drawer. */
@Component({
  selector: 'app-cash-calculator-modal',
  imports: [FooterScrollerPosComponent, IconComponent, ListItemsComponent, PageHeaderComponent],
  templateUrl: './cash-calculator.page.html',
  styleUrl: './cash-calculator.page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CashCalculatorModalPage {
  private readonly numpad = inject(NumpadService);
  private readonly renders = inject(RendersService);
  private readonly settings = inject(Settings);

  readonly title = input('');
  readonly submitText = input('');
  /** The total in euros. */
  readonly submitClick = output<number>();
  readonly dismiss = output();
  /** Whether leaving would lose something. */
  readonly hasCounts = output<boolean>();

  private readonly counts = signal<CashCounts>({});

  protected readonly chips = computed(() => counted(this.counts()));
  protected readonly total = computed(() => cashTotal(this.counts()));
  /** Cash has the currency's decimals, not the further ones that unit prices may need. */
  protected readonly totalText = computed(() =>
    this.renders.renderFormatCurrency(this.total(), { decimals: this.settings.currencyNumDecimals }),
  );
  protected readonly coins = computed(() => coins.map((coin) => this.row(coin)));
  protected readonly notes = computed(() => notes.map((note) => this.row(note)));

  /**
   * Asks for the pieces of one denomination, starting from its present count. When the numpad's
   * promise rejects, the lines after it do not run and the counts stay as they were.
   */
  protected async edit(id: ListItemId): Promise<void> {
    // The id is the denomination's text as `row` set it. It has to remain text: the number 0.1
    // would become "0.1" and miss the count stored under "0.10".
    const denomination = String(id);
    const pieces = this.counts()[denomination] ?? 0;
    const text = `Indique a Quantidade de ${this.money(denomination)}`;
    const { units } = await this.numpad.open({
      options: [{ field: 'units', type: 'quantity', text, display: String(pieces) }],
      data: { units: pieces },
      formButtonText: 'Confirmar',
      useDismiss: false,
    });
    // The counts are read afresh after the wait, so that a change made meanwhile is not
    // overwritten.
    this.setCounts({ ...this.counts(), [denomination]: piecesOf(units) });
  }

  protected clear(denomination: string): void {
    // A zero is as good as no entry, since `counted` leaves out what is not above 0.
    this.setCounts({ ...this.counts(), [denomination]: 0 });
  }

  protected setCounts(counts: CashCounts): void {
    // Set before the emit, because `chips` is derived from the counts and must already reflect the
    // new ones.
    this.counts.set(counts);
    this.hasCounts.emit(this.chips().length > 0);
  }

  protected submit(): void {
    this.submitClick.emit(this.total());
  }

  /** "0,50 €", but "5 €": whole amounts are read off a coin or note without decimals. */
  protected money(value: number | string): string {
    // The text "0.50" gives 0.5, whose remainder is not 0, so "0.50" is formatted; "5" leaves 0
    // and is formatted as the number 5.
    const amount = Number(value);
    return `${this.renders.renderFormat(amount % 1 ? amount.toFixed(2) : amount)} ${this.settings.currencySymbol}`;
  }

  private row({ text, image }: Denomination): ListItem {
    const count = this.counts()[text] ?? 0;
    return {
      id: text,
      image,
      imageIsSign: true,
      title: this.money(text),
      value: count,
      valueBold: true,
      valueColor: count ? 'primary' : 'dark',
    };
  }
}
