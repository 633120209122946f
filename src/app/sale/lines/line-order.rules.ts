import type { SaleDetail } from '../../core/records/sale.model';

/**
 * Lines as the kitchen reads them: new ones first, then by the place of their group on the ticket, by group, and
 * the items of menus last. Equal ones keep their order.
 */
export function inKitchenOrder<T extends SaleDetail>(lines: readonly T[]): readonly T[] {
  return lines.toSorted(
    (a, b) =>
      Number(a.order ?? false) - Number(b.order ?? false) ||
      (a.order_group_print_sequence_order ?? 0) - (b.order_group_print_sequence_order ?? 0) ||
      byGroup(groupOf(a), groupOf(b)) ||
      Number(a.is_menu_child ?? false) - Number(b.is_menu_child ?? false),
  );
}

/** Numbers before texts. */
function byGroup(a: string, b: string): number {
  if (a === b) return 0;
  const difference = Number(a || NaN) - Number(b || NaN);
  if (!Number.isNaN(difference)) return difference;
  return Number(isNumber(b)) - Number(isNumber(a)) || (a < b ? -1 : 1);
}

const isNumber = (text: string) => text !== '' && !Number.isNaN(Number(text));

/** An extra product of group 7 that belongs to a line of group 5 has the group "5-7", and stays with that line. */
function groupOf({ order_group_id }: SaleDetail): string {
  return String(order_group_id ?? '').split('-')[0] ?? '';
}
