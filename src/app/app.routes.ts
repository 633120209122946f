import type { Routes } from '@angular/router';
import { build } from './build';
import { posAuthGuard } from './core/session/pos-auth.guard';
import { IntroPage } from './pages/intro/intro.page';

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'intro' },
  { path: 'intro', component: IntroPage },
  {
    path: 'login',
    loadComponent: () => import('./pages/login/login.page').then((file) => file.LoginPage),
  },
  {
    path: 'select-company',
    loadComponent: () =>
      import('./pages/select-company/select-company.page').then((file) => file.SelectCompanyPage),
  },
  {
    path: 'pos',
    canActivate: [posAuthGuard],
    loadChildren: () => import('./pages/pos/pos.routes').then((file) => file.posRoutes),
  },
  ...build.extraRoutes,
];
