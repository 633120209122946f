import type { Routes } from '@angular/router';

export const build = {
  production: false,
  extraRoutes: [
    { path: 'kit', title: 'Kit', loadComponent: () => import('./kit/kit.page').then((file) => file.KitPage) },
  ] as Routes,
};
