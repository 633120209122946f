import type { SaleDetail } from '../../core/records/sale.model';
import type { SaleSettings } from '../sale-settings.model';

/**
 * The limit of the company that a line breaks, if any. Ask it about the line as it would stand in the sale: units
 * that are added to an equal line count together with those there.
 */
export function exceededLimit(
  line: SaleDetail,
  { maxValueQuantityPos, maxValuePricesPos }: Pick<SaleSettings, 'maxValueQuantityPos' | 'maxValuePricesPos'>,
): 'quantity' | 'price' | null {
  // What is no number is within no limit.
  if (!(line.base_qty <= maxValueQuantityPos)) return 'quantity';
  return line.line_unit_value <= maxValuePricesPos ? null : 'price';
}
