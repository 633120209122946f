/*
 * Maps action names to the document type, till tab or section they open, and derives `ShellAction`
 * from the keys. A key added to one of the tables widens that type and, since
 * `ShellActionsService` spreads the tables, gets its handler as well.
 */
import { ConsultDocsType, TillsTab } from '../../core/enums';

export const CONSULTATIONS = {
  'consult-sales': ConsultDocsType.sales,
  'consult-purchase-orders': ConsultDocsType.orders,
  'consult-transport-guides': ConsultDocsType.guides,
  'consult-laundries': ConsultDocsType.laundries,
  'consult-reservations': ConsultDocsType.reservations,
} as const;

/**
 * Values are the tabs inside "tills": `till-daily` leads to `current_daily`.
 */
export const TILL_TABS = {
  till: TillsTab.current_session,
  'till-daily': TillsTab.current_daily,
  'till-history': TillsTab.history,
  'till-movements': TillsTab.movements,
} as const;

/**
 * Keys and values are equal, as the value is used as the tab's name.
 */
export const SECTIONS = {
  dashboard: 'dashboard',
  reports: 'reports',
  'reports-tickets': 'reports-tickets',
  settings: 'settings',
} as const;

/** What home's keys and the functions menu offer. */
export type ShellAction =
  | keyof typeof CONSULTATIONS
  | keyof typeof TILL_TABS
  | keyof typeof SECTIONS
  | 'other-functions'
  | 'open-last-sale'
  | 'emit-receipt'
  | 'emit-credit-note'
  | 'add-till-inbound'
  | 'add-till-outbound'
  | 'customers'
  | 'families'
  | 'products'
  | 'tpa-actions'
  | 'alice4cash-actions'
  | 'safts'
  | 'download-app'
  | 'logout';
