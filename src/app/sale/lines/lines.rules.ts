import type { SaleDetail } from '../../core/records/sale.model';
import { lineIdentity, withIdentity } from './line-identity.rules';
import { inKitchenOrder } from './line-order.rules';
import { combined } from './line-units.rules';
import type { SaleSettings } from '../sale-settings.model';

type Lines = readonly SaleDetail[];

export type NewLine = Pick<SaleDetail, 'code' | 'base_qty' | 'line_unit_value' | 'short_description'> &
  Partial<Omit<SaleDetail, 'timestamp' | 'order' | 'order_number' | 'hash'>>;

/** A line that the kitchen has not heard of. Menus, and every line where the company wants it so, stay by themselves. */
export function newPosSaleDetail(
  values: NewLine,
  { posNeverMergeLines, now }: Pick<SaleSettings, 'posNeverMergeLines' | 'now'>,
): SaleDetail {
  const timestamp = posNeverMergeLines || values.is_menu ? now().getTime() : 0;
  return withIdentity({ ...values, timestamp, order: false, order_number: '', hash: '' });
}

/** Makes equal lines one, at the place of the first. What is taken back in full leaves the sale. */
export function mergeLines(lines: Lines, { posUseOrders }: Pick<SaleSettings, 'posUseOrders'>): Lines {
  const merged = sumOfEqual(lines).filter((line) => line.base_qty > 0);
  return posUseOrders ? inKitchenOrder(merged) : merged;
}

/** The same, but what was taken back too often still shows, below 0. */
export function sumOfEqual(lines: Lines, identity = lineIdentity): Lines {
  const equal = new Map<string, [SaleDetail, ...SaleDetail[]]>();
  for (const line of lines) {
    const key = identity(line);
    const same = equal.get(key);
    if (same) same.push(line);
    else equal.set(key, [line]);
  }
  return [...equal.values()].map((same) => withIdentity(combined(same)));
}

/** The line of a sale that somebody means: this very one, or its like in a newer copy of the sale. */
export function findLine(lines: Lines, line: SaleDetail): SaleDetail | undefined {
  if (lines.includes(line)) return line;
  const alike = lines.filter(({ hash }) => hash === line.hash);
  return alike.find(({ base_qty }) => base_qty === line.base_qty) ?? alike[0];
}

export interface ChangedLines {
  details: Lines;
  /** The line as it stands in the sale now, equal ones merged into it: this is what the limits are about. */
  line: SaleDetail;
}

/** Null where there is nothing to change. */
export type LinesChange = (lines: Lines) => ChangedLines | null;

/** Adds a line, to an equal one where there is one. Without a quantity it counts once. */
export function addLine(lines: Lines, added: SaleDetail): ChangedLines {
  const line = withIdentity({ ...added, base_qty: added.base_qty || 1 });
  const index = lines.findIndex(({ hash }) => hash === line.hash);
  const equal = lines[index];
  if (!equal) return { details: [...lines, line], line };
  const sum = combined([equal, line]);
  return { details: lines.with(index, sum), line: sum };
}

/** Whether two copies of a sale hold the same goods, in whichever order. */
export function hasSameLines(one: Lines, other: Lines): boolean {
  const textOf = (lines: Lines) =>
    sumOfEqual(lines)
      .filter((line) => line.base_qty)
      .map((line) => `${line.hash}×${line.base_qty}`)
      .sort()
      .join();
  return textOf(one) === textOf(other);
}

type LineChange = (line: SaleDetail) => SaleDetail;

/** Changes a line in its place; when it now equals others, they become one. */
export function changeLine(lines: Lines, meant: SaleDetail, change: LineChange): ChangedLines | null {
  const present = findLine(lines, meant);
  if (!present) return changeMenuItem(lines, meant, change);
  const line = withIdentity(change(present));
  const replaced = lines.map((one) => (one === present ? line : one));
  const [first, ...others] = replaced.filter(({ hash }) => hash === line.hash);
  if (!first || !others.length) return { details: replaced, line };
  const sum = combined([first, ...others]);
  return {
    details: replaced.flatMap((one) => (one === first ? sum : others.includes(one) ? [] : one)),
    line: sum,
  };
}

/** The items of a menu stay inside their line. */
function changeMenuItem(lines: Lines, meant: SaleDetail, change: LineChange): ChangedLines | null {
  for (const menu of lines) {
    const items = menu.menu_items ?? [];
    const item = findLine(items, meant);
    if (!item) continue;
    const line = withIdentity(change(item));
    const changedMenu = { ...menu, menu_items: items.map((one) => (one === item ? line : one)) };
    return { details: lines.map((one) => (one === menu ? changedMenu : one)), line };
  }
  return null;
}

/** Takes out the line that was touched; equal ones beside it stay. */
export function removeLine(lines: Lines, line: SaleDetail): Lines {
  const present = findLine(lines, line);
  return lines.filter((one) => one !== present);
}
