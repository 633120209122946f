import type { SaleDetail } from '../core/records/sale.model';

/**
 * Lines as the kitchen reads them: new ones first, then by the place of their group on the ticket, by group, and
 * the items of menus last. Equal ones keep their order.
 */
export function inKitchenOrder<T extends SaleDetail>(lines: readonly T[]): readonly T[] {
  return lines.toSorted(
    (a, b) =>
      Number(a.order ?? false) - Number(b.order ?? false) ||
      (a.order_group_print_sequence_order ?? 0) - (b.order_group_print_sequence_order ?? 0) ||
      byGroup(String(a.order_group_id ?? ''), String(b.order_group_id ?? '')) ||
      Number(a.is_menu_child ?? false) - Number(b.is_menu_child ?? false),
  );
}

/** Numbers before texts. An extra product's group, "5-7", counts as its line's, 5: the two stay together. */
function byGroup(a: string, b: string): number {
  const [first, second] = [Number.parseInt(a), Number.parseInt(b)];
  if (Number.isNaN(first) && Number.isNaN(second)) return a < b ? -1 : Number(a > b);
  if (Number.isNaN(first)) return 1;
  if (Number.isNaN(second)) return -1;
  return first - second;
}
