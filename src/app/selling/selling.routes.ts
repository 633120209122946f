import type { Routes } from '@angular/router';

/** The four layouts of the sale page; the terminal's settings say which one opens. */
export const sellingRoutes: Routes = [
  {
    path: 'sale',
    pathMatch: 'full',
    loadComponent: () => import('./page/sale-pos.component').then((file) => file.SalePosComponent),
  },
];
