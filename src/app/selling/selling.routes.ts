/*
 * Maps the sale layouts and the waiters' page to their addresses. Each component comes through a
 * dynamic import, so its code is loaded when its route is first opened and not with the
 * application's start.
 */
import type { Routes } from '@angular/router';

/** The layouts of the sale page; the terminal's settings say which one opens. */
export const sellingRoutes: Routes = [
  {
    path: 'sale',
    children: [
      {
        path: 'simple',
        loadComponent: () =>
          import('./layouts/sale-simple-pos.component').then((file) => file.SaleSimplePosComponent),
      },
      {
        path: 'tabs',
        loadComponent: () =>
          import('./layouts/sale-tabs-pos.component').then((file) => file.SaleTabsPosComponent),
      },
      {
        path: 'checkout',
        loadComponent: () =>
          import('./layouts/sale-checkout-pos.component').then((file) => file.SaleCheckoutPosComponent),
      },
      {
        path: '',
        // The empty path takes plain `sale` with nothing after it, which opens the standard
        // layout.
        loadComponent: () => import('./layouts/sale-pos.component').then((file) => file.SalePosComponent),
      },
    ],
  },
  {
    path: 'orders-offline',
    loadComponent: () => import('./waiter/orders-offline-pos.page').then((file) => file.OrdersOfflinePosPage),
  },
];
