/*
 * Imports the service's module on demand and resolves to its class.
 */
import { later } from '../core/later';

export const fetchFinishWorks = later(() =>
  import('./store/finish-works.service').then((file) => file.FinishWorksService),
);
