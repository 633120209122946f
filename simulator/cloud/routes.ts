import { accessControlRoutes } from './access-control.ts';
import type { Routes } from './call.ts';
import { customerRoutes } from './customers.ts';
import { dashboardRoutes } from './dashboard.ts';
import { documentListRoutes } from './document-lists.ts';
import { documentRoutes } from './document-routes.ts';
import { emissionRoutes } from './emissions.ts';
import { familyRoutes } from './families.ts';
import { hardwareRoutes } from './hardware.ts';
import { pictureRoutes } from './media.ts';
import { menuRoutes } from './menus.ts';
import { orderMessageRoutes } from './order-messages.ts';
import { productRoutes } from './products.ts';
import { reportRoutes } from './report-routes.ts';
import { restaurantRoutes } from './restaurant.ts';
import { saftRoutes } from './safts.ts';
import { salesmanRoutes } from './salesmen.ts';
import { settingRoutes } from './setting-routes.ts';
import { supportRoutes } from './support.ts';
import { tillSessionRoutes } from './till-session-routes.ts';

/** Everything that wants an open till session. */
export const workRoutes: Routes = {
  ...tillSessionRoutes,
  ...documentRoutes,
  ...documentListRoutes,
  ...emissionRoutes,
  ...settingRoutes,
  ...hardwareRoutes,
  ...supportRoutes,
  ...saftRoutes,
  ...reportRoutes,
  ...dashboardRoutes,
  ...accessControlRoutes,
  ...customerRoutes,
  ...salesmanRoutes,
  ...familyRoutes,
  ...productRoutes,
  ...pictureRoutes,
  ...orderMessageRoutes,
  ...menuRoutes,
  ...restaurantRoutes,
};
