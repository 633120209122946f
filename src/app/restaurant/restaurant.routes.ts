/*
 * Opens the KDS page under the path kds, loaded on demand.
 */
import type { Routes } from '@angular/router';

export const restaurantRoutes: Routes = [
  { path: 'kds', loadComponent: () => import('./kds/kds-pos.page').then((file) => file.KdsPosPage) },
];
