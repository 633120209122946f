import type { Routes } from './call.ts';
import { customerRoutes } from './customers.ts';
import { familyRoutes } from './families.ts';
import { hardwareRoutes } from './hardware.ts';
import { pictureRoutes } from './media.ts';
import { productRoutes } from './products.ts';
import { salesmanRoutes } from './salesmen.ts';
import { settingRoutes } from './setting-routes.ts';
import { supportRoutes } from './support.ts';
import { tillSessionRoutes } from './till-session-routes.ts';

/** Everything that wants an open till session. */
export const workRoutes: Routes = {
  ...tillSessionRoutes,
  ...settingRoutes,
  ...hardwareRoutes,
  ...supportRoutes,
  ...customerRoutes,
  ...salesmanRoutes,
  ...familyRoutes,
  ...productRoutes,
  ...pictureRoutes,
};
