/*
 * Hands `later` a loader that imports the notices service dynamically, so importing this module
 * does not pull the service in statically.
 */
import { later } from '../../core/later';

export const fetchNotices = later(() =>
  import('./start-up-alerts.service').then((file) => file.StartUpAlertsService),
);
