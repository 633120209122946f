import type { Settings } from '../data/settings.ts';

/** A record of the company's data: its keys are those of the cloud service's forms, so it stays loose. */
export type Row = { id: number } & Record<string, any>;

export type TableName =
  | 'countries'
  | 'customers'
  | 'document_types'
  | 'documents'
  | 'families'
  | 'hardware'
  | 'layouts'
  | 'measure_units'
  | 'message_links'
  | 'order_groups'
  | 'order_messages'
  | 'order_sections'
  | 'payment_methods'
  | 'payment_terms'
  | 'permission_groups'
  | 'price_lines'
  | 'products'
  | 'saft_files'
  | 'salesmen'
  | 'series'
  | 'sub_families'
  | 'tables'
  | 'taxes'
  | 'ticket_cards'
  | 'ticket_configs'
  | 'ticket_doors'
  | 'ticket_logs'
  | 'ticket_users'
  | 'warehouses'
  | 'zone_printers'
  | 'zones';

export interface Location {
  id: number;
  name: string;
  settings: Settings;
  /** Database of the offline series, as the master station's agent reported it. */
  offline: { db_path: string; db_created: string };
}

export interface Terminal {
  id: number;
  name: string;
  locationId: number;
  settings: Settings;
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
  identity: Settings;
  config: Settings;
  locations: Location[];
  terminals: Terminal[];
  tills: Till[];
  sessions: TillSession[];
  tables: Record<TableName, Row[]>;
}

export const nextId = (rows: readonly { id: number }[]): number =>
  rows.reduce((highest, row) => Math.max(highest, row.id), 0) + 1;

export const find = (company: Company, table: TableName, id: unknown): Row | undefined =>
  company.tables[table].find((row) => row.id === Number(id));

export function insert(company: Company, table: TableName, values: Record<string, any>): Row {
  const row: Row = { ...values, id: nextId(company.tables[table]) };
  company.tables[table].push(row);
  return row;
}

export const priceOf = (product: Row, priceLineId: number): number =>
  product.prices[priceLineId - 1] ?? product.prices[0] ?? 0;
