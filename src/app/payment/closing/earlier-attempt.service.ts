import { inject, Injectable } from '@angular/core';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { PosSale } from '../../core/records/sale.model';
import { joinDisplayOrders, takeDisplayOrders } from '../../sale/kitchen/display-orders.rules';
import { SaleSettingsService } from '../../sale/sale-settings.service';
import { SaleService } from '../../sale/sale.service';
import { listOf } from '../../sale/store/sale-names.rules';
import { SaleStorageService } from '../../sale/store/sale-storage.service';
import { applySalePartial, newSalePartial } from '../../sale/tables/partial-sales.rules';
import { withTotals } from '../../sale/totals.rules';
import { differences, hasMore, isSameToPay } from './earlier-attempt.rules';
import { earlierDocument, NOT_KEPT } from './failure-texts.rules';

/** A sale was sent, and its answer lost: whatever changed since is not in its document. */
@Injectable({ providedIn: 'root' })
export class EarlierAttemptService {
  private readonly loaders = inject(LoadersService);
  private readonly saleService = inject(SaleService);
  private readonly saleSettings = inject(SaleSettingsService);
  private readonly storage = inject(SaleStorageService);

  /** What was added since a sale was sent stands in no document: it goes on in a sale of its own, with the same number. */
  async keepUnsold(sent: PosSale, given: PosSale): Promise<void> {
    const stored = (await this.storage.getPosSale(sent).catch(() => null)) ?? given;
    const settings = this.saleSettings.current();
    const unsold = applySalePartial(stored, sent, settings).sale;
    const { details, is_partial, partial_number = '' } = unsold;
    if (!details.length) return;
    const guid = guidAfter(sent.guid);
    // A till that went dark in the middle of this has done it already.
    if (await this.storage.getPosSale(guid).catch(() => null)) return;
    const rest = newSalePartial(unsold, { guid, partialNumber: partial_number }, settings);
    // Kitchen displays have the others from the sale that is closed.
    const { moved } = takeDisplayOrders(stored.orders_kds, details, settings);
    const orders_kds = joinDisplayOrders({ ...rest, orders_kds: [] }, moved, settings);
    await this.saleService
      .setPosSale({ ...rest, is_partial, partial_number, details, orders_kds })
      .catch(() => this.loaders.showAlert(NOT_KEPT.title, NOT_KEPT.text + listOf(details)));
  }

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

/** The same one each time. */
const guidAfter = (guid: string): string =>
  guid.slice(0, -1) + ((parseInt(guid.slice(-1), 16) + 1) % 16).toString(16);
