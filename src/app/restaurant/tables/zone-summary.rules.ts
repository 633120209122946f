import { TableStatus } from '../../core/enums/tables';
import { isTable, type TableView } from './tables-view.rules';

/** How full a zone is. A table on which another terminal works is occupied too. */
export function zoneSummary(views: readonly TableView[]) {
  const tables = views.filter(({ table }) => isTable(table));
  const sum = (valueOf: (view: TableView) => number | undefined) =>
    tables.reduce((total, view) => total + (valueOf(view) ?? 0), 0);
  return {
    free: tables.filter(({ status }) => status === TableStatus.free).length,
    occupied: tables.filter(({ sale }) => sale).length,
    seats: sum(({ sale }) => sale?.table_number_of_seats),
    total: sum(({ sale }) => sale?.total_amount),
  };
}
