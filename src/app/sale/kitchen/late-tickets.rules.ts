import type { LateTicket, PosSale, SaleDetail } from '../../core/records/sale.model';
import { withoutDust, withUnits } from '../lines/line-units.rules';
import { isPending } from '../lines/pending-lines.rules';
import { asKitchenReads, kitchenIdentity } from './kitchen-lines.rules';

type Lines = readonly SaleDetail[];

/** Lines without as many units of each dish as `others` name, whichever of the two order it or take it back. */
export function withoutDishes(lines: Lines, others: Lines): Lines {
  const named = new Map<string, number>();
  for (const other of others) {
    const dish = kitchenIdentity(other);
    named.set(dish, (named.get(dish) ?? 0) + Math.abs(other.base_qty));
  }
  return lines.flatMap((line) => {
    const dish = kitchenIdentity(line);
    const units = Math.abs(line.base_qty);
    const less = Math.min(units, named.get(dish) ?? 0);
    if (!less) return line;
    named.set(dish, withoutDust(named.get(dish)! - less));
    return less === units ? [] : withUnits(line, Math.sign(line.base_qty) * withoutDust(units - less));
  });
}

/** What the guests still want of it, or wanted before one annulment. */
export function stillWanted({ lines, takenBack }: LateTicket, before?: string): Lines {
  const others = Object.entries(takenBack).filter(([id]) => id !== before);
  return withoutDishes(
    lines,
    others.flatMap(([, dishes]) => dishes),
  );
}

/** Whether the table is still open, yet some of its dishes are at none: they were paid, or taken back unseen. */
export function areSomeGone(lines: Lines, { guid }: PosSale, tables: readonly PosSale[]): boolean {
  const ordered = tables.flatMap(({ details }) => details.filter((line) => !isPending(line)));
  const isOpen = tables.some((table) => table.guid === guid);
  return isOpen && withoutDishes(lines, asKitchenReads(ordered, { posUseMenus: true })).length > 0;
}

export function shareDishes(lines: Lines, others: Lines): boolean {
  const dishes = new Set(others.map(kitchenIdentity));
  return lines.some((line) => dishes.has(kitchenIdentity(line)));
}
