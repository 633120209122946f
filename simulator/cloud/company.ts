import type {
  CompanySettings,
  ConfigSettings,
  LocationSettings,
  TerminalSettings,
} from '../data/settings.ts';
import type { ArrivedDocument } from './offline/bulk-sales.ts';
import type { RowOf, Stored, StoredProduct, TableName, Tables } from './tables.ts';

export interface Location {
  id: number;
  name: string;
  settings: LocationSettings;
  offline: {
    /** Database of the offline series, as the master station's agent reported it. */
    db_path: string;
    db_created: string;
    /** What the service allows. */
    canUseOffline: boolean;
    canSync: boolean;
    /** The key for signing comes with the user record. */
    hasKey: boolean;
    /** So many times more it answers that it is still at work on what has arrived. */
    busyAnswers: number;
    /** Those that the location made by itself, in the order in which they arrived. */
    documents: ArrivedDocument[];
    /** Keys of documents that came once more. */
    repeated: string[];
  };
}

export interface Terminal {
  id: number;
  name: string;
  locationId: number;
  settings: TerminalSettings;
  /** Opening value of the till's next session. */
  defaultWorkingCapital: number;
}

export interface Till {
  id: number;
  code: string;
  description: string;
  terminalId: number;
}

export interface TillSession {
  id: number;
  tillId: number;
  userId: number;
  /** Business day, in the company's time zone. */
  date: string;
  isOpen: boolean;
  workingCapital: number;
  asksOpenValue: boolean;
  openedAt: string;
  closedAt: string | null;
}

export interface Company {
  id: number;
  code: string;
  isDemo: boolean;
  timeZone: string;
  /** Name, tax number, address: the keys of the company form and of the user record alike. */
  identity: CompanySettings;
  config: ConfigSettings;
  locations: Location[];
  terminals: Terminal[];
  tills: Till[];
  sessions: TillSession[];
  tables: Tables;
}

export const nextId = (rows: readonly Stored[]): number =>
  rows.reduce((highest, row) => Math.max(highest, row.id), 0) + 1;

const rowsOf = <Name extends TableName>(company: Company, table: Name): RowOf<Name>[] =>
  company.tables[table];

export const find = <Name extends TableName>(
  company: Company,
  table: Name,
  id: unknown,
): RowOf<Name> | undefined => rowsOf(company, table).find((row) => row.id === Number(id));

export function insert<Name extends TableName>(
  company: Company,
  table: Name,
  values: Omit<RowOf<Name>, 'id'>,
): RowOf<Name> {
  const rows = rowsOf(company, table);
  const row = { ...values, id: nextId(rows) } as RowOf<Name>;
  rows.push(row);
  return row;
}

export const priceOf = (product: StoredProduct, priceLineId: number): number =>
  product.prices[priceLineId - 1] ?? product.prices[0] ?? 0;
