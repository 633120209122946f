/*
 * Nests the pages of the till inside `PosPage` and loads each child on demand. The wildcard must
 * stay last, since the router takes the first match, and the redirect needs `full`, since an empty
 * path is a prefix of every address.
 */
import type { Routes } from '@angular/router';
import { PosPage } from './pos.page';

export const posRoutes: Routes = [
  {
    path: '',
    component: PosPage,
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'home' },
      { path: 'home', loadComponent: () => import('../home/home.page').then((file) => file.IntroPosPage) },
      {
        path: 'logout',
        loadComponent: () => import('../logout/logout.page').then((file) => file.LogoutPosPage),
      },
      { path: '**', loadComponent: () => import('./missing.page').then((file) => file.MissingPage) },
    ],
  },
];
