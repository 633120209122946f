import type { Routes } from '@angular/router';

/** The four layouts of the sale page; the terminal's settings say which one opens. */
export const sellingRoutes: Routes = [
  {
    path: 'sale',
    children: [
      {
        path: 'simple',
        loadComponent: () =>
          import('./page/sale-simple-pos.component').then((file) => file.SaleSimplePosComponent),
      },
      {
        path: 'tabs',
        loadComponent: () =>
          import('./page/sale-tabs-pos.component').then((file) => file.SaleTabsPosComponent),
      },
      {
        path: 'checkout',
        loadComponent: () =>
          import('./page/sale-checkout-pos.component').then((file) => file.SaleCheckoutPosComponent),
      },
      {
        path: '',
        loadComponent: () => import('./page/sale-pos.component').then((file) => file.SalePosComponent),
      },
    ],
  },
];
