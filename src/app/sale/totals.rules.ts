/*
 * Gives a copy of a sale with its totals, names and screen texts brought up to date. Amounts flow
 * one way: `pricedLines` works out the lines with the global discount already in them, their sum
 * is rounded to the decimals of the currency, and `paidTotals` sets the payments against it. The
 * results are spread over the old sale, so values left from an earlier call give way.
 */
import { DateTime } from 'luxon';
import { DocumentNature } from '../core/enums';
import { roundValue } from '../core/formats/numbers.rules';
import type { PosSale, SalePayment } from '../core/records/sale.model';
import { findByField, isSameId } from '../core/utils/values.rules';
import { documentName } from './document/document-nature.rules';
import { pricedLines } from './lines/line-values.rules';
import type { SaleSettings } from './sale-settings.model';

/** The sale with every total, line value and text on screen worked out anew. */
export function withTotals(sale: PosSale, settings: SaleSettings): PosSale {
  const { formats } = settings;
  // Documents carry no more decimals: 3 € off a large bill would come to another cent there.
  const discount = roundValue(formats.getFloat(sale.global_discount1), 6);
  // Offline documents are made of lines alone: their extra products stand among them by then.
  const pricing = { settings, discount, chargesMessages: settings.posUseOrders && !sale.is_offline };
  const { details, amount } = pricedLines(sale.details, pricing);
  // A sale without `created` shows the present time, worked out again at each call, since this
  // fallback is not written into the sale.
  const created = sale.created || settings.now().toISOString();
  return {
    ...sale,
    document_name: documentName(sale),
    _salesman: nameOf(sale.salesman, settings.defaultSalesmanId, settings.defaultSalesman, settings.salesmen),
    _price_line: nameOf(
      sale.price_line,
      settings.defaultPriceLineId,
      settings.defaultPriceLine,
      settings.priceLines,
    ),
    global_discount1: discount,
    _global_discount1: formats.renderFormatDiscounts(discount),
    details,
    ...paidTotals(sale, roundValue(amount, settings.currencyNumDecimals), settings),
    is_laundry: settings.useLaundryOptions && details.some((line) => line.is_laundry),
    ...(sale.document_nature === DocumentNature.purchase_order &&
      !sale.required_delivery_date && { required_delivery_date: tomorrow(settings.now()) }),
    _created_time: (sale.created && sale._created_time) || DateTime.fromISO(created).toFormat('HH:mm'),
  };
}

function paidTotals(sale: PosSale, total: number, settings: SaleSettings) {
  const { formats, currencyNumDecimals: decimals } = settings;
  const text = (amount: number) => formats.renderFormatCurrency(amount, { decimals });
  // Read once, in the order of the payments: the texts below find their amount by index.
  const amounts = sale.payments.map((payment) => formats.getFloat(payment.amount_received_currency));
  const received = roundValue(
    amounts.reduce((sum, amount) => sum + amount, 0),
    decimals,
  );
  // Rounded again because subtracting leaves binary remains: 16.2 − 10 gives 6.199999999999999.
  // Below zero means that more was paid than the total.
  const due = roundValue(total - received, decimals);
  // With 16.2 to pay and 20 received, `due` is −3.8 and the change 3.8. An exact payment gives a
  // plain 0, where a minus sign would give −0.
  const change = due > 0 ? 0 : Math.abs(due);
  // Raised to 0 first and then cut to the change, so a sale with something still due ends without
  // a tip.
  const tip = Math.min(Math.max(formats.getFloat(sale.amount_tip), 0), change);
  return {
    payments: sale.payments.map((payment, index): SalePayment => ({
      ...payment,
      _amount_received_currency: text(amounts[index] ?? 0),
    })),
    total_amount: total,
    _total_amount: text(total),
    total_amount_received: received,
    _total_amount_received: text(received),
    total_due_amount: Math.max(due, 0),
    _total_due_amount: text(Math.max(due, 0)),
    amount_cash_change: change,
    _amount_cash_change: text(change),
    amount_tip: tip,
    _amount_tip: text(tip),
  };
}

/** The empty text for nobody, and for somebody whom the lists no longer know. */
function nameOf(
  id: number | null | undefined,
  standardId: number | null,
  standard: string,
  entries: readonly { value: number; text: string }[],
): string {
  // An id of 0 counts as nobody too.
  if (!id) return '';
  // The standard entry is tried first, so it has its name even when the list lacks it.
  return isSameId(id, standardId) ? standard : (findByField(entries, 'value', id)?.text ?? '');
}

function tomorrow(now: Date): string {
  // Luxon adds a calendar day and not 24 hours, so the date holds when the clocks change.
  return DateTime.fromJSDate(now).plus({ days: 1 }).toFormat('yyyy-MM-dd');
}
