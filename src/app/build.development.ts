import type { Routes } from '@angular/router';

export const build = {
  production: false,
  extraRoutes: [] as Routes,
};
