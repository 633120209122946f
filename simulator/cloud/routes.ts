import { accessControlRoutes } from './settings/access-control.ts';
import type { Routes } from './call.ts';
import { customerRoutes } from './catalogue/customers.ts';
import { dashboardRoutes } from './reports/dashboard.ts';
import { documentListRoutes } from './documents/document-lists.ts';
import { documentRoutes } from './documents/document-routes.ts';
import { emissionRoutes } from './documents/emissions.ts';
import { familyRoutes } from './catalogue/families.ts';
import { hardwareRoutes } from './settings/hardware.ts';
import { pictureRoutes } from './catalogue/media.ts';
import { menuRoutes } from './catalogue/menus.ts';
import { orderMessageRoutes } from './catalogue/order-messages.ts';
import { productRoutes } from './catalogue/products.ts';
import { reportRoutes } from './reports/report-routes.ts';
import { reportTicketRoutes } from './reports/ticket-routes.ts';
import { restaurantRoutes } from './catalogue/restaurant.ts';
import { saftRoutes } from './documents/safts.ts';
import { salesmanRoutes } from './catalogue/salesmen.ts';
import { settingRoutes } from './settings/setting-routes.ts';
import { supportRoutes } from './session/support.ts';
import { synchronisationRoutes } from './session/synchronisation.ts';
import { tillSessionRoutes } from './session/till-session-routes.ts';

/** Everything that wants an open till session. */
export const workRoutes: Routes = {
  ...tillSessionRoutes,
  ...documentRoutes,
  ...documentListRoutes,
  ...emissionRoutes,
  ...settingRoutes,
  ...hardwareRoutes,
  ...supportRoutes,
  ...synchronisationRoutes,
  ...saftRoutes,
  ...reportRoutes,
  ...reportTicketRoutes,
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
