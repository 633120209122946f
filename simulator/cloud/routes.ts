import type { Routes } from './call.ts';
import { tillSessionRoutes } from './till-session-routes.ts';

/** Everything that wants an open till session. */
export const workRoutes: Routes = {
  ...tillSessionRoutes,
};
