import type { PosSale } from '../../core/records/sale.model';
import { joinDisplayOrders, takeDisplayOrders } from '../kitchen/display-orders.rules';
import { hasSameLines } from '../lines/lines.rules';
import type { SaleSettings } from '../sale-settings.model';
import { applySalePartial, newSalePartial } from '../tables/partial-sales.rules';
import { withTotals } from '../totals.rules';
import { sentOf } from './sent-sale.rules';

/**
 * What was added to a sale after it was sent, with its dishes: it stands in no document, and goes on under the same
 * number as a sale of its own. Null where the document lists everything.
 */
export function unsoldOf(sale: PosSale, settings: SaleSettings): PosSale | null {
  const { is_partial, partial_number = '' } = sale;
  const sent = sentOf(sale);
  if (!sent || hasSameLines(sent.details, sale.details)) return null;
  const { details, table_consults } = applySalePartial(sale, sent, settings).sale;
  if (!details.length) return null;
  const rest = newSalePartial(
    { ...sale, table_consults },
    { guid: guidAfter(sale.guid), partialNumber: partial_number },
    settings,
  );
  const { moved } = takeDisplayOrders(sale.orders_kds, details, settings);
  const orders_kds = joinDisplayOrders({ ...rest, orders_kds: [] }, moved, settings);
  return withTotals({ ...rest, is_partial, sent: undefined, details, orders_kds }, settings);
}

/** The same one each time: a till that was started anew in the middle of this makes no second one. */
const guidAfter = (guid: string): string =>
  guid.slice(0, -1) + ((parseInt(guid.slice(-1), 16) + 1) % 16).toString(16);
