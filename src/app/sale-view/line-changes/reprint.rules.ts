import type { SaleDetail } from '../../core/records/sale.model';

/** Lines by the section that prepares them. The dishes of a menu come from several. */
export function linesBySection(lines: readonly SaleDetail[]): Map<string, SaleDetail[]> {
  const sections = new Map<string, SaleDetail[]>();
  const dishes = lines.flatMap((line) => (line.is_menu ? (line.menu_items ?? []) : [line]));
  for (const dish of dishes) {
    const section = dish.order_printer_type ?? '';
    sections.set(section, [...(sections.get(section) ?? []), dish]);
  }
  return sections;
}
