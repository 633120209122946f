import type { Routes } from '@angular/router';
import { build } from './build';

export const routes: Routes = [...build.extraRoutes];
