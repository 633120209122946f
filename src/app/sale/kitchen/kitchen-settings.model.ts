import type { Settings } from '../../core/session/settings';
import type { SaleSettings } from '../sale-settings.model';

type OfTheTill = Pick<
  Settings,
  | 'posUseMenus'
  | 'posUseOrdersKds'
  | 'restOrderPrinterTypes'
  | 'getRestPrinter'
  | 'activeSalesmanId'
  | 'activeSalesman'
>;

/** What the rules of kitchen orders ask of the company, the terminal and whoever works at it now. */
export interface KitchenSettings
  extends Readonly<OfTheTill>, Pick<SaleSettings, 'posUseOrders' | 'formats' | 'now'> {}
