/*
 * Joins the groups of endpoints into one injectable service. Each group is a function that takes
 * the shared CloudRequests and returns its operations; their results are spread into a single
 * object, from which the class is made that the service extends.
 */
import { inject, Injectable } from '@angular/core';
import { classOf } from '../utils/class-of';
import { CloudRequests } from './cloud-requests';
import { documentsRoutes } from './documents-routes';
import { familiesRoutes } from './families-routes';
import { peopleRoutes } from './people-routes';
import { productsRoutes } from './products-routes';
import { reportsRoutes } from './reports-routes';
import { restaurantRoutes } from './restaurant-routes';
import { sessionRoutes } from './session-routes';
import { settingsRoutes } from './settings-routes';
import { ticketsAndSyncRoutes } from './tickets-sync-routes';
import { getTransportData } from './transport-data.rules';

/**
 * All groups share one namespace: if two used the same name, the later spread would silently win.
 */
const allRoutes = (cloud: CloudRequests) => ({
  ...sessionRoutes(cloud),
  ...settingsRoutes(cloud),
  ...documentsRoutes(cloud),
  ...reportsRoutes(cloud),
  ...peopleRoutes(cloud),
  ...familiesRoutes(cloud),
  ...productsRoutes(cloud),
  ...restaurantRoutes(cloud),
  ...ticketsAndSyncRoutes(cloud),
  getTransportData,
});

/**
 * Passed as a function because `inject` works only in an injection context, which does not exist
 * while the module loads.
 */
const Routes = classOf(() => allRoutes(inject(CloudRequests)));

/** Every endpoint of the cloud service, one operation each; the files beside this one list them. */
@Injectable({ providedIn: 'root' })
export class ApiRoutesService extends Routes {}
