import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import { only } from '../../core/utils/values.rules';
import { isEmptySale } from '../sale.rules';
import { billsOfLeaving, joinBills } from './shown-bills.rules';

/** What comes with a table and its zone, or belongs to the sale that is stored there. */
// prettier-ignore
const OF_PLACE = [
  'guid', 'number', 'table', 'table_number', 'table_description', 'table_zone', '_table_zone', 'is_take_away', 'is_pre_payment',
  'pre_payment_print_orders_separately', 'details', 'payments', 'orders_kds', 'save_marks', 'is_locked', 'left_by', 'updated',
  'updated_terminal_id', 'updated_terminal_name', 'updated_fullname', 'terminal_id', 'terminal_name',
] as const satisfies readonly (keyof PosSale)[];

/**
 * The sale of a table that is about to get lines from another one. Guests who all move to a free table keep everything:
 * their discount, customer, waiter, seats, and the bills that they were shown, which the invoice has to name.
 */
export function awaitingLines(
  sale: PosSale,
  origin: PosSale,
  lines: readonly SaleDetail[],
  isWhole: boolean,
): PosSale {
  const isFree = isEmptySale(sale);
  const table_consults = joinBills(sale.table_consults, billsOfLeaving(origin, lines, isWhole));
  if (isWhole && isFree) {
    const { price_line } = sale.table_zone === origin.table_zone ? origin : sale;
    return { ...sale, ...origin, ...only(sale, OF_PLACE), price_line, table_consults };
  }
  const { table_show_number_of_seats, table_number_of_seats } = origin;
  // Whoever was quicker to open it has counted his own guests.
  const bringsSeats = isFree && table_show_number_of_seats && !sale.table_show_number_of_seats;
  return {
    ...sale,
    ...(bringsSeats && { table_show_number_of_seats, table_number_of_seats }),
    ...(table_consults.length && { table_consults }),
  };
}
