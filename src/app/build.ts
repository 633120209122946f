import type { Routes } from '@angular/router';

/** What differs between the build that shops get and the one used while developing. */
export const build = {
  production: true,
  extraRoutes: [] as Routes,
};
