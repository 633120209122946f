/*
 * Loads the salesman service and the screensaver page by dynamic import, each wrapped in later.
 */
import { later } from '../core/later';

export const fetchActiveSalesman = later(() =>
  import('./active-salesman.service').then((file) => file.ActiveSalesmanService),
);
export const fetchScreensaver = later(() =>
  import('./screensaver-pos.page').then((file) => file.ScreensaverPosPage),
);
