/*
 * Switches `production` off and adds a `showcase` page in its own chunk.
 */
import type { Routes } from '@angular/router';

export const build = {
  production: false,
  extraRoutes: [
    {
      path: 'showcase',
      title: 'Showcase',
      loadComponent: () => import('./showcase/showcase.page').then((file) => file.ShowcasePage),
    },
  ] as Routes,
};
