import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { ProductInfo } from '../../core/records/product.model';
import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { AudioService } from '../../core/utils/audio.service';
import { LibraryService } from '../library/library.service';
import { exceededLimit } from './limits.rules';
import {
  addLine,
  changeLine,
  type LinesChange,
  newPosSaleDetail,
  type NewLine,
  removeLine,
} from './lines.rules';
import { productAlert } from './product-alerts.rules';
import { withoutPastDelivery } from '../new-sale.rules';
import { SaleService } from '../sale.service';
import { SaleAlertsService } from '../store/sale-alerts.service';
import { SaleSettingsService } from '../sale-settings.service';
import { withTotals } from '../totals.rules';

const LIMITS = {
  quantity: {
    title: 'Quantidade Máxima Ultrapassada',
    text: 'A quantidade que inseriu excede o valor máximo definido nas configurações da empresa.',
  },
  price: {
    title: 'Preço Unitário Máximo Ultrapassado',
    text: 'O Preço Unitário que inseriu excede o valor máximo definido nas configurações da empresa.',
  },
};

/**
 * The lines of an open sale. Each change is stored at once and gives the stored sale, or rejects with `Cancelled`
 * when that failed; the operator has read why. A line beyond the company's limits leaves the sale as it was.
 */
@Injectable({ providedIn: 'root' })
export class SaleDetailsService {
  private readonly alerts = inject(SaleAlertsService);
  private readonly audio = inject(AudioService);
  private readonly library = inject(LibraryService);
  private readonly loaders = inject(LoadersService);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);

  newPosSaleDetail(values: NewLine): SaleDetail {
    return newPosSaleDetail(values, this.saleSettings.current());
  }

  /** Shows what the cloud service has against a product. True when it may not be sold. */
  async handleProductInfoErrors(info: ProductInfo): Promise<boolean> {
    const code = info.error_args?.product;
    const product = code ? this.library.getProductLibrary(code) : null;
    const alert = productAlert(info, { ...this.saleSettings.current(), product });
    if (!alert) return false;
    const color = alert.blocks ? 'danger' : 'warning';
    await this.loaders.showAlert(alert.title, alert.text, { color });
    return alert.blocks;
  }

  async addPosSaleDetail(sale: PosSale, line: SaleDetail): Promise<PosSale> {
    if (!line.code) return sale;
    return this.changeLines(sale, (lines) => addLine(lines, line), SaleAction.add_detail);
  }

  /**
   * Changes a line as it stands in the newest copy of the sale: `(line) => ({ ...line, base_qty: line.base_qty + 1 })`
   * counts every one of several quick touches. A line that is there no more leaves the sale as it is.
   */
  updatePosSaleDetail(
    sale: PosSale,
    line: SaleDetail,
    change: (newest: SaleDetail) => SaleDetail,
  ): Promise<PosSale> {
    return this.changeLines(sale, (lines) => changeLine(lines, line, change), SaleAction.update_detail);
  }

  removePosSaleDetail(sale: PosSale, line: SaleDetail): Promise<PosSale> {
    return this.store(
      sale,
      (newest) => ({ ...newest, details: removeLine(newest.details, line) }),
      SaleAction.remove_detail,
    );
  }

  /** The sale as it will be once these changes of its lines are stored, one after another. */
  foresee(sale: PosSale, changes: readonly LinesChange[]): PosSale {
    // What waits behind an alert that says nothing was stored, is not stored either.
    if (!changes.length || this.alerts.isLeaving) return sale;
    const settings = this.saleSettings.current();
    const details = changes.reduce((lines, change) => {
      const changed = change(lines);
      return changed && !exceededLimit(changed.line, settings) ? changed.details : lines;
    }, sale.details);
    return details === sale.details ? sale : withTotals({ ...sale, details }, settings);
  }

  private async changeLines(sale: PosSale, change: LinesChange, action: SaleAction): Promise<PosSale> {
    let exceeded: keyof typeof LIMITS | null = null;
    const saved = await this.store(
      sale,
      (newest) => {
        const settings = this.saleSettings.current();
        const changed = change(newest.details);
        exceeded = changed && exceededLimit(changed.line, settings);
        if (!changed || exceeded) return newest;
        return { ...withoutPastDelivery(newest, settings.now()), details: changed.details };
      },
      action,
    );
    if (exceeded) await this.showLimit(exceeded);
    return saved;
  }

  /** What somebody touches behind an alert that says nothing was stored, is not stored either. */
  private async store(
    sale: PosSale,
    change: (newest: PosSale) => PosSale,
    action: SaleAction,
  ): Promise<PosSale> {
    if (this.alerts.isLeaving) throw new Cancelled();
    return this.saleService.changePosSale(sale, change, action);
  }

  private async showLimit(limit: keyof typeof LIMITS): Promise<void> {
    this.audio.tripleErrorBeep();
    const { title, text } = LIMITS[limit];
    await this.loaders.showAlert(title, text);
  }
}
