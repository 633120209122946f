/*
 * Maps paths to pages. The empty path leads to the intro, login and company choice have chunks of
 * their own, and everything under `pos` must pass `posAuthGuard` first.
 */
import type { Routes } from '@angular/router';
import { build } from './build';
import { posAuthGuard } from './core/session/pos-auth.guard';
import { IntroPage } from './entry/intro/intro.page';
import { posRoutes } from './shell/frame/pos.routes';

/**
 * The router takes the first match, so the build's extra routes, being last, cannot displace
 * these.
 */
export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'intro' },
  { path: 'intro', component: IntroPage },
  {
    path: 'login',
    loadComponent: () => import('./entry/login/login.page').then((file) => file.LoginPage),
  },
  {
    path: 'select-company',
    loadComponent: () =>
      import('./entry/select-company/select-company.page').then((file) => file.SelectCompanyPage),
  },
  {
    path: 'pos',
    canActivate: [posAuthGuard],
    children: posRoutes,
  },
  ...build.extraRoutes,
];
