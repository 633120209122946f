import { inject, Injectable } from '@angular/core';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { withTotals } from '../../sale/totals.rules';
import { differences, hasMore, isSameToPay } from './earlier-attempt.rules';
import { earlierDocument } from './failure-texts.rules';

/** A sale was sent, and its answer lost: whatever changed since is not in its document. */
@Injectable({ providedIn: 'root' })
export class EarlierAttemptService {
  private readonly loaders = inject(LoadersService);
  private readonly saleSettings = inject(SaleSettingsService);

  /**
   * An earlier attempt, whose answer was lost, has made the document of a sale. The operator reads what was changed since,
   * or paid in another way. Gives the sale with the money that the customer has handed over now.
   */
  compareWithDocument(given: PosSale, closed: PosSale): PosSale {
    const settings = this.saleSettings.current();
    const asked = withTotals(given, settings);
    const others = differences(closed, asked);
    if (others.length) {
      const text = earlierDocument(closed, others, hasMore(closed.details, asked.details));
      void this.loaders.showAlert('Atenção!', text);
    }
    if (!isSameToPay(closed, asked)) return closed;
    const { total_amount, _total_amount } = closed;
    return { ...withTotals({ ...closed, payments: given.payments }, settings), total_amount, _total_amount };
  }
}
