import type { Routes } from '@angular/router';
import { restaurantRoutes } from '../../restaurant/restaurant.routes';
import { sellingRoutes } from '../../selling/selling.routes';
import { IntroPosPage } from '../home/home.page';
import { lockGuard } from './lock.guard';
import { PosPage } from './pos.page';

export const posRoutes: Routes = [
  {
    path: '',
    component: PosPage,
    canActivate: [lockGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'home' },
      { path: 'home', component: IntroPosPage },
      {
        path: 'actions',
        loadComponent: () => import('../menus/actions-pos.page').then((file) => file.ActionsPosPage),
      },
      {
        path: 'logout',
        loadComponent: () => import('../logout/logout.page').then((file) => file.LogoutPosPage),
      },
      ...sellingRoutes,
      ...restaurantRoutes,
      {
        path: 'tills',
        loadChildren: () => import('../../till/tills.routes').then((file) => file.tillsRoutes),
      },
      {
        path: 'reports',
        loadChildren: () =>
          import('../../reports/catalogue/reports.routes').then((file) => file.reportsRoutes),
      },
      {
        path: 'reports-tickets',
        loadChildren: () =>
          import('../../reports/tickets/reports-tickets.routes').then((file) => file.reportsTicketsRoutes),
      },
      {
        path: 'dashboard',
        loadChildren: () =>
          import('../../reports/dashboard/dashboard.routes').then((file) => file.dashboardRoutes),
      },
      {
        path: 'settings',
        loadChildren: () => import('../../settings/settings.routes').then((file) => file.settingsRoutes),
      },
      {
        path: 'other-tables',
        loadChildren: () =>
          import('../../other-tables/other-tables.routes').then((file) => file.otherTablesRoutes),
      },
      { path: '**', loadComponent: () => import('./missing.page').then((file) => file.MissingPage) },
    ],
  },
];
