import { SyncActionType } from '../core/enums';
import type { LibraryProduct } from '../core/records/product.model';
import type { SaleDetail } from '../core/records/sale.model';
import type { SalesmanEntry } from '../core/records/salesman.model';
import type { SyncDataRecord } from '../core/records/sync-record.model';
import { findByField } from '../core/utils/values.rules';
import { withoutDust } from '../sale/lines/line-units.rules';

/** A table by its id and by the number that people know. */
interface Table {
  id: number | null | undefined;
  number: number | null | undefined;
}

export interface SalesmanAction {
  lines: readonly SaleDetail[];
  salesman: number | null;
  table: Table;
  /** Where the lines went; without it they were taken back. */
  target?: Table;
}

export interface RecordFacts {
  syncKey: string;
  locationId: number;
  salesmen: readonly SalesmanEntry[];
  findProduct(code: string): LibraryProduct | null;
  renderQuantity(value: number): string;
  renderAmount(value: number): string;
  /** "YYYY-MM-DD HH:MM:SS" */
  moment: string;
}

/** One record for each line that somebody took back from the kitchen or moved to another table. */
export function salesmanRecords(
  { lines, salesman, table, target }: SalesmanAction,
  { syncKey, locationId, salesmen, findProduct, renderQuantity, renderAmount, moment }: RecordFacts,
): SyncDataRecord[] {
  const name = nameOfSalesman(salesmen, salesman);
  return lines.map(({ code, base_qty, line_unit_value, short_description }) => {
    // A product may have left the library since it was sold; what was done with it is kept all the same.
    const product = findProduct(code);
    const quantity = Math.abs(base_qty);
    const item = `Artigo ${code}:${product?.short_description ?? short_description}`;
    return {
      key: syncKey,
      type: target ? SyncActionType.salesman_table_change_item : SyncActionType.salesman_canceled_item,
      type_description: target ? 'Artigo Transferido' : 'Artigo Cancelado',
      value1: moment,
      value2: moment,
      value3: joined(table.id, ...(target ? [target.id] : [])),
      value4: joined(salesman, locationId),
      value5: joined(
        product?.id,
        renderQuantity(quantity),
        renderAmount(withoutDust(quantity * line_unit_value)),
      ),
      value6: target
        ? `${item} foi transferido às ${moment} da mesa #${table.number} -> #${target.number} por ${name}.`
        : `${item} foi cancelado às ${moment} na mesa #${table.number} por ${name}.`,
    };
  });
}

/** Who opened the drawer by hand, and where. */
interface DrawerOpening {
  salesman: number;
  terminalId: number;
  userId: number;
}

export function drawerRecord(
  { salesman, terminalId, userId }: DrawerOpening,
  {
    syncKey,
    locationId,
    salesmen,
    moment,
  }: Pick<RecordFacts, 'syncKey' | 'locationId' | 'salesmen' | 'moment'>,
): SyncDataRecord {
  return {
    key: syncKey,
    type: SyncActionType.salesman_open_cash_drawer,
    type_description: 'Abertura de Gaveta',
    value1: moment,
    value2: moment,
    value3: '',
    value4: joined(salesman, locationId, terminalId, userId),
    value5: '',
    value6: `Abertura de Gaveta manual às ${moment} por ${nameOfSalesman(salesmen, salesman)}.`,
  };
}

export const nameOfSalesman = (salesmen: readonly SalesmanEntry[], salesman: number | null | undefined) =>
  findByField(salesmen, 'value', salesman)?.text ?? 'Vendedor ?';

const joined = (...values: unknown[]) => values.map((value) => value ?? '').join(';');
