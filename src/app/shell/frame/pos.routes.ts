/*
 * Maps the addresses of a signed-in session to their screens, as children of one PosPage that
 * stays in place while they change in its outlet. Entering the shell first awaits lockGuard, so no
 * child opens before the lock's parts are fetched. The router tries children from top to bottom: a
 * path in the spread selling and restaurant routes wins over the same path further down, and the
 * wildcard has to stay last.
 */
import type { Routes } from '@angular/router';
import type { OfferedPage } from '../../core/navigation/preloads-pages';
import { restaurantRoutes } from '../../restaurant/restaurant.routes';
import { sellingRoutes } from '../../selling/selling.routes';
import { seesReports, seesReportsTickets } from '../home/home-actions.rules';
import { IntroPosPage } from '../home/home.page';
import { mayChangeSettings, seesDashboard } from '../menus/menu-conditions.rules';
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
        // PosPage looks for this word in the address: under another path, a till with nobody
        // identified would be closed behind the screen saver on the way to signing out.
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
        data: { when: seesReports } satisfies OfferedPage,
        // The router passes `data` along without acting on it; `satisfies` has the compiler check
        // the rule's shape.
        loadChildren: () =>
          import('../../reports/catalogue/reports.routes').then((file) => file.reportsRoutes),
      },
      {
        path: 'reports-tickets',
        data: { when: seesReportsTickets } satisfies OfferedPage,
        loadChildren: () =>
          import('../../reports/tickets/reports-tickets.routes').then((file) => file.reportsTicketsRoutes),
      },
      {
        path: 'dashboard',
        data: { when: seesDashboard } satisfies OfferedPage,
        loadChildren: () =>
          import('../../reports/dashboard/dashboard.routes').then((file) => file.dashboardRoutes),
      },
      {
        path: 'settings',
        data: { when: mayChangeSettings } satisfies OfferedPage,
        loadChildren: () => import('../../settings/settings.routes').then((file) => file.settingsRoutes),
      },
      {
        path: 'other-tables',
        loadChildren: () =>
          import('../../other-tables/other-tables.routes').then((file) => file.otherTablesRoutes),
      },
      { path: '**', redirectTo: 'home' },
    ],
  },
];
