/*
 * Splits a sale in two by moving units of its lines from one side to the other, and emits both
 * sides on confirmation. The signal sales holds the pair. A touch is first traced to a line of the
 * current pair, then moveLines works out both lists, and show stores them with new totals and sets
 * the step back to 1. Only the way out of the original can be refused, and only when lines are
 * annulled.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
} from '@angular/core';
import { IconComponent } from '../../core/icons/icon.component';
import { PageHeaderComponent } from '../../components/chrome/page-header.component';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { SaleOrdersService } from '../../sale/kitchen/sale-orders.service';
import { SalePromptsService } from '../../sale/sale-prompts.service';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { getSaleBillingName } from '../../sale/store/sale-names.rules';
import type { LineMove, MovedSale } from '../../sale/tables/line-mover';
import { withNumbersApart } from '../../sale/lines/serial-numbers.rules';
import { moveLines } from '../../sale/tables/partial-sales.rules';
import { SaleRestService } from '../../sale/tables/sale-rest.service';
import { withTotals } from '../../sale/totals.rules';
import { SaleDetailsPosComponent } from '../lines/sale-details-pos.component';

/**
 * Each phrase ends the sentence of the alert for an empty right side, so it has to fit after
 * "para".
 */
const WHAT_FOR: Record<LineMove['action'], string> = {
  partial: 'iniciar um pagamento parcial',
  transfer: 'transferir',
  annul: 'anular',
};

/** Lines of a sale at the left, those taken out of it at the right. Stores nothing: whoever opened it does. */
@Component({
  selector: 'component-sale-partial-pos',
  imports: [IconComponent, PageHeaderComponent, SaleDetailsPosComponent],
  templateUrl: './sale-partial-pos.component.html',
  styleUrl: './sale-partial-pos.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SalePartialPosComponent {
  readonly move = input.required<LineMove>();

  readonly formButtonClick = output<MovedSale>();
  readonly dismiss = output();

  private readonly settings = inject(Settings);
  private readonly loaders = inject(LoadersService);
  private readonly orders = inject(SaleOrdersService);
  private readonly prompts = inject(SalePromptsService);
  private readonly rest = inject(SaleRestService);
  private readonly saleSettings = inject(SaleSettingsService);

  protected readonly posUseLayoutTabs = this.settings.terminalPosUseLayoutTabs;
  protected readonly tableName = computed(() => getSaleBillingName(this.move().sale, this.settings));
  /** How much of a line the next touch moves. */
  protected readonly partialQty = signal(1);

  /** What was moved stays moved, also when the settings are read anew meanwhile. */
  protected readonly sales = linkedSignal<MovedSale>(() => {
    // The move is the only thing tracked here, so a new one starts the split over.
    const { sale, action } = this.move();
    // For an annulment the original holds ordered lines only, also in what is emitted later.
    // Otherwise withNumbersApart may turn one line into several.
    const details =
      action === 'annul' ? sale.details.filter(({ order }) => order) : sale.details.flatMap(withNumbersApart);
    // totalled asks for the current settings. If that were tracked, a change in them would run
    // this again and put the moved lines back.
    return untracked(() => ({
      original: this.totalled(sale, details),
      partial: this.rest.newSalePartial(sale),
    }));
  });

  protected onOriginalDetailClick(touched: SaleDetail): void {
    // A touch on a line that is no longer in the current pair is passed over.
    const line = lineOf(this.sales().original, touched);
    if (!line) return;
    if (this.mayLeave(line)) this.moveRight([line], this.partialQty());
    else void this.orders.canDeleteDetailErrorMsg(true, line.in_table_consults);
  }

  protected onOriginalFullDetailClick(): void {
    const lines = this.sales().original.details;
    const free = lines.filter((line) => this.mayLeave(line));
    // Infinity is more than a line can hold, so the chosen step plays no part.
    this.moveRight(free, Infinity);
    // Still searches the list from before the move. However many lines were refused, the message
    // comes once, for the first of them.
    const kept = lines.find((line) => !free.includes(line));
    if (kept) void this.orders.canDeleteDetailErrorMsg(true, kept.in_table_consults);
  }

  /**
   * Going back needs no permission, so mayLeave is not asked.
   */
  protected onPartialDetailClick(touched: SaleDetail): void {
    const line = lineOf(this.sales().partial, touched);
    if (line) this.moveLeft([line], this.partialQty());
  }

  protected onPartialFullDetailClick(): void {
    this.moveLeft(this.sales().partial.details, Infinity);
  }

  /**
   * Zero, negative numbers, NaN and Infinity leave the step as it was. An accepted number holds
   * until the next move.
   */
  protected async onPartialQtyClick(): Promise<void> {
    const quantity = await this.prompts.askQuantityModal(this.partialQty());
    // Units would come out of nothing, or lines without any.
    if (Number.isFinite(quantity) && quantity > 0) this.partialQty.set(quantity);
  }

  protected onFormButtonClick(): void {
    if (this.sales().partial.details.length) return this.formButtonClick.emit(this.sales());
    void this.loaders.showAlert(
      'Sem Linhas Seleccionadas!',
      `Deve seleccionar pelo menos uma linha para ${WHAT_FOR[this.move().action]}.`,
    );
  }

  /** What the kitchen has is taken back only by those who may. */
  private mayLeave(line: SaleDetail): boolean {
    // For a partial payment or a transfer the service is not asked at all.
    return this.move().action !== 'annul' || this.orders.canDeleteDetail(this.move().sale, line);
  }

  private moveRight(lines: readonly SaleDetail[], units: number): void {
    const { original, partial } = this.sales();
    const { from, to } = moveLines({ from: original.details, to: partial.details }, lines, units);
    this.show(from, to);
  }

  private moveLeft(lines: readonly SaleDetail[], units: number): void {
    const { original, partial } = this.sales();
    // The sides are swapped for moveLines, so its result has to be swapped back for show, which
    // takes the left side first.
    const { from, to } = moveLines({ from: partial.details, to: original.details }, lines, units);
    this.show(to, from);
  }

  private show(left: readonly SaleDetail[], right: readonly SaleDetail[]): void {
    // Both sides change in one update, so no reader finds a unit on both of them or on neither.
    this.sales.update(({ original, partial }) => ({
      original: this.totalled(original, left),
      partial: this.totalled(partial, right),
    }));
    // A chosen step serves one move: after a 2, the first touch moves two units and the next one.
    this.partialQty.set(1);
  }

  private totalled(sale: PosSale, details: readonly SaleDetail[]): PosSale {
    // Works on a copy with the new lines. The settings are fetched at each move, so a change in
    // them counts from the next move on.
    return withTotals({ ...sale, details }, this.saleSettings.current());
  }
}

/** A touch on a menu's item means the menu. */
function lineOf({ details }: PosSale, touched: SaleDetail): SaleDetail | undefined {
  // Compares objects, not hashes, so what was touched must come from the sale as it is held now.
  return details.find((line) => line === touched || line.menu_items?.includes(touched));
}
