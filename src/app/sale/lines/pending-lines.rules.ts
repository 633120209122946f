import type { PosSale, SaleDetail } from '../../core/records/sale.model';
import type { SaleSettings } from '../sale-settings.model';
import { takeUnits } from './line-units.rules';

type OrderSettings = Pick<SaleSettings, 'posUseOrders' | 'isPosBillingSystemTables'>;

/** The kitchen has not heard of the line. Only tables have such lines: see `hasPendingSaleOrders`. */
export function isPending(line: SaleDetail): boolean {
  return !line.order;
}

/** Without what waited for the kitchen in `seen`; units that have come since stay. */
export function withoutPending(lines: readonly SaleDetail[], seen: readonly SaleDetail[]): SaleDetail[] {
  return lines.flatMap((line) => {
    const cleared = isPending(line) && seen.find(({ hash }) => hash === line.hash);
    return cleared ? (takeUnits(line, cleared.base_qty).rest ?? []) : line;
  });
}

/**
 * The kitchen has this line, at whatever kind of table it stands: units that are taken off it have to be taken back there,
 * and more of them to be ordered. A table that pays first has such lines too, after "Estorno" or a move.
 */
export function isWithKitchen(line: SaleDetail, settings: OrderSettings): boolean {
  return hasKitchen(settings) && !isPending(line);
}

/** Somebody cooks for this sale, before or after it is paid. What the staff consumes, no kitchen hears of. */
export function isCookedFor(sale: PosSale | null, settings: OrderSettings): boolean {
  return hasKitchen(settings) && !sale?.is_internal_consumption;
}

// When does the kitchen hear of a dish? What nobody has ordered with "Pedir" goes there by itself, at one of two moments.

/** Take-aways, and tables that pay first: once it is paid. */
export function isOrderedWhenPaid({ is_pre_payment, is_take_away }: PosSale): boolean {
  return Boolean(is_pre_payment || is_take_away);
}

/** All others: before somebody leaves the table, or has it paid. */
export function isOrderedOnLeaving(sale: PosSale, settings: OrderSettings): boolean {
  return isCookedFor(sale, settings) && !isOrderedWhenPaid(sale);
}

/** "Pedir" is offered, to have it cooked sooner: take-aways, too, may be ordered before they are paid. */
export function offersOrdering(sale: PosSale | null, settings: OrderSettings): boolean {
  return isCookedFor(sale, settings) && !sale?.is_pre_payment;
}

export function hasPendingSaleOrders(sale: PosSale | null, settings: OrderSettings): boolean {
  return pendingOf(sale, settings).length > 0;
}

/** Units taken back that the kitchen has not heard of. */
export function hasPendingSaleAnnuls(sale: PosSale | null, settings: OrderSettings): boolean {
  return pendingOf(sale, settings).some((line) => line.base_qty < 0);
}

export function hasSaleOrders(sale: PosSale | null, { posUseOrders }: OrderSettings): boolean {
  return Boolean(posUseOrders && sale?.table_number && sale.details.some((line) => !isPending(line)));
}

function pendingOf(sale: PosSale | null, settings: OrderSettings): readonly SaleDetail[] {
  return hasKitchen(settings) && sale?.table && sale.table_number ? sale.details.filter(isPending) : [];
}

const hasKitchen = ({ posUseOrders, isPosBillingSystemTables }: OrderSettings) =>
  posUseOrders && isPosBillingSystemTables;
