import { TablesAction } from '../../core/enums/tables';
import type { PosSale } from '../../core/records/sale.model';

/** What the next touch on a table does. */
export type TableMode =
  | { is: TablesAction.table_register }
  | { is: TablesAction.emit_table_consult; digital?: boolean }
  | { is: TablesAction.table_split }
  | { is: TablesAction.table_transfer; from?: PosSale }
  | { is: TablesAction.table_delete }
  | { is: TablesAction.table_unlock };

export const REGISTER: TableMode = { is: TablesAction.table_register };

/** What stands on a table while a touch on it is carried out. */
export const AT_WORK: Record<TableMode['is'], string> = {
  [TablesAction.table_register]: 'A Abrir...',
  [TablesAction.emit_table_consult]: 'A Emitir...',
  [TablesAction.table_split]: 'A Dividir...',
  [TablesAction.table_transfer]: 'A Transferir...',
  [TablesAction.table_delete]: 'A Cancelar...',
  [TablesAction.table_unlock]: 'A Desbloquear...',
};

/** What stands on the tables beside their names; a touch on the chosen zone shows the next. */
const TABLE_INFOS = ['totals', 'times', 'salesmen', 'seats'] as const;
export type TableInfo = (typeof TABLE_INFOS)[number];

export function nextInfo(shown: TableInfo, isBillingTables: boolean): TableInfo {
  const infos: readonly TableInfo[] = isBillingTables
    ? TABLE_INFOS
    : TABLE_INFOS.filter((info) => info !== 'seats');
  return infos[(infos.indexOf(shown) + 1) % infos.length]!;
}

/** A touch on a table, or on the key that stands for a new one, is being carried out. */
export interface TableWork {
  id: string | number;
  text: string;
}
