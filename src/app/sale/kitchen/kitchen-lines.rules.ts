import type { SaleDetail } from '../../core/records/sale.model';
import { dishIdentity, lineIdentity, withIdentity } from '../lines/line-identity.rules';
import { inKitchenOrder } from '../lines/line-order.rules';
import type { KitchenSettings } from './kitchen-settings.model';

type Lines = readonly SaleDetail[];

/**
 * What tells the dishes of an order apart. A line's price, discount, salesman and bill may change after it was sent,
 * and with them its `hash`; the dish that the kitchen prepares is still the same.
 */
export function kitchenIdentity(line: SaleDetail): string {
  return dishIdentity(lineIdentity(line));
}

/** A line that the kitchen gets now. */
export function asSent(line: SaleDetail, number: string): SaleDetail {
  return withIdentity({
    ...line,
    order: true,
    order_number: number,
    ...(line.menu_items && { menu_items: line.menu_items.map((item) => asSent(item, number)) }),
  });
}

/** The line as it was before the kitchen got it. */
export function asWaiting(line: SaleDetail): SaleDetail {
  return withIdentity({
    ...line,
    order: false,
    order_number: '',
    ...(line.menu_items && { menu_items: line.menu_items.map(asWaiting) }),
  });
}

/** Lines as the kitchen reads them, each menu followed by what was chosen for it. */
export function asKitchenReads(lines: Lines, { posUseMenus }: Pick<KitchenSettings, 'posUseMenus'>): Lines {
  return inKitchenOrder(lines).flatMap((line) => [
    line,
    ...(posUseMenus && line.is_menu ? (line.menu_items ?? []) : []),
  ]);
}
