import type { PosSale } from '../../core/records/sale.model';
import { isPlainObject } from '../../core/utils/values.rules';
import { withIdentity } from '../lines/line-identity.rules';
import type { SaleSettings } from '../sale-settings.model';
import { withTotals } from '../totals.rules';

const isKitchenOrder = (value: unknown) => isPlainObject(value) && Array.isArray(value['details']);
const isAnything = () => true;

/** The lists of a sale, with what may stand in them. */
const LISTS: readonly [key: keyof PosSale, fits: (value: unknown) => boolean, isOptional?: true][] = [
  ['details', isPlainObject],
  ['payments', isPlainObject],
  ['orders_kds', isKitchenOrder, true],
  ['table_consults', isAnything, true],
  ['save_marks', isAnything, true],
];

/**
 * What stands in the store, as a sale that everybody can work with: a list that is missing is empty. Null for what
 * nobody can make a sale of.
 */
export function soundSale(stored: unknown, settings: () => SaleSettings): PosSale | null {
  if (!isPlainObject(stored) || !stored['guid'] || !stored['number']) return null;
  const hasTotal = typeof stored['total_amount'] === 'number';
  const broken = LISTS.filter(([key, fits, isOptional]) => {
    const list = stored[key];
    return !(Array.isArray(list) ? list.every(fits) : isOptional && list === undefined);
  });
  if (hasTotal && !broken.length) return withOwnMarks(stored as unknown as PosSale);

  const mended = broken.map(([key, fits]) => {
    const list = stored[key];
    return [key, Array.isArray(list) ? list.filter(fits) : []];
  });
  const sale = withOwnMarks({ ...stored, ...Object.fromEntries(mended) } as PosSale);
  if (sale.details.length) return withTotals(sale, settings());
  // What guests owe stays in sight. A sale without that, too, would pass for an empty one and be cleared away.
  return hasTotal ? sale : null;
}

/**
 * Other versions may have written the texts that tell lines apart in another way. And a table that they split leaves in
 * each share what a device was told to move for the whole.
 */
function withOwnMarks(sale: PosSale): PosSale {
  const { sale_guid = sale.guid } = sale.open_charge ?? {};
  return {
    ...sale,
    details: sale.details.map(withIdentity),
    ...(sale_guid !== sale.guid && { open_charge: null }),
  };
}

/** Whether somebody has to enter lines again. */
export function hasLostLines(stored: unknown, sale: PosSale | null): boolean {
  if (!sale) return true;
  const lines: unknown = (stored as PosSale).details;
  return Array.isArray(lines) ? lines.length > sale.details.length : sale.total_amount > 0;
}
