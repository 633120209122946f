import type { Routes } from '@angular/router';
import { build } from './build';
import { posAuthGuard } from './core/session/pos-auth.guard';

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'intro' },
  {
    path: 'intro',
    loadComponent: () => import('./pages/placeholders').then((file) => file.IntroPlaceholder),
  },
  {
    path: 'login',
    loadComponent: () => import('./pages/placeholders').then((file) => file.LoginPlaceholder),
  },
  {
    path: 'select-company',
    loadComponent: () => import('./pages/placeholders').then((file) => file.SelectCompanyPlaceholder),
  },
  {
    path: 'pos',
    canActivate: [posAuthGuard],
    loadComponent: () => import('./pages/placeholders').then((file) => file.PosPlaceholder),
  },
  ...build.extraRoutes,
];
