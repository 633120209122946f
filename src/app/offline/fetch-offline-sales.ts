/*
 * Puts off loading the offline sale service through a dynamic import.
 */
import { later } from '../core/later';

export const fetchOfflineSales = later(() =>
  import('./sale-offline.service').then((file) => file.SaleOfflineService),
);
